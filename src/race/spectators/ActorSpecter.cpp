/*
 * Ties together the logic, data and visual parts of a spectre, which sit on one object, and keeps
 * the list that the static searches go through. The data part enters its logic part on creation
 * and takes it out on destruction, so the list doesn't depend on whether a spectre is in use.
 */
#include "race/spectators/ActorSpecter.h"

#include "runtime/core/SceneObject.h"

DESCRIBE(ActorLogicSpecter, ActorLogicProject)
DESCRIBE(ActorDataSpecter, ActorDataProject)
DESCRIBE(ActorVisualSpecter, ActorVisualProject)

void ActorLogicSpecter::OnCreation() {
    _actorDataSpecter = Object().Get<ActorDataSpecter>();
    _actorVisSpecter = Object().Get<ActorVisualSpecter>();
    ActorLogicProject::OnCreation();
}
void ActorLogicSpecter::InitialiseActor() {
    ActorLogicProject::InitialiseActor();
    Object().Name = "SPECTRE_" + std::to_string(_pIdActor());
}

ActorLogicSpecter* ActorDataSpecter::FindLocalPlayerSpecter() {
    // Being listed doesn't mean being in use, so both are asked.
    return _actorLogicSpecters.Find(
        [](const ActorLogicSpecter& specter) { return specter._pIsInUse() && specter._pIsPlayer(); });
}
std::optional<ActorSpecterInRange> ActorDataSpecter::GetNearestSpecterToPos(Vec3 pos,
                                                                            std::initializer_list<int> exclusions) {
    // The filter turns nobody away, idle ones included; exclusions go to the registry separately.
    return _actorLogicSpecters.FindNearest(pos, exclusions, [](const ActorLogicSpecter&) { return true; });
}

void ActorDataSpecter::ClearFlags() {
    ActorDataProject::ClearFlags();
    _flagsSpecter = 0;
}
void ActorDataSpecter::OnCreation() {
    ActorDataProject::OnCreation();
    _actorLogicSpecter = Object().Get<ActorLogicSpecter>();
    _actorLogicSpecters.Add(_actorLogicSpecter);
}
void ActorDataSpecter::OnDestruction() {
    ActorDataProject::OnDestruction();
    // Removed here so that no search comes upon a destroyed spectre.
    _actorLogicSpecters.Remove(_actorLogicSpecter);
}
