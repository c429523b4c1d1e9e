// Shows whoever is in the storm, or soon will be, the shortest way to calm water, round the islands that lie between. It says
// what it means to a newcomer when it first appears, and to all who come into the storm.
#pragma once

#include "ai/SeaRoute.h"
#include "ui/hud/HUDPointer.h"

class ActorLogicBoat;

class HUDSafetyPointer : public HUDPointer {
    DESCRIBED(HUDSafetyPointer)
public:
    static constexpr float SPEED = 60;  // metres a second, when the way turns

    static bool IsNeededBy(const ActorLogicBoat& ship);
    static bool IsAtEdge(
        const ActorLogicBoat& ship);  // of the storm, or in it: whoever has been led there isn't through yet

    void OnActivation() override;
    void EachFrame() override;

private:
    static constexpr const char* MEANING = "IN_GAME_MESSAGING.SHELTER";

    void Lead(Vec3 place);
    void ChooseRoute(Vec3 place);
    void TellOfStorm();

    SeaRoute _route;
    double _looksAgain = 0;  // for a shorter one: Time::Now() then
    bool _isNew = true, _isInStorm = false;
    double _toldUntil = 0;  // Time::Now() then
};
