// What each ability does that the ship's own parts don't do.
#pragma once

#include "actors/eBoatSides.h"
#include "ships/abilities/AbilityInGame.h"

// ---- for the own ship ----

class AbilityBattenDown : public AbilityActive {
public:
    using AbilityActive::AbilityActive;
    bool Activate() override;  // a share of the health comes back
};

class AbilityHeaveHo : public AbilityActive {
public:
    using AbilityActive::AbilityActive;
    bool Activate() override;  // faster for a while
};

// A volley of red-hot balls to both sides.
class AbilityLetLoose : public AbilityActive {
public:
    static constexpr float TIME_BETWEEN_FIRE = 0.2f;  // seconds

    using AbilityActive::AbilityActive;
    float _pTimeActive() const override;  // in ranked matches by the power-up that started it
    bool Activate() override;

protected:
    void UpdateActive() override;

private:
    float _timeTillNextFire = 0;
    eBoatSides _nextSide = eBoatSides::PORT;
};

class AbilityDiveDiveDive : public AbilityActive {
public:
    using AbilityActive::AbilityActive;
    bool Activate() override;
    void Deactivate() override;
};

class AbilityShipShape : public AbilityPassive {
public:
    static constexpr float TIME_BETWEEN_HEAL = 1;  // seconds

    using AbilityPassive::AbilityPassive;
    void Tick() override;

private:
    float _timer = 0;
};

class AbilityReinforceHull : public AbilityPassive {
public:
    using AbilityPassive::_pActorBoatOwner;
    using AbilityPassive::AbilityPassive;
    void _pActorBoatOwner(ActorLogicBoat* value) override;
};

// ---- against others ----

// Gas over the bow, whenever somebody is there.
class AbilityDragonsBreath : public AbilityPassive {
public:
    using AbilityPassive::AbilityPassive;
    void Tick() override;

private:
    float _timer = 0;  // seconds to the next breath
};

// Each shot that looks for the ship's present target: music, lead, poison, fire, meteor.
class AbilityTargeted : public AbilityActive {
public:
    using AbilityActive::AbilityActive;
    bool Activate() override;
};

class AbilitySirenScream : public AbilityActive {
public:
    using AbilityActive::AbilityActive;
    bool Activate() override;
};

class AbilityTurret : public AbilityActive {
public:
    using AbilityActive::AbilityActive;
    bool Activate() override;
};

// Hangs on to another ship. The ship's messages tell to whom; -1 at the end.
class AbilityLinked : public AbilityActive {
public:
    using AbilityActive::AbilityActive;
    bool Activate() override;
    void Deactivate() override;

protected:
    virtual ActorLogicBoat* FindTarget() const = 0;  // or none
    virtual void Tell(int idActorTarget) = 0;
    bool IsEnemy(const ActorLogicBoat& ship) const;  // one that can be reached

    Ref<ActorLogicBoat> _target;
};

class AbilityLifeSteal : public AbilityLinked {
public:
    using AbilityLinked::AbilityLinked;

protected:
    ActorLogicBoat* FindTarget() const override;  // the farthest
    void Tell(int idActorTarget) override;
    void UpdateActive() override;  // it breaks when the other gets away
};

class AbilityWeighAnchor : public AbilityLinked {
public:
    using AbilityLinked::AbilityLinked;

protected:
    ActorLogicBoat* FindTarget() const override;  // the nearest with no island between
    void Tell(int idActorTarget) override;
};
