/*
 * Handles sinkings and the final order of the first battle. A sunk ship is taken out before the
 * end is checked, and only if the battle goes on does the local player, when it was his ship, turn
 * to watching others.
 */
#include "match/RulesSeaBrFtue.h"

#include <algorithm>

#include "net/ControllerNetworkUsers.h"
#include "presentation/audio/SoundFacade.h"

DESCRIBE(RulesSeaBrFtue, SeaGameModeBattleRoyale)

void RulesSeaBrFtue::OnShipDied(UserData& deceased, UserData*) {
    TakeOut(deceased);
    if (CheckEndCondition() || !deceased._pIsUserLocalPlayer()) return;
    WatchOthers();
    SoundFacade::PlayOneShotSFX("GAME_PLAYER_DIE");
}

std::vector<Ref<UserData>> RulesSeaBrFtue::GetResultsOrder(int) const {
    std::vector<Ref<UserData>> users = ControllerNetworkUsers::_pInstance()->_pFullUserList();
    // The winner has lived as long as the last one who sank.
    std::ranges::sort(users, [](const Ref<UserData>& a, const Ref<UserData>& b) {
        // Those still afloat come before the sunk; within either group the users' own order
        // decides.
        return a->_pWasKilledAtSea() == b->_pWasKilledAtSea() ? *a < *b : b->_pWasKilledAtSea();
    });
    return users;
}
