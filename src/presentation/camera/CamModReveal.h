// How the camera shows a place in the world.
#pragma once

#include "presentation/camera/CamModBase.h"

// Sways about a place, as high as it came. Whoever chooses the view sets the place afterwards.
class CamModIslandRaise : public CamModBase {
    DESCRIBED(CamModIslandRaise)
public:
    eCameraMods _pModType() const override { return eCameraMods::ISLAND_RAISE; }
    const Ref<Transform>& _pTarget() const { return _target; }
    void _pTarget(const Ref<Transform>& target) { _target = target; }
    void StartUse() override;
    void Update() override;

protected:
    void BeginFromRig();
    void Sway(float seconds);

    Vec3 _lookOffsetPanning, _offsetFromTargetPanning;  // authored; the first in the place's own axes
    float _panSpeed = 0;                                // authored, degrees a second
    float _positionEaseTimePanning = 0;                 // authored, seconds
    float _maxAngle = 0;                                // authored: how far to each side

    Ref<Transform> _target;

private:
    float _panAngle = 0;
    int _direction = 1;
};

// A short film: the player's ship, the way to the place, and the place, until another view is chosen.
class CamModLookSwoopPan : public CamModIslandRaise {
    DESCRIBED(CamModLookSwoopPan)
public:
    enum class eLookSwoopPanState { SHIP = 0, LOOKING = 1, SWOOPING = 2, PANNING = 3 };

    eCameraMods _pModType() const override { return eCameraMods::LOOK_SWOOP_PAN; }
    eLookSwoopPanState _pCurrentState() const { return _currentState; }
    void StartUse() override;
    void Update() override;

private:
    void ShowShip();
    void Swoop();

    float _stopDistanceFromTargetGameplay = 0;                              // authored, and so on: where the swoop ends
    float _smoothingMultiplierGamePlay = 0, _positionEaseTimeGameplay = 0;  // shares of the way in a second
    float _pauseTimer = 0;                                                  // seconds for the ship
    float _lookAtAccuraccy = 1;
    float _elevationAngleFromTargetGameplay = 0, _distanceFromTargetGameplay = 0;
    float _shipSmoothingMultiplierGamePlay = 0, _shipPositionEaseTimeGameplay = 0;

    eLookSwoopPanState _currentState = eLookSwoopPanState::LOOKING;
    float _time = 0;
};

// Stands beside a pirate and looks at the place.
class CamModLookAtFromTarget : public CamModBase {
    DESCRIBED(CamModLookAtFromTarget)
public:
    eCameraMods _pModType() const override { return eCameraMods::LOOK_AT_FROM_TARGET; }
    const Ref<Transform>& _pTarget() const { return _target; }
    void _pTarget(const Ref<Transform>& target) { _target = target; }
    void StartUse() override;
    void Update() override;

private:
    Vec3 _lookOffsetPanning, _offsetFromTarget;  // authored
    float _positionEaseTimePanning = 0;          // authored, seconds

    Ref<Transform> _target, _hopperTarget;
};
