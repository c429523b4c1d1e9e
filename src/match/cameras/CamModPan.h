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
    // Begins where the ship is seen from the front quarter, in the light, with nothing in between nor behind its masts.
    void ShowBestSide();
    // For a winner, whose ship can be turned: answers the forward with which it shows its bow and the side in the light.
    // Near: the camera is lower, goes round faster, and comes nearer and nearer.
    Vec3 ShowWinner(bool isNear);
    void StartUse() override;
    void Update() override;

private:
    void FindBestSide(bool anySide);
    void LookAt(const ActorLogicProject& actor);  // one step further round
    Vec3 Goal(const ActorLogicProject& actor) const;

    Vec3 _lookOffsetPanning, _offsetFromTargetPanning;  // authored
    float _panSpeed = 0;                                // authored, degrees a second
    float _positionEaseTimePanning = 0;                 // authored, seconds
    Vec3 _lookOffsetWinner, _offsetFromWinner;          // authored
    float _panSpeedWinner = 0;                          // authored, degrees a second
    float _approach = 0;                                // authored: to a winner, share of the way a second

    float _panAngle = 38;  // goes on from the last time; the first one sees the lit side of a bow
    bool _isForWinner = false;
    Ref<ActorLogicProject> _targetActor, _panOverride;
};
