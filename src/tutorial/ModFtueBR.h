// The first battle: how to steer, to fire and to use both tricks.
#pragma once

#include <array>

#include "runtime/picture/ParticleSystem.h"
#include "tutorial/ModularFTUEBase.h"

class AbilityInterface;
class ActorLogicBoat;

// The ship lies still while somebody speaks. The foe neither fires nor sails: a beginner would chase him for ever. But
// whoever loses him finds him near again.
class ModFtueBR : public ModularFTUEBase {
public:
    ModFtueBR();
    void Update() override;
    bool CheckTrigger() override;

protected:
    void OnStart() override;
    void OnExit() override;
    bool IsOver() const override;

private:
    void AddLessons();
    void AddVictory();
    void AddLoot();
    bool FindShips();
    bool IsDecided() const;
    void KeepFoeAfloat() const;
    void Praise() const;
    void GrumbleWhenHit();
    float _pDistance() const;  // of the ships
    bool IsInRange() const;
    void KeepFoeNear() const;
    void MoveFoeAbeam() const;
    bool IsBroadside() const;
    void TurnTo(Vec3 way) const;
    void TurnBroadside() const;
    void TurnWhileTold() const;
    void HelpCrew();
    void ShowWhenNear(const Transform& button) const;
    bool IsSteering() const;
    void Freeze(bool on) const;
    void ShowStick() const;
    static void ShowPad(bool on);
    void TeachSteering();
    bool HasSteered();
    void ShowMap() const;
    void TeachGuns();
    void GuideShot(bool isHelped) const;
    bool IsToBeTurned();
    bool HasFired();
    bool HasHit();
    void TeachFirstTrick();
    void TeachSecondTrick();
    void SetFree();
    void ForgetButtons();
    void OnObeyed();
    void OnFire() { ++_fireCount; }
    void OnTrick(int trick) { _usedTricks[size_t(trick)] = true; }

    int _firstFreeStep = 0, _firstLootStep = 0;  // the player does as he likes; he sees the loot
    Ref<ActorLogicBoat> _playerBoat, _botBoat;
    Ref<ParticleSystem> _praise, _grumble;  // over his ship and the foe's
    float _foeHealth = 0;
    int _fireCount = 0;
    std::array<bool, 2> _usedTricks{};
    bool _isHelmGiven = false;                // he has been told how to steer
    bool _isTrickWanted = false;              // and not begun yet
    Ref<AbilityInterface> _abilityInterface;  // whose buttons are listened to
};
