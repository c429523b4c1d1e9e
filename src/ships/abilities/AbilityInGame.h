// Abilities at work on a ship.
#pragma once

#include <memory>

#include "progression/GameDefines.h"
#include "runtime/core/Event.h"
#include "ships/Ability.h"

class ActorLogicBoat;

// Belongs to its ship, whose owner's machine steps it. What others see of it travels with the ship's state.
class AbilityInGame : public Referable {
public:
    // None for what is no ability. One that the catalogue doesn't have never runs.
    static std::unique_ptr<AbilityInGame> InstantiateAbilityInstanceByType(eAbility type);

    explicit AbilityInGame(eAbility type);

    const Ref<Ability>& _pData() const { return _data; }
    eAbility _pType() const { return _type; }
    ActorLogicBoat* _pActorBoatOwner() const { return _actorBoatOwner.Get(); }
    void _pActorBoatOwner(const Ref<ActorLogicBoat>& value) { _actorBoatOwner = value; }
    virtual bool _pIsPassive() const = 0;
    bool _pValidToRun() const;
    virtual void Tick() {}

protected:
    ActorLogicBoat& Ship() const { return *_actorBoatOwner; }
    float FrameTime() const;  // seconds, as they pass for the ship

private:
    Ref<Ability> _data;
    eAbility _type;
    Ref<ActorLogicBoat> _actorBoatOwner;
};

// Always at work. Most are only asked for, by ActorLogicBoat::HasAbilityTypeActive.
class AbilityPassive : public AbilityInGame {
public:
    using AbilityInGame::AbilityInGame;
    bool _pIsPassive() const override { return true; }
};

// Works for a while, then cools down. One without an active time cools down at once.
class AbilityActive : public AbilityInGame {
public:
    Event<AbilityActive&> _OnCanActivate;  // it is ready again

    explicit AbilityActive(eAbility type);

    bool _pIsPassive() const override { return false; }
    bool _pIsActive() const { return _timerActive > 0; }
    bool _pIsCoolingDown() const { return _timerCoolDown > 0; }
    bool _pCanActivate() const;
    // What is left, 0 to 1.
    float _pTimeActiveNorm() const { return _timeActive > 0 ? Clamp01(_timerActive / _timeActive) : 0; }
    float _pTimeCooldownNorm() const { return _timeCoolDown > 0 ? Clamp01(_timerCoolDown / _timeCoolDown) : 0; }

    // False, and nothing happens, when it can't be used now.
    bool Activate();
    void Deactivate();
    void Tick() override;

protected:
    // Each ability's own: whether there is anything to use it on; what it does at once, each frame and in the end, also
    // when it is cut short.
    virtual bool Prepare() { return true; }
    virtual void Begin() {}
    virtual void Work() {}
    virtual void End() {}

    virtual float _pTimeActive() const { return _timeActive; }
    float _pTimeCoolDown() const;

private:
    float _timeActive = 0, _timeCoolDown = 0;    // seconds
    float _timerActive = 0, _timerCoolDown = 0;  // seconds left
    bool _couldActivatePrevFrame = false;
};
