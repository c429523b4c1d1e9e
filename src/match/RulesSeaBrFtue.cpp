#include "match/RulesSeaBrFtue.h"

#include <algorithm>

#include "match/LeaderboardEntryUserData.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/audio/SoundFacade.h"

DESCRIBE(RulesSeaBrFtue, SeaGameModeBattleRoyale)

void RulesSeaBrFtue::OnShipDied(UserData& deceased, UserData*) {
    TakeOut(deceased);
    if (CheckEndCondition() || !deceased._pIsUserLocalPlayer()) return;
    WatchOthers();
    SoundFacade::PlayOneShotSFX("GAME_PLAYER_DIE");
}

// Nobody is rewarded for being sunk by a beginner.
int RulesSeaBrFtue::TrophiesWon(const LeaderboardEntryUserData& player, int place, bool isWinningTeam,
                                eArena arena) const {
    if (place > 1 && !player._isLocalPlayer) return 0;
    return SeaGameModeBattleRoyale::TrophiesWon(player, place, isWinningTeam, arena);
}

std::vector<Ref<UserData>> RulesSeaBrFtue::GetResultsOrder(int) const {
    std::vector<Ref<UserData>> users = ControllerNetworkUsers::_pInstance()->_pFullUserList();
    // The winner has lived as long as the last one who sank.
    std::ranges::sort(users, [](const Ref<UserData>& a, const Ref<UserData>& b) {
        return a->_pWasKilledAtSea() == b->_pWasKilledAtSea() ? *a < *b : b->_pWasKilledAtSea();
    });
    return users;
}
