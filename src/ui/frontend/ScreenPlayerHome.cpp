/*
 * Fills the home port with the player's name, avatar, trophies and pips whenever it shows, and
 * sends him on to battle or to another screen. Every battle button sets the rules before it hands
 * over to ScreenMpFrontEnd, which finds the arena by them. Listeners for name and progress are
 * added on show and removed on exit, so the two have to stay in pairs. The louder music is
 * different: it outlasts a visit to another screen and ends with RemoveBGMusicMultiplier, as on
 * setting sail.
 */
#include "ui/frontend/ScreenPlayerHome.h"

#include "engine/core/ViewExtensions.h"
#include "match/ControllerGameRules.h"
#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/ScreenHelper.h"
#include "presentation/screens/ScreenYesNoPopup.h"
#include "progression/Arena.h"
#include "progression/ControllerGameEvent.h"
#include "progression/ControllerInventory.h"
#include "progression/ControllerLoadout.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/ControllerTrophyRoad.h"
#include "progression/GameData.h"
#include "runtime/core/Time.h"
#include "tutorial/ControllerModularFTUE.h"
#include "ui/BackgroundMusic.h"
#include "ui/frontend/HomeScreenCardHolder.h"
#include "ui/frontend/ScreenLayerFrontEndCommon.h"
#include "ui/frontend/ScreenLayerGameEventInfo.h"
#include "ui/frontend/ScreenLayerTutorialFinger.h"
#include "ui/frontend/ScreenLoadoutSelect.h"
#include "ui/frontend/ScreenMpFrontEnd.h"
#include "ui/frontend/ScreenPlayerProfile.h"
#include "ui/frontend/ScreenTrophyRoad.h"
#include "ui/hud/ScreenLayerDeathAtSea.h"

// This class assigns none of the authored fields; they are named here together with the button
// handlers, so a new one belongs in the list too.
DESCRIBE(ScreenPlayerHome, ScreenBaseProject<ScreenPlayerHome>, _imgAvatar, _imgArena, _cnvsGrpBtnPlay,
         _animChangeLoadoutPulse, _txtPlayerName, _txtTrophies, _goButtonsLayerA, _goButtonsLayerB, _goButtonsDev,
         _goPipTrophyRoad, _goPipLoadout, _goPipPlayerProfile, _goFreeSailBtn, _transLoadoutSelect, _transTrophyRoad,
         _transBrPlayBtn, OnBtnBattleRoyale, OnBtnFreeSail, OnBtnPlayEvent, OnBtnEventInfo, OnBtnChangeLoadout,
         OnBtnPlayerProfile, OnBtnTrophyRoad)

using eModule = ControllerModularFTUE::eModularFtueIds;

// Also false while there is no tutorial controller, so nothing is held back then.
static bool IsLearning(eModule module) {
    const auto& tutorial = ControllerModularFTUE::_pInstance();
    return tutorial && tutorial->_pCurrentFtue() == module;
}

using Extensions::Show;

// ---- coming and going ----

void ScreenPlayerHome::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    ScreenHelper::CloseIfShowing(ScreenLayerDeathAtSea::_pInstance());
    ScreenHelper::CloseIfShowing(ScreenYesNoPopup::_pInstance());
    // Only dimmed, not switched off: SetSail still answers a tap without a full loadout, with the
    // pulse and the decline sound.
    if (_cnvsGrpBtnPlay) _cnvsGrpBtnPlay->SetAlpha(ControllerLoadout::_pHasFullLoadout() ? 1 : 0.35f);
    // A start leaves this set; without the reset no second battle could begin after coming home.
    _loadingGame = false;
    ShowPlayer();
    PlayMusic();
    if (auto* const cards = SceneObject::Find<HomeScreenCardHolder>();
        cards && cards->_pHasLoadoutChangedSinceLastAnimateIn())
        cards->AnimateIn(0.75f);
    // Goes through the setter with the stored value, so that both layers are switched to match it.
    _pButtonLayout(__pButtonLayout);
    Show(_goButtonsDev, false);
    ShowPips();
    Show(_goFreeSailBtn, GameData::_pInstance()->_isFreeSailAlwaysOn);
    Resources::ReleaseUnused();
}

void ScreenPlayerHome::OnScreenShowComplete() {
    ScreenBaseProject::OnScreenShowComplete();
    // The pause in OnBtnPlayerProfile counts from here, when the screen has fully come.
    _shownAt = Time::RealNow();
}

void ScreenPlayerHome::OnExitScreen() {
    ScreenBaseProject::OnExitScreen();
    ControllerPlayerProfile::_OnNameChanged.Remove(this, &ScreenPlayerHome::UpdatePlayerName);
    ListenToProgress(false);
}

void ScreenPlayerHome::ShowPlayer() {
    const auto& profile = ControllerPlayerProfile::_pInstance();
    // Listening begins before CheckPlayerName, so a change made in there would not be missed; the
    // label is filled below in either case.
    ControllerPlayerProfile::_OnNameChanged.Add(this, &ScreenPlayerHome::UpdatePlayerName);
    profile->CheckPlayerName();
    UpdatePlayerName();
    if (_txtTrophies) _txtTrophies->SetText(std::to_string(ControllerPlayerProfile::_pTrophyCount()));
    const Ref<Arena> arena = ControllerTrophyRoad::_pInstance()->_pCurrentLevelData()._pArena();
    if (_imgArena && arena) _imgArena->SetSprite(arena->_pLogo());
    if (_imgAvatar) _imgAvatar->SetSprite(profile->_pAvatarSprite());
}
void ScreenPlayerHome::UpdatePlayerName() {
    if (_txtPlayerName) _txtPlayerName->SetText(ControllerPlayerProfile::_pInstance()->_pPlayerName());
}

void ScreenPlayerHome::ShowPips() {
    // Any difference counts, up or down: with 120 seen, both 150 and 95 light the pip.
    Show(_goPipTrophyRoad, ScreenTrophyRoad::_pPrevSeenTrophies() != ControllerPlayerProfile::_pTrophyCount());
    CheckCrewPip();
    ListenToProgress(true);
    const auto& profile = ScreenPlayerProfile::_pInstance();
    Show(_goPipPlayerProfile, profile && profile->_pHasUnseenUnlockedAvatars());
}
// One list serves for adding and removing, so an event added here can't be forgotten on exit.
void ScreenPlayerHome::ListenToProgress(bool on) {
    const auto listen = [&](auto& event, auto operation) {
        if (on) event.Add(this, operation);
        else event.Remove(this, operation);
    };
    listen(ControllerPlayerProfile::_OnLevelValueChanged, &ScreenPlayerHome::OnProgressChanged);
    listen(ControllerPlayerProfile::_OnShardValueChanged, &ScreenPlayerHome::OnProgressChanged);
    listen(ControllerInventory::_OnCurrentyChangeSoft, &ScreenPlayerHome::OnGoldChanged);
}
void ScreenPlayerHome::CheckCrewPip() { Show(_goPipLoadout, ControllerPlayerProfile::_pInstance()->AnyCanUpgrade()); }

void ScreenPlayerHome::_pButtonLayout(eButtonsLayout layout) {
    __pButtonLayout = layout;
    Show(_goButtonsLayerA, layout == eButtonsLayout::A);
    Show(_goButtonsLayerB, layout == eButtonsLayout::B);
}

void ScreenPlayerHome::ConfigureLayerFrontEndCommon() {
    // While the home module is being taught, the second and third switch of the bar are off.
    const bool isTaught = IsLearning(eModule::MODFTUE_HOME);
    if (const auto& bar = ScreenLayerFrontEndCommon::_pInstance())
        bar->Configure(false, !isTaught, !isTaught, false, nullptr, true);
}

// ---- music ----

void ScreenPlayerHome::PlayMusic() {
    const Ref<SoundFacade> sounds = SoundFacade::_pInstance();
    if (!sounds) return;
    // Each return to the port comes through here, but the multiplier may be added only once. On
    // the first visit the flag was false, so it is added; back from the loadout screen it is
    // already true, and nothing more is added.
    if (!std::exchange(_isMusicAmplified, true))
        _bgMusicVolMultiplier = sounds->AddVolumeMultiplier(SoundFacade::eGroup::MUSIC_MASTER, 3, 2);
    if (BackgroundMusic::_pExists()) BackgroundMusic::_pInstance()->SetBackgroundMusic(false, 1);
}
void ScreenPlayerHome::RemoveBGMusicMultiplier() {
    const Ref<SoundFacade> sounds = SoundFacade::_pInstance();
    // The sounds are tested first: without them the flag stays set, and a later call can still
    // take the multiplier off.
    if (!sounds || !std::exchange(_isMusicAmplified, false)) return;
    sounds->RemoveVolumeMultiplier(SoundFacade::eGroup::MUSIC_MASTER, _bgMusicVolMultiplier, 2);
}

// ---- to sea ----

void ScreenPlayerHome::SetSail(bool aiOnly, const Callback<void()>& chooseRules) {
    GameData::_pInstance()->_aiOnly = aiOnly;
    // Has to come before the start below, which looks up the arena by the mode that is current by
    // then.
    chooseRules();
    if (!ScreenMpFrontEnd::IsReadyToSail()) {
        if (_animChangeLoadoutPulse) _animChangeLoadoutPulse->Play();
        PlayGuiSound(eGuiSounds::GUI_DECLINE);
        return;
    }
    // Comes after the check, so a refused tap doesn't lock the buttons. From the first accepted
    // tap until the port shows again, further taps end here.
    if (std::exchange(_loadingGame, true)) return;
    PlayGuiSound(eGuiSounds::GUI_CONFIRM);
    ScreenMpFrontEnd::SetSail();
    RemoveBGMusicMultiplier();
}

void ScreenPlayerHome::OnBtnBattleRoyale(bool aiOnly) {
    SetSail(aiOnly, [] { ControllerGameRules::_pInstance()->SetBrRules(); });
}
void ScreenPlayerHome::OnBtnFreeSail(bool aiOnly) {
    if (!IsLearning(eModule::MODFTUE_UPGRADE))
        SetSail(aiOnly, [] { ControllerGameRules::_pInstance()->SetFreeSailRules(); });
}

void ScreenPlayerHome::OnBtnPlayEvent() {
    // Here the check comes before the rules, so a refused tap leaves them as they were.
    if (!ScreenMpFrontEnd::IsReadyToSail()) {
        PlayGuiSound(eGuiSounds::GUI_DECLINE);
        return;
    }
    if (std::exchange(_loadingGame, true)) return;
    const auto& event = ControllerGameEvent::_pInstance();
    const Ref<ControllerGameRules> rules = ControllerGameRules::_pInstance();
    // A debug event wins: even when the event is a free sail one, the rules named by its data are
    // used.
    if (event->_pDebugEvent || !event->_pIsFreeSailEvent())
        rules->SetEventRules(event->_pCurrentEventData()._gameRulesId);
    else rules->SetFreeSailRules();
    ScreenMpFrontEnd::SetSail();
    RemoveBGMusicMultiplier();
}

// ---- to other screens ----

void ScreenPlayerHome::OnBtnEventInfo() {
    const auto& info = ScreenLayerGameEventInfo::_pInstance();
    if (info->_pIsShowing()) return;
    info->SetEventData(ControllerGameEvent::_pInstance()->_pCurrentEventData());
    Facades<ScreenFacade>::Instance()->ShowPopupOverlay(info);
}
// Not while it comes or goes: the screen that opens would not know the way back.
void ScreenPlayerHome::Open(const Ref<ScreenBase>& screen) {
    // A tap during a transition is dropped, not kept for later.
    const auto& screens = Facades<ScreenFacade>::Instance();
    if (screens && !screens->_pMainScreenFlow()->_pIsTransitioning()) screens->ShowScreen(screen);
}
void ScreenPlayerHome::OnBtnChangeLoadout() { Open(ScreenLoadoutSelect::_pInstance()); }
// It stands where the way back to this screen was: a second tap there does not mean the profile.
void ScreenPlayerHome::OnBtnPlayerProfile() {
    // If the screen had come at 100.0, a tap at 100.3 does nothing and one at 100.6 opens the
    // profile.
    if (Time::RealNow() > _shownAt + 0.5) Open(ScreenPlayerProfile::_pInstance());
}
void ScreenPlayerHome::OnBtnTrophyRoad() { Open(ScreenTrophyRoad::_pInstance()); }

void ScreenPlayerHome::OnDeviceBackButtonPressed(bool& isHandled) {
    // A press that was handled elsewhere is left alone. Any other counts as handled from here on,
    // even when no question follows.
    if (std::exchange(isHandled, true)) return;
    const auto& question = ScreenYesNoPopup::_pInstance();
    // Otherwise a second press would configure the question again while it shows, or bring it up
    // in the middle of a tween.
    if (question->_pIsShowing() || Facades<ScreenFacade>::Instance()->_pIsAnyScreenTweening()) return;
    question->Configure(Localise(NODE_LEAVE_MSG), {this, &ScreenPlayerHome::OnBtnQuit}, nullptr);
    Facades<ScreenFacade>::Instance()->ShowPopupOverlay(question);
}

// ---- the tutorial's finger ----

void ScreenPlayerHome::TapBRButton() {
    ScreenLayerTutorialFinger::ShowFinger(*_transBrPlayBtn, ScreenLayerTutorialFinger::BESIDE_TEXT);
    _brPlayTapping = true;
}
void ScreenPlayerHome::StopTappingBRButton() {
    const auto& finger = ScreenLayerTutorialFinger::_pInstance();
    // The flag is asked and cleared last, and only while a finger shows. If it isn't set, the
    // finger was not put up by TapBRButton and stays.
    if (!finger || !finger->_pIsShowing() || !std::exchange(_brPlayTapping, false)) return;
    finger->CloseScreen();
}
