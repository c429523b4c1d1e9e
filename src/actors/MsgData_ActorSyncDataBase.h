// An actor's state on its way from the owner to the others.
#pragma once

#include "net/MsgData.h"

class ActorMessagesBase;

enum class eSyncDataBase { DATA_FLAGS = 0, NUM_SYNCABLE_TYPES = 1 };

// First a bit for each type of data that is in it, then those data in a fixed order, the actor's flags first. Kinds
// derive, call the base and go on with theirs:
//
//     void OnSerialiseToByteArray(MessageWriter& writer) override {
//         MsgData_ActorSyncDataBase::OnSerialiseToByteArray(writer);
//         if (Includes(int(eSyncDataStorm::POWER))) writer.Write(_storm->_power);
//     }
//     void OnDeSerialiseFromByteArray(MessageReader& reader) override {
//         MsgData_ActorSyncDataBase::OnDeSerialiseFromByteArray(reader);
//         if (Includes(int(eSyncDataStorm::POWER)))
//             reader.Then([this, power = reader.Read<float>()] { _storm->_power = power; });
//     }
class MsgData_ActorSyncDataBase : public MsgData {
public:
    static constexpr int MSG_STATIC_HASH = 1205864285;

    explicit MsgData_ActorSyncDataBase(ActorMessagesBase& actorMsgs);
    ~MsgData_ActorSyncDataBase() override;

    int _pHashId() const override { return MSG_STATIC_HASH; }
    void SerialiseToByteArrayWitPriority(bool priorityOnly);

protected:
    void OnSerialiseToByteArray(MessageWriter& writer) override;
    void OnDeSerialiseFromByteArray(MessageReader& reader) override;

    // The message that is being written, or read.
    bool Includes(int type) const { return _dataTypeIdsInMessage & 1u << (type & 31); }

private:
    bool _syncPriorityDataOnly = false;
    uint32_t _dataTypeIdsInMessage = 0;
    Ref<ActorMessagesBase> _actorMsgs;
};
