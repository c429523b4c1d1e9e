// Calls on an ability, and shows how long it lasts and when it can be called again. Somebody who has hardly used any is
// called by the button itself while an enemy is in reach, and after a while by a finger.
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

    void EachFrame() override;
    void OnDestruction() override { Forget(); }

private:
    void Ability_OnCanActivate(AbilityActive& ability);
    void Forget();
    bool IsWanted() const;
    void Call(bool on);
    void PointAtIt(bool on);
    void Show(const Ref<Image>& fill, float share) const;
    void PlayClip(const std::string& name) const;

    // Authored.
    std::string _animReady = "Ready";
    Ref<EventTrigger> _btn;  // takes the finger, while the ability is ready
    Ref<Image> _imgCoolDownFill, _imgActiveFill;
    Ref<ClipPlayer> _anims;  // "BtnClicked" and the one above

    Ref<SceneObject> _goCall;  // around it, while it calls
    float _untilFinger = 8;    // seconds of calling
    int _usesUntilKnown = 5;   // of all abilities so far; the first lesson has two

    Ref<AbilityActive> _abilityActive;
    float _timeCalled = 0;  // seconds, in all battles since the game began
    bool _isPointedAt = false;
    static inline Ref<AbilityButtonActive> _calling;
    static inline int _pointedIn = -1;  // that battle of the player's
};
