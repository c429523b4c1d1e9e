// The camera of the match: one modifier at a time says where it should be, and it travels there.
#pragma once

#include <array>

#include "engine/core/InitialisationProxy.h"
#include "engine/core/TovakAssetSingleton.h"
#include "presentation/camera/CamModBase.h"
#include "runtime/core/Event.h"
#include "runtime/core/SceneObject.h"

class Camera;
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
class ControllerCamera : public Component, public InitialisationProxy::ITarget {
    DESCRIBED(ControllerCamera)
public:
    static constexpr float SPEED_FADE_DEFAULT = 0.75f;  // a second

    static inline Event<> _OnFadeOutComplete, _OnFadeInComplete;

    static const Ref<ControllerCamera>& _pInstance() { return _instance; }
    static Ref<Camera> _pCamera();
    static Ref<Transform> _pTransformCamera();
    static Vec3 _pPosCamera() { return _instance ? _instance->_posCamActual : Vec3(); }
    static Vec3 _pPosLookAt() { return _instance ? _instance->_posLookAtActual : Vec3(); }
    static Ref<CamModBase> _pCurrentMod();
    // Under which it was asked for; NUM_MODS: none.
    static eCameraMods _pCurrentModType();
    // In the camera's view; false without a camera, as on servers and in tests.
    static bool IsInView(Vec3 worldPoint);

    // Set the target first. Snapped, the camera is there at once.
    static void SwitchToMod(eCameraMods mod, bool snap = false);
    static void FallBackToPrevGamePlayMod(bool snap);
    static void FadeOut(bool fadeOut, bool instant, float speedFade = SPEED_FADE_DEFAULT);

    const Ref<Transform>& _pTarget() const { return _targetActor; }
    void _pTarget(const Ref<Transform>& target) { _targetActor = target; }
    float _pCamRollCurrent() const { return _rollActual; }
    bool _pIsFading() const;
    bool _pIsFadingIn() const { return _pIsFading() && _alphaFadeDesired == 0; }
    bool _pIsFadingOut() const { return _pIsFading() && _alphaFadeDesired == 1; }
    void SnapCamera();

    InitialisationState _pInitialisationState() const override { return _initialisationState; }
    void _pInitialisationState(InitialisationState state) override { _initialisationState = state; }
    void OnStartInitialising() override;
    InitialisationState OnUpdateInitialising() override { return _initialisationState; }

    void EachFrame() override;
    void AfterEachFrame() override;
    void OnDestruction() override;

private:
    static constexpr size_t NUM_MODS = size_t(eCameraMods::NUM_MODS);

    struct Travel {  // of a point
        float speedMax, acceleration;
        float speed = 0;
    };

    void SetActiveMod(eCameraMods mod, bool snap);
    void TakeWishesOf(const CamModBase& mod);
    void UpdateFade();
    void UpdateActualValues();
    void MovePoint(Vec3& actual, Vec3 desired, Travel& travel, const CamModBase::Damping& change) const;
    void Place();

    float _offsetPerMVert = -3.5f;                               // authored, and all up to _canvasFade
    float _speedFovChange = 15, _speedRollChange = 180;          // degrees a second
    float _speedPosChangeMax = 5, _speedLookAtChangeMax = 5;     // metres a second
    float _distForFullSpeed = 5;                                 // from the goal
    float _accelerationPosSpeed = 5, _accelerationLookAtSpeed = 5;
    Ref<CanvasGroup> _canvasFade;  // covers the screen; may be missing

    std::array<Ref<CamModBase>, NUM_MODS> _camMods;
    eCameraMods _prevModGamePlay = eCameraMods::NUM_MODS;
    Ref<Transform> _targetActor;
    Ref<Camera> _cam;
    bool _dampsLookAt = false, _dampsCamPos = false;
    Vec3 _posCamDesired, _posCamActual, _posLookAtDesired, _posLookAtActual;
    float _speedPosPrevious = 0, _speedLookAtPrevious = 0;
    float _fovDesired = CamModBase::FOV_DEFAULT_PROJECT, _fovActual = CamModBase::FOV_DEFAULT_PROJECT;
    float _rollDesired = 0, _rollActual = 0;
    float _alphaFadeDesired = 0, _speedFade = SPEED_FADE_DEFAULT;
    InitialisationState _initialisationState = InitialisationState::WAITING_TO_START;

    static inline Ref<ControllerCamera> _instance;
};
