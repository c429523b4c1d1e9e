#include "match/RulesSeaSoloEvent.h"

#include "actors/MatchDisplay.h"
#include "net/ControllerNetworkUsers.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"

DESCRIBE(RulesSeaSoloEvent, RulesSeaEvent)

void RulesSeaSoloEvent::StartGameMode() {
    RulesSeaEvent::StartGameMode();
    UpdateHud();
}

std::string RulesSeaSoloEvent::Print(float score) const { return std::to_string(int(score)); }

int RulesSeaSoloEvent::FindWinner() const {
    const Users order = GetResultsOrder(-1);
    return order.empty() ? -1 : order.front()->_pUserId();
}

Ref<UserData> RulesSeaSoloEvent::CrownLeader() const {
    const Users order = GetResultsOrder(-1);
    const Ref<UserData> leader = order.empty() || Score(*order.front()) <= 0 ? nullptr : order.front();
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats())
        if (ship->_pActorVisBoat())
            ship->_pActorVisBoat()->SetCrownVisibility(leader && leader->_pAssignedActorId() == ship->_pIdActor());
    return leader;
}

void RulesSeaSoloEvent::UpdateHud() {
    MatchDisplay& hud = *MatchDisplay::Get();
    if (const Ref<UserData> leader = CrownLeader()) hud.ShowLeader(leader->_pNickName(), Print(Score(*leader)));
    else hud.HideLeader();
    const Ref<UserData> player = ControllerNetworkUsers::_pLocalPlayerUser();
    if (!player || !player->_pActorAssigned()) return;
    hud._pFFAScore(Print(Score(*player)));
    const int players = int(GetResultsOrder(-1).size());
    hud.SetPlayerPosition(std::min(GetPlayersPosition(-1) + 1, players));  // without a place yet: the last
}

int RulesSeaSoloEvent::GetPlayersPosition(int team) const {
    const Users order = GetResultsOrder(team);
    const auto found = std::ranges::find_if(order, &UserData::_pIsUserLocalPlayer);
    if (found == order.end()) return 0;
    return HasPlace(**found, *order.front()) ? int(found - order.begin()) : int(order.size());
}
