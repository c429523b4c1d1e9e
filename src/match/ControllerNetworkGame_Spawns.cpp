// Where ships start, and what is told about their ends.
#include "actors/users/UserData.h"
#include "match/ControllerNetworkGame.h"
#include "match/SeaSpawns.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/localisation/LocalisationHelper.h"
#include "runtime/interface/RichLabel.h"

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

// ---- lines for the feed ----

namespace {

constexpr const char *LossColour = "#FE5991", *FlagColour = "#FFE45F";

template <class... Users>
std::string FeedLine(const char* colour, const std::string& format, const Users&... users) {
    return Format("<color=" + std::string(colour) + ">" + format + "</color>",
                  "<color=white>" + RichLabel::Escape(users._pNickName()) + "</color>" ...);
}

}  // namespace

std::string ControllerNetworkGame::GetFormattedKillMessage(const UserData& killer, const UserData& deceased) {
    return FeedLine(LossColour, LocalisationHelper::GetRandomKilledString(), killer, deceased);
}
std::string ControllerNetworkGame::GetFormattedSuicideMessage(const UserData& deceased) {
    return FeedLine(LossColour, LocalisationHelper::GetRandomSuicideString(), deceased);
}
std::string ControllerNetworkGame::GetFormattedGhostMessage(const UserData& deceased) {
    return FeedLine(LossColour, LocalisationFacade::Instance().GetString("SUNK_BY_GHOST_MESSAGE"), deceased);
}
std::string ControllerNetworkGame::GetFormattedLeaveMessage(const UserData& user) {
    return FeedLine(LossColour, LocalisationFacade::Instance().GetString("LEFT_GAME_MESSAGE"), user);
}
std::string ControllerNetworkGame::GetFormattedFlagMessage(const UserData& player, const std::string& format) {
    return FeedLine(FlagColour, format, player);
}
