#include "ui/hud/AbilityButtonActive.h"

#include "actors/MatchDisplay.h"
#include "engine/core/ViewExtensions.h"
#include "presentation/screens/ScreenBaseProject.h"
#include "progression/Ability.h"
#include "progression/ControllerPlayerStats.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "ships/SeaMatch.h"
#include "ships/captains/BehaveBoatMiscAbilityUse.h"
#include "ui/frontend/ScreenLayerTutorialFinger.h"

DESCRIBE(AbilityButtonActive, AbilityButtonBase, _animReady, _btn, _imgCoolDownFill, _imgActiveFill, _anims, _goCall,
         _untilFinger, _usesUntilKnown, OnBtnUseAbility)

void AbilityButtonActive::SetUpFromAbilityInstance(AbilityInGame* ability) {
    Forget();
    if (!ability) return ResetAndTurnOff();
    AbilityButtonBase::SetUpFromAbilityInstance(ability);
    _abilityActive = dynamic_cast<AbilityActive*>(ability);
    if (_abilityActive) {
        _abilityActive->_OnCanActivate.Add(this, &AbilityButtonActive::Ability_OnCanActivate);
        return;
    }
    Log::Warning("AbilityButtonActive - trying to set up an active ability button with a passive ability");
    ResetAndTurnOff();
}

// Or it would ring for a ship that the player no longer sails.
void AbilityButtonActive::Forget() {
    if (_abilityActive) _abilityActive->_OnCanActivate.Remove(this, &AbilityButtonActive::Ability_OnCanActivate);
    _abilityActive = nullptr;
}

void AbilityButtonActive::ResetAndTurnOff() {
    Forget();
    Call(false);
    Show(_imgCoolDownFill, 0);
    Show(_imgActiveFill, 0);
    AbilityButtonBase::ResetAndTurnOff();
}

void AbilityButtonActive::Show(const Ref<Image>& fill, float share) const {
    if (!fill) return;
    fill->Object().SetActive(share > 0);
    fill->SetFill(share);
}

void AbilityButtonActive::EachFrame() {
    AbilityButtonBase::EachFrame();
    if (!_active) return;
    if (!_abilityActive) return ResetAndTurnOff();
    const bool isCoolingDown = _abilityActive->_pIsCoolingDown();
    Show(_imgCoolDownFill, isCoolingDown ? Clamp01(_abilityActive->_pTimeCooldownNorm()) : 0);
    Show(_imgActiveFill, isCoolingDown ? 0 : _abilityActive->_pTimeActiveNorm());
    if (_btn) _btn->SetEnabled(!isCoolingDown && !_abilityActive->_pIsActive());
    Call(IsWanted());
}

// ---- for who does not know it yet ----

bool AbilityButtonActive::IsWanted() const {
    return ControllerPlayerStats::GetAbilitiesUsed() < _usesUntilKnown && _abilityActive->_pData() &&
           SeaMatch::_pGameMode() != eGameModes::FTUE && !_abilityActive->_pIsActive() &&
           _abilityActive->_pCanActivate() &&
           BehaveBoatMiscAbilityUse::Helps(*_abilityActive->_pActorBoatOwner(), *_abilityActive->_pData());
}

// One at a time. The finger comes to each for a moment, once a battle, and once more to who hasn't minded it. Enemies come
// and go: the time counts on, but not while it points elsewhere; then this one doesn't call either.
void AbilityButtonActive::Call(bool on) {
    constexpr float FingerStays = 3;  // seconds
    const auto& finger = ScreenLayerTutorialFinger::_pInstance();
    const bool pointsElsewhere = finger && finger->_pIsShowing() && !_isPointedAt;
    const bool isHeard = !_calling || _calling == this || !_calling->Object().IsActive();
    const bool calls = on && !pointsElsewhere && isHeard;
    if (calls) _calling = this;
    else if (_calling == this) _calling = nullptr;
    Extensions::Show(_goCall, calls);
    if (calls) _timeCalled += Time::Delta();
    const float turn = _untilFinger + FingerStays;
    PointAtIt(calls && _timeCalled < 2 * turn && std::fmod(_timeCalled, turn) > _untilFinger);
}

// One finger points at one thing.
void AbilityButtonActive::PointAtIt(bool on) {
    const auto& finger = ScreenLayerTutorialFinger::_pInstance();
    const int battle = ControllerPlayerStats::GetMatchesBegun();
    if (!finger || on == _isPointedAt || (on && (finger->_pIsShowing() || _pointedIn == battle))) return;
    _isPointedAt = on;
    _pointedIn = battle;
    if (on) {
        ScreenLayerTutorialFinger::ShowFinger(transform(), ScreenLayerTutorialFinger::LOWER_LEFT);
        const Ability& trick = *_abilityActive->_pData();
        MatchDisplay::Get()->ShowWarning(trick._pNameLocalised(), trick._pDescShortLocalised(), 3);
    } else if (finger->_pIsAt(transform())) finger->CloseScreen();
}

void AbilityButtonActive::OnBtnUseAbility() {
    using enum ScreenBaseProject<>::eGuiSounds;
    if (!_abilityActive) {
        ScreenBaseProject<>::PlayGuiSound(GUI_DECLINE);
        return;
    }
    const bool isAccepted = _abilityActive->Activate();
    ScreenBaseProject<>::PlayGuiSound(isAccepted ? GUI_ABILITY_USE : GUI_DECLINE);
    if (isAccepted) {
        ControllerPlayerStats::RegisterAbilityUsed();
        _pOnButtonPressed();
    }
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
