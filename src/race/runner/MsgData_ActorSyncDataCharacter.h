// A runner's state on its way from the owner to the others.
#pragma once

#include "actors/ActorMessagesProject.h"

class ActorMessagesCharacter;

class MsgData_ActorSyncDataCharacter : public MsgData_ActorSyncDataProject {
public:
    explicit MsgData_ActorSyncDataCharacter(ActorMessagesCharacter& actorMsgs);

protected:
    void OnSerialiseToByteArray(MessageWriter& writer) override;
    void OnDeSerialiseFromByteArray(MessageReader& reader) override;

private:
    Ref<ActorMessagesCharacter> _actorMsgsCharacter;
};
