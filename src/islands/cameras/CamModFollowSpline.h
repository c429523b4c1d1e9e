// The camera rides along a path while the player's pirate runs through a part of an island.
#pragma once

#include "presentation/camera/CamModBase.h"
#include "race/WayPoint.h"

class ActorLogicProject;

class CamModFollowSpline : public CamModBase {
    DESCRIBED(CamModFollowSpline)
public:
    eCameraMods _pModType() const override { return eCameraMods::FOLLOW_SPLINE; }
    bool _pUsesPositionDampingLookAt() const override { return true; }
    bool _pUsesPositionDampingCamPos() const override { return true; }
    // He is never out of the picture.
    std::optional<float> _pSpeedPosMaxOverride() const override { return _speedMax; }
    std::optional<float> _pSpeedLookAtMaxOverride() const override { return _speedMax; }
    std::optional<float> _pAccelPosSpeedOverride() const override { return _acceleration; }
    std::optional<float> _pAccelLookAtSpeedOverride() const override { return _acceleration; }
    std::optional<float> _pDistForMaxSpeedOverride() const override { return _distForMaxSpeed; }
    // Whoever chooses the view sets it afterwards, each time.
    void _pPath(const Ref<TrackPath>& path);
    void StartUse() override;
    void FinishUse() override;
    void Update() override;

private:
    void Frame();

    // Authored: metres a second, each second, and metres from where it wants to be.
    float _speedMax = 16, _acceleration = 40, _distForMaxSpeed = 2.5f;

    Ref<TrackPath> _path;
    Ref<ActorLogicProject> _targetActor;
    WayPointRef _wpCurrent;  // beside him
    Vec3 _posCentreSpline;   // the same, on the curve
};
