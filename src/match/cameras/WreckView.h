// From where the camera sees a wreck, and how it goes on from there.
#pragma once

#include "runtime/core/Maths.h"
#include "runtime/core/Referable.h"

class ActorLogicBoat;
class ActorLogicProject;

// From a side on which nothing is in the way. After a moment it goes to who has sunk the ship, or draws back where he is far.
class WreckView {
public:
    // Metres to the wreck, degrees above the sea. `isLast`: the match is over.
    void Begin(const Ref<ActorLogicProject>& ship, float distance, float elevation, bool isLast);
    void Follow();  // each frame; it drifts
    void Pass(float seconds) { _time += seconds; }
    void End() { _time = 0; }

    Vec3 _pPlace() const { return _place; }                // on the sea
    float _pSide() const { return _side; }                 // degrees from the south
    bool _pIsVictorNear() const { return _isVictorNear; }  // both fit into one picture
    float _pDrawnBack() const;                             // 0 to 1
    Vec3 WayToVictor(float inSeconds = 0) const;           // from the wreck; none: he is sunk, too

    // What the camera looks at, beside the wreck.
    Vec3 BetweenThem() const;
    Vec3 PastWords(float distance) const;
    float Distance() const;  // of the camera

private:
    float TurnedToVictor() const;  // 0 to 1
    Vec3 SeenWayToVictor() const;
    bool IsLandOn(Vec3 way) const;  // from the wreck
    float DistanceFor(Vec3 way, float side) const;
    float FindFreeSide() const;
    float InTheWay(float side, Vec3 victor) const;

    Ref<ActorLogicProject> _ship;
    Ref<ActorLogicBoat> _victor;  // none: he is far away
    bool _isVictorNear = false, _isLast = false;
    float _least = 0, _elevation = 0;  // metres, degrees
    Vec3 _place;
    float _side = 0;
    float _time = 0;  // seconds since it began
};
