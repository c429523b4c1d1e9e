/*
 * Gives an actor's view to another player, at once or after a wait counted in EachFrame; at most
 * one request waits at a time.
 */
#include "actors/ActorMessagesProject.h"

#include "runtime/core/Time.h"
#include "runtime/rooms/Rooms.h"

DESCRIBE(ActorMessagesProject, ActorMessagesBase)

std::unique_ptr<MsgData_ActorSyncDataBase> ActorMessagesProject::InstantiateSyncDataMessageForActorType() {
    return std::make_unique<MsgData_ActorSyncDataProject>(*this);
}

int ActorMessagesProject::_pNetViewActorNumber() const { return _pNetView() ? _pNetView()->OwnerNumber() : -1; }

void ActorMessagesProject::TransferOwnershipAfterDelay(const NetPlayerPtr& player) {
    _playerToTransferOwnership = player;
    _frameOfOwnerTransferRequest = Time::Frame();
}

void ActorMessagesProject::TransferOwnershipImmediate(const NetPlayerPtr& player) {
    _playerToTransferOwnership = nullptr;
    // A player who has left meanwhile can't take it.
    if (player && _pNetView() && Rooms::FindPlayer(player->Number()) == player) _pNetView()->GiveTo(player);
}

void ActorMessagesProject::EachFrame() {
    ActorMessagesBase::EachFrame();
    // A request made in frame 100 is carried out in frame 161. The exchange moves the player out
    // of the member first: the callee takes a reference and clears that member, so passing it
    // directly would empty its own argument.
    if (_playerToTransferOwnership && Time::Frame() > _frameOfOwnerTransferRequest + FRAMS_TO_DELAY_REQUESTS)
        TransferOwnershipImmediate(std::exchange(_playerToTransferOwnership, nullptr));
}
