/*
 * Holds the values of one ship that machines share, and passes changes on in both directions. A
 * setter stores its value and registers the type of data as changed; several also feed the
 * picture, the power-ups or listeners on the way. Calls and moves that arrive go on to the ship's
 * logic or to its hopper. When owner, controller or host changes, the picture is told to drop what
 * belonged to the former hands. Activation wipes most values and subscribes to the net view, and
 * deactivation ends that subscription.
 */
#include "ships/ActorMessagesBoat.h"

#include "islands/hopper/ActorLogicIslandHopper.h"
#include "islands/hopper/ActorVisualIslandHopper.h"
#include "islands/hopper/MovementSystemHopper.h"
#include "net/ControllerNetworkUsers.h"
#include "net/NetworkConnectionManager.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/MsgData_ActorSyncDataBoat.h"
#include "ships/pickups/ControllerPowerUps.h"

DESCRIBE(ActorMessagesBoat, ActorMessagesProject, MessageReceive_LocalInstance_ApplyFrozen)

// ---- what is synced ----

void ActorMessagesBoat::_pPositionSync(Vec3 value) {
    // The history's first step needs a place to begin at.
    if (_positionSync != Vec3() && _actorVisBoat) _actorVisBoat->AddPositionHistoryDelta(value - _positionSync);
    // Stored only after the step above was taken, since that needs the old place. A value of (12,
    // 3, 5) is kept as (12, 0, 5).
    Tell(_positionSync, {value.x, 0, value.z}, eSyncDataBoat::POSITION);
}

// Unlike the ship's own position this one keeps its height, as a hopper leaves the ground. Steps
// enter its history only while its flag says that it is out.
void ActorMessagesBoat::_pHopperPosSync(Vec3 value) {
    ActorVisualIslandHopper* const hopper = _actorVisBoat && _actorVisBoat->_pHopperIsActive()
                                                ? _actorVisBoat->_pActorHopper()->_pActorVisIslandHopper()
                                                : nullptr;
    if (hopper && _positionSyncHopper != Vec3()) hopper->AddPositionHistoryDelta(value - _positionSyncHopper);
    Tell(_positionSyncHopper, value, eSyncDataBoat::HOPPER_POS);
}

void ActorMessagesBoat::_pCoinSync(int value) {
    // Compared before the new value is stored. Only a fall is remembered, and a later fall
    // replaces it: after 40, 10 and 0, SpillCoins finds 10.
    if (value < _coinSync) {
        _coinsBefore = _coinSync;
        _coinsGoneAt = Time::Now();
    }
    Tell(_coinSync, value, eSyncDataBoat::COINS);
    _pOnCoinSyncChanged(value);
}

// On a bad line the others hear that it has none left before they hear of its end.
int ActorMessagesBoat::SpillCoins() {
    constexpr double Latest = 3;  // seconds
    // If 25 coins fell to 0 at second 100, a call at 102 still answers 25, but one at 103 answers
    // 0. With coins left, the present number counts.
    const int coins = _coinSync == 0 && Time::Now() < _coinsGoneAt + Latest ? _coinsBefore : _coinSync;
    _pCoinSync(0);
    // Must follow the setter, which has just noted the coins as lost. Otherwise a second call
    // within the three seconds would spill them again.
    _coinsBefore = 0;
    return coins;
}

void ActorMessagesBoat::_pChestsSync(int value) {
    Tell(_chestsSync, value, eSyncDataBoat::CHESTS);
    if (!_pIsLocalActor() && _actorVisBoat) _actorVisBoat->_OnBoatChestNumberChange(value);
}

void ActorMessagesBoat::_pPowerUpSync(const std::string& levels) {
    _powerUpSync = levels;
    // Goes without priority, unlike the values set through Tell. On other machines the levels go
    // straight to the ship's power-ups, if it has them.
    if (_pIsLocalActor()) RegisterSyncableDataChange(int(eSyncDataBoat::POWERUPS), false);
    else if (_actorLogicBoat && _actorLogicBoat->_pPowerUps()) _actorLogicBoat->_pPowerUps()->RemoteDataSync(levels);
}

bool ActorMessagesBoat::CanBeUsedAgain(eSyncDataBoat ability) {
    constexpr double Apart = 3;  // seconds
    // An ability not used before gets an entry of 0 here, so its first use passes. Used at second
    // 10, it is refused until 13, and a refusal doesn't lengthen the wait.
    double& next = _nextUses[ability];
    if (Time::Now() < next) return false;
    next = Time::Now() + Apart;
    return true;
}

void ActorMessagesBoat::RegisterSyncableDataChange(int syncableDataType, bool priority, std::optional<int> intData) {
    ActorMessagesProject::RegisterSyncableDataChange(syncableDataType, priority, intData);
    // The type becomes an index into the table of targets, so it must be below NUM_SYNCABLE_TYPES.
    if (intData && _pSyncableData() && _pIsLocalActor() && NetworkConnectionManager::_pProjectHasMpSupport())
        _pSyncableData()->Target(eSyncDataBoat(syncableDataType), *intData);
}

std::unique_ptr<SyncableDataBase> ActorMessagesBoat::CreateSyncDataInstance() {
    return std::make_unique<SyncableDataBoat>();
}
std::unique_ptr<MsgData_ActorSyncDataBase> ActorMessagesBoat::InstantiateSyncDataMessageForActorType() {
    return std::make_unique<MsgData_ActorSyncDataBoat>(*this);
}

// ---- calls ----

void ActorMessagesBoat::MessageSend_LocalInstanceToDamager_ApplyFrozen() {
    // The owner's machine needs no message. Otherwise the call goes to all others, and the
    // receiver ignores it wherever the ship isn't local. The name in the string must stay that of
    // the method.
    if (_pIsLocalActor()) MessageReceive_LocalInstance_ApplyFrozen();
    else if (NetView* const view = _pNetView())
        view->Call("MessageReceive_LocalInstance_ApplyFrozen", CallTarget::OTHERS, true);
}
void ActorMessagesBoat::MessageReceive_LocalInstance_ApplyFrozen() {
    // Every machine may rightly tell it, and anybody wrongly.
    if (_pIsLocalActor() && _actorLogicBoat && !_actorLogicBoat->_pIsImmuneToDamage())
        _actorLogicBoat->OnFrozenByPowerUp();
}

void ActorMessagesBoat::PlayMoveFromMessage(uint32_t hashId, bool abortCurrentIfPoss, bool queueOtherwise) {
    if (!MovementSystemHopper::IsHopperMove(hashId))
        return ActorMessagesProject::PlayMoveFromMessage(hashId, abortCurrentIfPoss, queueOtherwise);
    // A move for a hopper that isn't there is dropped, not played by the ship.
    const ActorLogicIslandHopper* const hopper = _actorVisBoat ? _actorVisBoat->_pActorHopper() : nullptr;
    if (hopper && hopper->_pMovementSystem())
        hopper->_pMovementSystem()->PlayMove(hashId, abortCurrentIfPoss, queueOtherwise);
}

// ---- who has the ship ----

bool ActorMessagesBoat::IsBots() const {
    // An id of -1 means that no user is in control, so the list of bots isn't asked.
    return ControllerNetworkUsers::_pExists() && _actorLogicBoat &&
           _actorLogicBoat->_pNetworkIdOfUserInControl() != -1 &&
           ControllerNetworkUsers::_pInstance()->IsActorAssignedToBotUser(_pIdActor());
}

void ActorMessagesBoat::OnHandedOver() {
    if (!_actorVisBoat) return;
    if (IsBots()) _actorVisBoat->RecallIslandHopper(true);
    _actorVisBoat->OnHandedOver();
}

void ActorMessagesBoat::OnOwnerChanged(NetView&, const NetPlayerPtr&, const NetPlayerPtr&) {
    if (NetworkConnectionManager::_pIsInRoom()) OnHandedOver();
}
void ActorMessagesBoat::OnControllerChanged(NetView&, const NetPlayerPtr&) {
    if (NetworkConnectionManager::_pIsInRoom()) OnHandedOver();
}
void ActorMessagesBoat::OnHostSwitched(const NetPlayerPtr&) {
    // IsBots has already made sure that there is a logic part. It takes over before the picture is
    // told.
    if (IsBots() && _actorLogicBoat->_pIsLocalActor()) _actorLogicBoat->OnTakenOver();
    OnHandedOver();
}
void ActorMessagesBoat::OnRoomLeft() {
    if (!_actorVisBoat) return;
    _actorVisBoat->RecallIslandHopper(true);
    _actorVisBoat->ClearAllFx();
}

// ---- hooks ----

void ActorMessagesBoat::OnCreation() {
    ActorMessagesProject::OnCreation();
    _actorDataBoat = Object().Get<ActorDataBoat>();
    _actorVisBoat = Object().Get<ActorVisualBoat>();
    _actorLogicBoat = Object().Get<ActorLogicBoat>();
    RegisterRoomObject();
}
void ActorMessagesBoat::OnActivation() {
    ActorMessagesProject::OnActivation();
    // Nothing is left of what its last sailor had.
    _positionSync = _positionSyncHopper = {};
    // The fields are set directly, not by their setters, so that a fresh ship sends nothing and
    // calls no listeners.
    _skullSync = 0;
    _coinSync = _coinsBefore = _flagsCaptured = _captureSync = _chestsSync = 0;
    _powerUpSync.clear();
    // Changes still waiting from the last life would otherwise go out with the new one's values.
    _dataTypesToSyncOnPriority = _dataTypesToSyncOnSchedule = 0;
    if (_pNetView()) _pNetView()->Subscribe(*this);
}
void ActorMessagesBoat::OnDeactivation() {
    ActorMessagesProject::OnDeactivation();
    if (_pNetView()) _pNetView()->Unsubscribe(*this);
}
void ActorMessagesBoat::OnDestruction() {
    UnRegisterRoomObject();
    ActorMessagesProject::OnDestruction();
}
