#include "match/ControllerNetworkGame.h"

#include "match/SeaSpawns.h"
#include "net/NetworkConnectionManager.h"
#include "net/UserData.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/localisation/LocalisationHelper.h"

DESCRIBE(ControllerNetworkGame, NetBehaviourTovak, _spawnPoints)

void ControllerNetworkGame::OnCreation() {
    NetBehaviourTovak::OnCreation();
    for (int i = 0; i < int(_spawnPoints.size()); ++i)
        if (_spawnPoints[size_t(i)]) _spawnPointIndexesAvailable.push_back(i);
}

bool ControllerNetworkGame::_pIsHost() { return _pExists() && NetworkConnectionManager::_pIsMaster(); }

bool ControllerNetworkGame::_pIsTeamGame() {
    return _pExists() && _pInstance()->_currentGameRules && _pInstance()->_currentGameRules->_pRuleData()._pIsTeamGame;
}

bool ControllerNetworkGame::_pBoatsLockedInCurrentRules() {
    return _pGamePlayActive() && _pInstance()->_currentGameRules && _pInstance()->_currentGameRules->_pLockBoats();
}

eGameTypes ControllerNetworkGame::_pCurrentGameType() const {
    return _currentGameRules ? _currentGameRules->_pGameType() : eGameTypes::NONE;
}

void ControllerNetworkGame::OnBoatDeath(int, int, bool) {}
void ControllerNetworkGame::OnPlayerJoinedGame(UserData&) {}
void ControllerNetworkGame::OnPlayerLeftGame(UserData&) {}

// ---- where ships start ----

SeaSpawns* ControllerNetworkGame::SpawnGroup(int index) const {
    return size_t(index) < _spawnPoints.size() ? _spawnPoints[size_t(index)].Get() : nullptr;
}

Vec3 ControllerNetworkGame::GetSpawnPointPosFromIndex(int index) const {
    SeaSpawns* const group = SpawnGroup(index);
    return group ? group->GetAvailableSpawnPoint(false).Position() : Vec3();
}

Ref<Transform> ControllerNetworkGame::GetSpawnPointFromIndex(int index, bool getIslandSpawn) const {
    SeaSpawns* const group = SpawnGroup(index);
    if (!group) return nullptr;
    return getIslandSpawn ? group->GetIslandSpawn() : group->GetAvailableSpawnPoint(false);
}

Ref<Transform> ControllerNetworkGame::GetRandomSpawnPointFromIndex(int index) const {
    SeaSpawns* const group = SpawnGroup(index);
    return group ? &group->GetAvailableSpawnPoint(true) : nullptr;
}

void ControllerNetworkGame::SpawnPointAvailabilityUpdate(int index, bool available) {
    std::erase(_spawnPointIndexesAvailable, index);
    std::erase(_spawnPointIndexesUnavailable, index);
    (available ? _spawnPointIndexesAvailable : _spawnPointIndexesUnavailable).push_back(index);
    std::ranges::sort(_spawnPointIndexesAvailable);
}

// ---- chests ----

std::vector<Reward> ControllerNetworkGame::AwardIslandChests(int, int) { return {}; }
void ControllerNetworkGame::MessageSend_GameManagersOther_ResetChest(int) {}
void ControllerNetworkGame::MessageSend_GameManagersOther_PlaceSeaChest(int, Vec3) {}

// ---- lines for the feed ----

namespace {

std::string White(const UserData& user) { return "<color=white>" + user._pNickName() + "</color>"; }

template <class... Users>
std::string FeedLine(const char* colour, const std::string& format, const Users&... users) {
    return Format("<color=" + std::string(colour) + ">" + format + "</color>", White(users)...);
}

constexpr const char *LossColour = "#FE5991", *FlagColour = "#FFE45F";

}  // namespace

std::string ControllerNetworkGame::GetFormattedKillMessage(const UserData& killer, const UserData& deceased) const {
    return FeedLine(LossColour, LocalisationHelper::GetRandomKilledString(), killer, deceased);
}
std::string ControllerNetworkGame::GetFormattedSuicideMessage(const UserData& deceased) const {
    return FeedLine(LossColour, LocalisationHelper::GetRandomSuicideString(), deceased);
}
std::string ControllerNetworkGame::GetFormattedLeaveMessage(const UserData& user) const {
    return FeedLine(LossColour, LocalisationFacade::Instance().GetString("LEFT_GAME_MESSAGE"), user);
}
std::string ControllerNetworkGame::GetFormattedFlagMessage(const UserData& player, const std::string& format) const {
    return FeedLine(FlagColour, format, player);
}
