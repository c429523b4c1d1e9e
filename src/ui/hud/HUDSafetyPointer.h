// Shows whoever is in the storm, or soon will be, the shortest way to calm water, round the islands that lie between; and says
// so when it first takes hold of a newcomer.
#pragma once

#include "ui/hud/HUDPointer.h"

class ActorLogicBoat;
class AvoidableIsland;

class HUDSafetyPointer : public HUDPointer {
    DESCRIBED(HUDSafetyPointer)
public:
    static constexpr float SPEED = 30;  // metres a second, when the way turns

    static bool IsNeededBy(const ActorLogicBoat& ship);

    void OnActivation() override { _isNew = true; }
    void EachFrame() override;

private:
    Vec3 FindNextGoal(Vec3 from, Vec3 goal);

    Ref<AvoidableIsland> _island;  // that lies in the way
    bool _clockwise = false;       // round it
    bool _isNew = true;
};
