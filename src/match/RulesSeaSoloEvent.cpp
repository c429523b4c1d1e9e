/*
 * Ranks every ship for itself. Winner, leader and place are all read from GetResultsOrder, and
 * UpdateHud shows them together with the player's score. It also keeps the player's place in
 * _lastPosition, which GetPlayersPosition falls back on once the room is left. A derived event
 * brings its own Score and may change Print and HasPlace.
 */
#include "match/RulesSeaSoloEvent.h"

#include "actors/MatchDisplay.h"
#include "net/ControllerNetworkUsers.h"
#include "progression/GameData.h"
#include "runtime/rooms/Rooms.h"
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
    // The answer is a user's id here, where RulesSeaKOTH answers with a team.
    const Users order = GetResultsOrder(-1);
    return order.empty() ? -1 : order.front()->_pUserId();
}

// Events have rewards of their own.
int RulesSeaSoloEvent::TrophiesWon(const LeaderboardEntryUserData&, int place, bool, eArena arena) const {
    return GameData::_pInstance()->GetEventsRewardsForPosition(place - 1)._pTrophies * GameData::ArenaMultiplier(arena);
}

Ref<UserData> RulesSeaSoloEvent::CrownLeader() const {
    const Users order = GetResultsOrder(-1);
    const Ref<UserData> leader = order.empty() || Score(*order.front()) <= 0 ? nullptr : order.front();
    // Going through all ships takes the crown from the old leader in the same pass that gives it
    // to the new one. With no leader, everybody loses it.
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
    _lastPosition = GetPlayersPosition(-1);
    // The place counts from 0 and the display from 1. With 6 players, one without a place has 6,
    // and min turns the 7 into 6.
    hud.SetPlayerPosition(std::min(_lastPosition + 1, players));  // without a place yet: the last
}

// The others go with the line, and nobody gets a better place by that.
int RulesSeaSoloEvent::GetPlayersPosition(int team) const {
    if (!Rooms::IsInRoom()) return _lastPosition;
    const Users order = GetResultsOrder(team);
    const auto found = std::ranges::find_if(order, &UserData::_pIsUserLocalPlayer);
    if (found == order.end()) return 0;
    // Standing in the order is not enough: of 6, the third gets 2 if he has scored, else 6.
    return HasPlace(**found, *order.front()) ? int(found - order.begin()) : int(order.size());
}
