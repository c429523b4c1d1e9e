// Shows whoever is in the storm, or soon will be, the shortest way to calm water, round the islands that lie between. It says
// what it means to a newcomer when it first appears, and to all who come into the storm.
#pragma once

#include "ui/hud/HUDPointer.h"

class ActorLogicBoat;
class AvoidableIsland;

class HUDSafetyPointer : public HUDPointer {
    DESCRIBED(HUDSafetyPointer)
public:
    static constexpr float SPEED = 30;  // metres a second, when the way turns

    static bool IsNeededBy(const ActorLogicBoat& ship);
    static bool IsAtEdge(
        const ActorLogicBoat& ship);  // of the storm, or in it: whoever has been led there isn't through yet

    void OnActivation() override {
        _isNew = true;
        _isInStorm = false;
    }
    void EachFrame() override;

private:
    static constexpr const char* MEANING = "IN_GAME_MESSAGING.SHELTER";

    Vec3 FindNextGoal(Vec3 from, Vec3 goal);
    void TellOfStorm();

    Ref<AvoidableIsland> _island;  // that lies in the way
    bool _clockwise = false;       // round it
    bool _isNew = true, _isInStorm = false;
    double _toldUntil = 0;  // Time::Now() then
};
