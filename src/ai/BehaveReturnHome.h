// Goes back to the brain's home, and then does what it does by default.
#pragma once

#include "ai/BehaveMoveCore.h"

class BehaveReturnHome : public BehaveMoveCore {
public:
    static constexpr int ID = eBehaviourCore::RETURN_HOME;
    int _pBehaviourType() const override { return ID; }

    void _pDestroyOnArrival(bool value) { _destroyOnArrival = value; }  // the actor goes back to its pool

    void OnUpdate() override;

private:
    bool _destroyOnArrival = false;
};
