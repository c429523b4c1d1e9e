// How the camera looks at the battle of others, steered like a ship.
#pragma once

#include <memory>

#include "presentation/camera/CamModBase.h"

class ActorLogicBoat;
class BoatController_Human;

// What both forms share: a point over the sea that the player steers.
class CamModSpectateBase : public CamModBase {
    DESCRIBED(CamModSpectateBase)
public:
    CamModSpectateBase();
    ~CamModSpectateBase() override;

    eCameraMods _pModType() const override { return eCameraMods::SPECTATE; }
    const std::unique_ptr<BoatController_Human>& _pControllerSpectate() const { return _controllerSpectate; }
    void StartUse() override;

protected:
    Vec3 Steering();  // on the sea, this frame's; zero without a finger
    static Vec3 InBattleArea(Vec3 point);

    float _speedMoveSpectate = 10;  // authored, metres a second

private:
    std::unique_ptr<BoatController_Human> _controllerSpectate;
};

// Always looks north.
class CamModSpectate : public CamModSpectateBase {
    DESCRIBED(CamModSpectate)
public:
    void Update() override;

private:
    float _elevationAngleFromTargetSpectate = 0, _positionEaseTimeSpectate = 0, _distanceFromTargetSpectate = 0;
};

// Goes with a ship that fights, first with the one that the camera is given as its target. Who steers looks round it, and
// comes back soon after. Turns by drags to the side, comes nearer by drags up and down.
class CamModSpectate2 : public CamModSpectateBase {
    DESCRIBED(CamModSpectate2)
public:
    bool _pUsesPositionDampingLookAt() const override { return true; }
    bool _pUsesPositionDampingCamPos() const override { return true; }
    std::optional<float> _pSpeedPosMaxOverride() const override { return _speedPosMaxOverride; }
    std::optional<float> _pSpeedLookAtMaxOverride() const override { return _speedLookAtMaxOverride; }
    std::optional<float> _pAccelPosSpeedOverride() const override { return 4 * _speedPosMaxOverride; }
    std::optional<float> _pAccelLookAtSpeedOverride() const override { return 4 * _speedLookAtMaxOverride; }
    std::optional<float> _pDistForMaxSpeedOverride() const override { return 0.f; }

    const Ref<ActorLogicBoat>& _pWatched() const { return _watched; }

    void StartUse() override;
    void Update() override;
    void SnapToTargets() override;
    Vec3 ValidateFinalCameraPos(Vec3 pos) const override;
    Vec3 ValidateFinalLookAtPos(Vec3 pos) const override;

private:
    static constexpr float TIME_WITH_TARGET = 6;  // seconds, also while it is alone

    float _pDistOffsetMiddle() const { return (_distLookOffsetMin + _distLookOffsetMax) / 2; }
    void GoWithAShip();
    void LookRound();

    float _distRadiusMin = 4;  // authored, metres, and so on
    float _distLookOffsetMin = 10, _distLookOffsetMax = 20;
    float _heightFromWater = 10;
    float _speedRotateMax = 90;       // degrees a second for a drag over the whole screen
    float _speedOffsetChangeMax = 5;  // metres a second, the same
    float _speedPosMaxOverride = 35, _speedLookAtMaxOverride = 35;
    float _lookRoundMost = 10;  // metres from what the fight's ships have between them
    float _lookRoundTime = 3;   // seconds until it goes back there

    float _distLookOffsetCurrent = 0;
    Ref<ActorLogicBoat> _watched;
    float _timeAlone = 0;  // how long nobody has been near the watched ship, seconds; below 0: it has longer
    Vec3 _fight, _round;   // where it is, and how far the player has steered away
    float _timeRound = 0;  // since he last steered, seconds
};
