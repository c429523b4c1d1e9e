// Where ships start, whose they are, and what is told about their ends.
#include <numeric>

#include "actors/MatchDisplay.h"
#include "match/ControllerNetworkGame.h"
#include "match/SeaSpawns.h"
#include "net/ControllerNetworkUsers.h"
#include "net/pools/PoolHubLocal.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/localisation/LocalisationHelper.h"
#include "progression/ControllerPlayerStats.h"
#include "progression/Harm.h"
#include "runtime/interface/RichLabel.h"
#include "runtime/rooms/Rooms.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"

SeaSpawns* ControllerNetworkGame::SpawnGroup(int index) const {
    return size_t(index) < _spawnPoints.size() ? _spawnPoints[size_t(index)].Get() : nullptr;
}

// On all machines alike, so it goes by the room's name: rooms are numbered. Whoever plays alone always has the first one.
void ControllerNetworkGame::ShuffleSpawns() {
    if (_firstSpawns.empty()) return;
    const std::string name = Rooms::RoomName();
    const size_t battle = Rooms::CanMeetOthers() ? 0 : size_t(ControllerPlayerStats::GetMatchesBegun());
    const size_t sum = std::accumulate(name.begin(), name.end(), size_t(_currentArena) + battle);
    const size_t first = size_t(_firstSpawns[sum % _firstSpawns.size()]);
    if (first < _spawnPoints.size()) std::swap(_spawnPoints[0], _spawnPoints[first]);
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

// ---- how a user comes to a ship, on every machine ----

void ControllerNetworkGame::OnBoatAssigned(int userId, int actorId, int spawnPointIndex) {
    const Ref<UserData> user = ControllerNetworkUsers::_pInstance()->GetUserDataFromNetworkId(userId);
    if (user) user->_pAssignedActorId(actorId);
    ActorLogicBoat* const ship = ActorDataBoat::FindActorLogicBoat(actorId);
    if (!ship) return;
    ship->_pNetworkIdOfUserInControl(userId);
    ship->_pSpawnPointIndexAssigned(spawnPointIndex);
    ship->OnNewNetworkOwnerSet(userId);
    BringIn(*ship, user.Get(), spawnPointIndex);
    if (!user && _pIsHost()) ship->ReturnActor();  // the player has left meanwhile
}

void ControllerNetworkGame::BringIn(ActorLogicBoat& ship, const UserData* user, int spawnPointIndex) {
    const GameModeData* const rules = RuleData();
    ship.SetRespawnTime(rules ? rules->_pRespawnTimer : -1);

    const Vec3 place = GetSpawnPointPosFromIndex(spawnPointIndex);
    if (ship._pIsAlive()) PoolHubLocal::ShowEffect(ePooledTypeLocal::FX_SHIP_SPAWN, place);
    SoundFacade::PlayOneShotSFX("GAME_SHIP_SPAWN", place);

    const bool isBotOnFreeSea = user && user->_pIsUserBot() && GameMode() == eGameModes::FREE_MODE;
    const Ref<Transform> start =
        isBotOnFreeSea ? GetRandomSpawnPointFromIndex(spawnPointIndex) : GetSpawnPointFromIndex(spawnPointIndex, false);
    if (start) ship.transform().SetPose(start->Position(), start->Rotation());
    SpawnPointAvailabilityUpdate(spawnPointIndex, false);

    const bool isOut = user && user->_pWasKilledAtSea() && rules && !rules->_pCanRespawn();
    if (isOut) ship.OnDeath(true, 0, -1);
    else ship._pHealth(ship._pHealthMax());
    if (user && ship._pActorVisBoat()) MatchDisplay::Get()->MarkShip(*ship._pActorVisBoat());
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
std::string ControllerNetworkGame::GetFormattedHarmMessage(const UserData& deceased, eHarm by) {
    const std::string& key = HarmCatalogue::Of(by)._sunkLocKey;
    return key.empty() ? key : FeedLine(LossColour, LocalisationFacade::Instance().GetString(key), deceased);
}
std::string ControllerNetworkGame::GetFormattedLeaveMessage(const UserData& user) {
    return FeedLine(LossColour, LocalisationFacade::Instance().GetString("LEFT_GAME_MESSAGE"), user);
}
std::string ControllerNetworkGame::GetFormattedFlagMessage(const UserData& player, const std::string& format) {
    return FeedLine(FlagColour, format, player);
}
