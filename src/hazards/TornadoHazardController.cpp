/*
 * Acts on the host alone: takes a storm from the network pool and sends its place to all instances
 * as a teleport message, rather than moving the object here.
 */
#include "hazards/TornadoHazardController.h"

#include "hazards/ActorLogicStorm.h"
#include "hazards/ActorMessagesStorm.h"
#include "net/NetworkConnectionManager.h"
#include "net/pools/PoolHubNetwork.h"

DESCRIBE(TornadoHazardController, BaseEnvironmentHazard)

void TornadoHazardController::StartHazard(int indexSpawnPoint) {
    if (!NetworkConnectionManager::_pIsMaster() || !PoolHubNetwork::_pExists()) return;
    SceneObject* const object =
        PoolHubNetwork::_pInstance()->RequestPooledObject(ePooledTypeNetwork::ACTOR_STORM, false);
    // Each step yields null if the one before did, so an empty pool or an object without a storm
    // ends without a message.
    const ActorLogicStorm* const storm = object ? object->Get<ActorLogicStorm>() : nullptr;
    ActorMessagesStorm* const messages = storm ? storm->_pActorMsgsStorm() : nullptr;
    if (messages && messages->_pNetView())
        messages->MessageSend_AllInstances_Teleport(PlaceOf(indexSpawnPoint), Quat());
}
