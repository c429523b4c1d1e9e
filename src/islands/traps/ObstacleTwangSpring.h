// A board on a spring that is wound up and let go.
#pragma once

#include "islands/traps/ObstacleTimedStrike.h"

class ObstacleTwangSpring : public ObstacleTimedStrike {
    DESCRIBED(ObstacleTwangSpring)
public:
    const char* _pPreWarnAnimBool() const { return _longPreWarn ? ANIMBOOL_GO_LONG : ANIMBOOL_GO; }
    void OnAnimTrigRaise();
    void OnAnimTrigCrank();  // it is being wound up

protected:
    void BeginStrike() override;
    float _pPeriod() const override { return _timeBetweenRelease; }
    float LongestHeadStart() const override { return std::max(_pPeriod(), _pTimeUp()); }

private:
    // Authored.
    bool _longPreWarn = false;
    float _timeBetweenRelease = 5;  // seconds
    Effects _pfxOnRaise;
};
