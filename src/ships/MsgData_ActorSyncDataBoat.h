// A ship's state on its way from the owner to the others.
#pragma once

#include "actors/ActorMessagesProject.h"

class ActorMessagesBoat;
enum class eSyncDataBoat;

class MsgData_ActorSyncDataBoat : public MsgData_ActorSyncDataProject {
public:
    explicit MsgData_ActorSyncDataBoat(ActorMessagesBoat& actorMsgs);

protected:
    void OnSerialiseToByteArray(MessageWriter& writer) override;
    void OnDeSerialiseFromByteArray(MessageReader& reader) override;

private:
    Ref<ActorMessagesBoat> _actorMsgsBoat;
};
