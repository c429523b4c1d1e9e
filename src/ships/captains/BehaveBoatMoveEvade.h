// Flees from a cursed ship as long as the lookout sees one.
#pragma once

#include "ships/captains/BehaveBoatErrand.h"

class Transform;

class BehaveBoatMoveEvade : public BehaveBoatErrand {
public:
    static constexpr int ID = eBehaviourProject::BOAT_MOVE_EVADE;
    int _pBehaviourType() const override { return ID; }

    void Evade(const Ref<Transform>& threat);  // after the push

    void InitialiseData() override;
    void OnUpdate() override;

private:
    static constexpr float TIME_REPLAN = 10, DIST_REPLAN_SQRD = 25, ROTATE_ANGLE = 30;

    void Plan();

    Ref<Transform> _transAvoid;
    Vec3 _posTransAtPlan;
};
