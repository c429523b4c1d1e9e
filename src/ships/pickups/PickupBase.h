// Things that ships and pirates collect by touching them. Every machine has its own copies.
#pragma once

#include <vector>

#include "net/pools/ePooledTypeLocal.h"
#include "runtime/core/Enum.h"
#include "runtime/core/SceneObject.h"

class ActorLogicBoat;
class Collider;
class ControllerPickupsInArea;
class ParticleSystem;
class StateMachine;

enum class ePickupType {
    CURRENCY_SOFT_GOLD_LAND = 0,
    CURRENCY_SOFT_GOLD_SEA = 1,
    CURRENCY_HARD_GEM_LAND = 2,
    CURRENCY_HARD_GEM_SEA = 3,
    CHEST_ISLAND = 4,
    CHEST_SEA = 5,
    BOOST_HEALTH = 6,
    BOOST_SPEED = 7,
    BOOST_DAMAGE = 8,
    POWERUP = 9,
    NUM_PICKUPS = 10
};
DESCRIBE_ENUM(ePickupType, CURRENCY_SOFT_GOLD_LAND, CURRENCY_SOFT_GOLD_SEA, CURRENCY_HARD_GEM_LAND,
              CURRENCY_HARD_GEM_SEA, CHEST_ISLAND, CHEST_SEA, BOOST_HEALTH, BOOST_SPEED, BOOST_DAMAGE, POWERUP,
              NUM_PICKUPS)

class PickupBase : public Component {
    DESCRIBED(PickupBase)
public:
    static constexpr float TIME_DEATH = 2;  // seconds from the collection to the pool

    ePickupType _pType() const { return _type; }
    virtual bool _pIsLandBased() const = 0;
    bool _pInPlay() const { return _inPlay; }
    bool _pCollected() const { return _collected; }
    bool _pCanBeTaken() const { return _inPlay && !_collected && _timerSpawn <= 0; }
    Vec3 _pPlaced() const { return _placed; }  // where all machines have put it; it may have drifted since
    bool _pPersist() const { return _persist; }
    void _pPersist(bool value) { _persist = value; }  // it is not gone when it has been collected: chests
    const Ref<ControllerPickupsInArea>& _pController() const { return _controller; }  // none: it belongs to no place
    void _pController(const Ref<ControllerPickupsInArea>& value) { _controller = value; }
    void _pPoolToReturnToLocal(ePooledTypeLocal value) { _poolToReturnToLocal = value; }

    // A chest has come to that ship, or to its pirate ashore, on all machines alike.
    virtual void TakenBy(ActorLogicBoat& /*ship*/) {}
    const Ref<ActorLogicBoat>& _pCarrier() const { return _carrier; }  // whose it is since; none: it lies somewhere

    virtual void SetUp(Vec3 position, Quat rotation, float spawnDelay = 0);  // on an active object
    virtual void Return();

    // By its animation: now it can be collected.
    virtual void OnAnimTrigReady();
    void OnAnimTrigPop();

    void OnCreation() override;
    void OnActivation() override { _inPlay = true; }
    void EachFrame() override;

protected:
    virtual void Spawn();
    // It is gone so many seconds later. False: it is taken already, or not there yet.
    bool Collect(float timeDeath = TIME_DEATH);
    virtual void TimeIsUp() { Return(); }
    void PlayCollected(bool isLocalPlayer);  // what is seen and heard of it
    // Asks for it on behalf of that ship: who is first in the room's order has it.
    void AskFor(ActorLogicBoat& ship);
    bool CollectFor(ActorLogicBoat& ship);
    bool Trigger(const char* name);  // of the animation; false: it has none

    ePickupType _type = ePickupType::NUM_PICKUPS;  // authored, as all of these
    float _magnitude = 1;                          // how much of it
    std::vector<Ref<ParticleSystem>> _fxAttract;   // while it can be collected

private:
    bool _inPlay = false, _persist = false, _collected = false;
    float _timerSpawn = 0, _timerDeath = 0;  // seconds left
    double _askedAt = 0;                     // game time
    Vec3 _placed;
    Ref<ActorLogicBoat> _carrier;
    Ref<StateMachine> _anims;
    Ref<Collider> _collider;
    Ref<ControllerPickupsInArea> _controller;
    ePooledTypeLocal _poolToReturnToLocal = ePooledTypeLocal::INVALID;
};
