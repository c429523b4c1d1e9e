/*
 * Keeps a static registry of all turrets and answers searches on it: by actor id, by owner, by
 * nearness or within a range. A turret enters in OnCreation and leaves in OnDestruction.
 */
#include "ships/shots/ActorDataTurret.h"

#include "ships/shots/ActorLogicTurret.h"

DESCRIBE(ActorDataTurret, ActorDataProject, _fireInterval)

ActorTurretInRange::ActorTurretInRange(ActorLogicTurret* turret, float dist, Vec3 dirFromPosToThis,
                                       eBoatSides sideOfBoat)
    : ActorProjectInRange(turret, dist, dirFromPosToThis, sideOfBoat), _actorLogicTurret(turret) {}

ActorLogicTurret* ActorDataTurret::FindActorLogicTurret(int idActor) { return _actorLogicTurrets.Find(idActor); }
ActorLogicTurret* ActorDataTurret::FindLocalPlayerTurret() {
    // The test for use matters because turrets stay registered while they exist, used or not.
    return _actorLogicTurrets.Find(
        [](const ActorLogicTurret& turret) { return turret._pIsInUse() && turret._pIsPlayer(); });
}
std::optional<ActorTurretInRange> ActorDataTurret::GetNearestTurretToPos(Vec3 pos,
                                                                         std::initializer_list<int> exclusions) {
    // This filter turns nobody down, so only the exclusions given by the caller narrow the search
    // here.
    return _actorLogicTurrets.FindNearest(pos, exclusions, [](const ActorLogicTurret&) { return true; });
}
std::vector<ActorTurretInRange> ActorDataTurret::GetAllTurretsWithinRange(Vec3 pos, float range, bool flatRange,
                                                                          std::initializer_list<int> exclusions) {
    return _actorLogicTurrets.FindWithinRange(pos, range, flatRange, exclusions);
}

void ActorDataTurret::OnCreation() {
    ActorDataProject::OnCreation();
    _actorLogicTurret = Object().Get<ActorLogicTurret>();
    _actorLogicTurrets.Add(_actorLogicTurret);
}
void ActorDataTurret::OnDestruction() {
    // Out of the registry before the base class shuts down, so no search finds a half-closed
    // turret.
    _actorLogicTurrets.Remove(_actorLogicTurret);
    ActorDataProject::OnDestruction();
}
