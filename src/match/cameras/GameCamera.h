// A camera for battles that finds the player's ship by itself, for scenes without a ControllerCamera.
#pragma once

#include <memory>

#include "engine/core/ControllerBase.h"
#include "engine/core/InitialisationProxy.h"

class ActorLogicIslandHopper;
class ActorLogicProject;
class BoatController_Human;
class Camera;
class CanvasGroup;

// On the camera's object, with an InitialisationProxy beside it. It looks at another object, which it moves.
class GameCamera : public ControllerBase<GameCamera>, public InitialisationProxy::ITarget {
    DESCRIBED(GameCamera)
public:
    enum class eMode {
        PANNING = 0,
        GAMEPLAY = 1,
        ISLAND_HOPPING = 2,
        CANNON_FLYING = 3,
        CANNON_AIM = 4,
        WHOOSH = 5,
        SPECTATE = 6,
        HIDE_VIEW = 7,  // until there is a ship to look at
        RAISE_ISLAND = 8
    };

    GameCamera();
    ~GameCamera() override;

    eMode _pMode() const { return _mode; }
    void SetMode(eMode mode, bool snap);
    void LookAtPosition(Vec3 pos);

    const Ref<Camera>& _pCamera() const { return _camera; }
    void _pCamera(const Ref<Camera>& camera) { _camera = camera; }
    const Ref<ActorLogicProject>& _pTarget() const { return _target; }  // the player's ship
    void _pTargetPanOverride(const Ref<ActorLogicProject>& actor) { _targetPanOverride = actor; }
    void _pTargetIslandHopping(const Ref<ActorLogicIslandHopper>& hopper);
    void _pTransCannonAim(const Ref<Transform>& transform) { _transCannonAim = transform; }
    void _pWhooshTarget(const Ref<Transform>& transform) { _whooshTarget = transform; }
    float _pPanAngle() const { return _panAngle; }  // degrees
    void _pPanAngle(float angle) { _panAngle = angle; }
    BoatController_Human* _pControllerSpectate() const { return _controllerSpectate.get(); }  // while it spectates

    void OnStartInitialising() override;
    InitialisationState OnUpdateInitialising() override { return _initialisationState; }

    void EachFrame() override;
    void AfterEachFrame() override;
    void OnDestruction() override;

protected:
    bool TakesPlaceOf(GameCamera&) override { return true; }  // the newest counts

private:
    void Pan();
    void LookAtFramed(const ActorLogicProject& actor);
    Vec3 PanningPlace(const ActorLogicProject& actor) const;
    void Follow();
    void FollowHopper();
    void FollowHopperByHeading();
    void FollowFlight();
    void Spectate();
    void ShowIsland();
    void EaseTo(Vec3 place, float easeTime);
    void EaseLookAt(Vec3 place, float easeTime);
    Vec3 GameplayOffset() const;

    // Authored.
    Ref<Transform> _transLookAt;
    Ref<CanvasGroup> _cnvsGrpFade;  // covers the screen; may be missing
    Vec3 _offsetFromTargetPanning, _lookOffsetPanning;
    float _panSpeed = 0, _positionEaseTimePanning = 0;  // degrees a second; seconds
    float _elevationAngleFromTargetGameplay = 0, _positionEaseTimeGameplay = 0, _distanceFromTargetGameplay = 0,
          _smoothingMultiplierGamePlay = 0;
    float _speedRotateMax = 0, _xzOffset = 0, _yOffset = 0, _timeEaseLookAt = 0, _timeEasePos = 0;
    float _islHopV2Dist = 4, _islHopV2Height = 2, _islHopV2HeightDamp = 0.8f, _islHopV2RotDamp = 1;
    float _elevationFromTargetIslCanonAim = 0, _maxWhooshDelta = 0, _positionEaseTimeCanon = 0,
          _distanceFromTargetCanon = 0, _distanceLookAheadCanon = 0;
    float _elevationAngleFromTargetSpectate = 0, _positionEaseTimeSpectate = 0, _distanceFromTargetSpectate = 0,
          _speedMoveSpectate = 0;

    eMode _mode = eMode::HIDE_VIEW, _modeWas = eMode::HIDE_VIEW;
    Ref<Camera> _camera;
    Ref<ActorLogicProject> _target, _targetPanOverride;
    Ref<ActorLogicIslandHopper> _targetIslandHopping;
    Ref<Transform> _transCannonAim, _whooshTarget;
    std::unique_ptr<BoatController_Human> _controllerSpectate;
    float _panAngle = -75;       // degrees
    float _timerState = 0;       // seconds in this mode
    float _islHopV2LastDir = 0;  // degrees
};
DESCRIBE_ENUM(GameCamera::eMode, PANNING, GAMEPLAY, ISLAND_HOPPING, CANNON_FLYING, CANNON_AIM, WHOOSH, SPECTATE,
              HIDE_VIEW, RAISE_ISLAND)
