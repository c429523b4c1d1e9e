// One skull for each ship that the player has sunk in the battle: they come one after another, each with its own sparks.
#pragma once

#include "runtime/core/Routine.h"
#include "runtime/core/SceneObject.h"

class SunkShips : public Component {
    DESCRIBED(SunkShips)
public:
    void Count(int ships);

private:
    Routine Add(int ships);

    Ref<SceneObject> _skull;  // authored: the template, beside which they stand

    std::vector<Ref<SceneObject>> _skulls;
    RoutineHandle _counting;
};
