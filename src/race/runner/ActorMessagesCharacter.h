// How a runner is kept the same on all machines.
#pragma once

#include "actors/ActorMessagesProject.h"
#include "net/pools/PoolHubNetwork.h"
#include "runtime/core/Log.h"

class ActorDataCharacter;
class ActorLogicCharacter;
class ActorVisualCharacter;

// What can be in a runner's sync message; 0 is the actor's own. The numbers travel.
enum class eSyncDataCharacter { DATA_FLAGS = 1, POSITION = 2, ROTATION_Y = 3, JUMP = 4, NUM_SYNCABLE_TYPES = 5 };

class ActorMessagesCharacter : public ActorMessagesProject, public IRoomInstantiatedObject, public ViewSubscriber {
    DESCRIBED(ActorMessagesCharacter)
public:
    ActorDataCharacter* _pActorDataCharacter() const { return _actorDataCharacter.Get(); }
    ActorVisualCharacter* _pActorVisCharacter() const { return _actorVisCharacter.Get(); }
    ActorLogicCharacter* _pActorLogicCharacter() const { return _actorLogicCharacter.Get(); }

    // Set by the owner, who thereby tells it to the others; on their machines the messages set it.
    Vec3 _pPositionSync() const { return _positionSync; }
    void _pPositionSync(Vec3 value);
    float _pRotationSync() const { return _rotationSync; }  // degrees
    void _pRotationSync(float value);

    void OnOwnerChanged(NetView& view, const NetPlayerPtr& owner, const NetPlayerPtr& before) override;
    void OnControllerChanged(NetView& view, const NetPlayerPtr& player) override;
    void OnRoomLeft() override { Log::Info("leftRoom"); }
    void OnHostSwitched(const NetPlayerPtr&) override { Log::Info("master switched"); }

    void OnCreation() override;
    void OnActivation() override;
    void OnDeactivation() override;
    void OnDestruction() override;

protected:
    std::unique_ptr<MsgData_ActorSyncDataBase> InstantiateSyncDataMessageForActorType() override;

private:
    Ref<ActorDataCharacter> _actorDataCharacter;
    Ref<ActorVisualCharacter> _actorVisCharacter;
    Ref<ActorLogicCharacter> _actorLogicCharacter;
    Vec3 _positionSync;  // zero: not known yet
    float _rotationSync = 0;
};
