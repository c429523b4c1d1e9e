// Traps that lie still and strike now and then, or when somebody comes.
#pragma once

#include "islands/traps/ObstacleApplyForce.h"

class ParticleSystem;
class StateMachine;

// Its animation does the work: told to go, it shows what is coming, and calls the strike by an event. The state machine is
// on its own object or below.
class ObstacleTimedStrike : public ObstacleApplyForce {
    DESCRIBED(ObstacleTimedStrike)
public:
    void StartOperation() override;
    void StopOperation() override;
    void OnHopperEnteredTriggerVolume(int triggerGroupId, const Hopper& hopper) override;

    void OnCreation() override;
    void EachFrame() override;

protected:
    using Effects = std::vector<Ref<ParticleSystem>>;

    virtual void BeginStrike();  // tells the animation to go
    virtual float _pPeriod() const = 0;
    virtual float _pTimeUp() const { return 1.5f; }  // seconds that a strike takes of the next wait
    virtual float LongestHeadStart() const { return _pPeriod() + _pTimeUp(); }

    // By the animation, at the moment of the blow. What is seen and heard of it is so only in view.
    void Strike(const char* sound, const Effects& effects);
    void PushLocalHoppers();
    StateMachine* _pAnims() const { return _anims.Get(); }

private:
    // Authored.
    bool _springOnTrigger = false;  // it waits for somebody to come, not for its time
    bool _randomiseTimePeriod = false;
    float _timeOffsetStart = 0;  // seconds

    float _timerRaise = 0;  // seconds
    Ref<StateMachine> _anims;
};
