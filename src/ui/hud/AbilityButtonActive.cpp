/*
 * Drives the button of an active ability: it draws the two fills, takes the press and answers with
 * sound and a clip. Setting up subscribes to the ability's ready event, and Forget undoes that
 * before another ability is taken, on turning off and on destruction. From then on EachFrame polls
 * the ability for its fills and for whether the button takes presses, while OnBtnUseAbility asks
 * it to start.
 */
#include "ui/hud/AbilityButtonActive.h"

#include "presentation/screens/ScreenBaseProject.h"
#include "progression/ControllerPlayerStats.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(AbilityButtonActive, AbilityButtonBase, _animReady, _btn, _imgCoolDownFill, _imgActiveFill, _anims,
         OnBtnUseAbility)

void AbilityButtonActive::SetUpFromAbilityInstance(AbilityInGame* ability) {
    // Must come before _abilityActive is replaced, since Remove needs the old ability. It also
    // keeps a second setup with the same ability from subscribing twice.
    Forget();
    if (!ability) return ResetAndTurnOff();
    AbilityButtonBase::SetUpFromAbilityInstance(ability);
    _abilityActive = dynamic_cast<AbilityActive*>(ability);
    if (_abilityActive) {
        _abilityActive->_OnCanActivate.Add(this, &AbilityButtonActive::Ability_OnCanActivate);
        return;
    }
    Log::Warning("AbilityButtonActive - trying to set up an active ability button with a passive ability");
    // The base has already shown the icon and set _active, so that has to be taken back.
    ResetAndTurnOff();
}

// Or it would ring for a ship that the player no longer sails.
void AbilityButtonActive::Forget() {
    if (_abilityActive) _abilityActive->_OnCanActivate.Remove(this, &AbilityButtonActive::Ability_OnCanActivate);
    _abilityActive = nullptr;
}

void AbilityButtonActive::ResetAndTurnOff() {
    Forget();
    Show(_imgCoolDownFill, 0);
    Show(_imgActiveFill, 0);
    AbilityButtonBase::ResetAndTurnOff();
}

void AbilityButtonActive::Show(const Ref<Image>& fill, float share) const {
    if (!fill) return;
    // An empty fill is switched off as an object, not just drawn with nothing in it.
    fill->Object().SetActive(share > 0);
    fill->SetFill(share);
}

// The HUD may have gone in the middle of a clip, and left the button too large.
void AbilityButtonActive::OnActivation() {
    if (_anims) _anims->Sample();
}

void AbilityButtonActive::EachFrame() {
    AbilityButtonBase::EachFrame();
    // The base call above may just have turned the button off, through the override here.
    if (!_active) return;
    if (!_abilityActive) return ResetAndTurnOff();
    const bool isCoolingDown = _abilityActive->_pIsCoolingDown();
    // Cooling down wins over running: with a cooldown share of 0.4 the cooldown image is filled to
    // 0.4 and the active one is hidden, whatever its own time says.
    Show(_imgCoolDownFill, isCoolingDown ? Clamp01(_abilityActive->_pTimeCooldownNorm()) : 0);
    Show(_imgActiveFill, isCoolingDown ? 0 : _abilityActive->_pTimeActiveNorm());
    if (_btn) _btn->SetEnabled(!isCoolingDown && !_abilityActive->_pIsActive());
}

void AbilityButtonActive::OnBtnUseAbility() {
    using enum ScreenBaseProject<>::eGuiSounds;
    if (!_abilityActive) {
        ScreenBaseProject<>::PlayGuiSound(GUI_DECLINE);
        return;
    }
    // Activate is not asked while the ability still runs. Its answer decides the sound, and
    // whether the use is counted and _pOnButtonPressed fires.
    const bool isAccepted = !_abilityActive->_pIsActive() && _abilityActive->Activate();
    ScreenBaseProject<>::PlayGuiSound(isAccepted ? GUI_ABILITY_USE : GUI_DECLINE);
    if (isAccepted) {
        ControllerPlayerStats::RegisterAbilityUsed();
        _pOnButtonPressed();
    }
    // A refused press gets the clip too; a button without an ability has returned before.
    PlayClip("BtnClicked");
}

// The HUD has two rows of buttons and shows one: the other keeps quiet.
void AbilityButtonActive::Ability_OnCanActivate(AbilityActive&) {
    if (!Object().IsActive()) return;
    ScreenBaseProject<>::PlayGuiSound(ScreenBaseProject<>::eGuiSounds::GUI_ABILITY_READY);
    PlayClip(_animReady);
}

void AbilityButtonActive::PlayClip(const std::string& name) const {
    if (!_anims) return;
    _anims->Stop();
    _anims->Play(name);
}
