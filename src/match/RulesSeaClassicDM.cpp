#include "match/RulesSeaClassicDM.h"

#include <map>

#include "actors/MatchDisplay.h"
#include "net/ControllerNetworkUsers.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(RulesSeaClassicDM, RulesSeaSoloEvent)

void RulesSeaClassicDM::OnShipDied(UserData& deceased, UserData*) {
    UpdateHud();
    if (deceased._pIsUserLocalPlayer())
        MatchDisplay::Get()->ShowLocalisedBannerMessage("IN_GAME_MESSAGING.EVENT_FREE_2.TITLE",
                                                        "IN_GAME_MESSAGING.EVENT_FREE_2.SUBTITLE");
}

// The first, in the last act; none before it, and for himself.
Ref<ActorLogicBoat> RulesSeaClassicDM::FindHunted(const ActorLogicBoat& hunter) const {
    const Ref<UserData> first = _timeRemaining < float(_timeRemainToShowMsg) ? FindFirst() : nullptr;
    const auto ship = first ? first->_pActorAssigned().As<ActorLogicBoat>() : nullptr;
    return ship && ship.Get() != &hunter && ship->_pIsAlive() ? ship : nullptr;
}

// Who has somebody closer by fights him.
Ref<Transform> RulesSeaClassicDM::FindGoal(const ActorLogicBoat& ship) const {
    constexpr float Seen = 60, Reached = 150;  // metres
    const Ref<ActorLogicBoat> hunted = FindHunted(ship);
    if (!hunted || !ActorDataBoat::FindFoesNear(ship, Seen).empty()) return nullptr;
    return Distance(hunted->_pPosition(), ship._pPosition()) < Reached ? Ref<Transform>(hunted->transform()) : nullptr;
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
