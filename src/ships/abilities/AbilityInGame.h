// An ability at work on a ship: it acts on the machine that simulates the ship; the others see what the ship's messages
// tell.
#pragma once

#include <memory>

#include "progression/eAbility.h"
#include "runtime/core/Event.h"
#include "runtime/core/Referable.h"

class Ability;
class ActorLogicBoat;
class ControllerPowerUps;

// Owned by its ship. Without an entry in the catalogue it never runs.
class AbilityInGame : public Referable {
public:
    explicit AbilityInGame(const Ref<Ability>& data);
    ~AbilityInGame() override;

    static std::unique_ptr<AbilityInGame> InstantiateAbilityInstanceByType(eAbility type);  // none for an unknown one

    const Ref<Ability>& _pData() const { return _data; }
    eAbility _pType() const { return _type; }
    ActorLogicBoat* _pActorBoatOwner() const { return _actorBoatOwner.Get(); }
    virtual void _pActorBoatOwner(ActorLogicBoat* value);
    virtual bool _pIsPassive() const = 0;
    bool _pValidToRun() const;

    virtual void Tick() {}  // each frame

protected:
    Ref<Ability> _data;
    eAbility _type = eAbility::NONE;
    Ref<ActorLogicBoat> _actorBoatOwner;
};

// Always at work.
class AbilityPassive : public AbilityInGame {
public:
    using AbilityInGame::AbilityInGame;
    bool _pIsPassive() const override { return true; }
};

// Ready, then active for a while, then cooling down. Whoever stops a ship (docks, death, the end) makes it ready again.
class AbilityActive : public AbilityInGame {
public:
    Event<AbilityActive&> _OnCanActivate;  // it has become ready

    explicit AbilityActive(const Ref<Ability>& data);

    bool _pIsPassive() const override { return false; }
    bool _pIsActive() const { return _timerActive > 0; }
    bool _pIsCoolingDown() const { return _timerCoolDown > 0; }
    bool _pCanActivate() const;
    virtual float _pTimeActive() const { return _timeActive; }                                   // seconds
    virtual float _pTimeCoolDown() const;                                                        // seconds
    float _pTimeActiveNorm() const { return _timeActive > 0 ? _timerActive / _timeActive : 0; }  // share that is left
    float _pTimeCooldownNorm() const;                                                            // share that is left

    virtual bool Activate();  // false: not now
    virtual void Deactivate();

    void Tick() override;

protected:
    virtual void UpdateActive();
    virtual void UpdateCoolDown();
    const ControllerPowerUps* RankedPowerUps() const;  // of the ship; none in other matches

private:
    float _timeActive = 0, _timeCoolDown = 0;
    float _timerActive = 0, _timerCoolDown = 0;  // seconds left
    bool _couldActivatePrevFrame = false;
};
