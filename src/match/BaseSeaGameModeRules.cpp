#include "match/BaseSeaGameModeRules.h"

#include "actors/ActorLogicProject.h"
#include "actors/MatchDisplay.h"
#include "actors/users/ControllerNetworkUsers.h"
#include "match/ControllerNetworkGame.h"
#include "progression/GameData.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"

DESCRIBE(BaseSeaGameModeRules::GameModeData, void, _pGameTimer, _pRespawnTimer, _pMaxPlayers, _pIsShrinkingBoundary,
         _pIsBoundaryPain, _pIsTeamGame, _pHasIslandGameplay, _pMaxTeams, _pHasEnvironmentHazard,
         _pMinTimeBetweenHazard, _pMaxTimeBetweenHazard)
DESCRIBE(BaseSeaGameModeRules, DataAsset, _gameType, _ruleData, _debug)

bool BaseSeaGameModeRules::_isHost() { return ControllerNetworkGame::_pIsHost(); }

// All machines deal the teams out in the same order, so that nobody has to wait for word from the others. What a
// player's own machine says later counts.
void BaseSeaGameModeRules::SetTeams() {
    const Ref<ControllerNetworkUsers>& roster = ControllerNetworkUsers::_pInstance();
    if (!roster) return;
    int place = 0;
    for (const Ref<UserData>& user : roster->GetOrderedUsersByID()) {
        user->SetTeam(TeamOf(place++));
        Log::Info("Team assigned: " + std::to_string(user->_pTeamId()));
    }
    const Ref<MatchDisplay>& hud = MatchDisplay::Get();
    if (hud) hud->ShowTeamColours();
}

int BaseSeaGameModeRules::TeamOf(int place) const {
    const int teams = _ruleData._pIsTeamGame ? _ruleData._pMaxTeams : GameData::_pInstance()->_pNumberPlayersMax();
    return teams > 0 ? place % teams : place;
}

void BaseSeaGameModeRules::CheckForHazard() {
    if (!_ruleData._pHasEnvironmentHazard) return;
    _hazardTimer -= Time::Delta();
    if (_hazardTimer > 0) return;
    _hazardTimer = GetNextHazardTime();
    if (ControllerNetworkGame::_pExists()) ControllerNetworkGame::_pInstance()->TriggerHazard(true);
}

float BaseSeaGameModeRules::GetNextHazardTime() const {
    if (!_ruleData._pHasEnvironmentHazard) return std::numeric_limits<float>::max();
    return Random::Float(_ruleData._pMinTimeBetweenHazard, _ruleData._pMaxTimeBetweenHazard);
}
