// A ship's lookouts: one over the bow, not far, and one on each side. Nobody looks astern.
#pragma once

#include "ai/SenseBase.h"

class ActorLogicProject;

class SenseVisionBoat : public SenseBase {
public:
    static constexpr float TIME_BETWEEN_UPDATE = 0.25f, SIGHT_RANGE_FRONT = 20;

    // Half the angles of what they see, in degrees; 0 over the bow: nobody there.
    SenseVisionBoat(ActorLogicProject& owner, KnowledgeSystemBase& knowledgeSystem, float sightRange,
                    float visionAngleFront, float visionAngleSides);

    // On which side an actor was seen last; NUM_SIDES: nowhere.
    eBoatSides WhatSideIsBoatOn(int actorId) const;
    // Ships only, nearest first.
    const std::vector<ActorProjectInRange>& _pAllVisibleBowActors() const { return _allVisibleBow; }
    bool _pHasBowThreat() const { return !_allVisibleBow.empty(); }
    void Forget() override;

protected:
    void UpdateSense() override;

private:
    void LookAt(ActorLogicProject& actor, float rangeFront);
    eBoatSides SideOf(Vec3 direction) const;  // NUM_SIDES when nobody looks there

    bool _usesBow;
    float _cosVisionForward, _cosVisionSide;
    std::vector<ActorProjectInRange> _allVisibleBow;
};
