/*
 * Has no frame update: clip events drive the attack. FinishedRaising starts the first strike, and
 * further calls of RandomAttack choose an idle tentacle each, until the count of strikes sends the
 * kraken into KrakenRetreat. OnFinishedRetreating then switches the parent object off.
 */
#include "hazards/Env_KrakenAttack.h"

#include "hazards/Env_TentacleTrapAnimDesync.h"
#include "hazards/HazardTools.h"
#include "runtime/animation/StateMachine.h"
#include "runtime/core/Random.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/ParticleSystem.h"

DESCRIBE(Env_KrakenAttack, Component, KrakenTentacles, inkPFX, retreatPFX, _maxAttacks, _tentacleIdle_MinSpeed,
         _tentacleIdle_MaxSpeed, FinishedRaising, OnFinishedRetreating)

void Env_KrakenAttack::OnCreation() {
    _thisAnimator = Object().Get<StateMachine>();
    Env_TentacleTrapAnimDesync::Desync(KrakenTentacles, _tentacleIdle_MinSpeed, _tentacleIdle_MaxSpeed);
}

void Env_KrakenAttack::FinishedRaising() {
    _isRaised = true;
    RandomAttack();
    Hazards::PlaySound("GAME_OBST_KRAKEN", transform().Position());
}

// A tentacle is free while its attack parameter is off. If none is free the call does nothing, not
// even retreat. With _maxAttacks at 10, the first call after the tenth strike that finds a free
// tentacle starts the retreat.
void Env_KrakenAttack::RandomAttack() {
    if (!_isRaised) return;
    std::vector<StateMachine*> free;
    for (const Ref<StateMachine>& tentacle : KrakenTentacles)
        if (tentacle && !tentacle->GetBool(DO_ATTACK)) free.push_back(tentacle.Get());
    if (free.empty()) return;
    if (_numberOfAttacks >= _maxAttacks) return KrakenRetreat();
    StateMachine& chosen = *free[size_t(Random::Int(0, int(free.size())))];
    // A strike runs at normal speed, whatever idle speed Desync gave the tentacle.
    chosen.SetSpeed(1);
    chosen.SetBool(DO_ATTACK, true);
    ++_numberOfAttacks;
}

void Env_KrakenAttack::KrakenRetreat() {
    // From here on, calls from tentacles that are still striking are ignored.
    _isRaised = false;
    _numberOfAttacks = 0;
    if (_thisAnimator) _thisAnimator->SetBool(RETREAT, true);
    if (retreatPFX) retreatPFX->Play();
    if (inkPFX) inkPFX->Stop();
    Hazards::PlaySound("GAME_OBST_KRAKEN", transform().Position());
}

void Env_KrakenAttack::OnFinishedRetreating() {
    if (_thisAnimator) _thisAnimator->StopPlayback();
    if (Object().Parent()) Object().Parent()->SetActive(false);
}
