/*
 * Carries a pickup through its life: placed, spawned after an optional delay, collected once, then
 * given back to its local pool or destroyed. SetUp wipes the state of the last use and starts the
 * spawn timer, and EachFrame runs that timer and the one that follows a collection. Subclasses
 * decide who may take it and claim it through Collect or CollectFor, while the animation reports
 * back through OnAnimTrigReady.
 */
#include "ships/pickups/PickupBase.h"

#include "net/pools/PoolHubLocal.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/animation/StateMachine.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Collider.h"
#include "runtime/picture/ParticleSystem.h"
#include "ships/ActorLogicBoat.h"
#include "ships/SeaMatch.h"
#include "ships/pickups/ControllerPickupsInArea.h"

DESCRIBE(PickupBase, Component, _type, _magnitude, _fxAttract, OnAnimTrigReady, OnAnimTrigPop)

void PickupBase::OnCreation() {
    _anims = Object().Get<StateMachine>();
    _collider = Object().Get<Collider>();
    if (_collider) _collider->SetEnabled(false);
    Trigger("Reset");
}

bool PickupBase::Trigger(const char* name) {
    if (_anims) _anims->SetTrigger(name);
    return bool(_anims);
}

void PickupBase::SetUp(Vec3 position, Quat rotation, float spawnDelay) {
    if (_collider) _collider->SetEnabled(false);
    transform().SetPose(position, rotation);
    _placed = position;
    Trigger("Reset");
    _collected = false;
    _carrier = nullptr;
    _askedAt = 0;
    _timerDeath = 0;
    _timerSpawn = spawnDelay;
    // Comes last: without an animation, Spawn goes straight on to OnAnimTrigReady, which reads
    // _collected and turns the collider back on.
    if (spawnDelay <= 0) Spawn();
}

void PickupBase::EachFrame() {
    // True only in the frame in which the timer crosses zero. A timer at 0 or below is off, so
    // nothing fires twice.
    const auto runsOut = [](float& timer) { return timer > 0 && (timer -= Time::Delta()) <= 0; };
    if (!_persist && runsOut(_timerDeath)) return TimeIsUp();
    if (runsOut(_timerSpawn)) Spawn();
}

void PickupBase::Spawn() {
    if (!Trigger("Spawn")) OnAnimTrigReady();
}

void PickupBase::OnAnimTrigReady() {
    if (_collider) _collider->SetEnabled(true);
    // Taken while still appearing: PlayCollected has already stopped these effects, and they must
    // not start again.
    if (_collected) return;
    for (const Ref<ParticleSystem>& effect : _fxAttract)
        if (effect) effect->Play();
}

void PickupBase::OnAnimTrigPop() {
    if (ControllerCamera::IsInView(transform().Position()))
        SoundFacade::PlayOneShotSFX("GAME_PICKUP_POP", transform().Position());
}

bool PickupBase::Collect(float timeDeath) {
    if (_collected || _timerSpawn > 0) return false;
    _collected = true;
    _timerDeath = timeDeath;
    return true;
}

void PickupBase::AskFor(ActorLogicBoat& ship) {
    constexpr double Patience = 1;  // seconds
    // Asked at 12.0, it ignores further calls until 13.0, then asks again in case no answer has
    // come.
    if (_askedAt > 0 && Time::Now() < _askedAt + Patience) return;
    _askedAt = Time::Now();
    const int area = _controller ? _controller->_pIdController() : -1;
    if (const auto& match = SeaMatch::Get())
        match->MessageSend_GameManagersAll_TakeChest(area, ship._pIdActor(), _placed);
    else TakenBy(ship);
}

bool PickupBase::CollectFor(ActorLogicBoat& ship) {
    if (!Collect()) return false;
    _carrier = ship;
    PlayCollected(ship._pIsPlayer());
    return true;
}

void PickupBase::PlayCollected(bool isLocalPlayer) {
    for (const Ref<ParticleSystem>& effect : _fxAttract)
        if (effect) effect->Stop();
    if (_anims) _anims->ClearTrigger("Spawn");
    Trigger(isLocalPlayer ? "CollectLocal" : "CollectRemote");
    if (ControllerCamera::IsInView(transform().Position()))
        SoundFacade::PlayOneShotSFX(isLocalPlayer ? "GAME_PICKUP_GENERIC" : "GAME_PICKUP_MISS", transform().Position());
}

void PickupBase::Return() {
    // Only the first call after an activation gets through, so one object is never handed back
    // twice.
    if (!std::exchange(_inPlay, false)) return;
    const Ref<PoolHubLocal>& pools = PoolHubLocal::_pInstance();
    if (_poolToReturnToLocal == ePooledTypeLocal::INVALID || !pools ||
        !pools->ReturnInstance(Object().Id(), _poolToReturnToLocal))
        Destroy(Object());
}
