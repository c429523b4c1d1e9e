#include "ui/hud/ScreenHUD.h"

#include "engine/core/Extensions.h"
#include "engine/core/ViewExtensions.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "match/FreeSailTreasureIsland.h"
#include "match/cameras/CamModSpectate.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/localisation/LocalisationHelper.h"
#include "presentation/screens/ScreenFacade.h"
#include "progression/GameData.h"
#include "progression/ePowerUp.h"
#include "progression/eTeamId.h"
#include "runtime/core/Log.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Screen.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/BoatController_Human.h"
#include "ships/captains/BrainBoat.h"
#include "ui/frontend/ScreenLayerCharacterPopup.h"
#include "ui/frontend/ScreenLayerFrontEndCommon.h"
#include "ui/hud/ScreenIslandHop.h"
#include "ui/hud/ScreenLayerDeathAtSea.h"
#include "ui/hud/ScreenLayerRespawn.h"
#include "ui/hud/ScreenResultsSeaBattle.h"
#include "weather/ControllerBattleArea.h"
#include "weather/ControllerWindDirection.h"

DESCRIBE(ScreenHUD, ScreenBaseProject<ScreenHUD>, _txtStormTime, _txtWindTime, _txtKills, _txtSpectatorMessage,
         _txtPlayersRemaining, _goSpectatorMode, _imgManualFireFill, _goBtnSimulateEnding, _goDevButtons,
         _gameEventPanel, _txtBannerMessageTitle, _txtBannerMessageSubtitle, _txtCurseMessage, _animBannerMessage,
         _animCurseBannerMessage, _aside, _countersGroup, _newsGroup, _islandPointer, _shopPointer, _skullPointer,
         _flagPointer, _captureZonePointer, _goalPointer, _findPointer, _safetyPointer, _abilityInterfaces,
         _buttons_NoFireButtonLayout, _buttons_FireButtonLayout, _btnDockButton, _shipsWheel, _shopRewards,
         _entrantMarkerManager, _ImgPip, _cnvsGrpPip, _cnvsGrp, _goKillsHolder, _goPlayerCount, _cnvsGrpFireParent,
         _cnvsGrpAbilityTopParent, _cnvsGrpAbilityBottomParent, _transFtueDock, _goTimer, _goCoinScore, _goHuntScore,
         _goFFAScore, _goScoreHolder, _goCurseHolder, _goLeaveBtn, _goStormHolder, _txtTimer, _txtCoinScore,
         _txtHuntScore, _txtFFAScore, _txtCursePlayers, _imgFFAScore, _tweenMinimapFlash, _tweenAbility1Flash,
         _tweenAbility2Flash, _tweenFireFlash, _tweenTimerPulse, _transFire, _ControllerPowerUpIcons,
         _transRespawnHolder, _txtRespawnTime, _txtEventPosition, _leadPlayerBanner, _teamScoreController, _countDown,
         _moment, _fate, _feast, _sunkBy, OnBtnManualFire, OnBtnDock, OnBtnCancel, OnDragStart, OnCameraDrag,
         OnCameraTap, OnBtnSimulateEnding, OnBtnDev, ShowTestEventMessage)

namespace {

void Write(const Ref<Label>& label, const std::string& text) {
    if (label) Extensions::SetTextIfChanged(*label, text);
}
using Extensions::Show;

void Replay(const Ref<ClipPlayer>& player, const std::string& clip) {
    if (!player) return;
    player->Object().SetActive(true);
    player->Stop();
    player->Play(clip);
}

}  // namespace

// ---- coming and going ----

void ScreenHUD::OnRegisterScreen() {
    ScreenBaseProject::OnRegisterScreen();
    _display = this;
    _entrantMarkerManager->Init();
}

void ScreenHUD::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    HideModeWidgets();
    _pSpectatorMode(false);
    if (!_isBackFromIsland) Write(_txtKills, "0");
    for (const auto& words : {_animBannerMessage, _animCurseBannerMessage}) Show(words, false);
    _aside->Forget();
    Show(_fate, false);
    Show(_feast, false);
    Show(_islandPointer, false);
    if (_btnDockButton) {
        _btnDockButton->SetInteractable(false);
        Show(_btnDockButton, false);
    }
    _entrantMarkerManager->AssignMarkersToActiveEntrants();
    if (std::exchange(_isBackFromIsland, false)) UpdateHudForGameMode();
    else if (ControllerGameRules::_pInstance()->_pCurrentGameMode() != eGameModes::FTUE)
        Extensions::DoWithDelay(*this, 1, {this, &ScreenHUD::ShowRoundStartMessage});
    PointToObjective(ControllerNetworkGame::_pGamePlayActive());
    Show(_shopPointer, false);
    Show(_goDevButtons, false);
    Show(_transRespawnHolder, false);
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
    _volleysInVain = 0;
    __pUseFireButtonLayout = false;
    Show(_buttons_FireButtonLayout, false);
    Show(_buttons_NoFireButtonLayout, false);
    __pReadyToShow = false;
    Log::Info("Start game...");
}

void ScreenHUD::OnGameOver() {
    _entrantMarkerManager->ReturnAllMarkers();
    // Nothing is left to do: the view is free for who has won.
    Show(_buttons_FireButtonLayout, false);
    Show(_buttons_NoFireButtonLayout, false);
    _ControllerPowerUpIcons->ResetAllTiles();
    if (!IsBannerPlaying("Fate")) Show(_animBannerMessage, false);
    _aside->Forget();
    Show(_fate, false);
    ShowOnlyBanners(true);
    if (const auto& bar = ScreenLayerFrontEndCommon::_pInstance())
        bar->Configure(false, false, false, false, nullptr, false);
}

void ScreenHUD::ConfigureLayerFrontEndCommon() {
    if (const auto& bar = ScreenLayerFrontEndCommon::_pInstance())
        bar->Configure(false, false, !Rules() || !Rules()->_pIsTutorial(), true, nullptr, false);
}

void ScreenHUD::OnDeviceBackButtonPressed(bool& isHandled) {
    if (isHandled || (Rules() && Rules()->_pIsTutorial())) return;
    isHandled = true;
    if (const auto& bar = ScreenLayerFrontEndCommon::_pInstance()) bar->OnBtnLeaveGame();
}

// ---- each frame ----

void ScreenHUD::Tick() {
    ScreenBaseProject::Tick();
    ShowClocks();
    if (HasRoomForWords() && !IsBannerPlaying("Moment")) _aside->GoOn();
    MakeWayForWords();
    if (ControllerNetworkGame::_pGamePlayActive()) FollowMatch();
    else _localBoat = nullptr;
    Steer();
    if (__pReadyToShow) {
        UpdateFireButton();
        UpdateDockButton();
    }
    UpdateRespawnCountdown();
    _deltaX = MoveTowards(_deltaX, 0, DELTA_DECAY_RATE * Time::Delta());
    _deltaY = MoveTowards(_deltaY, 0, DELTA_DECAY_RATE * Time::Delta());
}

// Red, and larger with each second.
static void Beat(Label& clock, bool isUrgent) {
    constexpr Colour Alarm{1, 0.36f, 0.3f};
    constexpr float Larger = 0.3f;
    const float beat = isUrgent ? 1 - float(std::fmod(Time::Now(), 1)) : 0;
    clock.SetColour(isUrgent ? Alarm : Colour());
    const Vec3 scale = Vec3::One() * (1 + Larger * beat * beat);
    if (clock.transform().LocalScale() != scale) clock.transform().SetLocalScale(scale);
}

// Before the start, too, or those of the last battle would stand there.
void ScreenHUD::ShowClocks() {
    if (_txtStormTime && ControllerBattleArea::_pExists()) {
        const ControllerBattleArea& area = *ControllerBattleArea::_pInstance();
        Write(_txtStormTime, area._pTimeTillNextShrinkPrint());
        const bool isUrgent = _localBoat && _localBoat->_pIsAlive() && area._pWillSoonReach(_localBoat->_pPosition());
        Beat(*_txtStormTime, isUrgent);
    }
    if (ControllerBattleArea::_pExists() && ControllerBattleArea::_pInstance()->_pIsAtItsSmallest())
        Show(_goStormHolder, false);  // there is nothing left to wait for
    if (_txtWindTime && ControllerWindDirection::_pExists())
        Write(_txtWindTime, ControllerWindDirection::_pInstance()->_pTimeTillNextChangePrint());
}

// Big words take the place of the counters; the news wait for the biggest, and for whatever needs a second line.
// They go at once, since time may almost stand still then, and come back as the words fade.
void ScreenHUD::MakeWayForWords() const {
    const auto left = [](const Ref<ClipPlayer>& words) {
        if (!words || !words->IsPlaying()) return 1.f;
        return words->Current()->NormalisedTime() < 0.5f ? 0 : 1 - words->Object().Get<CanvasGroup>()->Alpha();
    };
    const auto isLong = [](const Ref<Label>& text) { return text && text->TextSize().y > 2 * text->FontSize(); };
    const float besideBanner = left(_animBannerMessage), besideAside = left(_aside->_pWords());
    const bool isOnlyMoment = IsBannerPlaying("Moment") && !isLong(_txtBannerMessageSubtitle);
    if (_countersGroup) _countersGroup->SetAlpha(besideBanner);
    if (_newsGroup)
        _newsGroup->SetAlpha(std::min({isOnlyMoment ? 1 : besideBanner, isLong(_aside->_pText()) ? besideAside : 1,
                                       _gameEventPanel ? _gameEventPanel->_pClearness() : 1}));
}

void ScreenHUD::FollowMatch() {
    if (!_localBoat) _localBoat = ActorDataBoat::FindLocalPlayerBoat();
    Show(_shipsWheel, GameData::_pInstance()->_pShipsWheelSteering());
    const auto& speaker = ScreenLayerCharacterPopup::_pInstance();
    if (!speaker || !speaker->_pIsSpeaking()) Show(_findPointer, false);
    if (_localBoat) Show(_shopPointer, _localBoat->_pNumChests() > 0 && !OnlyWatches());
    const Ref<FreeSailTreasureIsland>& island = ControllerNetworkGame::_pInstance()->_pTreasureIsland();
    const bool isInStorm = _localBoat && HUDSafetyPointer::IsNeededBy(*_localBoat);
    Show(_safetyPointer, isInStorm);
    // Nothing else is worth a way then.
    const bool canGoElsewhere = !isInStorm && !OnlyWatches();
    if (island)
        _pIslandArrowPointerEnabled(island->_pHasRisen() && Rules() && Rules()->_pHasIslandGameplay() &&
                                    canGoElsewhere);
    PointToObjective(canGoElsewhere);
}

bool ScreenHUD::OnlyWatches() const {
    return ControllerCamera::_pCurrentModType() == eCameraMods::SPECTATE ||
           (_localBoat && _localBoat->_pIsDead() && Rules() && !Rules()->_pCanRespawn());
}

void ScreenHUD::PointToObjective(bool isPlaying) const {
    const eObjective objective = isPlaying && Rules() ? Rules()->_pObjective() : eObjective::NONE;
    Show(_skullPointer, objective == eObjective::SKULL && !(_localBoat && _localBoat->_pHasFlag()));
    Show(_flagPointer, objective == eObjective::FLAGS);
    Show(_captureZonePointer, objective == eObjective::CAPTURE_ZONES);
    const bool hasGoal = objective == eObjective::GOAL || objective == eObjective::FOE;
    Show(_goalPointer, hasGoal && _localBoat && Rules()->FindGoal(*_localBoat));
}

void ScreenHUD::UpdateFireButton() {
    _pUseFireButtonLayout(GameData::_pInstance()->_manualFire);
    Show(_transFire, _localBoat && _localBoat->_pIsAlive());
    ActorVisualBoat* const ship = _localBoat ? _localBoat->_pActorVisBoat() : nullptr;
    if (!_imgManualFireFill || !__pUseFireButtonLayout || !ship) return;
    _imgManualFireFill->SetFill(ship->_pFireConeFillPort());
    if (ship->_pDidPlayerCannonsRecharge() && _transFire)
        Tweens::PunchScale(_transFire, Vec3::One() * 0.25f, 0.25f, 1, 0);
}

void ScreenHUD::UpdateDockButton() {
    if (!_btnDockButton) return;
    const bool canDock = _localBoat && _localBoat->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::CAN_ISLAND_HOP);
    if (canDock == _btnDockButton->IsInteractable()) return;
    _btnDockButton->SetInteractable(canDock);
    Transform& button = _btnDockButton->transform();
    Tweens::Stop(&button);
    if (canDock) {
        Show(_btnDockButton, true);
        button.SetLocalScale({});
        Tweens::Scale(button, 1, 0.3f).Ease(Ease::OutBack);
    } else
        Tweens::Scale(button, 0, 0.15f).OnEnd([dock = _btnDockButton] {
            if (dock) dock->Object().SetActive(false);
        });
}

void ScreenHUD::ShowRespawnMessage(float respawnTime) {
    _respawnTimer = respawnTime;
    Write(_txtRespawnTime, Format(Localise("SCREEN_HUD.RESPAWN"), _respawnTimer));
    Show(_transRespawnHolder, true);
}

void ScreenHUD::UpdateRespawnCountdown() {
    if (_respawnTimer <= 0) return;
    _timer += Time::Delta();
    if (_timer <= UPDATE_FREQ) return;
    _timer = 0;
    _respawnTimer -= 1;
    Write(_txtRespawnTime, Format(Localise("SCREEN_HUD.RESPAWN"), _respawnTimer));
    if (_respawnTimer <= 0) Show(_transRespawnHolder, false);
}

// ---- told by the match ----

void ScreenHUD::Appear() { Facades<ScreenFacade>::Instance()->ShowScreen(this, true, false); }
void ScreenHUD::ReturnFromIsland() {
    _isBackFromIsland = true;
    Facades<ScreenFacade>::Instance()->ShowScreen(this, false, true);
    ShowMiniMap(true);
}
void ScreenHUD::ShowTeamColours() {
    if (_miniMap) _miniMap->UpdatePipTeamColours();
}
void ScreenHUD::ShowLeader(const std::string& name, const std::string& score) {
    _leadPlayerBanner->SetData(name, score, Rules()->GetGameTypeConfig());
    _leadPlayerBanner->Show();
}
void ScreenHUD::MarkShip(ActorVisualBoat& ship) { _entrantMarkerManager->AssignMarker(ship); }
void ScreenHUD::ShowPowerUp(ePowerUp type, int level, const std::string& title, const std::string& subtitle) {
    _ControllerPowerUpIcons->ShowTile(type);
    _ControllerPowerUpIcons->SetTileLevel(type, level);
    if (!title.empty() && !IsBannerPlaying("Moment")) TellAside(title, subtitle, {.powerUp = type, .level = level});
}

void ScreenHUD::_pPlayerKills(const std::string& kills) { Write(_txtKills, kills); }
void ScreenHUD::_pTimeRemaining(const std::string& time) { Write(_txtTimer, time); }
void ScreenHUD::_pCoinScore(const std::string& score) { Write(_txtCoinScore, score); }
void ScreenHUD::_pHuntScore(const std::string& score) { Write(_txtHuntScore, score); }
void ScreenHUD::_pFFAScore(const std::string& score) { Write(_txtFFAScore, score); }
void ScreenHUD::SetPlayerPosition(int position) { Write(_txtEventPosition, "#" + std::to_string(position)); }
void ScreenHUD::SetDockedWithIsland() { Write(_txtSpectatorMessage, DOCKED_MESSAGE); }
void ScreenHUD::_pSimulateEndingAllowed(bool) const { Show(_goBtnSimulateEnding, false); }

void ScreenHUD::_pSpectatorMode(bool on) {
    if (!_goSpectatorMode) return;
    Show(_goSpectatorMode, on);
    if (on) _steeringFinger.reset();  // it was for the ship, not for the view
    Write(_txtSpectatorMessage, Localise(SPECTATOR_MESSAGE));
}
void ScreenHUD::SetShipRemaining(int remaining, int total) {
    _totalPlayers = total;
    Write(_txtPlayersRemaining, Format(Localise("SCREEN_HUD.PLACE"), remaining, total));
}
void ScreenHUD::SetCurseShipsRemaining(int remaining, int total) {
    _totalPlayers = total;
    Write(_txtCursePlayers, Format(Localise("SCREEN_HUD.PLACE"), remaining, total));
}
void ScreenHUD::SetTeamScore(eTeamId team, const std::string& score) {
    if (_teamScoreController) _teamScoreController->SetScore(team, score);
}

// ---- banners ----

bool ScreenHUD::HasRoomForWords() const {
    const auto& match = ControllerNetworkGame::_pInstance();
    const bool isOver = match && match->_pCurrentGameState() == ControllerNetworkGame::eState::GAME_OVER;
    return !isOver && !IsBannerPlaying("Fate");
}
// Who has gone ashore reads it there.
ScreenIslandHop* ScreenHUD::Ashore() const {
    const auto& ashore = ScreenIslandHop::_pInstance();
    return !_pIsShowing() && ashore && ashore->_pIsShowing() ? ashore.Get() : nullptr;
}
bool ScreenHUD::IsBannerPlaying(std::string_view clip) const {
    return _animBannerMessage && _animBannerMessage->IsPlaying() && _animBannerMessage->Current()->Name() == clip;
}
// Some languages need many letters, some windows are narrow.
void ScreenHUD::FitTitle(float growth) const {
    const auto* const banner = _animBannerMessage ? _animBannerMessage->Object().Get<RectangleTransform>() : nullptr;
    if (!banner || !_txtBannerMessageTitle) return;
    const float room = banner->GetRect().width / growth, width = std::max(_txtBannerMessageTitle->TextSize().x, 1.f);
    _txtBannerMessageTitle->transform().SetLocalScale(Vec3::One() * std::min(room / width, 1.f));
}
void ScreenHUD::PlayBanner(const std::string& title, const std::string& subtitle, const char* clip) {
    Write(_txtBannerMessageTitle, title);
    Write(_txtBannerMessageSubtitle, subtitle);
    FitTitle(std::string_view(clip) == "Victory" ? 2.4f : 1.18f);  // so far its clips scale it
    _aside->MakeWay();
    if (_sunkBy) _sunkBy->Tell(eHarm::NONE);
    Replay(_animBannerMessage, clip);
    MakeWayForWords();
}

void ScreenHUD::TellAside(const std::string& title, const std::string& subtitle, HUDAside::Line line) const {
    if (!HasRoomForWords()) return;
    if (ScreenIslandHop* const ashore = Ashore()) return ashore->ShowBannerMessage(title, subtitle);
    line.text = "<color=#FFC83D>" + title + "</color>  " + subtitle;
    _aside->Tell(std::move(line));
}
// A moment is not cut short; a warning comes after it.
void ScreenHUD::ShowBannerMessage(const std::string& title, const std::string& subtitle) {
    if (!IsBannerPlaying("Moment")) TellAside(title, subtitle, {});
}
void ScreenHUD::ShowWarning(const std::string& title, const std::string& subtitle) {
    if (!OnlyWatches()) TellAside(title, subtitle, {.isWarning = true});
}
void ScreenHUD::ShowMoment(const std::string& title, const std::string& subtitle) {
    if (!HasRoomForWords()) return;
    if (ScreenIslandHop* const ashore = Ashore()) return ashore->ShowBannerMessage(title, subtitle);
    PlayBanner(title, subtitle, "Moment");
}
void ScreenHUD::ShowLocalisedBannerMessage(const std::string& titleKey, const std::string& subtitleKey) {
    ShowMoment(Localise(titleKey), subtitleKey.empty() ? subtitleKey : Localise(subtitleKey));
}
void ScreenHUD::ShowShipSunk(const std::string& name) {
    if (_moment) _moment->Begin(eMoment::FOE_SUNK);
    ShowMoment(Localise("IN_GAME_MESSAGING.SHIP_SUNK.TITLE"), RichLabel::Escape(name));
}

// The largest words of all, whatever else is told.
void ScreenHUD::ShowFate(const std::string& title, const std::string& subtitle, eMoment moment) {
    if (_moment) _moment->Begin(moment);
    PlayBanner(title, subtitle, moment == eMoment::VICTORY ? "Victory" : "Fate");
}
// As the results are going to name them.
void ScreenHUD::ShowWinner(const std::string& name, const std::string& ownName, int ownPlace) {
    const auto line = [](int place, const std::string& who) {
        return "#" + std::to_string(place) + " " + RichLabel::Escape(who);
    };
    PlayBanner(line(1, name), line(ownPlace, ownName), "Fate");
}
void ScreenHUD::ShowLastSunk(const std::string& story, eHarm by) {
    if (_moment) _moment->Begin(eMoment::LAST_FOE_SUNK);
    PlayBanner(Localise("IN_GAME_MESSAGING.SHIP_SUNK.TITLE"), story, "Fate");
    if (_sunkBy) ShowUnderBanner(by);
}
void ScreenHUD::ShowVictory() {
    ShowFate(Localise("SCREEN_RESULTS.VICTORY"), "", eMoment::VICTORY);
    Show(_feast, true);
}
void ScreenHUD::ShowOwnShipSunk(const std::string& story, int avatar, eHarm by) {
    ShowFate(LocalisationHelper::GetRandomDeathAtSeaTitle(), story, eMoment::OWN_SHIP_SUNK);
    if (_sunkBy) ShowUnderBanner(by);
    const auto& match = ControllerNetworkGame::_pInstance();
    const Ref<BaseSeaGameModeRules> rules = match ? match->_pCurrentGameRules() : nullptr;
    if (!_fate || !rules || rules->_pCanRespawn()) return;
    _aside->Forget();  // it was for a captain
    Extensions::DoWithDelay(*this, UNTIL_FATE, [this, avatar, by] {
        if (ControllerNetworkGame::_pGamePlayActive()) _fate->Tell(avatar, by);
    });
}
// The story has two lines in some languages and windows.
void ScreenHUD::ShowUnderBanner(eHarm by) const {
    constexpr float UNTIL_STORY = 96, MARGIN = 46;  // of the banner; from the story to the icon's middle
    Extensions::SetLocalY(_sunkBy->transform(), -UNTIL_STORY - _txtBannerMessageSubtitle->TextSize().y - MARGIN);
    _sunkBy->Tell(by);
}
void ScreenHUD::ShowOwnShipGone(Callback<void()> onNextLife) {
    const auto& results = ScreenResultsSeaBattle::_pInstance();
    Ref<ScreenBase> layer = ScreenLayerRespawn::_pInstance();
    if (onNextLife) {
        layer = ScreenLayerDeathAtSea::_pInstance();
        if (layer) ScreenLayerDeathAtSea::_pInstance()->SetOnContinueCallback(std::move(onNextLife));
    } else if (!_pIsShowing() || (results && results->_pIsShowing())) return;  // he has gone on
    if (layer) Facades<ScreenFacade>::Instance()->ShowPopupOverlay(layer);
}
void ScreenHUD::ShowCurseMessage(const std::string& message) {
    Write(_txtCurseMessage, message);
    Replay(_animCurseBannerMessage, "Aside");
}
void ScreenHUD::ShowShopRewards(const std::vector<Reward>& rewards) {
    if (!rewards.empty()) _shopRewards->ShowRewards(rewards, 0);
}

// ---- buttons and map ----

void ScreenHUD::RegisterAbilitiesForBoat(ActorLogicBoat& ship) {
    for (auto row = _abilityInterfaces.rbegin(); row != _abilityInterfaces.rend(); ++row)
        if (*row) (*row)->RegisterAbilitiesForBoat(ship);
}
void ScreenHUD::UnRegisterAllAbilities() {
    for (auto row = _abilityInterfaces.rbegin(); row != _abilityInterfaces.rend(); ++row)
        if (*row) (*row)->UnRegisterAllAbilities();
}

void ScreenHUD::ShowMiniMap(bool show) {
    _miniMap = Object().GetBelow<MiniMap>(true);
    if (!_miniMap) return;
    if (show) _miniMap->SetUpAndShow();
    else _miniMap->Hide();
}
void ScreenHUD::ShowOnlyBanners(bool on) {
    const auto& ashore = ScreenIslandHop::_pInstance();
    for (const Ref<CanvasGroup>& screen : {_cnvsGrp, ashore ? ashore->_pScreenCanvasGroup() : nullptr})
        if (screen) screen->SetAlpha(on ? 0 : 1);
}
void ScreenHUD::SetMinimapAlpha(float alpha) {
    if (_miniMap) _miniMap->_pAlphaDesired(alpha);
}

std::array<ScreenHUD::AbilityGroup, 3> ScreenHUD::AbilityGroups() const {
    return {{{_cnvsGrpFireParent, _tweenFireFlash},
             {_cnvsGrpAbilityBottomParent, _tweenAbility1Flash},
             {_cnvsGrpAbilityTopParent, _tweenAbility2Flash}}};
}

static void SetUsable(CanvasGroup& group, bool on) {
    group.SetAlpha(on ? 1 : 0);
    group.SetInteractable(on);
    group.SetBlocksHits(on);
}

void ScreenHUD::HideAbilityButtons() {
    Show(_buttons_FireButtonLayout, true);
    for (const auto& [group, flash] : AbilityGroups()) {
        SetUsable(*group, false);
        if (flash) flash->SetEnabled(false);
    }
}
void ScreenHUD::ShowAbilityButton(int button) {
    Show(_buttons_FireButtonLayout, true);
    if (button >= 0 && button < 3) SetUsable(*AbilityGroups()[size_t(button)].group, true);
}
void ScreenHUD::FlashAbilityButton(int button) {
    Show(_buttons_FireButtonLayout, true);
    if (button < 0 || button >= 3) return;
    const auto [group, flash] = AbilityGroups()[size_t(button)];
    if (group->Alpha() != 1 || !flash) return;
    flash->SetEnabled(true);
    flash->Play();
}

void ScreenHUD::PulseTimer() {
    if (_tweenTimerPulse) _tweenTimerPulse->Restart();
}
void ScreenHUD::FlashMinimap() {
    if (_tweenMinimapFlash) _tweenMinimapFlash->Play();
}
void ScreenHUD::_pUseFireButtonLayout(bool on) {
    if (std::exchange(__pUseFireButtonLayout, on) == on) return;
    Show(_buttons_FireButtonLayout, on);
    Show(_buttons_NoFireButtonLayout, !on);
}
bool ScreenHUD::_pIslandArrowPointerEnabled() const {
    return _islandPointer && _islandPointer->Object().IsActiveSelf();
}
void ScreenHUD::_pIslandArrowPointerEnabled(bool on) { Show(_islandPointer, on); }
void ScreenHUD::PointToFind() { Show(_findPointer, bool(HUDFindPointer::FindNearest())); }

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
    Tweens::Scale(_cnvsGrpPip, 0, 0.5f).OnEnd([group = _cnvsGrpPip, onComplete] {
        if (onComplete) onComplete();
        if (group) group->Object().SetActive(false);
    });
}

// ---- by its controls ----

void ScreenHUD::OnBtnManualFire() {
    if (!_localBoat || !_localBoat->_pIsInUse() || !_localBoat->_pIsAlive() || !_localBoat->_pBrainBoat()) return;
    CountVolley();
    _localBoat->_pBrainBoat()->RequestManualFire();
    _pOnFirePressed();
}

// Whoever fires again and again while nobody lies before his guns is told once how they point.
void ScreenHUD::CountVolley() {
    const ActorVisualBoat* const ship = _localBoat->_pActorVisBoat();
    if (!ship || ship->_pFireConeFillPort() < 1 || !_localBoat->_pIsAllowedToFireCannons()) return;
    if (ship->_pHasTargetInSights()) _volleysInVain = std::min(_volleysInVain, 0);
    else if (++_volleysInVain == MOST_VOLLEYS_IN_VAIN) {
        _volleysInVain = -100;  // he has heard it
        _aside->Tell({.text = Localise("LOADING_TIP.1"), .isWarning = true});
    }
}

void ScreenHUD::OnBtnDock() {
    if (ControllerNetworkGame::_pTreasureIslandRising() ||
        ControllerCamera::_pCurrentModType() != eCameraMods::SHIP_FOLLOW)
        return;
    if (_localBoat && _localBoat->_pActorVisBoat()) _localBoat->_pActorVisBoat()->SendOutIslandHopper();
}

void ScreenHUD::OnBtnCancel() {
    if (ControllerNetworkGame::_pGamePlayActive()) ControllerNetworkGame::_pInstance()->ShowRewardsAndQuit();
}

void ScreenHUD::OnDragStart(const PointerData& pointer) {
    _steeringFinger = pointer.id;
    Steer();
}

void ScreenHUD::Steer() {
    if (!BoatController_Human::FindTouch(_steeringFinger)) return _steeringFinger.reset();
    if (_localBoat)
        if (auto* const hand = dynamic_cast<BoatController_Human*>(_localBoat->_pController()))
            hand->StartDrag(*_steeringFinger);
    if (ControllerCamera::_pCurrentModType() != eCameraMods::SPECTATE) return;
    if (const auto view = ControllerCamera::_pCurrentMod().As<CamModSpectateBase>())
        view->_pControllerSpectate()->StartDrag(*_steeringFinger);
}

void ScreenHUD::OnCameraDrag(const PointerData& pointer) {
    _deltaX = Clamp(_deltaX + pointer.delta.x / float(Screen::Width()), -0.5f, 0.5f);
    _deltaY = Clamp(_deltaY + pointer.delta.y / float(Screen::Height()), -0.5f, 0.5f);
}
void ScreenHUD::OnCameraTap() { _deltaX = _deltaY = 0; }

void ScreenHUD::OnBtnSimulateEnding() {
    if (!ControllerNetworkGame::_pExists()) return;
    const bool isDone = ControllerNetworkGame::_pInstance()->SimulateEnding();
    PlayGuiSound(isDone ? eGuiSounds::GUI_CONFIRM : eGuiSounds::GUI_DECLINE);
}
void ScreenHUD::OnBtnDev() { PlayGuiSound(eGuiSounds::GUI_CONFIRM); }

void ScreenHUD::ShowTestEventMessage() {
    if (Random::Float(0, 1) < 0.5f)
        return _gameEventPanel->AddEvent(
            Format("<color=#FE5991>" + LocalisationHelper::GetRandomKilledString() + "</color>",
                   "<color=white>Killer</color>", "<color=white>Victim</color>"),
            GameEvent::eIcon::SKULL);
    _gameEventPanel->AddEvent("Z" + std::string(size_t(Random::Int(4, 29)), 'z'), GameEvent::eIcon::NONE);
}
