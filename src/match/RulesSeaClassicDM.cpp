/*
 * Decides the match by ships sunk: each death refreshes the HUD, and the winner is a single user
 * or, in team games, the team whose members' kills add up to the most.
 */
#include "match/RulesSeaClassicDM.h"

#include <map>

#include "actors/MatchDisplay.h"
#include "net/ControllerNetworkUsers.h"

DESCRIBE(RulesSeaClassicDM, RulesSeaSoloEvent)

void RulesSeaClassicDM::OnShipDied(UserData& deceased, UserData*) {
    UpdateHud();
    if (deceased._pIsUserLocalPlayer())
        MatchDisplay::Get()->ShowLocalisedBannerMessage("IN_GAME_MESSAGING.EVENT_FREE_2.TITLE",
                                                        "IN_GAME_MESSAGING.EVENT_FREE_2.SUBTITLE");
}

int RulesSeaClassicDM::FindWinner() const {
    return _ruleData._pIsTeamGame ? FindWinningTeam() : RulesSeaSoloEvent::FindWinner();
}

// Also who has no ship any more has fought for the team.
int RulesSeaClassicDM::FindWinningTeam() {
    const Users users = ControllerNetworkUsers::_pInstance()->_pFullUserList();
    std::map<int, int> kills;
    for (const Ref<UserData>& user : users) kills[user->_pTeamId()] += user->_pNumKills();
    // Starting at 0 with a strict comparison gives -1 while nobody has a kill. Among equals the
    // first one met wins: 3, 5, 5 gives the second team.
    int winner = -1, most = 0;
    for (const Ref<UserData>& user : users)
        if (const int sum = kills[user->_pTeamId()]; sum > most) winner = user->_pTeamId(), most = sum;
    return winner;
}
