// Goes to a point, and finishes there.
#pragma once

#include "ai/BehaveMoveCore.h"

// Who pushes it says where to, and what else ends it.
class BehaveMoveToPosition : public BehaveMoveCore {
public:
    static constexpr int ID = eBehaviourCore::MOVE_TO_POSIITON;
    int _pBehaviourType() const override { return ID; }

    void _pMoveToPos(Vec3 value) { _moveToPos = value; }  // zero: nowhere
    void _pFiniahOnDamage(bool value) { _finishOnDamage = value; }
    void _pFiniahOnThreat(bool value) { _finishOnThreat = value; }

    void InitialiseData() override;
    void OnUpdate() override;

private:
    bool _finishOnDamage = false, _finishOnThreat = false;
    float _healthOnStart = 0;
    Vec3 _moveToPos;
};
