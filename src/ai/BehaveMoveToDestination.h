// Walks to a place over the waypoints of the island, and finishes there, or when it is stuck.
#pragma once

#include "ai/BehaveMoveToDestTraversePath.h"
#include "ai/BrainProject.h"

class BehaveMoveToDestination : public BehaveMoveToDestTraversePath {
public:
    static constexpr int ID = eBehaviourProject::HOPPER_MOVE_TO_DEST;
    int _pBehaviourType() const override { return ID; }

    void SetDestination(Vec3 destination);  // after the push

    void OnUpdate() override;
};
