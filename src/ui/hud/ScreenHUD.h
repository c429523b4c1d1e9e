// Not built yet: what a captain sees and touches in battle.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "progression/Reward.h"
#include "ui/hud/EntrantMarkerManager.h"
#include "ui/hud/MiniMap.h"

class ActorLogicBoat;

// News of the battle, line by line.
class GameEventPanel {
public:
    enum class eIcon { NONE = 0, SKULL = 1, DISCONNECTED = 2 };
    void AddEvent(const std::string& /*text*/, eIcon /*icon*/) {}
};

class UIControllerPowerUpIcons {
public:
    void ResetAllTiles() {}
    void ShowTile(ePowerUp /*type*/) {}
    void SetTileLevel(ePowerUp /*type*/, int /*level*/) {}
};

class ScreenHUD : public ScreenBaseProject<ScreenHUD> {
    DESCRIBED(ScreenHUD)
public:
    // How far the camera is dragged, as shares of the screen: -0.5 to 0.5.
    static inline float _deltaX = 0, _deltaY = 0;

    void _pPlayerKills(const std::string& /*kills*/) {}
    void SetShipRemaining(int /*remaining*/) {}
    void SetShipRemaining(int /*remaining*/, int /*total*/) {}
    void UpdateHudForGameMode() {}
    void OnGameStart() {}
    void OnGameOver() {}
    void ShowMiniMap(bool /*show*/) {}

    void ShowBannerMessage(const std::string& /*title*/, const std::string& /*subtitle*/) {}
    void ShowLocalisedBannerMessage(const std::string& /*titleKey*/, const std::string& /*subtitleKey*/) {}
    void ShowShopRewards(const std::vector<Reward>& /*rewards*/) {}
    void _pSpectatorMode(bool /*on*/) {}
    void _pHuntScore(const std::string& /*time*/) {}

    void RegisterAbilitiesForBoat(ActorLogicBoat& /*ship*/) {}
    void UnRegisterAllAbilities() {}

    GameEventPanel& _pGameEventPanel() { return _gameEventPanel; }
    EntrantMarkerManager& _pEntrantMarkerManager() { return *_entrantMarkerManager; }
    UIControllerPowerUpIcons& _pControllerPowerUpIcons() { return _controllerPowerUpIcons; }
    MiniMap& _pMiniMap() { return *_miniMap; }

private:
    GameEventPanel _gameEventPanel;
    Ref<EntrantMarkerManager> _entrantMarkerManager;
    UIControllerPowerUpIcons _controllerPowerUpIcons;
    Ref<MiniMap> _miniMap;
};
