// Where ships start, and whose they are.
#include "actors/MatchDisplay.h"
#include "match/ControllerNetworkGame.h"
#include "match/SeaSpawns.h"
#include "net/ControllerNetworkUsers.h"
#include "net/pools/PoolHubLocal.h"
#include "presentation/audio/SoundFacade.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"

SeaSpawns* ControllerNetworkGame::SpawnGroup(int index) const {
    // A negative index turns into a huge size_t, so the one comparison catches -1 as well as an
    // index past the end. An empty entry also gives null.
    return size_t(index) < _spawnPoints.size() ? _spawnPoints[size_t(index)].Get() : nullptr;
}

Vec3 ControllerNetworkGame::GetSpawnPointPosFromIndex(int index) const {
    SeaSpawns* const group = SpawnGroup(index);
    return group ? group->GetAvailableSpawnPoint(false).Position() : Vec3();
}

// Null if there is no such group. BringIn and AssignNextShip test for it before they move a ship.
Ref<Transform> ControllerNetworkGame::GetSpawnPointFromIndex(int index, bool getIslandSpawn) const {
    SeaSpawns* const group = SpawnGroup(index);
    if (!group) return nullptr;
    return getIslandSpawn ? group->GetIslandSpawn() : group->GetAvailableSpawnPoint(false);
}

Ref<Transform> ControllerNetworkGame::GetRandomSpawnPointFromIndex(int index) const {
    SeaSpawns* const group = SpawnGroup(index);
    return group ? &group->GetAvailableSpawnPoint(true) : nullptr;
}

// A set, so it does no harm that AssignNextShip and BringIn both mark the same group on the host.
// One release frees it again.
void ControllerNetworkGame::SpawnPointAvailabilityUpdate(int index, bool available) {
    if (available) _spawnPointIndexesUnavailable.erase(index);
    else _spawnPointIndexesUnavailable.insert(index);
}

// In ascending order, on which AssignNextShip relies when it takes the first.
std::vector<int> ControllerNetworkGame::FreeSpawnGroups() const {
    std::vector<int> free;
    for (int i = 0; i < int(_spawnPoints.size()); ++i)
        if (SpawnGroup(i) && !_spawnPointIndexesUnavailable.contains(i)) free.push_back(i);
    return free;
}

// ---- how a user comes to a ship, on every machine ----

void ControllerNetworkGame::OnBoatAssigned(int userId, int actorId, int spawnPointIndex) {
    ActorLogicBoat* const ship = ActorDataBoat::FindActorLogicBoat(actorId);
    if (!ship && ActorDataBase::ActorExists(actorId)) return;  // a host may name a pirate
    const Ref<UserData> user = ControllerNetworkUsers::_pInstance()->GetUserDataFromNetworkId(userId);
    // Done even if the ship is not known on this machine: the user then has his id, and the rest
    // is left out.
    if (user) user->_pAssignedActorId(actorId);
    if (!ship) return;
    ship->_pNetworkIdOfUserInControl(userId);
    ship->_pSpawnPointIndexAssigned(spawnPointIndex);
    ship->OnNewNetworkOwnerSet(userId);
    // Comes after the ship has its owner and its group, and also runs without a user.
    BringIn(*ship, user.Get(), spawnPointIndex);
    if (!user && _pIsHost()) ship->ReturnActor();  // the player has left meanwhile
}

void ControllerNetworkGame::BringIn(ActorLogicBoat& ship, const UserData* user, int spawnPointIndex) {
    const GameModeData* const rules = RuleData();
    // -1 if there are no rule data.
    ship.SetRespawnTime(rules ? rules->_pRespawnTimer : -1);

    const Vec3 place = GetSpawnPointPosFromIndex(spawnPointIndex);
    // Asked before the health is filled up below, so the effect depends on how the ship arrived
    // here.
    if (ship._pIsAlive()) PoolHubLocal::ShowEffect(ePooledTypeLocal::FX_SHIP_SPAWN, place);
    SoundFacade::PlayOneShotSFX("GAME_SHIP_SPAWN", place);

    // Bots on the free sea get a random point within the group, all others the regular one.
    const bool isBotOnFreeSea = user && user->_pIsUserBot() && GameMode() == eGameModes::FREE_MODE;
    const Ref<Transform> start =
        isBotOnFreeSea ? GetRandomSpawnPointFromIndex(spawnPointIndex) : GetSpawnPointFromIndex(spawnPointIndex, false);
    // Without a start the ship stays where it is.
    if (start) ship.transform().SetPose(start->Position(), start->Rotation());
    // Each machine keeps this list, not just the host, so whoever becomes host later knows which
    // groups are taken.
    SpawnPointAvailabilityUpdate(spawnPointIndex, false);

    // Whoever has sunk for good stays sunk, even if his ship is only now brought in on this
    // machine. Everyone else begins with full health.
    const bool isOut = user && user->_pWasKilledAtSea() && IsSinkingFinal();
    if (isOut) ship.OnDeath(true, 0, -1);
    else ship._pHealth(ship._pHealthMax());
    if (user && ship._pActorVisBoat()) MatchDisplay::Get()->MarkShip(*ship._pActorVisBoat());
}
