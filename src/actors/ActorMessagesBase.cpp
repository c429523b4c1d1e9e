/*
 * Carries an actor's state and events between machines. The owner marks changed kinds of state as
 * bits; a frame hook runs two timers and sends what is marked in one message, which the others
 * unpack if it comes from the present owner. Damage, death, teleports and moves go as named calls
 * to receive methods, which pass them to the logic or visual part. OnCreation must have run first:
 * it finds those parts and settles whether the actor is networked.
 */
#include "actors/ActorMessagesBase.h"

#include "actors/ActorDataBase.h"
#include "actors/ActorLogicBase.h"
#include "actors/ActorVisualBase.h"
#include "actors/MovementSystemBase.h"
#include "net/NetworkConnectionManager.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/rooms/Rooms.h"

// Calls name their receiver as a string, so renaming one of these methods means changing its
// string too.
DESCRIBE(ActorMessagesBase, NetBehaviourTovak, MessageReceive_MachineThatDamagedWasRegisteredOn_TakeDamage,
         MessageReceive_LocalInstance_OnDeath, MessageReceive_LocalInstance_Teleport,
         MessageReceive_ClientHost_PlayMove)

ActorMessagesBase::ActorMessagesBase() = default;
ActorMessagesBase::~ActorMessagesBase() = default;

int ActorMessagesBase::_pIdActor() const { return _actorLogic ? _actorLogic->_pIdActor() : -1; }

// True only with a view, so the methods that ask this first use the view unchecked. In a project
// without multiplayer each actor counts as local and on the host machine.
bool ActorMessagesBase::_pIsNetworkedActor() const {
    return _isNetworked && NetworkConnectionManager::_pProjectHasMpSupport();
}
bool ActorMessagesBase::_pIsLocalActor() const { return !_pIsNetworkedActor() || _pNetView()->IsMine(); }
bool ActorMessagesBase::_pIsOnHostMachine() const {
    return !_pIsNetworkedActor() || NetworkConnectionManager::_pIsMaster();
}
bool ActorMessagesBase::_pIsSceneOwnedObject() const { return _pIsNetworkedActor() && _pNetView()->BelongsToRoom(); }
std::string ActorMessagesBase::_pNickName() const {
    const NetPlayerPtr owner = _pIsNetworkedActor() ? _pNetView()->Owner() : nullptr;
    return owner ? owner->NickName() : "";
}

// ---- state, from the owner to the others ----

std::unique_ptr<SyncableDataBase> ActorMessagesBase::CreateSyncDataInstance() {
    return std::make_unique<SyncableDataBase>();
}
std::unique_ptr<MsgData_ActorSyncDataBase> ActorMessagesBase::InstantiateSyncDataMessageForActorType() {
    return std::make_unique<MsgData_ActorSyncDataBase>(*this);
}

// Made on first use, since a base constructor could not reach a derived kind's override. A kind
// that returns none is asked again each time.
MsgData_ActorSyncDataBase* ActorMessagesBase::SyncMessage() {
    if (!_dataSyncMessage) _dataSyncMessage = InstantiateSyncDataMessageForActorType();
    return _dataSyncMessage.get();
}

void ActorMessagesBase::RegisterSyncableDataChange(int syncableDataType, bool priority, std::optional<int>) {
    uint32_t& types = priority ? _dataTypesToSyncOnPriority : _dataTypesToSyncOnSchedule;
    // Types 0 to 31 have a bit of their own: 3 gives 8. Only the low five bits count, so 35 would
    // share that bit.
    const uint32_t type = 1u << (syncableDataType & 31);
    if (types & type) return;
    if (!NetworkConnectionManager::_pProjectHasMpSupport() || !_pIsLocalActor()) return;
    if (!_syncableData) _syncableData = CreateSyncDataInstance();
    types |= type;
}

bool ActorMessagesBase::_pDataSyncPriorityRequired() const {
    return _dataTypesToSyncOnPriority && NetworkConnectionManager::_pProjectHasMpSupport() && _pIsLocalActor();
}
bool ActorMessagesBase::_pDataSyncScheduledRequired() const {
    return _dataTypesToSyncOnSchedule && NetworkConnectionManager::_pProjectHasMpSupport() && _pIsLocalActor();
}

// A priority send leaves the scheduled marks for later; a full one goes out if either set is
// marked, and clears both. The message is told only which sort of send it is, so the marks must
// stand until it has been written.
void ActorMessagesBase::SendSyncDataMessage(bool priorityOnly) {
    if (!_pDataSyncPriorityRequired() && (priorityOnly || !_pDataSyncScheduledRequired())) return;
    if (MsgData_ActorSyncDataBase* const message = SyncMessage()) {
        message->SerialiseToByteArrayWitPriority(priorityOnly);
        MessageSend_CustomMessage(*message, CallTarget::OTHERS, false);
    }
    _dataTypesToSyncOnPriority = 0;
    if (!priorityOnly) _dataTypesToSyncOnSchedule = 0;
}

void ActorMessagesBase::EachFrame() {
    if (!_actorLogic || _actorLogic->_pProjectSideOnlyUpdates() || !_pIsNetworkedActor()) return;
    _timerDataSyncPriority -= Time::Delta();
    _timerDataSyncScheduled -= Time::Delta();
    // Both timers start again even if nothing was marked. With frames of 0.04 s after a full send,
    // the priority timer runs out at frame 4 (0.15 - 0.16) and again at frame 8, where the
    // scheduled one (0.3 - 0.32) has run out too: that single send is full.
    const bool isFull = _timerDataSyncScheduled <= 0;
    if (!isFull && _timerDataSyncPriority > 0) return;
    SendSyncDataMessage(!isFull);
    _timerDataSyncPriority = TIME_BETWEEN_SYNC_PRIORITY_FAST;
    if (isFull) _timerDataSyncScheduled = TIME_BETWEEN_SYNC_SCHEDULE_FAST;
}

void ActorMessagesBase::MessageReceive_CustomMessage(int hashId, const std::vector<uint8_t>& data) {
    if (hashId != MsgData_ActorSyncDataBase::MSG_STATIC_HASH)
        return NetBehaviourTovak::MessageReceive_CustomMessage(hashId, data);
    // Only the owner tells how the actor is; what the owner before sent may still be under way.
    if (_pIsLocalActor() || Rooms::Caller() != _pNetView()->OwnerNumber()) return;
    // One message object can serve both ways, because only the owner sends and only the others get
    // this far.
    MsgData_ActorSyncDataBase* const message = SyncMessage();
    if (message && !message->DeSerialiseFromByteArray(data)) Log::Warning("A broken sync message is dropped", this);
}

// ---- calls ----

void ActorMessagesBase::MessageSend_AllInstances_TakeDamage(float amount, int damagerActorId, int damageType) {
    if (!_pIsNetworkedActor())
        return MessageReceive_MachineThatDamagedWasRegisteredOn_TakeDamage(amount, damagerActorId, damageType);
    _pNetView()->Call("MessageReceive_MachineThatDamagedWasRegisteredOn_TakeDamage", CallTarget::ALL, true, amount,
                      damagerActorId, damageType);
}
void ActorMessagesBase::MessageReceive_MachineThatDamagedWasRegisteredOn_TakeDamage(float amount, int damagerActorId,
                                                                                    int damageType) {
    // The call carries no place of impact, so the hit is put at the target point with a normal
    // straight up.
    if (_actorLogic)
        _actorLogic->TakeDamage(amount, _actorLogic->_pTargetPos(), Vec3::Up(), damagerActorId, false, damageType);
}

void ActorMessagesBase::MessageSend_AllInstances_OnDeath(int killerActorId) {
    if (_pIsNetworkedActor())
        _pNetView()->Call("MessageReceive_LocalInstance_OnDeath", CallTarget::ALL, true, killerActorId);
    else if (_actorLogic) _actorLogic->OnDeath(false, 0, killerActorId);
}
// Only the owner runs the death in its logic part. The visual part is told on each machine, after
// the logic part.
void ActorMessagesBase::MessageReceive_LocalInstance_OnDeath(int killerActorId) {
    if (_actorLogic && _pIsLocalActor()) _actorLogic->OnDeath(false, 0, killerActorId);
    else if (_actorLogic) _actorLogic->_pIsAlive(false);  // its owner may be gone before the next message
    if (_actorVis) _actorVis->OnDeath(false, 0, killerActorId);
}

void ActorMessagesBase::MessageSend_AllInstances_Teleport(Vec3 position, Quat rotation) {
    if (NetView* const view = _pNetView())
        view->Call("MessageReceive_LocalInstance_Teleport", CallTarget::ALL_VIA_SERVER, true, position, rotation);
}
void ActorMessagesBase::MessageReceive_LocalInstance_Teleport(Vec3 position, Quat rotation) {
    if (_actorLogic && _pIsLocalActor()) _actorLogic->Teleport(position, rotation);
}

// The hash travels as a signed number and is cast back on arrival without losing a bit: 4294967295
// goes out as -1 and returns as 4294967295.
void ActorMessagesBase::MessageSend_AllClients_PlayMove(uint32_t hashId, bool abortCurrentIfPoss, bool queueOtherwise) {
    if (NetView* const view = _pNetView())
        view->Call("MessageReceive_ClientHost_PlayMove", CallTarget::OTHERS, true, int32_t(hashId), abortCurrentIfPoss,
                   queueOtherwise);
}
void ActorMessagesBase::MessageReceive_ClientHost_PlayMove(int hashId, bool abortCurrentIfPoss, bool queueOtherwise) {
    PlayMoveFromMessage(uint32_t(hashId), abortCurrentIfPoss, queueOtherwise);
}
void ActorMessagesBase::PlayMoveFromMessage(uint32_t hashId, bool abortCurrentIfPoss, bool queueOtherwise) {
    MovementSystemBase* const moves = _actorVis ? _actorVis->_pMovementSystem() : nullptr;
    if (moves) moves->PlayMove(hashId, abortCurrentIfPoss, queueOtherwise);
}

void ActorMessagesBase::OnCreation() {
    NetBehaviourTovak::OnCreation();
    _actorVis = Object().Get<ActorVisualBase>();
    _actorData = Object().Get<ActorDataBase>();
    _actorLogic = Object().Get<ActorLogicBase>();
    // Comes after the search for the data part, which has a say in it. Until then the actor passes
    // for one that is not networked, and so for local.
    _isNetworked = _actorData && _actorData->_pNetworkedActor() && _pNetView();
}
