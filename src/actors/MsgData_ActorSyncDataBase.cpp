/*
 * Writes and reads an actor's state behind a bit mask that names the parts included. The mask
 * comes first in the message, as the reader needs it to know what follows.
 */
#include "actors/MsgData_ActorSyncDataBase.h"

#include "actors/ActorDataBase.h"
#include "actors/ActorMessagesBase.h"

MsgData_ActorSyncDataBase::MsgData_ActorSyncDataBase(ActorMessagesBase& actorMsgs) : _actorMsgs(actorMsgs) {}
MsgData_ActorSyncDataBase::~MsgData_ActorSyncDataBase() = default;

void MsgData_ActorSyncDataBase::SerialiseToByteArrayWitPriority(bool priorityOnly) {
    // Must be set before serialising, as the mask is built from it.
    _syncPriorityDataOnly = priorityOnly;
    SerialiseToByteArray();
}

void MsgData_ActorSyncDataBase::OnSerialiseToByteArray(MessageWriter& writer) {
    _dataTypeIdsInMessage = _actorMsgs->_pDataTypesToSyncOnPriority();
    if (!_syncPriorityDataOnly) _dataTypeIdsInMessage |= _actorMsgs->_pDataTypesToSyncOnSchedule();
    writer.Write(int32_t(_dataTypeIdsInMessage));
    // DATA_FLAGS is type 0, so it is present when the lowest bit is set.
    if (Includes(int(eSyncDataBase::DATA_FLAGS))) writer.Write(int32_t(_actorMsgs->_pActorData()->_pFlagsBase()));
}

void MsgData_ActorSyncDataBase::OnDeSerialiseFromByteArray(MessageReader& reader) {
    _dataTypeIdsInMessage = uint32_t(reader.Read<int32_t>());
    // The flags are read at once, in the capture, which keeps the reading order; only setting them
    // is left to the callback.
    if (Includes(int(eSyncDataBase::DATA_FLAGS)))
        reader.Then([this, flags = reader.Read<int32_t>()] { _actorMsgs->_pActorData()->_pFlagsBase(flags); });
}
