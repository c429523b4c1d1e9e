// One way for the camera to look at the game.
#pragma once

#include <optional>

#include "runtime/core/DataAsset.h"
#include "runtime/core/Enum.h"
#include "runtime/core/Maths.h"

class ControllerCamera;
class Transform;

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
    // How it travels, damped. None: as the controller has it.
    virtual std::optional<float> _pSpeedPosMaxOverride() const { return {}; }  // metres a second
    virtual std::optional<float> _pSpeedLookAtMaxOverride() const { return {}; }
    virtual std::optional<float> _pAccelPosSpeedOverride() const { return {}; }
    virtual std::optional<float> _pAccelLookAtSpeedOverride() const { return {}; }
    virtual std::optional<float> _pDistForMaxSpeedOverride() const { return {}; }  // from the goal, metres

    virtual void Update();
    virtual void StartUse();
    virtual void FinishUse() { _isActive = false; }
    virtual void SnapToTargets() {}
    // The last word on where the camera really is, and what it looks at.
    virtual Vec3 ValidateFinalCameraPos(Vec3 pos) const { return pos; }
    virtual Vec3 ValidateFinalLookAtPos(Vec3 pos) const { return pos; }
    // From where it is drawn when something stands in its way; its travel doesn't heed that.
    virtual Vec3 KeepClear(Vec3 pos) { return pos; }

protected:
    // Without a controller there is no target.
    Ref<Transform> Target() const;
    // Begins where the camera is, and shows the screen at once if it was covered.
    void BeginFromHere(bool clearsFade);

    Vec3 _posCamDesired, _posLookAtDesired;

private:
    bool _updateWhenNotActive = false;  // authored

    bool _isActive = false;
    float _timeActive = 0;  // seconds
    Ref<ControllerCamera> _controller;
};
