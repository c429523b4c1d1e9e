// A kraken comes up, strikes with one tentacle after the other, and goes under again.
#pragma once

#include <vector>

#include "runtime/core/Component.h"

class ParticleSystem;
class StateMachine;

// The clips of its state machine tell when it is up and when it is gone; those of a tentacle, with an Env_KrakenAttackReset
// beside them, when the next one is due.
class Env_KrakenAttack : public Component {
    DESCRIBED(Env_KrakenAttack)
public:
    static constexpr const char *DO_ATTACK = "DoAttack", *RETREAT = "Retreat";  // parameters: tentacles', its own

    void RandomAttack();  // or it goes, when it has struck often enough
    void KrakenRetreat();
    void FinishedRaising();       // by its clip
    void OnFinishedRetreating();  // by its clip

    void OnCreation() override;

private:
    // Authored.
    std::vector<Ref<StateMachine>> KrakenTentacles;
    Ref<ParticleSystem> inkPFX, retreatPFX;  // while it is up; when it goes
    int _maxAttacks = 10;
    float _tentacleIdle_MinSpeed = 0.5f, _tentacleIdle_MaxSpeed = 1;

    int _numberOfAttacks = 0;  // since it came up
    bool _isRaised = false;
    Ref<StateMachine> _thisAnimator;
};
