#include "actors/MsgData_ActorSyncDataBase.h"

#include "actors/ActorDataBase.h"
#include "actors/ActorMessagesBase.h"

MsgData_ActorSyncDataBase::MsgData_ActorSyncDataBase(ActorMessagesBase& actorMsgs) : _actorMsgs(actorMsgs) {}
MsgData_ActorSyncDataBase::~MsgData_ActorSyncDataBase() = default;

void MsgData_ActorSyncDataBase::SerialiseToByteArrayWitPriority(bool priorityOnly) {
    _syncPriorityDataOnly = priorityOnly;
    SerialiseToByteArray();
}

bool MsgData_ActorSyncDataBase::Includes(int type) const {
    const auto has = [&](const std::vector<int>& types) {
        return std::find(types.begin(), types.end(), type) != types.end();
    };
    return _actorMsgs && (has(_actorMsgs->_pDataTypesToSyncOnPriority()) ||
                          (!_syncPriorityDataOnly && has(_actorMsgs->_pDataTypesToSyncOnSchedule())));
}

void MsgData_ActorSyncDataBase::OnSerialiseToByteArray(MessageWriter& writer) {
    _dataTypeIdsInMessage = 0;
    const auto add = [&](const std::vector<int>& types) {
        for (const int type : types) _dataTypeIdsInMessage |= 1u << (type & 31);
    };
    add(_actorMsgs->_pDataTypesToSyncOnPriority());
    if (!_syncPriorityDataOnly) add(_actorMsgs->_pDataTypesToSyncOnSchedule());
    writer.Write(int32_t(_dataTypeIdsInMessage));
    if (Includes(int(eSyncDataBase::DATA_FLAGS))) writer.Write(int32_t(_actorMsgs->_pActorData()->_pFlagsBase()));
}

void MsgData_ActorSyncDataBase::OnDeSerialiseFromByteArray(MessageReader& reader) {
    _dataTypeIdsInMessage = uint32_t(reader.Read<int32_t>());
    if (Carries(int(eSyncDataBase::DATA_FLAGS)))
        reader.Then([this, flags = reader.Read<int32_t>()] { _actorMsgs->_pActorData()->_pFlagsBase(flags); });
}
