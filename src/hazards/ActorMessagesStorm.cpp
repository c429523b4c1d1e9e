/*
 * Holds the storm's synced position and turns each new one into a step for the visual and an entry
 * for the sync message. The position is forgotten at each activation, so the first one of a life
 * makes no step. The storm is registered as a room object from its creation until its destruction.
 */
#include "hazards/ActorMessagesStorm.h"

#include "hazards/ActorDataStorm.h"
#include "hazards/ActorVisualStorm.h"
#include "hazards/MsgData_ActorSyncDataStorm.h"

DESCRIBE(ActorMessagesStorm, ActorMessagesProject)

void ActorMessagesStorm::_pPositionSync(Vec3 value) {
    value.y = 0;
    // The history's first step needs a place to begin at.
    if (_positionSync != Vec3() && _actorVisStorm) _actorVisStorm->AddPositionHistoryDelta(value - _positionSync);
    // Stored only after the step is handed over, because the visual reads the old position as the
    // step's start. From (10, 0, 0) to (12, 0, 5) it gets (10, 0, 0) and the step (2, 0, 5).
    _positionSync = value;
    RegisterSyncableDataChange(int(eSyncDataStorm::POSITION), true);
}

std::unique_ptr<MsgData_ActorSyncDataBase> ActorMessagesStorm::InstantiateSyncDataMessageForActorType() {
    return std::make_unique<MsgData_ActorSyncDataStorm>(*this);
}

void ActorMessagesStorm::OnCreation() {
    ActorMessagesProject::OnCreation();
    _actorDataStorm = Object().Get<ActorDataStorm>();
    _actorVisStorm = Object().Get<ActorVisualStorm>();
    RegisterRoomObject();
}
void ActorMessagesStorm::OnActivation() {
    ActorMessagesProject::OnActivation();
    _positionSync = {};  // it doesn't come from where it was in its last life
}
void ActorMessagesStorm::OnDestruction() {
    UnRegisterRoomObject();
    ActorMessagesProject::OnDestruction();
}
