// What a match tells the player at this machine.
#pragma once

#include <string>
#include <vector>

#include "progression/eGameTypes.h"
#include "progression/ePowerUp.h"
#include "progression/eTeamId.h"
#include "runtime/core/Callback.h"
#include "runtime/core/Referable.h"

class ActorLogicBoat;
class ActorVisualBoat;
struct Reward;
enum class eGameTypes;
enum class ePowerUp;
enum class eTeamId;

// What stands before a line of news.
enum class eNewsIcon { NONE = 0, SKULL = 1, PLAYER = 2, FLAG = 3, DISCONNECTION = 4 };

// The HUD is one. Programs without a screen have none.
class MatchDisplay {
public:
    static const Ref<MatchDisplay>& Get() { return _display; }
    virtual ~MatchDisplay() = default;

    // How far the player drags the camera, as shares of the screen: -0.5 to 0.5.
    static inline float _deltaX = 0, _deltaY = 0;

    virtual void Appear() = 0;
    virtual void ReturnFromIsland() = 0;  // the player's pirate is aboard again
    virtual void OnGameStart() = 0;
    virtual void OnGameOver() = 0;
    virtual void UpdateHudForGameMode() = 0;
    virtual void ShowMiniMap(bool show) = 0;
    virtual void ShowOnlyBanners(bool on) = 0;  // while something else than the player's ship or pirate is shown
    virtual void ShowTeamColours() = 0;

    virtual void _pPlayerKills(const std::string& kills) = 0;
    virtual void _pTimeRemaining(const std::string& time) = 0;
    virtual void _pCoinScore(const std::string& score) = 0;
    virtual void _pHuntScore(const std::string& score) = 0;
    virtual void _pFFAScore(const std::string& score) = 0;
    virtual void _pSpectatorMode(bool on) = 0;
    virtual void SetShipRemaining(int remaining) = 0;
    virtual void SetShipRemaining(int remaining, int total) = 0;
    virtual void SetCurseShipsRemaining(int remaining, int total) = 0;
    virtual void SetPlayerPosition(int position) = 0;
    virtual void SetTeamScore(eTeamId team, const std::string& score) = 0;
    virtual void ShowLeader(const std::string& name, const std::string& score) = 0;
    virtual void HideLeader() = 0;
    virtual void PulseTimer() = 0;

    virtual void AddNews(const std::string& text, eNewsIcon icon) = 0;
    virtual void ShowBannerMessage(const std::string& title, const std::string& subtitle) = 0;
    virtual void ShowLocalisedBannerMessage(const std::string& titleKey, const std::string& subtitleKey) = 0;
    virtual void ShowRoundStartMessage() = 0;
    virtual void ShowVictory() = 0;                              // all that is told after the end
    virtual void ShowShipSunk(const std::string& name) = 0;      // by the player
    virtual void ShowOwnShipSunk(const std::string& story) = 0;  // the player's; how it came to that
    // It has gone down. On the free sea the player says when it comes back.
    virtual void ShowOwnShipGone(Callback<void()> onNextLife) = 0;
    virtual void ShowCurseMessage(const std::string& message) = 0;
    virtual void ShowShopRewards(const std::vector<Reward>& rewards) = 0;

    virtual void MarkShip(ActorVisualBoat& ship) = 0;
    virtual void UnmarkShip(int idActor) = 0;
    virtual void RegisterAbilitiesForBoat(ActorLogicBoat& ship) = 0;
    virtual void UnRegisterAllAbilities() = 0;
    virtual void ShowPowerUp(ePowerUp type, int level) = 0;
    virtual void ForgetPowerUps() = 0;

protected:
    static inline Ref<MatchDisplay> _display;
};
