// The camera of the match: one modifier at a time says where it should be, and it travels there.
#pragma once

#include <array>

#include "engine/core/ControllerBase.h"
#include "engine/core/InitialisationProxy.h"
#include "engine/core/TovakAssetSingleton.h"
#include "presentation/camera/CameraModDriver.h"
#include "runtime/core/Event.h"

class CanvasGroup;

// Which modifier serves for which view.
class ControllerCameraMods : public TovakAssetSingleton<ControllerCameraMods> {
    DESCRIBED(ControllerCameraMods)
public:
    struct CamModData {
        DESCRIBED(CamModData)

        Ref<CamModBase> _mod;
        eCameraMods _id = eCameraMods::NUM_MODS;
    };

    Ref<CamModBase> GetMod(eCameraMods id) const;  // the first for it, else the default one, else none

private:
    std::vector<CamModData> _cameraMods;
    CamModData _defualtMod;
};

// On the root of the arena's camera rig. Everything static can be asked without one, too.
class ControllerCamera : public ControllerBase<ControllerCamera, CameraModDriver>, public InitialisationProxy::ITarget {
    DESCRIBED(ControllerCamera)
public:
    static constexpr float SPEED_FADE_DEFAULT = 0.75f;  // a second
    static constexpr float SPEED_SHAKE_END = 2;         // metres a second

    static inline Event<> _OnFadeOutComplete, _OnFadeInComplete;

    static Ref<Camera> _pCamera();
    static Ref<Transform> _pTransformCamera();
    static Vec3 _pPosCamera() { return _pExists() ? _pInstance()->_posCamActual : Vec3(); }
    static Vec3 _pPosLookAt() { return _pExists() ? _pInstance()->_posLookAtActual : Vec3(); }
    static Ref<CamModBase> _pCurrentMod();
    // Under which it was asked for; NUM_MODS: none.
    static eCameraMods _pCurrentModType();
    // In the camera's view; false without a camera, as on servers and in tests.
    static bool IsInView(Vec3 worldPoint);

    // Snapped, the camera is there at once.
    static void SwitchToMod(eCameraMods mod, bool snap = false);
    static void Show(const Ref<Transform>& target, eCameraMods mod, bool snap = false);  // in that view
    static void FallBackToPrevGamePlayMod(bool snap);
    static void Shake(float metres);  // dies away within half a second; the strongest counts
    static void FadeOut(bool fadeOut, bool instant, float speedFade = SPEED_FADE_DEFAULT);

    const Ref<Transform>& _pTarget() const { return _targetActor; }
    void _pTarget(const Ref<Transform>& target) { _targetActor = target; }
    float _pCamRollCurrent() const { return _rollActual; }
    bool _pIsFading() const;
    bool _pIsFadingIn() const { return _pIsFading() && _alphaFadeDesired == 0; }
    bool _pIsFadingOut() const { return _pIsFading() && _alphaFadeDesired == 1; }
    void SnapCamera();
    // The rig moves after each frame. Who hangs something over things in the picture before that calls this first.
    static void PlaceRigNow();

    void OnStartInitialising() override;
    InitialisationState OnUpdateInitialising() override { return _initialisationState; }

    void EachFrame() override;
    void AfterEachFrame() override { PlaceRig(); }

protected:
    bool TakesPlaceOf(ControllerCamera& first) override;

private:
    static constexpr size_t NUM_MODS = size_t(eCameraMods::NUM_MODS);

    void SetActiveMod(eCameraMods mod, bool snap);
    void UpdateFade();
    void UpdateActualValues();
    void PlaceRig();

    Ref<CanvasGroup> _canvasFade;  // authored: covers the screen; may be missing

    std::array<Ref<CamModBase>, NUM_MODS> _camMods;
    eCameraMods _prevModGamePlay = eCameraMods::NUM_MODS;
    Ref<Transform> _targetActor;
    Ref<Camera> _cam;
    float _shake = 0;  // metres
    float _alphaFadeDesired = 0, _speedFade = SPEED_FADE_DEFAULT;
};
