// Calls on an ability, and shows how long it lasts and when it can be called again.
#pragma once

#include "runtime/animation/ClipPlayer.h"
#include "runtime/interface/Button.h"
#include "runtime/interface/EventTrigger.h"
#include "ui/hud/AbilityButtonBase.h"

class AbilityButtonActive : public AbilityButtonBase {
    DESCRIBED(AbilityButtonActive)
public:
    Event<> _pOnButtonPressed;  // the ability has begun

    void OnBtnUseAbility();
    void SetUpFromAbilityInstance(AbilityInGame* ability) override;
    void ResetAndTurnOff() override;

    void OnActivation() override;
    void EachFrame() override;
    void OnDestruction() override { Forget(); }

private:
    void Ability_OnCanActivate(AbilityActive& ability);
    void Forget();
    void Show(const Ref<Image>& fill, float share) const;
    void PlayClip(const std::string& name) const;

    // Authored.
    std::string _animReady = "Ready";
    Ref<EventTrigger> _btn;  // takes the finger, while the ability is ready
    Ref<Image> _imgCoolDownFill, _imgActiveFill;
    Ref<ClipPlayer> _anims;  // "BtnClicked" and the one above

    Ref<AbilityActive> _abilityActive;
};
