// The first battle: how to steer, to fire and to use both tricks.
#pragma once

#include <array>

#include "tutorial/ModularFTUEBase.h"

class AbilityInterface;
class ActorLogicBoat;

// The ship lies still while somebody speaks. The foe never fires, and lies still until all has been tried.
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
    void AddSteering();
    void AddGuns();
    void AddTricks();
    void AddVictory();
    void AddLoot();
    bool FindShips();
    bool IsDecided() const;
    bool IsInRange() const;
    bool IsSteering() const;
    void Freeze(bool on) const;
    void TeachSteering() const;
    void ShowMap() const;
    void TeachGuns();
    bool HasFiredEnough();
    void TeachFirstTrick();
    bool HasUsedFirstTrick() const;
    void SetFree() const;
    void ForgetButtons();
    void OnFire() { _fireCount += IsSilent(); }  // the key that ends the talk fires, too
    void OnTrick(int trick) { _usedTricks[size_t(trick)] = true; }

    int _firstFreeStep = 0;  // the player does as he likes
    Ref<ActorLogicBoat> _playerBoat, _botBoat;
    int _fireCount = 0;
    std::array<bool, 2> _usedTricks{};
    Ref<AbilityInterface> _abilityInterface;  // whose buttons are listened to
};
