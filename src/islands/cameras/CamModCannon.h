// How the camera goes along when the player's pirate is fired onto an island: down to the cannon, behind it, after him.
#pragma once

#include "islands/cameras/CameraArm.h"
#include "presentation/camera/CamModBase.h"

class ActorLogicIslandHopper;

// Swoops to its target, and by then looks the way that it faces. When that lies behind it, it keeps its eyes on
// the ship: a cut is calmer than half a circle.
class CamModSwoopDown : public CamModBase {
    DESCRIBED(CamModSwoopDown)
public:
    eCameraMods _pModType() const override { return eCameraMods::SWOOP_TO_TARGET; }
    void StartUse() override;
    void Update() override;

private:
    float _maxWhooshDelta = 0;  // authored, metres a second

    Ref<Transform> _target;
    Vec3 _lookStart;  // angles
    Vec3 _seenStart, _aheadStart;
    float _way = 0;  // metres, from the start
    bool _turnsOnTheWay = false;
};

// Stands at its target.
class CamModCannonAim : public CamModBase {
    DESCRIBED(CamModCannonAim)
public:
    eCameraMods _pModType() const override { return eCameraMods::CANNON_AIMING; }
    void SetLookAtPos(Vec3 pos) { _posLookAtDesired = pos; }
    void SetLookAlong(Vec3 direction);
    void StartUse() override;
    void Update() override;

private:
    float _elevationFromTargetIslCannonAim = 0;  // authored, metres

    Ref<Transform> _targetTransform;
};

// Flies behind him, and looks where he is going, never upwards.
class CamModCannonFire : public CamModBase {
    DESCRIBED(CamModCannonFire)
public:
    eCameraMods _pModType() const override { return eCameraMods::FLYING_FOLLOW; }
    Vec3 KeepClear(Vec3 pos) override;
    void StartUse() override;
    void Update() override;

private:
    // Authored, metres.
    float _distanceFromTargetCanon = 0, _distanceLookAheadCanon = 0, _elevationFromTargetIslCanon = 0;

    Ref<ActorLogicIslandHopper> _targetActor;
    CameraArm _arm;
};
