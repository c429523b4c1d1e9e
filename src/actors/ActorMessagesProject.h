// Hands an actor of the game over to another player's machine.
#pragma once

#include "actors/ActorMessagesBase.h"
#include "runtime/rooms/NetPlayer.h"

// Adds nothing of its own: what the sync messages of the game's kinds derive from.
class MsgData_ActorSyncDataProject : public MsgData_ActorSyncDataBase {
public:
    using MsgData_ActorSyncDataBase::MsgData_ActorSyncDataBase;
};

class ActorMessagesProject : public ActorMessagesBase {
    DESCRIBED(ActorMessagesProject)
public:
    static constexpr int FRAMS_TO_DELAY_REQUESTS = 60;

    int _pNetViewActorNumber() const;  // of the player whose machine owns it
    // After 61 frames, when all machines know the actor. A new request takes the place of the last one.
    void TransferOwnershipAfterDelay(const NetPlayerPtr& player);
    void TransferOwnershipImmediate(const NetPlayerPtr& player);

    void EachFrame() override;

protected:
    std::unique_ptr<MsgData_ActorSyncDataBase> InstantiateSyncDataMessageForActorType() override;

private:
    int64_t _frameOfOwnerTransferRequest = 0;
    NetPlayerPtr _playerToTransferOwnership;  // none: no request
};
