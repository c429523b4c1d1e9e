// How an actor is kept the same on all machines.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "actors/MsgData_ActorSyncDataBase.h"
#include "net/NetBehaviourTovak.h"
#include "runtime/core/Maths.h"

class ActorDataBase;
class ActorLogicBase;
class ActorVisualBase;

// What the next sync message takes along beside the actor's state; kinds derive their own.
class SyncableDataBase {
public:
    virtual ~SyncableDataBase() = default;
};

// The owner marks what has changed; a few times a second it goes to the others in one unreliable message. Damage, death,
// teleports and moves travel as reliable calls.
class ActorMessagesBase : public NetBehaviourTovak {
    DESCRIBED(ActorMessagesBase)
public:
    static constexpr float TIME_BETWEEN_SYNC_SCHEDULE_FAST = 0.3f, TIME_BETWEEN_SYNC_PRIORITY_FAST = 0.15f;

    ActorMessagesBase();
    ~ActorMessagesBase() override;

    int _pIdActor() const;
    ActorDataBase* _pActorData() const { return _actorData.Get(); }
    ActorVisualBase* _pActorVis() const { return _actorVis.Get(); }
    ActorLogicBase* _pActorLogic() const { return _actorLogic.Get(); }

    bool _pIsNetworkedActor() const;  // others see it
    bool _pIsLocalActor() const;      // this machine owns it; follows the view's owner
    bool _pIsOnHostMachine() const;
    virtual bool _pIsSceneOwnedObject() const;  // it belongs to the room
    std::string _pNickName() const;             // of the owner; empty for an actor that is not networked

    // ---- state, from the owner to the others ----

    // By the owner; ignored elsewhere. With priority it goes out within 0.15 s, else within 0.3 s, once for both.
    // Kinds keep the number until then.
    virtual void RegisterSyncableDataChange(int syncableDataType, bool priority, std::optional<int> intData = {});
    uint32_t _pDataTypesToSyncOnSchedule() const { return _dataTypesToSyncOnSchedule; }  // a bit for each
    uint32_t _pDataTypesToSyncOnPriority() const { return _dataTypesToSyncOnPriority; }
    virtual bool _pDataSyncPriorityRequired() const;
    virtual bool _pDataSyncScheduledRequired() const;
    void SendSyncDataMessage(bool priorityOnly);

    // ---- calls; for an actor that is not networked they act at once ----

    virtual void MessageSend_AllInstances_TakeDamage(float amount, int damagerActorId, int damageType);
    virtual void MessageSend_AllInstances_OnDeath(int killerActorId);
    void MessageSend_AllInstances_Teleport(Vec3 position, Quat rotation);
    // To the others: the sender plays the move itself.
    void MessageSend_AllClients_PlayMove(uint32_t hashId, bool abortCurrentIfPoss, bool queueOtherwise);
    void RequestMove(uint32_t hashId, bool abortCurrentIfPoss, bool queueOtherwise) {
        MessageSend_AllClients_PlayMove(hashId, abortCurrentIfPoss, queueOtherwise);
    }

    virtual void MessageReceive_MachineThatDamagedWasRegisteredOn_TakeDamage(float amount, int damagerActorId,
                                                                             int damageType);
    virtual void MessageReceive_LocalInstance_OnDeath(int killerActorId);
    void MessageReceive_LocalInstance_Teleport(Vec3 position, Quat rotation);
    void MessageReceive_ClientHost_PlayMove(int hashId, bool abortCurrentIfPoss, bool queueOtherwise);
    void MessageReceive_CustomMessage(int hashId, const std::vector<uint8_t>& data) override;

    // ---- hooks: derived classes call these first ----

    void OnCreation() override;
    void EachFrame() override;

protected:
    virtual std::unique_ptr<SyncableDataBase> CreateSyncDataInstance();
    // None: this kind sends and takes no state.
    virtual std::unique_ptr<MsgData_ActorSyncDataBase> InstantiateSyncDataMessageForActorType();
    virtual void PlayMoveFromMessage(uint32_t hashId, bool abortCurrentIfPoss, bool queueOtherwise);

    std::unique_ptr<SyncableDataBase> _syncableData;
    uint32_t _dataTypesToSyncOnSchedule = 0, _dataTypesToSyncOnPriority = 0;
    float _timerDataSyncPriority = 0, _timerDataSyncScheduled = 0;  // seconds to the next send

    Ref<ActorDataBase> _actorData;
    Ref<ActorVisualBase> _actorVis;
    Ref<ActorLogicBase> _actorLogic;

private:
    MsgData_ActorSyncDataBase* SyncMessage();

    bool _isNetworked = false;  // it is meant to be, and has a view

    std::unique_ptr<MsgData_ActorSyncDataBase> _dataSyncMessage;  // the one for all that is sent and received
};
