#include "match/RulesSeaClassicDM.h"

#include <map>

#include "actors/MatchDisplay.h"
#include "net/ControllerNetworkUsers.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(RulesSeaClassicDM, RulesSeaSoloEvent)

void RulesSeaClassicDM::OnShipDied(UserData& deceased, UserData*) {
    UpdateHud();
    if (deceased._pIsUserLocalPlayer())
        MatchDisplay::Get()->ShowLocalisedBannerMessage("IN_GAME_MESSAGING.EVENT_FREE_2.TITLE",
                                                        "IN_GAME_MESSAGING.EVENT_FREE_2.SUBTITLE");
}

BaseSeaGameModeRules::Mark RulesSeaClassicDM::FindMark(const ActorLogicBoat& ship) const {
    const Ref<UserData> first = _timeRemaining < float(_timeRemainToShowMsg) ? FindFirst() : nullptr;
    const auto leader = first ? first->_pActorAssigned().As<ActorLogicBoat>() : nullptr;
    const bool isHunted = leader && leader.Get() != &ship && leader->_pIsAlive();
    return {isHunted ? Ref<Transform>(leader->transform()) : FindNearestFoe(ship), _gameTypeConfig._scoreIcon};
}

int RulesSeaClassicDM::FindWinner() {
    return _ruleData._pIsTeamGame ? FindWinningTeam() : RulesSeaSoloEvent::FindWinner();
}

// Also who has no ship any more has fought for the team.
int RulesSeaClassicDM::FindWinningTeam() {
    const Users users = ControllerNetworkUsers::_pInstance()->_pFullUserList();
    std::map<int, int> kills;
    for (const Ref<UserData>& user : users) kills[user->_pTeamId()] += user->_pNumKills();
    int winner = -1, most = 0;
    for (const Ref<UserData>& user : users)
        if (const int sum = kills[user->_pTeamId()]; sum > most) winner = user->_pTeamId(), most = sum;
    return winner;
}
