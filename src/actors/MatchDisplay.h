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

// What stands before a line of news.
enum class eNewsIcon { NONE = 0, SKULL = 1, PLAYER = 2, FLAG = 3, DISCONNECTION = 4 };

#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Wunused-parameter"

// The HUD is one. Where there is none, nothing is shown.
class MatchDisplay {
public:
    static const Ref<MatchDisplay>& Get();
    virtual ~MatchDisplay() = default;

    // How far the player drags the camera, as shares of the screen: -0.5 to 0.5.
    static inline float _deltaX = 0, _deltaY = 0;

    virtual void Appear() {}
    virtual void ReturnFromIsland() {}  // the player's pirate is aboard again
    virtual void OnGameStart() {}
    virtual void OnGameOver() {}
    virtual void UpdateHudForGameMode() {}
    virtual void ShowMiniMap(bool show) {}
    virtual void ShowOnlyBanners(bool on) {}  // while something else than the player's ship or pirate is shown
    virtual void ShowTeamColours() {}

    virtual void _pPlayerKills(const std::string& kills) {}
    virtual void _pTimeRemaining(const std::string& time) {}
    virtual void _pCoinScore(const std::string& score) {}
    virtual void _pHuntScore(const std::string& score) {}
    virtual void _pFFAScore(const std::string& score) {}
    virtual void _pSpectatorMode(bool on) {}
    virtual void SetShipRemaining(int remaining) {}
    virtual void SetShipRemaining(int remaining, int total) {}
    virtual void SetCurseShipsRemaining(int remaining, int total) {}
    virtual void SetPlayerPosition(int position) {}
    virtual void SetTeamScore(eTeamId team, const std::string& score) {}
    virtual void ShowLeader(const std::string& name, const std::string& score) {}
    virtual void HideLeader() {}
    virtual void PulseTimer() {}

    virtual void AddNews(const std::string& text, eNewsIcon icon) {}
    virtual void ShowBannerMessage(const std::string& title, const std::string& subtitle) {}
    virtual void ShowLocalisedBannerMessage(const std::string& titleKey, const std::string& subtitleKey) {}
    // It has gone down. On the free sea the player says when it comes back.
    virtual void ShowOwnShipGone(Callback<void()> onNextLife) {}
    virtual void ShowCurseMessage(const std::string& message) {}
    virtual void ShowShopRewards(const std::vector<Reward>& rewards) {}

    virtual void MarkShip(ActorVisualBoat& ship) {}
    virtual void UnmarkShip(int idActor) {}
    virtual void RegisterAbilitiesForBoat(ActorLogicBoat& ship) {}
    virtual void UnRegisterAllAbilities() {}
    // Among those that the player has.
    virtual void ShowPowerUp(ePowerUp type, int level) {}
    virtual void ForgetPowerUps() {}

protected:
    static inline Ref<MatchDisplay> _display;
};

#pragma clang diagnostic pop

inline const Ref<MatchDisplay>& MatchDisplay::Get() {
    static struct Nothing : Referable, MatchDisplay {
    } nothing;
    static const Ref<MatchDisplay> none(&nothing);
    return _display ? _display : none;
}
