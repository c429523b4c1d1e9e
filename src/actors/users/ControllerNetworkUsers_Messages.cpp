// How a user comes to a ship, on every machine.
#include "actors/MatchDisplay.h"
#include "actors/pools/PoolHubLocal.h"
#include "actors/users/ControllerNetworkUsers.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "net/NetworkConnectionManager.h"
#include "presentation/audio/SoundFacade.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"

// Does nothing without a game. The user gets the actor's number before the ship is looked up, so
// it stays set even when no ship is found.
void ControllerNetworkUsers::MessageReceive_Master_BoatAssigment(int userId, int actorId, int spawnPointIndex) {
    if (!ControllerNetworkGame::_pExists()) return;
    const Ref<UserData> user = GetUserDataFromNetworkId(userId);
    if (user) user->_pAssignedActorId(actorId);
    ActorLogicBoat* const ship = ActorDataBoat::FindActorLogicBoat(actorId);
    if (!ship) return;
    ship->_pNetworkIdOfUserInControl(userId);
    ship->_pSpawnPointIndexAssigned(spawnPointIndex);
    ship->OnNewNetworkOwnerSet(userId);
    // The user may be null here: the ship is placed all the same, and only the master then gives
    // it back.
    BringIn(*ship, user.Get(), spawnPointIndex);
    if (!user && NetworkConnectionManager::_pIsMaster()) ship->ReturnActor();  // the player has left meanwhile
}

// The game must exist, as the caller has checked. A null user counts as no bot and as not out, so
// the ship comes in with full health.
void ControllerNetworkUsers::BringIn(ActorLogicBoat& ship, const UserData* user, int spawnPointIndex) {
    ControllerNetworkGame& game = *ControllerNetworkGame::_pInstance();
    const Ref<BaseSeaGameModeRules>& rules = game._pCurrentGameRules();
    ship.SetRespawnTime(rules ? rules->_pRuleData()._pRespawnTimer : -1);

    const Vec3 place = game.GetSpawnPointPosFromIndex(spawnPointIndex);
    if (ship._pIsAlive()) PoolHubLocal::ShowEffect(ePooledTypeLocal::FX_SHIP_SPAWN, place);
    SoundFacade::PlayOneShotSFX("GAME_SHIP_SPAWN", place);

    // Only a user bot in FREE_MODE asks for a random start; everybody else, and a null user, gets
    // the point of the index itself.
    const bool isBotOnFreeSea =
        user && user->_pIsUserBot() && ControllerGameRules::_pInstance()->_pCurrentGameMode() == eGameModes::FREE_MODE;
    const Ref<Transform> start = isBotOnFreeSea ? game.GetRandomSpawnPointFromIndex(spawnPointIndex)
                                                : game.GetSpawnPointFromIndex(spawnPointIndex, false);
    if (start) ship.transform().SetPose(start->Position(), start->Rotation());
    // The index is marked even when a bot asked for a random start or when no start was found.
    game.SpawnPointAvailabilityUpdate(spawnPointIndex, false);

    // Who was killed at sea under rules without respawning comes in dead. Without rules nobody
    // does.
    const bool isOut = user && user->_pWasKilledAtSea() && rules && !rules->_pCanRespawn();
    if (isOut) ship.OnDeath(true, 0, -1);
    else ship._pHealth(ship._pHealthMax());
    if (user && MatchDisplay::Get() && ship._pActorVisBoat()) MatchDisplay::Get()->MarkShip(*ship._pActorVisBoat());
}

// Without a race on an island, and there are none yet, it has no meaning.
void ControllerNetworkUsers::MessageReceive_Master_CharacterAssigment(int /*userId*/, int /*actorId*/,
                                                                      int /*spawnPointIndex*/) {}
