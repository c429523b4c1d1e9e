// A small kind of actor for tests: a raft that drifts, turns and sinks, and that other machines see.
#pragma once

#include <string>

#include "TestAssets.h"
#include "actors/ActorDataProject.h"
#include "actors/ActorLogicProject.h"
#include "actors/ActorMessagesProject.h"
#include "actors/ActorVisualProject.h"
#include "actors/MovementHistory.h"

class ActorLogicRaft : public ActorLogicProject {
    DESCRIBED(ActorLogicRaft)
public:
    void EachFrame() override;
    void RespawnActor() override;
    using ActorLogicBase::_pHealth;
    void _pHealth(float value) override;

    Vec3 drift;      // metres a second
    float turn = 0;  // degrees a second
};

class ActorVisualRaft : public ActorVisualProject {
    DESCRIBED(ActorVisualRaft)
public:
    void TakeDamage(float, Vec3, Vec3, int, int) override { ++hits; }
    void OnDeath(bool quiet, int damageType, int killerId) override;
    void OnTeleport() override { ++teleports; }
    void EachFrame() override;
    // What the owner tells of it; the raft glides there.
    void SeenAt(Vec3 position);
    void SeenTurned(float yaw) { _yaw = yaw; }

    int hits = 0, deaths = 0, teleports = 0;

private:
    MovementHistory _history{4, 0.5f, 10};
    bool _isSeen = false;
    Vec3 _place;
    float _yaw = 0;
};

class ActorMessagesRaft : public ActorMessagesProject {
    DESCRIBED(ActorMessagesRaft)
public:
    enum { POSITION = 1, YAW, HEALTH, FLAG };

    void EachFrame() override;

    std::string flag;  // any text

protected:
    std::unique_ptr<MsgData_ActorSyncDataBase> InstantiateSyncDataMessageForActorType() override;
};

class MsgData_ActorSyncDataRaft : public MsgData_ActorSyncDataProject {
public:
    explicit MsgData_ActorSyncDataRaft(ActorMessagesRaft& raft) : MsgData_ActorSyncDataProject(raft), _raft(raft) {}

protected:
    void OnSerialiseToByteArray(MessageWriter& writer) override;
    void OnDeSerialiseFromByteArray(MessageReader& reader) override;

private:
    ActorLogicBase& Actor() const { return *_raft->_pActorLogic(); }
    ActorVisualRaft& Visual() const { return static_cast<ActorVisualRaft&>(*_raft->_pActorVis()); }

    Ref<ActorMessagesRaft> _raft;
};

// The templates "Raft" and "NetRaft", which others see, and their blueprints: 100 health; a dead one is gone after 2 s. More
// blueprints can be given.
void WriteRafts(const TestAssets& assets, const std::string& blueprints = "");
