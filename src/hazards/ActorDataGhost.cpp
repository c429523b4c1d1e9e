/*
 * Holds a ghost ship's flags and answers searches through one registry shared by all ghosts. Each
 * ghost enters its logic component there on creation and takes it out on destruction, so the
 * searches cover the ghosts between those two calls.
 */
#include "hazards/ActorDataGhost.h"

#include "hazards/ActorLogicGhost.h"

DESCRIBE(ActorDataGhost, ActorDataProject, _timeFireCool, _timeFireCharge, _damagePerBall, _sphereCastRadius)

ActorGhostInRange::ActorGhostInRange(ActorLogicGhost* ghost, float dist, Vec3 dirFromPosToThis, eBoatSides sideOfBoat)
    : ActorProjectInRange(ghost, dist, dirFromPosToThis, sideOfBoat), _actorLogicGhost(ghost) {}

ActorLogicGhost* ActorDataGhost::FindActorLogicGhost(int idActor) { return _actorLogicGhosts.Find(idActor); }
std::optional<ActorGhostInRange> ActorDataGhost::GetNearestGhostToPos(Vec3 pos, std::initializer_list<int> exclusions) {
    return _actorLogicGhosts.FindNearest(pos, exclusions,
                                         [](const ActorLogicGhost& ghost) { return ghost._pIsTargetable(); });
}
// Does not ask whether a ghost can be targeted, so it may return some that GetNearestGhostToPos()
// passes over.
std::vector<ActorGhostInRange> ActorDataGhost::GetAllGhostsWithinRange(Vec3 pos, float range, bool flatRange,
                                                                       std::initializer_list<int> exclusions) {
    return _actorLogicGhosts.FindWithinRange(pos, range, flatRange, exclusions);
}

void ActorDataGhost::SetFlagGhost(eGhostFlags flag, bool set) { Switch(_flagsGhost, int(flag), set); }
void ActorDataGhost::ClearFlags() {
    ActorDataProject::ClearFlags();
    _flagsGhost = 0;
}

void ActorDataGhost::OnCreation() {
    ActorDataProject::OnCreation();
    _actorLogicGhost = Object().Get<ActorLogicGhost>();
    _actorLogicGhosts.Add(_actorLogicGhost);
}
void ActorDataGhost::OnDestruction() {
    // Leaves the registry before the base class tears down, in the reverse order of OnCreation().
    _actorLogicGhosts.Remove(_actorLogicGhost);
    ActorDataProject::OnDestruction();
}
