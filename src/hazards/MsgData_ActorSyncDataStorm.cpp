/*
 * Adds the storm's own fields to the sync message after those of the base class: flags first, then
 * position, each only if the message includes it. Reader and writer must keep the same order and
 * the same conditions, or all that follows is misread.
 */
#include "hazards/MsgData_ActorSyncDataStorm.h"

#include "hazards/ActorDataStorm.h"
#include "hazards/ActorMessagesStorm.h"

MsgData_ActorSyncDataStorm::MsgData_ActorSyncDataStorm(ActorMessagesStorm& actorMsgs)
    : MsgData_ActorSyncDataProject(actorMsgs), _actorMsgsStorm(actorMsgs) {}

// The order of the two halves is the contract between machines.
void MsgData_ActorSyncDataStorm::OnSerialiseToByteArray(MessageWriter& writer) {
    MsgData_ActorSyncDataProject::OnSerialiseToByteArray(writer);
    if (Includes(int(eSyncDataStorm::DATA_FLAGS)))
        writer.Write(int32_t(_actorMsgsStorm->_pActorDataStorm()->_pFlagsStorm()));
    if (!Includes(int(eSyncDataStorm::POSITION))) return;
    // Height does not travel; the receiver sets it to 0.
    writer.Write(_actorMsgsStorm->_pPositionSync().x);
    writer.Write(_actorMsgsStorm->_pPositionSync().z);
}

void MsgData_ActorSyncDataStorm::OnDeSerialiseFromByteArray(MessageReader& reader) {
    MsgData_ActorSyncDataProject::OnDeSerialiseFromByteArray(reader);
    // The flags are read while the callback is being made, not when it runs, so the bytes are
    // taken in their order.
    if (Includes(int(eSyncDataStorm::DATA_FLAGS)))
        reader.Then(
            [this, flags = reader.Read<int32_t>()] { _actorMsgsStorm->_pActorDataStorm()->_pFlagsStorm(flags); });
    if (!Includes(int(eSyncDataStorm::POSITION))) return;
    const float x = reader.Read<float>(), z = reader.Read<float>();
    reader.Then([=, this] { _actorMsgsStorm->_pPositionSync({x, 0, z}); });
}
