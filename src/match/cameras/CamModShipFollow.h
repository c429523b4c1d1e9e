// How the player sees his own ship in the battle.
#pragma once

#include <vector>

#include "match/cameras/WreckView.h"
#include "presentation/camera/CamModBase.h"

class ActorLogicProject;

// From above and behind, always looking north: the ship turns, the view does not. What it looks at leans away from the ship:
// towards others near by, towards calm water when the storm is at hand, else the way the ship sails. Before the start it
// looks far out to the islands, and then comes down to the ship; whoever has yet to learn to steer sees his from near by.
// It goes close to a wreck, on a side where nothing is in the way, and then to who has sunk it, or back where he is far. The
// last one of a match it sees from quite near, low over the water.
class CamModShipFollow : public CamModBase {
    DESCRIBED(CamModShipFollow)
public:
    eCameraMods _pModType() const override { return eCameraMods::SHIP_FOLLOW; }
    void StartUse() override;
    void Update() override;
    void StayClose(bool on);  // until it is used anew

private:
    Vec3 Offset() const;
    void UpdateElevation();
    float Passed() const;
    bool IsAtWreck() const;
    static bool IsInLastRing();

    float Closeness() const;  // 1 if all who are near are very near
    std::vector<Vec3> WaysToFoes(float range) const;

    // _Lean: metres on the sea, from the ship to what the camera looks at
    Vec3 Lean() const;
    Vec3 TowardsCalm() const;
    float PastButtons(Vec3 lean) const;
    Vec3 InViewOfLastFoe(Vec3 lean) const;

    void BeginAtWreck();
    void LookAtLastWreck();

    // Authored. Angles are degrees above the sea, distances metres, times seconds.
    float _elevationAngleFromTargetGameplay = 0, _distanceFromTargetGameplay = 0;
    float _smoothingMultiplierGamePlay = 0;  // share of the way to the ship in a second
    float _positionEaseTimeGameplay = 0;
    float _elevationBeforeStart = 0, _timeBeforeStart = 0, _timeDown = 0;  // it looks far out, and comes down
    float _elevationInLastRing = 0;                                        // steeper: afar there is only storm
    float _distanceInCloseFight = 0, _closeEaseTime = 0;                   // steeper, too: masts hide less
    float _elevationClose = 0, _distanceClose = 0;                         // while it stays so
    float _elevationToWreck = 0, _distanceFromWreck = 0, _wreckEaseTime = 0;
    float _elevationToLastWreck = 0, _distanceFromLastWreck = 0;

    float _leanEaseTime = 0;
    float _leanRange = 0, _leanMost = 0;  // towards others: who is farther away doesn't count; the limit
    float _southCounts = 1;               // above 1, those in the south weigh more
    float _leanAhead = 0;                 // at full speed, with nobody near
    float _leanSouth = 1;                 // so many times as far to the south, where buttons cover the view
    float _leanCalm = 0;                  // out of the storm
    float _leanToMiddle = 0;              // in the last ring: a share of the way there
    float _leanSouthMost = 0;             // with all that, or the ship would be at the upper edge
    float _freeEast = 0;                  // farther east, the fire buttons cover the south

    Ref<ActorLogicProject> _targetActor;
    WreckView _wreck;
    Vec3 _lean;
    float _distance = 0, _elevation = 0;
    float _closeness = 0;
    float _toWreck = 0, _toLastRing = 0, _toShip = 0;  // how far it has come to look at them, 0 to 1
    bool _isBeforeStart = false, _isAtLastWreck = false, _staysClose = false;
};
