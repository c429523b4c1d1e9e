// How the camera looks at the player's own ship.
#pragma once

#include "presentation/camera/CamModBase.h"

class ActorLogicProject;

// Stands still until the player has a ship.
class CamModWaitingToStart : public CamModBase {
    DESCRIBED(CamModWaitingToStart)
public:
    eCameraMods _pModType() const override { return eCameraMods::WAITING_TO_START; }
    void SetLookAtPos(Vec3 pos) { _posLookAtDesired = pos; }
    void StartUse() override;
    void Update() override;
};

// Sees it from above and behind, and always looks north: the ship turns, the view does not. It leans towards those that
// are near, so that a fight stands in the middle and not under the buttons; towards calm water when the storm is at hand;
// and else the way the ship sails. Before the start it looks far out, to the islands, and then comes down to the ship. A
// wreck it sees from where nothing stands before it.
class CamModShipFollow : public CamModBase {
    DESCRIBED(CamModShipFollow)
public:
    eCameraMods _pModType() const override { return eCameraMods::SHIP_FOLLOW; }
    void StartUse() override;
    void Update() override;

private:
    Vec3 Offset() const;
    Vec3 Lean() const;
    Vec3 TowardsVictor() const;
    float DistanceFromWreck(Vec3 lean) const { return _distanceFromWreck + lean.Length() * 1.4f; }  // metres
    float FreeSide() const;
    Vec3 TowardsCalm() const;
    float PastButtons(Vec3 lean) const;
    Vec3 InViewOfLastFoe(Vec3 lean) const;
    static bool IsInLastRing();
    void ComeDown();

    float _elevationAngleFromTargetGameplay = 0;  // authored, degrees
    float _distanceFromTargetGameplay = 0;        // authored, metres
    float _distanceFromWreck = 0;                 // authored, metres: closer, once the ship sinks
    float _elevationToWreck = 0;                  // authored, degrees
    float _wreckEaseTime = 0;                     // authored, seconds: until it is there
    float _smoothingMultiplierGamePlay = 0;       // authored: share of the way to the ship in a second
    float _positionEaseTimeGameplay = 0;          // authored, seconds
    float _leanRange = 0;                         // authored, metres: who is farther away does not count
    float _leanMost = 0;                          // authored, metres
    float _leanSouth = 1;                         // authored: so many times as far to the south
    float _southCounts = 1;                       // authored: above 1, who is there weighs more than others
    float _leanEaseTime = 0;                      // authored, seconds
    float _leanAhead = 0;                         // authored, metres: at full speed, with nobody near
    float _leanCalm = 0;                          // authored, metres: out of the storm
    float _leanSouthMost = 0;                     // authored, metres: with all that
    float _freeEast = 0;                          // authored, metres: farther off, the buttons lie over the south
    float _leanToMiddle = 0;                      // authored: in the last ring, a share of the way there
    float _elevationInLastRing = 0;               // authored, degrees: there is less to see afar than storm
    float _elevationBeforeStart = 0;              // authored, degrees
    float _timeBeforeStart = 0, _timeDown = 0;    // authored, seconds: it looks far out, and comes down

    Ref<ActorLogicProject> _targetActor;
    Vec3 _lean;
    float _distance = 0;   // metres
    float _elevation = 0;  // degrees
    float _down = 0;       // the same to a wreck
    float _side = 0;       // degrees from the south: there the view on the wreck is free
    float _steep = 0;      // how far it has come to look down on the last ring
    bool _isBeforeStart = false;
};

// Goes round a ship.
class CamModPan : public CamModBase {
    DESCRIBED(CamModPan)
public:
    eCameraMods _pModType() const override { return eCameraMods::PAN; }
    const Ref<ActorLogicProject>& _pTargetOverride() const { return _panOverride; }
    void _pTargetOverride(const Ref<ActorLogicProject>& actor) { _panOverride = actor; }
    // From where the ship is seen from the front quarter, in the light, with nothing in between nor behind its masts.
    void ShowBestSide();
    // The same for a winner: lower, nearer and nearer, and faster round. Whichever way his ship lies, it should then show
    // its bow and the side in the light: its forward for that.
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
