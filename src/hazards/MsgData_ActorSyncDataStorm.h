// A storm's state on its way from the owner to the others.
#pragma once

#include "actors/ActorMessagesProject.h"

class ActorMessagesStorm;

class MsgData_ActorSyncDataStorm : public MsgData_ActorSyncDataProject {
public:
    explicit MsgData_ActorSyncDataStorm(ActorMessagesStorm& actorMsgs);

protected:
    void OnSerialiseToByteArray(MessageWriter& writer) override;
    void OnDeSerialiseFromByteArray(MessageReader& reader) override;

private:
    Ref<ActorMessagesStorm> _actorMsgsStorm;
};
