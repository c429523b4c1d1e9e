// A vent that blows for a while.
#pragma once

#include "islands/traps/ObstacleTimedStrike.h"

// Who stands in it is lifted all the time, or, when it gives but one push, again as he leaves.
class ObstacleSteam : public ObstacleTimedStrike {
    DESCRIBED(ObstacleSteam)
public:
    static constexpr float TIME_UP = 3.5f;  // seconds for which it blows

    void OnAnimTrigRaise();

    void StartOperation() override;
    void StopOperation() override;
    void OnHopperExitedTriggerVolume(int triggerGroupId, const Hopper& hopper) override;
    void OnHopperStayTriggerVolume(int triggerGroupId, const Hopper& hopper) override;
    void EachFrame() override;

protected:
    float _pPeriod() const override { return _timeBetweenForce; }
    float _pTimeUp() const override { return TIME_UP; }

private:
    bool Blows() const { return _pActive() && _timerDuration > 0; }

    // Authored.
    float _timeBetweenForce = 5;  // seconds
    Effects _pfxOnRaise;

    float _timerDuration = 0;  // seconds
};
