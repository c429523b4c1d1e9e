// One way for the camera to look at the game.
#pragma once

#include "runtime/core/DataAsset.h"
#include "runtime/core/Enum.h"
#include "runtime/core/Maths.h"

class ControllerCamera;
class SceneObject;

enum class eCameraMods {
    PAN = 0,
    SHIP_FOLLOW = 1,
    ISLAND_HOPPER_FOLLOW_V1 = 2,
    ISLAND_HOPPER_FOLLOW_V2 = 3,
    SWOOP_TO_TARGET = 4,
    CANNON_AIMING = 5,
    FLYING_FOLLOW = 6,
    SPECTATE = 7,
    WAITING_TO_START = 8,
    LOOK_SWOOP_PAN = 9,
    ISLAND_RAISE = 10,
    LOOK_AT_FROM_TARGET = 11,
    PIRATE_CELEBRATE = 12,
    FOLLOW_SPLINE = 13,
    FREE_MOVE = 14,
    NUM_MODS = 15  // also: none
};
DESCRIBE_ENUM(eCameraMods, PAN, SHIP_FOLLOW, ISLAND_HOPPER_FOLLOW_V1, ISLAND_HOPPER_FOLLOW_V2, SWOOP_TO_TARGET,
              CANNON_AIMING, FLYING_FOLLOW, SPECTATE, WAITING_TO_START, LOOK_SWOOP_PAN, ISLAND_RAISE,
              LOOK_AT_FROM_TARGET, PIRATE_CELEBRATE, FOLLOW_SPLINE, FREE_MOVE, NUM_MODS)

// A modifier tells each frame where the camera wants to be and what it wants to look at; who drives it moves the camera
// there. It is a shared asset: what it knows lasts from one use to the next, so each start sets what it needs.
class CamModBase : public DataAsset {
    DESCRIBED(CamModBase)
public:
    static constexpr float FOV_DEFAULT_PROJECT = 60;  // degrees

    // How the camera travels to where it wants to be. What is empty is up to the controller.
    struct Damping {
        std::optional<float> speedMax;      // metres a second
        std::optional<float> acceleration;  // metres a second, each second
    };

    bool _pIsActive() const { return _isActive; }
    bool _pIsAlwaysUpdate() const { return _updateWhenNotActive; }
    bool _pValid() const { return bool(_controller); }
    void SetController(ControllerCamera& controller) { _controller = controller; }

    virtual eCameraMods _pModType() const = 0;
    Vec3 _pPosCamDesired() const { return _posCamDesired; }
    Vec3 _pPosLookAtDesired() const { return _posLookAtDesired; }
    virtual float _pFovDesired() const { return FOV_DEFAULT_PROJECT; }  // degrees
    virtual float _pRollDesired() const { return 0; }                   // degrees

    // Undamped, the camera is at once where it wants to be.
    virtual bool _pUsesPositionDampingLookAt() const { return false; }
    virtual bool _pUsesPositionDampingCamPos() const { return false; }
    virtual bool _pUsesGlobalOffset() const { return false; }
    virtual Damping _pDampingCamPosOverride() const { return {}; }
    virtual Damping _pDampingLookAtOverride() const { return {}; }
    virtual std::optional<float> _pDistForMaxSpeedOverride() const { return {}; }

    virtual void Update();
    virtual void StartUse();
    virtual void FinishUse() { _isActive = false; }
    virtual void SnapToTargets() {}
    // The last word on where the camera really is, and what it looks at.
    virtual void ValidateFinalCameraPos(Vec3& /*pos*/) const {}
    virtual void ValidateFinalLookAtPos(Vec3& /*pos*/) const {}

protected:
    // Nothing of the driver: no target, and positions at zero.
    Ref<Transform> Target() const;
    Vec3 PosCameraNow() const;
    Vec3 PosLookAtNow() const;
    void ClearFade() const;

    Vec3 _posCamDesired, _posLookAtDesired;

private:
    bool _updateWhenNotActive = false;  // authored

    bool _isActive = false;
    float _timeActive = 0;  // seconds
    Ref<ControllerCamera> _controller;
};
