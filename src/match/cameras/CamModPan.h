// The camera goes round a ship.
#pragma once

#include "presentation/camera/CamModBase.h"

class ActorLogicProject;

class CamModPan : public CamModBase {
    DESCRIBED(CamModPan)
public:
    eCameraMods _pModType() const override { return eCameraMods::PAN; }
    const Ref<ActorLogicProject>& _pTargetOverride() const { return _panOverride; }
    void _pTargetOverride(const Ref<ActorLogicProject>& actor) { _panOverride = actor; }
    void StartUse() override;
    void Update() override;

private:
    void LookAt(const ActorLogicProject& actor);  // one step further round
    Vec3 Goal(const ActorLogicProject& actor) const;

    Vec3 _lookOffsetPanning, _offsetFromTargetPanning;  // authored
    float _panSpeed = 0;                                // authored, degrees a second
    float _positionEaseTimePanning = 0;                 // authored, seconds

    float _panAngle = 38;  // goes on from the last time; the first one sees the lit side of a bow
    Ref<ActorLogicProject> _targetActor, _panOverride;
};
