/*
 * Holds a storm's flags and answers searches through one registry shared by all storms.
 * OnCreation() enters the storm's logic component and OnDestruction() removes it, while a flag set
 * in between is also reported to the actor's message component.
 */
#include "hazards/ActorDataStorm.h"

#include "hazards/ActorLogicStorm.h"
#include "hazards/ActorMessagesStorm.h"

DESCRIBE(ActorDataStorm, ActorDataProject, _radiusMax, _speedPull)

ActorStormInRange::ActorStormInRange(ActorLogicStorm* storm, float dist, Vec3 dirFromPosToThis, eBoatSides sideOfBoat)
    : ActorProjectInRange(storm, dist, dirFromPosToThis, sideOfBoat), _actorLogicStorm(storm) {}

ActorLogicStorm* ActorDataStorm::FindActorLogicStorm(int idActor) { return _actorLogicStorms.Find(idActor); }
std::optional<ActorStormInRange> ActorDataStorm::GetNearestStormToPos(Vec3 pos, std::initializer_list<int> exclusions) {
    // Only the nearest search tests for targetable storms; the search by range below returns the
    // others as well.
    return _actorLogicStorms.FindNearest(pos, exclusions,
                                         [](const ActorLogicStorm& storm) { return storm._pIsTargetable(); });
}
std::vector<ActorStormInRange> ActorDataStorm::GetAllStormsWithinRange(Vec3 pos, float range, bool flatRange,
                                                                       std::initializer_list<int> exclusions) {
    return _actorLogicStorms.FindWithinRange(pos, range, flatRange, exclusions);
}

void ActorDataStorm::SetFlagStorm(eStormFlags flag, bool set) {
    Switch(_flagsStorm, int(flag), set);
    // Registers the flags as changed data even if the flag already had that value. Without a
    // message component the flag is changed here only.
    if (_actorMsgBase) _actorMsgBase->RegisterSyncableDataChange(int(eSyncDataStorm::DATA_FLAGS), false);
}
void ActorDataStorm::ClearFlags() {
    ActorDataProject::ClearFlags();
    _flagsStorm = 0;
}

void ActorDataStorm::OnCreation() {
    ActorDataProject::OnCreation();
    _actorLogicStorm = Object().Get<ActorLogicStorm>();
    _actorLogicStorms.Add(_actorLogicStorm);
}
void ActorDataStorm::OnDestruction() {
    // Undone in reverse order of OnCreation(): first out of the registry, then the base class.
    _actorLogicStorms.Remove(_actorLogicStorm);
    ActorDataProject::OnDestruction();
}
