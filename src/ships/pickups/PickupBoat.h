// What floats and is taken by ships.
#pragma once

#include "ships/pickups/PickupBase.h"

class ActorLogicBoat;

enum class eBoostType { HEALTH = 0, SPEED = 1, DAMAGE = 2 };
DESCRIBE_ENUM(eBoostType, HEALTH, SPEED, DAMAGE)

class PickupBoat : public PickupBase {
    DESCRIBED(PickupBoat)
public:
    static const std::vector<Ref<PickupBoat>>& _pPickupsActive() { return _pickupsActive; }

    bool _pIsLandBased() const override { return false; }
    virtual void PickUp(ActorLogicBoat& ship) = 0;  // of all that touch it at the same moment, one after the other

    void Return() override;
    void EachPhysicsStep() override;
    void OnDestruction() override { Forget(); }

protected:
    void Spawn() override;
    // Where bots find it while it floats, or none.
    virtual std::vector<Ref<PickupBoat>>* ListOfKind() const { return &_pickupsActive; }

    int _updateFreq = 3;  // physics steps between two looks for ships

private:
    void Forget();

    float _collisionRadius = 2.6f;  // authored, metres

    int _updateCheck = 0;
    static inline std::vector<Ref<PickupBoat>> _pickupsActive;
};

class PickupBoatChest : public PickupBoat {
    DESCRIBED(PickupBoatChest)
public:
    void PickUp(ActorLogicBoat& ship) override;
    void TakenBy(ActorLogicBoat& ship) override;
};

class PickupBoatBoost : public PickupBoat {
    DESCRIBED(PickupBoatBoost)
public:
    void PickUp(ActorLogicBoat& ship) override;

private:
    eBoostType _typeBoost = eBoostType::HEALTH;  // authored
    Ref<Transform> _markerCollectFx;             // authored: the own place when none
};

// Gold or a trophy that a sunk ship leaves behind. It is gone after a while.
class BoatDrop : public PickupBoat {
    DESCRIBED(BoatDrop)
public:
    void PickUp(ActorLogicBoat& ship) override;
    void OnAnimTrigReturn() { Return(); }  // at the end of the animation in which it goes

    void EachFrame() override;

protected:
    void Spawn() override;
    void TimeIsUp() override;
    virtual void Reward() {}  // the player has it
    void FlyTo(ActorLogicBoat& taker);

    static constexpr float TIME_FLIGHT = 0.5f;  // seconds, to the ship that has it

    float _despawnTime = 50;             // authored, seconds; 0: it stays
    Ref<Transform> _transParticleSpawn;  // authored: the own place when none

private:
    float _timeLeft = 0;
    Ref<ActorLogicBoat> _taker;
    Vec3 _takenAt;
    float _flight = 0;  // seconds
};

class BoatCoinDrop : public BoatDrop {
    DESCRIBED(BoatCoinDrop)
public:
    BoatCoinDrop() { _updateFreq = 5; }

    static const std::vector<Ref<PickupBoat>>& _pCollectableBoatCoins() { return _collectableBoatCoins; }

protected:
    void Reward() override;
    std::vector<Ref<PickupBoat>>* ListOfKind() const override { return &_collectableBoatCoins; }

private:
    static inline std::vector<Ref<PickupBoat>> _collectableBoatCoins;
};

class BoatTrophyDrop : public BoatDrop {
    DESCRIBED(BoatTrophyDrop)
public:
    BoatTrophyDrop() { _despawnTime = 5; }

protected:
    void Reward() override;
    std::vector<Ref<PickupBoat>>* ListOfKind() const override { return nullptr; }
};
