#include "match/RulesSeaSoloEvent.h"

#include "actors/MatchDisplay.h"
#include "net/ControllerNetworkUsers.h"
#include "runtime/core/Text.h"
#include "runtime/interface/RichLabel.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(RulesSeaSoloEvent, RulesSeaEvent)

void RulesSeaSoloEvent::StartGameMode() {
    RulesSeaEvent::StartGameMode();
    UpdateHud();
}

std::string RulesSeaSoloEvent::Print(float score) const { return std::to_string(int(score)); }

int RulesSeaSoloEvent::FindWinner() {
    const Users order = GetResultsOrder(-1);
    return order.empty() ? -1 : order.front()->_pUserId();
}

Ref<UserData> RulesSeaSoloEvent::FindFirst() const {
    const Users order = GetResultsOrder(-1);
    return order.empty() || Score(*order.front()) <= 0 ? nullptr : order.front();
}

void RulesSeaSoloEvent::ShowRival() const {
    const Users order = GetResultsOrder(-1);
    const auto own = std::ranges::find_if(order, &UserData::_pIsUserLocalPlayer);
    std::string name, ahead;
    // Of several equals the last: he is the next to be left behind.
    if (own != order.end() && own - order.begin() > 1 && Score(*own[-1]) > Score(**own)) {
        name = "#" + std::to_string(own - order.begin()) + " " + own[-1]->_pNickName();
        ahead = "+" + Print(Score(*own[-1]) - Score(**own));
    }
    MatchDisplay::Get()->ShowRival(name, ahead, _gameTypeConfig._scoreIcon);
}

void RulesSeaSoloEvent::UpdateHud() {
    const Ref<UserData> leader = FindFirst();
    Crown(leader ? Users{leader} : Users());
    MatchDisplay& hud = *MatchDisplay::Get();
    if (leader) {
        hud.ShowLeader(leader->_pNickName(), Print(Score(*leader)));
    } else hud.HideLeader();
    ShowRival();
    if (const Ref<UserData> player = ControllerNetworkUsers::_pLocalPlayerUser(); player && player->_pActorAssigned())
        hud._pFFAScore(Print(Score(*player)));
    // Nobody is the seventeenth of sixteen.
    hud.SetPlayerPosition(
        std::min(GetPlayersPosition(-1) + 1, ControllerNetworkUsers::_pNumberOfUsersWithBoatAssigned()));
}

int RulesSeaSoloEvent::FindLeader() const {
    const Users order = GetResultsOrder(-1);
    if (order.empty() || Score(*order[0]) <= 0) return -1;
    return order.size() > 1 && Score(*order[1]) == Score(*order[0]) ? -1 : order[0]->_pUserId();
}
int RulesSeaSoloEvent::OwnSide() const {
    const Ref<UserData> player = ControllerNetworkUsers::_pLocalPlayerUser();
    return player ? player->_pUserId() : -1;
}

// The player, and whom he has to beat: the first, or the second if he is that himself.
std::string RulesSeaSoloEvent::Standing() const {
    const Users order = GetResultsOrder(-1);
    const auto own = std::ranges::find_if(order, &UserData::_pIsUserLocalPlayer);
    if (own == order.end() || order.size() < 2) return "";
    const auto line = [&](size_t place) {
        return Format("#{0} {1}  <color=#FFC83D>{2}</color>", int(place) + 1,
                      RichLabel::Escape(order[place]->_pNickName()), Print(Score(*order[place])));
    };
    const auto place = size_t(own - order.begin());
    return line(0) + "    " + line(std::max<size_t>(place, 1));
}

int RulesSeaSoloEvent::GetPlayersPosition(int team) const {
    const Users order = GetResultsOrder(team);
    const auto found = std::ranges::find_if(order, &UserData::_pIsUserLocalPlayer);
    if (found == order.end()) return 0;
    return HasPlace(**found, *order.front()) ? int(found - order.begin()) : int(order.size());
}
