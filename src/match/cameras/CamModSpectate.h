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

// Flies wherever it is steered. Turns by drags to the side, comes nearer by drags up and down.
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

    void StartUse() override;
    void Update() override;
    void SnapToTargets() override;
    Vec3 ValidateFinalCameraPos(Vec3 pos) const override;
    Vec3 ValidateFinalLookAtPos(Vec3 pos) const override;

private:
    float _pDistOffsetMiddle() const { return (_distLookOffsetMin + _distLookOffsetMax) / 2; }
    void Fly();
    float Turn() const;  // degrees, this frame

    float _distRadiusMin = 4;  // authored, metres, and so on
    float _distLookOffsetMin = 10, _distLookOffsetMax = 20;
    float _heightFromWater = 10;
    float _speedRotateMax = 2700;     // degrees a second for a drag over the whole screen
    float _speedOffsetChangeMax = 5;  // metres a second, the same
    float _speedPosMaxOverride = 35, _speedLookAtMaxOverride = 35;

    float _distLookOffsetCurrent = 0;
};
