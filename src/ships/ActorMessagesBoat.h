// How a ship is kept the same on all machines.
#pragma once

#include <map>

#include "actors/ActorMessagesProject.h"
#include "net/pools/PoolHubNetwork.h"
#include "runtime/core/Event.h"

class ActorDataBoat;
class ActorLogicBoat;
class ActorVisualBoat;

// What can be in a ship's sync message; 0 is the actor's own. The numbers travel.
enum class eSyncDataBoat {
    DATA_FLAGS = 1,
    USED_HEALTH_PACK = 2,
    HEALTH = 3,
    ROTATION = 4,
    SPEED = 5,
    POSITION = 6,
    CANNON_BALL_BIRTH = 7,
    CANNON_BALL_DEATH = 8,  // never sent
    SKULL_TIME = 9,
    COINS = 10,
    SPLINTER_SHOT_ID = 11,
    ENGAGED_DRAGONS_BREATH = 12,
    BADEMEDICINE_SHOT_ID = 13,
    BURNEM_SHOT_ID = 14,
    BLUNDERBUSS_SHOT_ID = 15,
    FLAGS_CAPTURED = 16,
    SCREAMED = 17,
    METEOR_CALL = 18,
    LIFESTEAL_TARGET_ID = 19,
    WEIGH_ANCHOR_TARGET_ID = 20,
    SPAWN_TURRET = 21,
    CAPTURE_SYNC = 22,
    HOPPER_POS = 23,
    HOPPER_FLAGS = 24,
    HOPPER_FLAGS_BASE = 25,
    HOPPER_JUMP = 26,
    HOPPER_MELEE = 27,
    CHESTS = 28,
    INPUT = 29,
    POWERUPS = 30,
    NUM_SYNCABLE_TYPES = 31
};

// At whom an ability was used last, by the type of data that tells it: actors' ids.
class SyncableDataBoat : public SyncableDataBase {
public:
    int Target(eSyncDataBoat type) const { return _targets[size_t(type)]; }
    void Target(eSyncDataBoat type, int idActor) { _targets[size_t(type)] = idActor; }

private:
    std::array<int, size_t(eSyncDataBoat::NUM_SYNCABLE_TYPES)> _targets{};
};

// Each value is set by the owner, who thereby tells it to the others; on their machines the messages set it.
class ActorMessagesBoat : public ActorMessagesProject, public IRoomInstantiatedObject, public ViewSubscriber {
    DESCRIBED(ActorMessagesBoat)
public:
    Event<int> _pOnCoinSyncChanged;  // also when they are set to what they were

    ActorDataBoat* _pActorDataBoat() const { return _actorDataBoat.Get(); }
    ActorVisualBoat* _pActorVisBoat() const { return _actorVisBoat.Get(); }
    ActorLogicBoat* _pActorLogicBoat() const { return _actorLogicBoat.Get(); }
    SyncableDataBoat* _pSyncableData() const { return dynamic_cast<SyncableDataBoat*>(_syncableData.get()); }

    Vec3 _pPositionSync() const { return _positionSync; }  // on the sea: height 0
    void _pPositionSync(Vec3 value);
    float _pRotationSync() const { return _rotationSync; }  // degrees, about the upright axis
    void _pRotationSync(float value) { Tell(_rotationSync, value, eSyncDataBoat::ROTATION); }
    float _pSpeedSync() const { return _speedSync; }
    void _pSpeedSync(float value) { Tell(_speedSync, value, eSyncDataBoat::SPEED); }
    Vec2 _pInputSync() const { return _inputSync; }
    void _pInputSync(Vec2 value) { Tell(_inputSync, value, eSyncDataBoat::INPUT); }
    float _pSkullTimeSync() const { return _skullSync; }  // seconds
    void _pSkullTimeSync(float value) { Tell(_skullSync, value, eSyncDataBoat::SKULL_TIME); }
    int _pCoinSync() const { return _coinSync; }
    void _pCoinSync(int value);
    int SpillCoins();  // what it leaves behind as it sinks; then it has none
    int _pFlagSync() const { return _flagsCaptured; }
    void _pFlagSync(int value) { Tell(_flagsCaptured, value, eSyncDataBoat::FLAGS_CAPTURED); }
    int _pCaptureSync() const { return _captureSync; }
    void _pCaptureSync(int value) { Tell(_captureSync, value, eSyncDataBoat::CAPTURE_SYNC); }
    int _pChestsSync() const { return _chestsSync; }
    void _pChestsSync(int value);
    const std::string& _pPowerUpSync() const { return _powerUpSync; }
    void _pPowerUpSync(const std::string& levels);
    Vec3 _pHopperPosSync() const { return _positionSyncHopper; }
    void _pHopperPosSync(Vec3 value);
    // True counts as its use. Whoever docks or sinks has each ability anew, but that takes some seconds, too.
    bool CanBeUsedAgain(eSyncDataBoat ability);

    // For data that name a target, the id goes along.
    void RegisterSyncableDataChange(int syncableDataType, bool priority, std::optional<int> intData = {}) override;

    // By the machines of the victim, to the one of the ship that struck: it freezes.
    void MessageSend_LocalInstanceToDamager_ApplyFrozen();
    void MessageReceive_LocalInstance_ApplyFrozen();

    void OnOwnerChanged(NetView& view, const NetPlayerPtr& owner, const NetPlayerPtr& previous) override;
    void OnControllerChanged(NetView& view, const NetPlayerPtr& player) override;
    void OnRoomLeft() override;
    void OnHostSwitched(const NetPlayerPtr& player) override;

    void OnCreation() override;
    void OnActivation() override;
    void OnDeactivation() override;
    void OnDestruction() override;

protected:
    std::unique_ptr<SyncableDataBase> CreateSyncDataInstance() override;
    std::unique_ptr<MsgData_ActorSyncDataBase> InstantiateSyncDataMessageForActorType() override;
    void PlayMoveFromMessage(uint32_t hashId, bool abortCurrentIfPoss, bool queueOtherwise) override;

private:
    template <class T>
    void Tell(T& field, T value, eSyncDataBoat type) {
        field = value;
        RegisterSyncableDataChange(int(type), true);
    }
    bool IsBots() const;
    // What hangs about the ship goes when another machine takes it over.
    void OnHandedOver();

    Ref<ActorDataBoat> _actorDataBoat;
    Ref<ActorVisualBoat> _actorVisBoat;
    Ref<ActorLogicBoat> _actorLogicBoat;

    Vec3 _positionSync, _positionSyncHopper;  // zero: not known yet
    float _rotationSync = 0, _speedSync = 0, _skullSync = 0;
    Vec2 _inputSync;
    int _coinSync = 0, _flagsCaptured = 0, _captureSync = 0, _chestsSync = 0;
    int _coinsBefore = 0;  // it had them until then
    double _coinsGoneAt = 0;
    std::string _powerUpSync;
    std::map<eSyncDataBoat, double> _nextUses;  // of abilities: not before
};
