// How a storm is kept the same on all machines.
#pragma once

#include "actors/ActorMessagesProject.h"
#include "net/pools/PoolHubNetwork.h"

class ActorDataStorm;
class ActorVisualStorm;

// What can be in a storm's sync message; 0 is the actor's own. The numbers travel.
enum class eSyncDataStorm { DATA_FLAGS = 1, POSITION = 3 };

class ActorMessagesStorm : public ActorMessagesProject, public IRoomInstantiatedObject {
    DESCRIBED(ActorMessagesStorm)
public:
    ActorDataStorm* _pActorDataStorm() const { return _actorDataStorm.Get(); }

    // Set by the owner, who thereby tells it to the others; on their machines the messages set it.
    Vec3 _pPositionSync() const { return _positionSync; }  // on the sea: height 0
    void _pPositionSync(Vec3 value);

    void OnCreation() override;
    void OnActivation() override;
    void OnDestruction() override;

protected:
    std::unique_ptr<MsgData_ActorSyncDataBase> InstantiateSyncDataMessageForActorType() override;

private:
    Ref<ActorDataStorm> _actorDataStorm;
    Ref<ActorVisualStorm> _actorVisStorm;
    Vec3 _positionSync;  // zero: not known yet
};
