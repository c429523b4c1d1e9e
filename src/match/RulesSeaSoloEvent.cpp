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
    if (const Ref<UserData> player = ControllerNetworkUsers::_pLocalPlayerUser(); player && player->_pActorAssigned())
        hud._pFFAScore(Print(Score(*player)));
    hud.SetPlayerPosition(GetPlayersPosition(-1) + 1);
}

int RulesSeaSoloEvent::GetPlayersPosition(int team) const {
    const Users order = GetResultsOrder(team);
    const auto found = std::ranges::find_if(order, &UserData::_pIsUserLocalPlayer);
    if (found == order.end()) return 0;
    return HasPlace(**found, *order.front()) ? int(found - order.begin()) : int(order.size());
}
