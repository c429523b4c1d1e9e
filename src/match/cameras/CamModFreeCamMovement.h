// For developers: W, A, S and D move the camera over the world.
#pragma once

#include "presentation/camera/CamModBase.h"

class CamModFreeCamMovement : public CamModBase {
    DESCRIBED(CamModFreeCamMovement)
public:
    eCameraMods _pModType() const override { return eCameraMods::FREE_MOVE; }
    bool _pUsesPositionDampingLookAt() const override { return true; }
    bool _pUsesPositionDampingCamPos() const override { return true; }
    // It keeps up with the keys.
    std::optional<float> _pSpeedPosMaxOverride() const override { return 5 * _speedCamMove; }
    std::optional<float> _pSpeedLookAtMaxOverride() const override { return 5 * _speedCamMove; }
    std::optional<float> _pAccelPosSpeedOverride() const override { return 50 * _speedCamMove; }
    std::optional<float> _pAccelLookAtSpeedOverride() const override { return 50 * _speedCamMove; }
    std::optional<float> _pDistForMaxSpeedOverride() const override { return 0; }
    void StartUse() override;
    void Update() override;

private:
    void Frame() { _posCamDesired = _posLookAtDesired + Vec3{0, _offsetY, -_offsetZ}; }

    // Authored: metres above and behind what it looks at, and metres a second.
    float _offsetY = 0, _offsetZ = 0, _speedCamMove = 0;
};
