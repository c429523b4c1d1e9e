#include "match/RulesSeaTeamEvent.h"

#include "actors/MatchDisplay.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/screens/ScreenFacade.h"
#include "progression/GameData.h"
#include "progression/eTeamId.h"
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
        const int start = next++ % starts;
        const auto ship = user->_pActorAssigned().As<ActorLogicBoat>();
        if (ship) ship->_pSpawnPointIndexAssigned(start);
        if (ship && ship->_pIsLocalActor()) ship->TeleportToSpawn();
    }
}

void RulesSeaTeamEvent::StartGameMode() {
    RulesSeaEvent::StartGameMode();
    ShowTeamBoards();
    SwoopTo(IntroTarget());  // between the lists
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats())
        if (const UserData* const user = ship->_pActorDataBoat()->_pUserData(); user && ship->_pActorVisBoat())
            ship->_pActorVisBoat()->ToggleOutline(true, GetTeamData(user->_pTeamId())._color);
}

void RulesSeaTeamEvent::ShowTeamBoards() {
    const Ref<ScreenLayerTeamBoards>& boards = ScreenLayerTeamBoards::_pInstance();
    const Ref<ScreenFacade>& screens = Facades<ScreenFacade>::Instance();
    if (!boards || !screens) return;
    std::vector<Users> teams;
    for (int team = 0; team < _ruleData._pMaxTeams; ++team) teams.push_back(GetResultsOrder(team));
    boards->Configure(*this, teams, BOARDS_TIME);
    screens->ShowPopupOverlay(boards);
}

int RulesSeaTeamEvent::OwnSide() const {
    const Ref<UserData> player = ControllerNetworkUsers::_pLocalPlayerUser();
    return player ? player->_pTeamId() : -1;
}
int RulesSeaTeamEvent::FindLeader() const {
    const int ahead = TeamScore(0) - TeamScore(1);
    return ahead == 0 ? -1 : ahead > 0 ? 0 : 1;
}
// The player's own team first.
std::string RulesSeaTeamEvent::Standing() const {
    const auto line = [this](int team) {
        return Format("{0}  <color=#FFC83D>{1}</color>", GetTeamData(team)._pNameLocalised(), TeamScore(team));
    };
    const int own = std::max(OwnSide(), 0);
    return line(own) + "    " + line(1 - own);
}

std::string RulesSeaTeamEvent::TeamScoreText(int team) const {
    return LocalisationFacade::Instance().PrintWhole(float(TeamScore(team)));
}

int RulesSeaTeamEvent::GetPlayersPosition(int team) const {
    const Ref<UserData> player = ControllerNetworkUsers::_pLocalPlayerUser();
    if (!player) return -1;
    const Users order = GetResultsOrder(team < 0 ? player->_pTeamId() : team);
    const auto found = std::ranges::find(order, player);
    return found == order.end() ? -1 : int(found - order.begin()) + 1;
}
