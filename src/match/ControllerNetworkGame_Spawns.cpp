// Where ships start, and whose they are.
#include <numeric>

#include "actors/MatchDisplay.h"
#include "match/ControllerNetworkGame.h"
#include "match/SeaSpawns.h"
#include "net/ControllerNetworkUsers.h"
#include "net/pools/PoolHubLocal.h"
#include "presentation/audio/SoundFacade.h"
#include "progression/ControllerPlayerStats.h"
#include "runtime/rooms/Rooms.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"

SeaSpawns* ControllerNetworkGame::SpawnGroup(int index) const {
    return size_t(index) < _spawnPoints.size() ? _spawnPoints[size_t(index)].Get() : nullptr;
}

// On all machines alike, so it goes by the room's name, which has a number. Whoever plays alone always gets the same one:
// there it goes by his battles.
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
