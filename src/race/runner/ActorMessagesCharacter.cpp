/*
 * Holds the place and yaw a runner is synced by and marks them for sending. Each setter stores its
 * value and registers the change under its number in eSyncDataCharacter; the one for the place
 * first hands the step to the visual part, which foresees the runner's way from it. When the owner
 * or controller changes, the logic part is told which user he runs for. He listens to his net view
 * only between activation and deactivation.
 */
#include "race/runner/ActorMessagesCharacter.h"

#include "net/NetworkConnectionManager.h"
#include "race/runner/ActorDataCharacter.h"
#include "race/runner/ActorLogicCharacter.h"
#include "race/runner/ActorVisualCharacter.h"
#include "race/runner/MsgData_ActorSyncDataCharacter.h"

DESCRIBE(ActorMessagesCharacter, ActorMessagesProject)

void ActorMessagesCharacter::_pPositionSync(Vec3 value) {
    // The history's first step needs a place to begin at.
    if (_positionSync != Vec3() && _actorVisCharacter)
        _actorVisCharacter->AddPositionHistoryDelta(value, value - _positionSync);
    // Stored only after the step has been taken from the old value; the other way round each step
    // would be zero.
    _positionSync = value;
    RegisterSyncableDataChange(int(eSyncDataCharacter::POSITION), true);
}
void ActorMessagesCharacter::_pRotationSync(float value) {
    _rotationSync = value;
    RegisterSyncableDataChange(int(eSyncDataCharacter::ROTATION_Y), true);
}

std::unique_ptr<MsgData_ActorSyncDataBase> ActorMessagesCharacter::InstantiateSyncDataMessageForActorType() {
    return std::make_unique<MsgData_ActorSyncDataCharacter>(*this);
}

// Another machine drives him from now on. He still runs for the same user: bots' runners go to the next host.
void ActorMessagesCharacter::OnOwnerChanged(NetView&, const NetPlayerPtr&, const NetPlayerPtr&) {
    // -1 also stands for a missing logic part, so the check below guards the call through the
    // pointer too.
    const int user = _actorLogicCharacter ? _actorLogicCharacter->_pNetworkIdOfUserInControl() : -1;
    if (user != -1 && NetworkConnectionManager::_pIsInRoom()) _actorLogicCharacter->OnNewNetworkOwnerSet(user);
}
void ActorMessagesCharacter::OnControllerChanged(NetView& view, const NetPlayerPtr& player) {
    OnOwnerChanged(view, player, nullptr);
}

void ActorMessagesCharacter::OnCreation() {
    ActorMessagesProject::OnCreation();
    _actorDataCharacter = Object().Get<ActorDataCharacter>();
    _actorVisCharacter = Object().Get<ActorVisualCharacter>();
    _actorLogicCharacter = Object().Get<ActorLogicCharacter>();
    RegisterRoomObject();
}
void ActorMessagesCharacter::OnActivation() {
    ActorMessagesProject::OnActivation();
    _positionSync = {};  // he doesn't come from where he was in his last life
    if (_pNetView()) _pNetView()->Subscribe(*this);
}
void ActorMessagesCharacter::OnDeactivation() {
    ActorMessagesProject::OnDeactivation();
    if (_pNetView()) _pNetView()->Unsubscribe(*this);
}
void ActorMessagesCharacter::OnDestruction() {
    // The reverse of OnCreation: he leaves the room objects before the base class takes itself
    // down.
    UnRegisterRoomObject();
    ActorMessagesProject::OnDestruction();
}
