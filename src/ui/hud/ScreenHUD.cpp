/*
 * Runs the battle screen, mostly by passing orders on to its authored parts. The match pushes
 * scores, markers and banners in through the display methods, while Tick pulls what changes by the
 * frame: weather, the local ship, steering and button states. OnGameStart stops the buttons from
 * following the ship and UpdateHudForGameMode lets them go on, so the second has to come after the
 * first. The ship found in FollowMatch is shared by steering, firing, docking and the pointers,
 * and is dropped when play stops.
 */
#include "ui/hud/ScreenHUD.h"

#include "engine/core/Extensions.h"
#include "engine/core/ViewExtensions.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "match/cameras/CamModSpectate.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/localisation/LocalisationHelper.h"
#include "presentation/screens/ScreenFacade.h"
#include "progression/GameData.h"
#include "runtime/core/Log.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Screen.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/BoatController_Human.h"
#include "ui/BackgroundMusic.h"
#include "ui/frontend/ScreenLayerFrontEndCommon.h"
#include "ui/hud/ScreenIslandHop.h"
#include "ui/hud/ScreenLayerDeathAtSea.h"
#include "ui/hud/ScreenLayerRespawn.h"
#include "ui/hud/ScreenResultsSeaBattle.h"

DESCRIBE(ScreenHUD, ScreenBaseProject<ScreenHUD>, _txtSpectatorMessage, _goSpectatorMode, _goBtnSimulateEnding,
         _goDevButtons, _gameEventPanel, _words, _buttons, _counters, _respawn, _pointers, _shipsWheel, _shopRewards,
         _entrantMarkerManager, _ImgPip, _cnvsGrpPip, _cnvsGrp, _transFtueDock, _tweenMinimapFlash,
         _ControllerPowerUpIcons, _leadPlayerBanner, _countDown, OnBtnManualFire, OnBtnDock, OnBtnCancel, OnDragStart,
         OnCameraDrag, OnCameraTap, OnBtnSimulateEnding, OnBtnDev, ShowTestEventMessage)

namespace {

using Extensions::Show;
using Extensions::Write;

}  // namespace

// ---- coming and going ----

void ScreenHUD::OnRegisterScreen() {
    ScreenBaseProject::OnRegisterScreen();
    _display = this;
    _entrantMarkerManager->Init();
}

void ScreenHUD::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    _counters->Hide();
    _pSpectatorMode(false);
    // Back from an island the same match goes on, so the tally stays. This reads the flag before
    // the exchange further down clears it.
    if (!_isBackFromIsland) _pPlayerKills("0");
    _words->Clear();
    _buttons->HideDock();
    _entrantMarkerManager->AssignMarkersToActiveEntrants();
    // The flag is used up here, so the next showing counts as a fresh one. On a return the
    // counters hidden above come back at once; on a fresh showing they stay hidden until
    // UpdateHudForGameMode is called, and the start message follows a second later, except in the
    // FTUE mode.
    if (std::exchange(_isBackFromIsland, false)) UpdateHudForGameMode();
    else if (ControllerGameRules::_pInstance()->_pCurrentGameMode() != eGameModes::FTUE)
        Extensions::DoWithDelay(*this, 1, {this, &ScreenHUD::ShowRoundStartMessage});
    _pointers->Begin(ControllerNetworkGame::_pGamePlayActive());
    Show(_goDevButtons, false);
    Show(_respawn, false);
    // Covers a screen that appears while the match is already counting down.
    if (_countDown && ControllerNetworkGame::_pExists() &&
        ControllerNetworkGame::_pInstance()->_pCurrentGameState() == ControllerNetworkGame::eState::COUNTDOWN)
        _countDown->StartCounting();
}

void ScreenHUD::OnExitScreen() {
    ScreenBaseProject::OnExitScreen();
    UnRegisterAllAbilities();
    _entrantMarkerManager->ReturnAllMarkers();
    if (_shopRewards) _shopRewards->ClearRewards();
    if (_miniMap) _miniMap->CleanUp();
}

void ScreenHUD::OnGameStart() {
    _pPlayerKills("0");
    _entrantMarkerManager->AssignMarkersToActiveEntrants();
    _ControllerPowerUpIcons->ResetAllTiles();
    _leadPlayerBanner->Hide();
    _buttons->BeginMatch();
    // Tick leaves the buttons alone from here until UpdateHudForGameMode sets this again.
    __pReadyToShow = false;
    Log::Info("Start game...");
}

void ScreenHUD::OnGameOver() {
    _entrantMarkerManager->ReturnAllMarkers();
    Show(_respawn, false);
}

void ScreenHUD::ConfigureLayerFrontEndCommon() {
    // Having no rules yet counts as not being in the tutorial.
    if (const auto& bar = ScreenLayerFrontEndCommon::_pInstance())
        bar->Configure(false, false, !Rules() || !Rules()->_pIsTutorial(), true, nullptr, false);
}

void ScreenHUD::OnDeviceBackButtonPressed(bool& isHandled) {
    // In the tutorial the press is left unhandled for others to take. Otherwise it is claimed
    // before the state is looked at, so during the results it is swallowed without effect.
    if (isHandled || (Rules() && Rules()->_pIsTutorial())) return;
    isHandled = true;
    // The question would lie over the results.
    const auto& match = ControllerNetworkGame::_pInstance();
    // Compares by order, so states declared after RESULTS count as well.
    if (match && match->_pCurrentGameState() >= ControllerNetworkGame::eState::RESULTS) return;
    if (const auto& bar = ScreenLayerFrontEndCommon::_pInstance()) bar->OnBtnLeaveGame();
}

// ---- each frame ----

void ScreenHUD::Tick() {
    ScreenBaseProject::Tick();
    _counters->FollowWeather();
    // Comes before Steer and the buttons, which use the ship found here. Dropping it out of play
    // makes the next match look for its own.
    if (ControllerNetworkGame::_pGamePlayActive()) FollowMatch();
    else _localBoat = nullptr;
    Steer();
    if (__pReadyToShow) _buttons->Follow(_localBoat);
    // Scaled by the frame time, so a drag dies away at the same pace at any frame rate.
    _deltaX = MoveTowards(_deltaX, 0, DELTA_DECAY_RATE * Time::Delta());
    _deltaY = MoveTowards(_deltaY, 0, DELTA_DECAY_RATE * Time::Delta());
}

void ScreenHUD::FollowMatch() {
    // The ship may appear later than play begins, so the search repeats each frame until it
    // succeeds.
    if (!_localBoat) _localBoat = ActorDataBoat::FindLocalPlayerBoat();
    // Read each frame, so a change of the setting during a match shows at once.
    Show(_shipsWheel, GameData::_pInstance()->_pShipsWheelSteering());
    _pointers->Follow(_localBoat);
}

// ---- the present rules ----

Ref<BaseSeaGameModeRules> ScreenHUD::Rules() { return ControllerGameRules::_pInstance()->GetCurrentRules()._rules; }

void ScreenHUD::UpdateHudForGameMode() {
    _counters->Hide();
    _leadPlayerBanner->Hide();
    const auto& roster = ControllerNetworkUsers::_pInstance();
    // Until the match reports a real position the player stands last: with 8 users who have ships
    // he starts at 8. Without a roster it is 0.
    SetPlayerPosition(roster ? roster->_pNumberOfUsersWithBoatAssigned() : 0);
    // Set before the rules are tested, so the buttons follow the ship even when there are none.
    __pReadyToShow = true;
    const Ref<BaseSeaGameModeRules> rules = Rules();
    if (!rules) return;

    _counters->ShowFor(*rules);
    if (BackgroundMusic::_pExists())
        BackgroundMusic::_pInstance()->SetBackgroundMusic(rules->GetGameTypeConfig()._hasEventMusic, 1);
}

void ScreenHUD::ShowRoundStartMessage() {
    const Ref<BaseSeaGameModeRules> rules = Rules();
    // This runs a second after the screen was shown, and the match or its rules may have gone by
    // then. A mode without a start message shows no banner.
    if (!ControllerNetworkGame::_pExists() || !rules || rules->GetGameTypeConfig()._startMessage.empty()) return;
    // A start message X gives the keys IN_GAME_MESSAGING.X.TITLE and IN_GAME_MESSAGING.X.SUBTITLE.
    const std::string message = "IN_GAME_MESSAGING." + rules->GetGameTypeConfig()._startMessage;
    ShowLocalisedBannerMessage(message + ".TITLE", message + ".SUBTITLE");
}

// ---- told by the match ----

void ScreenHUD::Appear() { Facades<ScreenFacade>::Instance()->ShowScreen(this, true, false); }
void ScreenHUD::ReturnFromIsland() {
    // Has to be set before ShowScreen, because OnShowScreen decides by it whether to keep the
    // tally.
    _isBackFromIsland = true;
    Facades<ScreenFacade>::Instance()->ShowScreen(this);
    ShowMiniMap(true);
}
void ScreenHUD::ShowTeamColours() {
    if (_miniMap) _miniMap->UpdatePipTeamColours();
}
void ScreenHUD::ShowLeader(const std::string& name, const std::string& score) {
    // Needs rules in force, as they choose the icon beside the score.
    _leadPlayerBanner->SetData(name, score, Rules()->GetGameTypeConfig()._scoreIcon);
    _leadPlayerBanner->Show();
}
void ScreenHUD::MarkShip(ActorVisualBoat& ship) { _entrantMarkerManager->AssignMarker(ship); }
void ScreenHUD::ShowPowerUp(ePowerUp type, int level) {
    _ControllerPowerUpIcons->ShowTile(type);
    _ControllerPowerUpIcons->SetTileLevel(type, level);
}

void ScreenHUD::SetDockedWithIsland() { Write(_txtSpectatorMessage, DOCKED_MESSAGE); }
void ScreenHUD::_pSimulateEndingAllowed(bool) const { Show(_goBtnSimulateEnding, false); }

void ScreenHUD::_pSpectatorMode(bool on) {
    if (!_goSpectatorMode) return;
    Show(_goSpectatorMode, on);
    if (on) _steeringFinger = _fingerBefore = {};  // they were for the ship, not for the view
    // Written for both values, so a docking message left in this shared label is replaced.
    Write(_txtSpectatorMessage, Localise(SPECTATOR_MESSAGE));
}
void ScreenHUD::SetShipRemaining(int remaining, int total) {
    // Kept for the call that brings no total: after 12 of 20, a plain 11 is written as 11 of 20.
    _totalPlayers = total;
    _counters->WriteShips(eHudWidget::PLAYER_COUNT, remaining, total);
}
void ScreenHUD::SetCurseShipsRemaining(int remaining, int total) {
    _totalPlayers = total;
    _counters->WriteShips(eHudWidget::CURSE, remaining, total);
}

// ---- banners ----

void ScreenHUD::ShowLocalisedBannerMessage(const std::string& titleKey, const std::string& subtitleKey) {
    // An empty subtitle means none and is passed on as it is, not looked up as a key.
    _words->Show(Localise(titleKey), subtitleKey.empty() ? subtitleKey : Localise(subtitleKey));
}
void ScreenHUD::ShowOwnShipGone(Callback<void()> onNextLife) {
    const auto& results = ScreenResultsSeaBattle::_pInstance();
    Ref<ScreenBase> layer = ScreenLayerRespawn::_pInstance();
    // A callback means that a next life is possible, and the layer receives it before it opens.
    // Without one the respawn layer comes up, but only while this screen still shows and no
    // results cover it.
    if (onNextLife) {
        layer = ScreenLayerDeathAtSea::_pInstance();
        if (layer) ScreenLayerDeathAtSea::_pInstance()->SetOnContinueCallback(std::move(onNextLife));
    } else if (!_pIsShowing() || (results && results->_pIsShowing())) return;  // he has gone on
    if (layer) Facades<ScreenFacade>::Instance()->ShowPopupOverlay(layer);
}
void ScreenHUD::ShowShopRewards(const std::vector<Reward>& rewards) {
    if (!rewards.empty()) _shopRewards->ShowRewards(rewards, 0);
}

// ---- buttons and map ----

void ScreenHUD::ShowMiniMap(bool show) {
    // Looked up on each call, whether to show or to hide. The other methods that use the map rely
    // on what was found here.
    _miniMap = Object().GetBelow<MiniMap>(true);
    if (!_miniMap) return;
    if (show) _miniMap->SetUpAndShow();
    else _miniMap->Hide();
}
void ScreenHUD::ShowOnlyBanners(bool on) {
    const auto& ashore = ScreenIslandHop::_pInstance();
    // The player may be at sea or ashore, so both screens are treated alike. Alpha alone would
    // leave unseen buttons that still take taps.
    for (const Ref<CanvasGroup>& screen : {_cnvsGrp, ashore ? ashore->_pScreenCanvasGroup() : nullptr}) {
        if (!screen) continue;
        screen->SetAlpha(on ? 0 : 1);
        screen->SetInteractable(!on);
    }
}
void ScreenHUD::SetMinimapAlpha(float alpha) {
    if (_miniMap) _miniMap->_pAlphaDesired(alpha);
}

void ScreenHUD::FlashMinimap() {
    if (_tweenMinimapFlash) _tweenMinimapFlash->Play();
}
// ---- a picture in the picture ----

void ScreenHUD::AssignPIPTexture(const Ref<Texture>& texture) {
    if (_ImgPip) _ImgPip->SetTexture(texture);
}
void ScreenHUD::ShowPIP() {
    if (!_cnvsGrpPip) return;
    Show(_cnvsGrpPip, true);
    Tweens::Scale(_cnvsGrpPip, 1, 0.5f);
}
void ScreenHUD::HidePIP(Callback<void()> onComplete) {
    if (!_cnvsGrpPip) return;
    // The tween ends after this method has returned, so it holds its own reference to the group
    // and tests it at the end. The callback runs while the group is still active, at scale 0.
    Tweens::Scale(_cnvsGrpPip, 0, 0.5f).OnEnd([group = _cnvsGrpPip, onComplete] {
        if (onComplete) onComplete();
        if (group) group->Object().SetActive(false);
    });
}

// ---- by its controls ----

void ScreenHUD::OnBtnManualFire() {
    // Listeners hear of it only when Fire answers true, not on each press.
    if (_buttons->Fire(_localBoat)) _pOnFirePressed();
}

void ScreenHUD::OnBtnCancel() {
    if (ControllerNetworkGame::_pGamePlayActive()) ControllerNetworkGame::_pInstance()->ShowRewardsAndQuit();
}

void ScreenHUD::OnDragStart(const PointerData& pointer) {
    // The newest finger steers and the one before it is remembered. With 1 steering, touching with
    // 2 leaves 2 steering and 1 in reserve; a third finger puts 2 in reserve and forgets 1.
    _fingerBefore = std::exchange(_steeringFinger, pointer.id);
    Steer();
}

void ScreenHUD::Steer() {
    // When the steering finger has lifted, the one in reserve takes over. That one may have lifted
    // long before, hence the second test, which leaves nobody steering.
    if (!BoatController_Human::FindTouch(_steeringFinger)) _steeringFinger = std::exchange(_fingerBefore, {});
    if (!BoatController_Human::FindTouch(_steeringFinger)) return _steeringFinger.reset();
    // Repeated each frame while the finger is down, so a ship that appears later is steered
    // without a new touch. A ship under another kind of controller is passed over.
    if (_localBoat)
        if (auto* const hand = dynamic_cast<BoatController_Human*>(_localBoat->_pController()))
            hand->StartDrag(*_steeringFinger);
    // The same finger turns the view while the camera spectates.
    if (ControllerCamera::_pCurrentModType() != eCameraMods::SPECTATE) return;
    if (const auto view = ControllerCamera::_pCurrentMod().As<CamModSpectateBase>())
        view->_pControllerSpectate()->StartDrag(*_steeringFinger);
}

void ScreenHUD::OnCameraDrag(const PointerData& pointer) {
    // Measured as a share of the screen: 192 pixels on a width of 1920 add 0.1. The sum stays
    // within half a screen either way, and Tick draws it back to 0.
    _deltaX = Clamp(_deltaX + pointer.delta.x / float(Screen::Width()), -0.5f, 0.5f);
    _deltaY = Clamp(_deltaY + pointer.delta.y / float(Screen::Height()), -0.5f, 0.5f);
}
// Stops the movement at once instead of letting it die away.
void ScreenHUD::OnCameraTap() { _deltaX = _deltaY = 0; }

void ScreenHUD::OnBtnSimulateEnding() {
    if (!ControllerNetworkGame::_pExists()) return;
    const bool isDone = ControllerNetworkGame::_pInstance()->SimulateEnding();
    PlayGuiSound(isDone ? eGuiSounds::GUI_CONFIRM : eGuiSounds::GUI_DECLINE);
}
void ScreenHUD::OnBtnDev() { PlayGuiSound(eGuiSounds::GUI_CONFIRM); }

void ScreenHUD::ShowTestEventMessage() {
    // About half of the calls show a coloured kill line; the random phrase is itself the format
    // that takes both names.
    if (Random::Float(0, 1) < 0.5f)
        return _gameEventPanel->AddEvent(
            Format("<color=#FE5991>" + LocalisationHelper::GetRandomKilledString() + "</color>",
                   "<color=white>Killer</color>", "<color=white>Victim</color>"),
            GameEvent::eIcon::SKULL);
    // One unbroken word of varying length, which the panel cannot wrap at a space.
    _gameEventPanel->AddEvent("Z" + std::string(size_t(Random::Int(4, 29)), 'z'), GameEvent::eIcon::NONE);
}
