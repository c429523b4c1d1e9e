/*
 * Holds one slot per view, filled on first use, and lets the active modifier steer the match's
 * camera. EachFrame updates the modifiers, takes the wishes of the active one and lets the actual
 * values travel; PlaceRig then writes them to the rig after the frame. The static calls reach the
 * single instance and do nothing, or return an empty answer, while there is none.
 */
#include "presentation/camera/ControllerCamera.h"

#include "engine/core/ViewExtensions.h"
#include "presentation/audio/SoundFacade.h"
#include "runtime/core/Time.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/picture/Camera.h"

DESCRIBE(ControllerCameraMods::CamModData, void, _mod, _id)
DESCRIBE(ControllerCameraMods, TovakAssetSingleton<ControllerCameraMods>, _cameraMods, _defualtMod)
DESCRIBE(ControllerCamera, CameraModDriver, _canvasFade)

Ref<CamModBase> ControllerCameraMods::GetMod(eCameraMods id) const {
    const auto found = std::ranges::find(_cameraMods, id, &CamModData::_id);
    return (found == _cameraMods.end() ? _defualtMod : *found)._mod;
}

// ---- asked from everywhere ----

Ref<Camera> ControllerCamera::_pCamera() { return _pExists() ? _pInstance()->_cam : nullptr; }
Ref<Transform> ControllerCamera::_pTransformCamera() { return _pExists() ? &_pInstance()->transform() : nullptr; }

bool ControllerCamera::IsInView(Vec3 worldPoint) {
    const Ref<Camera> camera = _pCamera();
    return camera && Extensions::IsInView(*camera, worldPoint);
}

eCameraMods ControllerCamera::_pCurrentModType() {
    // The slot number is the answer, not the modifier's own type, since the default modifier may
    // fill a slot meant for another view.
    if (_pExists())
        for (size_t i = 0; i < NUM_MODS; ++i)
            if (const Ref<CamModBase>& mod = _pInstance()->_camMods[i]; mod && mod->_pIsActive()) return eCameraMods(i);
    return eCameraMods::NUM_MODS;
}

Ref<CamModBase> ControllerCamera::_pCurrentMod() {
    const eCameraMods type = _pCurrentModType();
    return type == eCameraMods::NUM_MODS ? nullptr : _pInstance()->_camMods[size_t(type)];
}

// ---- start-up ----

bool ControllerCamera::TakesPlaceOf(ControllerCamera&) {
    Log::Warning("ControllerCamera - Camera Controller alredy exists, deleting new duplicate instance", this);
    Destroy(Object());
    return false;
}

void ControllerCamera::OnStartInitialising() {
    _cam = Object().GetBelow<Camera>();
    // Start-up still finishes without a camera; PlaceRig then simply does nothing.
    if (!_cam) Log::Warning("ControllerCamera - cant find camera!! add one to template ControllerCamera", this);
    SoundFacade::MakeAudioListenerTrackTransform(transform());
    SwitchToMod(eCameraMods::WAITING_TO_START);
    _initialisationState = InitialisationState::FINISHED;
}

// ---- change of view ----

void ControllerCamera::SwitchToMod(eCameraMods mod, bool snap) {
    if (_pExists()) _pInstance()->SetActiveMod(mod, snap);
}
void ControllerCamera::Show(const Ref<Transform>& target, eCameraMods mod, bool snap) {
    // The target is set before the switch because the modifier's StartUse runs within it and may
    // ask for the target.
    if (_pExists()) _pInstance()->_pTarget(target);
    SwitchToMod(mod, snap);
}

void ControllerCamera::FallBackToPrevGamePlayMod(bool snap) {
    // Until a switch has ended another modifier this is NUM_MODS, which SetActiveMod turns down
    // with a warning. Going back also records the view just left, so after ISLAND_RAISE and
    // LOOK_AT_FROM_TARGET two calls in a row lead to the first and back to the second.
    if (_pExists()) SwitchToMod(_pInstance()->_prevModGamePlay, snap);
}

void ControllerCamera::SetActiveMod(eCameraMods type, bool snap) {
    Ref<CamModBase> mod;
    if (type != eCameraMods::NUM_MODS) {
        Ref<CamModBase>& slot = _camMods[size_t(type)];
        // A freshly fetched modifier is finished at once, so that it does not count as active
        // before StartUse. If none is found the slot stays empty and is tried again next time.
        if (!slot && (slot = ControllerCameraMods::_pInstance()->GetMod(type))) slot->FinishUse();
        mod = slot;
    }
    // Checked before the others are finished, so a failed request leaves the present view running.
    if (!mod) return Log::Warning("ControllerCamera - Mod creation failed, active mod will not change.", this);

    bool isFirst = true;
    for (const Ref<CamModBase>& other : _camMods) {
        if (!other || other == mod || !other->_pIsActive()) continue;
        if (std::exchange(isFirst, false)) _prevModGamePlay = other->_pModType();
        other->FinishUse();
    }
    mod->SetController(*this);
    mod->StartUse();
    // The wishes are taken right here, or Arrive would snap to those of the modifier before.
    // Without a snap the actual values stay, and the camera travels on from where it is.
    TakeWishesOf(*mod);
    BeginTravel();
    if (!snap) return;
    Arrive();
    PlaceRig();
}

void ControllerCamera::SnapCamera() {
    if (const Ref<CamModBase> mod = _pCurrentMod()) {
        mod->SnapToTargets();
        // Only the two points are snapped; field of view and roll go on through UpdateActualValues
        // as in any frame.
        _posCamDesired = _posCamActual = mod->_pPosCamDesired();
        _posLookAtDesired = _posLookAtActual = mod->_pPosLookAtDesired();
    }
    UpdateActualValues();
    PlaceRig();
}

// ---- each frame ----

void ControllerCamera::EachFrame() {
    for (const Ref<CamModBase>& mod : _camMods) {
        if (!mod) continue;
        if (mod->_pIsActive() || mod->_pIsAlwaysUpdate()) mod->Update();
        // A modifier that is updated while inactive must not overwrite the wishes of the active
        // one.
        if (!mod->_pIsActive()) continue;  // it may have handed over
        TakeWishesOf(*mod);
        // TakeWishesOf has just set the point anew, so the offset does not add up from frame to
        // frame.
        if (mod->_pUsesGlobalOffset()) _posLookAtDesired += transform().Up() * _offsetPerMVert;
    }
    UpdateFade();
    UpdateActualValues();
    _shake = MoveTowards(_shake, 0, SPEED_SHAKE_END * Time::Delta());
}

void ControllerCamera::UpdateActualValues() {
    const Ref<CamModBase> mod = _pCurrentMod();
    Travel(mod.Get());
    if (!mod) return;
    // The corrected points are kept, so the next frame travels on from them. KeepClear in
    // PlaceRig, by contrast, alters only the eye that is shown.
    _posCamActual = mod->ValidateFinalCameraPos(_posCamActual);
    _posLookAtActual = mod->ValidateFinalLookAtPos(_posLookAtActual);
}

void ControllerCamera::PlaceRigNow() {
    if (_pExists() && _pInstance()->IsRunning()) _pInstance()->PlaceRig();
}
void ControllerCamera::PlaceRig() {
    if (!_cam) return;
    const Ref<CamModBase> mod = _pCurrentMod();
    // The position is written afresh from the actual values, so calling this twice in a frame does
    // not pile up the shake.
    Place(transform(), *_cam, mod ? mod->KeepClear(_posCamActual) : _posCamActual);
    // A small time keeps enough of the fraction in a float for the quick sines below.
    const float time = float(std::fmod(Time::Now(), 100));
    if (_shake > 0)
        transform().SetPosition(
            transform().PointToWorld({std::sin(time * 71) * _shake, std::sin(time * 53) * _shake, 0}));
}

void ControllerCamera::Shake(float metres) {
    if (_pExists()) _pInstance()->_shake = std::max(_pInstance()->_shake, metres);
}

// ---- the cover ----

void ControllerCamera::FadeOut(bool fadeOut, bool instant, float speedFade) {
    if (!_pExists()) return;
    ControllerCamera& camera = *_pInstance();
    camera._speedFade = speedFade;
    camera._alphaFadeDesired = fadeOut ? 1 : 0;
    // An instant fade is at its goal here already, so UpdateFade finds nothing to do and neither
    // event fires.
    if (instant && camera._canvasFade) camera._canvasFade->SetAlpha(camera._alphaFadeDesired);
}

bool ControllerCamera::_pIsFading() const {
    // Right after FadeOut the alpha is still at its old end, so this turns true only with the
    // first step of UpdateFade.
    return _canvasFade && _canvasFade->Alpha() != 0 && _canvasFade->Alpha() != 1;
}

void ControllerCamera::UpdateFade() {
    if (!_canvasFade || _canvasFade->Alpha() == _alphaFadeDesired) return;
    _canvasFade->SetAlpha(MoveTowards(_canvasFade->Alpha(), _alphaFadeDesired, _speedFade * Time::Delta()));
    // Reached only in the frame in which the alpha arrives, because later ones return at the top.
    if (_canvasFade->Alpha() == _alphaFadeDesired) (_alphaFadeDesired == 1 ? _OnFadeOutComplete : _OnFadeInComplete)();
}
