// An arm out of the water that sweeps pirates off their feet.
#pragma once

#include "islands/traps/ObstacleTimedStrike.h"

class ObstacleTentacle : public ObstacleTimedStrike {
    DESCRIBED(ObstacleTentacle)
public:
    void OnAnimTrigAttack();

protected:
    void BeginStrike() override;
    float _pPeriod() const override { return _timeBetweenAttack; }

private:
    float _timeBetweenAttack = 5;  // authored: seconds
};

// On the animated object below it, whose clip calls it.
class AnimEventsTentacle : public Component {
    DESCRIBED(AnimEventsTentacle)
public:
    void CallNextAttack();
};
