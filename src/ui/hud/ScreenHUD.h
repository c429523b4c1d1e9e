// What a captain sees and touches in battle.
#pragma once

#include "actors/MatchDisplay.h"
#include "presentation/screens/ScreenBaseProject.h"
#include "runtime/animation/TweenPlayer.h"
#include "runtime/interface/RawImage.h"
#include "ui/hud/CountDown.h"
#include "ui/hud/EntrantMarkerManager.h"
#include "ui/hud/GameEventPanel.h"
#include "ui/hud/HUDButtons.h"
#include "ui/hud/HUDCounters.h"
#include "ui/hud/HUDPointers.h"
#include "ui/hud/HUDRespawn.h"
#include "ui/hud/HUDRewards.h"
#include "ui/hud/HUDWords.h"
#include "ui/hud/InputShipsWheel.h"
#include "ui/hud/MiniMap.h"
#include "ui/hud/UIControllerPowerUpIcons.h"
#include "ui/hud/UILeadPlayerBanner.h"

// It asks the match for what changes all the time; rules, ships and things at sea tell it the rest, which it hands on to
// its parts. Whatever a way to fight does not need may be missing from the template.
class ScreenHUD : public ScreenBaseProject<ScreenHUD>, public MatchDisplay {
    DESCRIBED(ScreenHUD)
public:
    // A localisation key, unlike the next one, which is the text itself and is written as it
    // stands.
    static constexpr const char* SPECTATOR_MESSAGE = "SCREEN_HUD.SPECTATOR";
    static constexpr const char* DOCKED_MESSAGE = "DOCKED WITH TREASURE ISLAND, please wait...";
    // The decay is linear: a full drag of 0.5 is gone after about 1.7 seconds.
    static constexpr float DELTA_DECAY_RATE = 0.3f;  // a second

    // Raised by OnBtnManualFire after the buttons have accepted the shot.
    Event<> _pOnFirePressed;

    // ---- its parts ----

    GameEventPanel& _pGameEventPanel() const { return *_gameEventPanel; }
    // Parts answered by reference must exist in the template when they are asked for; those
    // answered as a Ref may be null, and the caller has to test them.
    EntrantMarkerManager& _pEntrantMarkerManager() const { return *_entrantMarkerManager; }
    UIControllerPowerUpIcons& _pControllerPowerUps() const { return *_ControllerPowerUpIcons; }
    UILeadPlayerBanner& _pLeadPlayerBanner() const { return *_leadPlayerBanner; }
    // Null until ShowMiniMap has found one.
    const Ref<MiniMap>& _pMiniMap() const { return _miniMap; }
    const Ref<InputShipsWheel>& _pShipsWheel() const { return _shipsWheel; }
    const std::vector<Ref<AbilityInterface>>& _pAbilityInterfaces() const { return _buttons->_pAbilityInterfaces(); }
    const Ref<Button>& _pBtnDockButton() const { return _buttons->_pDock(); }
    const Ref<CanvasGroup>& _pScreenCanvasGroup() const { return _cnvsGrp; }
    // Where the tutorial points.
    Transform& _pTransFireButton() const { return _buttons->_pTransFire(); }
    Transform& _pTransAbility1Button() const { return _buttons->_pTransUpper(); }  // the upper one
    Transform& _pTransAbility2Button() const { return _buttons->_pTransLower(); }  // the lower one
    // Needs an earlier ShowMiniMap that found a map.
    Transform& _pTransMiniMap() const { return _miniMap->transform(); }
    // An authored place of its own, not taken from the dock button that _buttons holds.
    const Ref<Transform>& _pTransDockButton() const { return _transFtueDock; }

    // ---- told by the match ----

    void Appear() override;
    // Unlike Appear, it keeps the kills and brings the counters and the map back without a start
    // message.
    void ReturnFromIsland() override;
    void ShowTeamColours() override;
    void ShowLeader(const std::string& name, const std::string& score) override;
    void HideLeader() override { _leadPlayerBanner->Hide(); }
    void AddNews(const std::string& text, eNewsIcon icon) override { _gameEventPanel->AddEvent(text, icon); }
    void MarkShip(ActorVisualBoat& ship) override;
    // Goes by the actor's id, so the caller needs no ship at hand.
    void UnmarkShip(int idActor) override { _entrantMarkerManager->ReturnMarker(idActor); }
    void ShowPowerUp(ePowerUp type, int level) override;
    void ForgetPowerUps() override { _ControllerPowerUpIcons->ResetAllTiles(); }

    void OnGameStart() override;
    void OnGameOver() override;
    // The widgets of the present rules; until then fire and dock stay as they are.
    void UpdateHudForGameMode() override;
    // This and the scores below arrive as finished text, so their format is the caller's affair;
    // the widget named here decides where the text lands.
    void _pPlayerKills(const std::string& kills) override { _counters->Write(eHudWidget::KILLS, kills); }
    void _pTimeRemaining(const std::string& time) override { _counters->Write(eHudWidget::TIMER, time); }
    void _pCoinScore(const std::string& score) override { _counters->Write(eHudWidget::COIN_SCORE, score); }
    void _pHuntScore(const std::string& score) override { _counters->Write(eHudWidget::HUNT_SCORE, score); }
    void _pFFAScore(const std::string& score) override { _counters->Write(eHudWidget::FFA_SCORE, score); }
    void _pSpectatorMode(bool on) override;
    void _pSimulateEndingAllowed(bool) const;
    // Takes the total from the last call that gave one, be it for ships or for cursed ships;
    // before that it is 0.
    void SetShipRemaining(int remaining) override { SetShipRemaining(remaining, _totalPlayers); }
    void SetShipRemaining(int remaining, int total) override;
    void SetCurseShipsRemaining(int remaining, int total) override;
    // UpdateHudForGameMode writes a first value here, which later calls replace.
    void SetPlayerPosition(int position) override { _counters->WritePosition(position); }
    void SetTeamScore(eTeamId team, const std::string& score) override { _counters->WriteTeamScore(team, score); }
    // OnShowScreen and OnGameOver hide the message again, so it has to be begun after the screen
    // shows.
    void ShowRespawnMessage(float respawnTime) { _respawn->Begin(respawnTime); }  // seconds
    void SetDockedWithIsland();

    // ---- banners ----

    void ShowBannerMessage(const std::string& title, const std::string& subtitle) override {
        _words->Show(title, subtitle);
    }
    void ShowLocalisedBannerMessage(const std::string& titleKey, const std::string& subtitleKey) override;
    // An empty callback says that there is no next life to go on to.
    void ShowOwnShipGone(Callback<void()> onNextLife) override;
    void ShowCurseMessage(const std::string& message) override { _words->ShowCurse(message); }
    void ShowShopRewards(const std::vector<Reward>& rewards) override;

    // ---- buttons and map ----

    void RegisterAbilitiesForBoat(ActorLogicBoat& ship) override { _buttons->RegisterAbilities(ship); }
    // OnExitScreen calls this as well, so a ship's abilities have to be registered anew when the
    // screen comes back.
    void UnRegisterAllAbilities() override { _buttons->UnRegisterAllAbilities(); }
    void ShowMiniMap(bool show) override;
    // Turning it off sets full alpha, not whatever was there before.
    void ShowOnlyBanners(bool on) override;
    // Without effect until ShowMiniMap has found the map.
    void SetMinimapAlpha(float alpha);
    void HideAbilityButtons() { _buttons->HideAll(); }
    void ShowAbilityButton(int button) { _buttons->ShowButton(button); }  // 0 fire, 1 the lower trick, 2 the upper one
    void FlashAbilityButton(int button) { _buttons->FlashButton(button); }  // only one that shows
    void PulseTimer() override { _counters->PulseTimer(); }
    void FlashMinimap();
    bool _pUseFireButtonLayout() const { return _buttons->_pUsesFireLayout(); }
    void _pUseFireButtonLayout(bool on) { _buttons->UseFireLayout(on); }
    bool _pIsShowingDockButton() const { return _buttons->_pIsShowingDock(); }
    bool _pIslandArrowPointerEnabled() const { return _pointers->_pIsIslandShown(); }
    void _pIslandArrowPointerEnabled(bool on) { _pointers->ShowIsland(on); }
    bool _pReadyToShow() const { return __pReadyToShow; }
    // OnGameStart and UpdateHudForGameMode set this too, so a value given from outside lasts until
    // the next of them.
    void _pReadyToShow(bool on) { __pReadyToShow = on; }
    bool _pIsFadingToBlack = false;

    // ---- a picture in the picture ----

    void AssignPIPTexture(const Ref<Texture>& texture);
    // Grows from the scale the picture has, which is 0 after a finished HidePIP.
    void ShowPIP();
    void HidePIP(Callback<void()> onComplete);

    // ---- by its controls ----

    void OnBtnManualFire();
    // The ship is passed as it stands, which is null while none is in play.
    void OnBtnDock() { HUDButtons::Dock(_localBoat); }
    // Does nothing unless play is active.
    void OnBtnCancel();
    // There is no counterpart for the end of a drag, since Steer finds out by itself when the
    // touch has gone.
    void OnDragStart(const PointerData& pointer);
    void OnCameraDrag(const PointerData& pointer);
    void OnCameraTap();
    void OnBtnSimulateEnding();
    void OnBtnDev();
    void ShowTestEventMessage();

protected:
    void OnRegisterScreen() override;
    void OnShowScreen() override;
    void OnExitScreen() override;
    void Tick() override;
    // Works both ways: a press that comes in handled is left alone, and one dealt with here goes
    // out handled.
    void OnDeviceBackButtonPressed(bool& isHandled) override;
    bool _pShowLayerFrontEndCommon() const override { return true; }
    void ConfigureLayerFrontEndCommon() override;

private:
    // Asked for on each use and not kept, so a change of rules counts from the next call. May
    // answer null.
    static Ref<BaseSeaGameModeRules> Rules();  // the present ones, also before the match
    void ShowRoundStartMessage();              // what it is about
    // Called only while play is active.
    void FollowMatch();
    // Runs when a finger lands and again in each Tick, so it must bear being repeated with the
    // same finger.
    void Steer();

    // Authored.
    Ref<Label> _txtSpectatorMessage;
    Ref<SceneObject> _goSpectatorMode, _goBtnSimulateEnding, _goDevButtons;
    Ref<GameEventPanel> _gameEventPanel;
    Ref<HUDWords> _words;
    Ref<HUDButtons> _buttons;
    Ref<HUDCounters> _counters;
    Ref<HUDRespawn> _respawn;
    Ref<HUDPointers> _pointers;
    Ref<InputShipsWheel> _shipsWheel;
    Ref<HUDRewards> _shopRewards;
    Ref<EntrantMarkerManager> _entrantMarkerManager;
    Ref<RawImage> _ImgPip;
    // The first is scaled to show and hide the picture; the second is what ShowOnlyBanners makes
    // transparent.
    Ref<CanvasGroup> _cnvsGrpPip, _cnvsGrp;
    Ref<Transform> _transFtueDock;
    Ref<TweenPlayer> _tweenMinimapFlash;
    Ref<UIControllerPowerUpIcons> _ControllerPowerUpIcons;
    Ref<UILeadPlayerBanner> _leadPlayerBanner;
    Ref<CountDown> _countDown;

    // Found by FollowMatch and dropped once play stops, so whoever uses it must expect null.
    Ref<ActorLogicBoat> _localBoat;      // the player's, in play
    // A pointer's id, empty when nobody steers. Spectator mode clears both fingers.
    std::optional<int> _steeringFinger;  // on the steering area, also before the ship can be steered
    std::optional<int> _fingerBefore;    // steers on when that one has gone
    // Not authored: found below this object by ShowMiniMap.
    Ref<MiniMap> _miniMap;
    int _totalPlayers = 0;
    bool __pReadyToShow = false;
    // Set by ReturnFromIsland and cleared by OnShowScreen, so it holds for one showing.
    bool _isBackFromIsland = false;  // when it shows next
};
