// Sails to a thing that floats, until it is there or the thing has gone or moved.
#pragma once

#include "ships/captains/BehaveBoatErrand.h"

class Transform;

class BehaveBoatMoveGoToDestination : public BehaveBoatErrand {
public:
    static constexpr int ID = eBehaviourProject::BOAT_MOVE_GOTO_DEST;
    int _pBehaviourType() const override { return ID; }

    void GoTo(const Ref<Transform>& thing);  // after the push

    void InitialiseData() override;
    void OnUpdate() override;
    void OnFixedUpdate() override;

private:
    static constexpr float TIME_FAILSAFE = 30;

    Ref<Transform> _transDest;
    Vec3 _posThing;         // where it was when we set out
    float _timeBeside = 0;  // seconds
};
