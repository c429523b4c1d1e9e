// Where the race ends.
#pragma once

#include <set>
#include <vector>

#include "engine/core/ControllerBase.h"
#include "runtime/core/Bindings.h"
#include "runtime/core/Maths.h"

class ActorLogicCharacter;

// With a trigger across the track. Every machine sees every runner cross it, and tells so.
class FinishLine : public ControllerBase<FinishLine> {
    DESCRIBED(FinishLine)
public:
    static constexpr float PATH_FINDING_DESTINATION_RANDOM_OFFSET = 5;  // metres to each side

    Vec3 GetPathFindingDestination() const;  // where a bot may head for; another place each time

    void OnTriggerEntered(Collider& other) override;
    void EachFrame() override;

protected:
    bool TakesPlaceOf(FinishLine&) override { return true; }

private:
    void OnArrived(const ActorLogicCharacter& runner);

    // Authored.
    Ref<Transform> _pathFindingTarget;  // the line itself when none
    Bindings<> _onFirst;                // the first runner is there

    std::set<int> _charactersFinished;  // by the ids of their actors
    std::vector<Ref<ActorLogicCharacter>> _seenToArrive;
};
