// The row of buttons for the abilities of the player's ship.
#pragma once

#include "runtime/interface/CanvasGroup.h"
#include "ui/hud/AbilityButtonActive.h"

class AbilityInterface : public Component {
    DESCRIBED(AbilityInterface)
public:
    void RegisterAbilitiesForBoat(ActorLogicBoat& ship);
    void RegisterAbility(AbilityInGame* ability, size_t index);  // at the button of its kind with that index
    void UnRegisterAllAbilities();
    const std::vector<Ref<AbilityButtonActive>>& _pBtnsActive() const { return _btnsActive; }

    void OnActivation() override;
    void EachFrame() override;

private:
    bool IsUsable() const;

    Ref<CanvasGroup> _canvasGroup;                        // authored
    std::vector<Ref<AbilityButtonActive>> _btnsActive;    // authored
    std::vector<Ref<AbilityButtonPassive>> _btnsPassive;  // authored
    Ref<ActorLogicBoat> _actorBoatRegistered;
};
