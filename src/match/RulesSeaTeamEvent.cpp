/*
 * Gives the ships of both teams their starts and leads them through the opening. StartGameMode
 * colours the outlines and puts up the team boards, and UpdateIntro then waits until these are
 * gone before it swoops to the IntroTarget of the derived event. _isShowingTeamBoards links the
 * two, so StartGameMode has to come before the swoop.
 */
#include "match/RulesSeaTeamEvent.h"

#include "net/ControllerNetworkUsers.h"
#include "presentation/screens/ScreenFacade.h"
#include "progression/GameData.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ui/hud/ScreenLayerTeamBoards.h"

DESCRIBE(RulesSeaTeamEvent, RulesSeaEvent)

namespace {

constexpr float BOARDS_TIME = 3;  // seconds

}  // namespace

// Starts lie on either side in turn, as the teams are dealt out.
void RulesSeaTeamEvent::SetTeams() {
    RulesSeaEvent::SetTeams();
    const int starts = GameData::_pInstance()->_pNumberPlayersMax();
    int next = 0;
    for (const Ref<UserData>& user : ControllerNetworkUsers::_pInstance()->GetOrderedUsersByID()) {
        // The order by ID lets machines that know the same users deal the same starts. The number
        // also goes up for a user without a ship, so a missing ship does not shift those behind
        // it. With 6 starts the seventh user gets 0 again.
        const int start = next++ % starts;
        const auto ship = user->_pActorAssigned().As<ActorLogicBoat>();
        if (ship) ship->_pSpawnPointIndexAssigned(start);
        // The start is noted for each ship, but a machine moves just its own.
        if (ship && ship->_pIsLocalActor()) ship->TeleportToSpawn();
    }
}

void RulesSeaTeamEvent::StartGameMode() {
    RulesSeaEvent::StartGameMode();
    ShowTeamBoards();
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats())
        if (const UserData* const user = ship->_pActorDataBoat()->_pUserData(); user && ship->_pActorVisBoat())
            ship->_pActorVisBoat()->ToggleOutline(true, GetTeamData(user->_pTeamId())._color);
}

void RulesSeaTeamEvent::ShowTeamBoards() {
    const Ref<ScreenLayerTeamBoards>& boards = ScreenLayerTeamBoards::_pInstance();
    const Ref<ScreenFacade>& screens = Facades<ScreenFacade>::Instance();
    // UpdateIntro uses the boards without checking that they exist, so the flag may be set only if
    // they do.
    _isShowingTeamBoards = boards && screens;
    if (!_isShowingTeamBoards) return;
    std::vector<Users> teams;
    // The index in this list is the team's number.
    for (int team = 0; team < _ruleData._pMaxTeams; ++team) teams.push_back(GetResultsOrder(team));
    boards->Configure(*this, teams, BOARDS_TIME);
    screens->ShowPopupOverlay(boards);
}

void RulesSeaTeamEvent::UpdateIntro() {
    if (_isShowingTeamBoards && !ScreenLayerTeamBoards::_pInstance()->_pIsShowing()) {
        // Cleared before the swoop, so that it happens once. The base intro below runs in either
        // case, also while the boards are up.
        _isShowingTeamBoards = false;
        SwoopTo(IntroTarget());
    }
    RulesSeaEvent::UpdateIntro();
}

int RulesSeaTeamEvent::OwnTeam() {
    const Ref<UserData> player = ControllerNetworkUsers::_pLocalPlayerUser();
    return player ? player->_pTeamId() : -1;
}

int RulesSeaTeamEvent::GetPlayersPosition(int team) const {
    const Ref<UserData> player = ControllerNetworkUsers::_pLocalPlayerUser();
    if (!player) return -1;
    const Users order = GetResultsOrder(team < 0 ? player->_pTeamId() : team);
    const auto found = std::ranges::find(order, player);
    return found == order.end() ? -1 : int(found - order.begin()) + 1;
}
