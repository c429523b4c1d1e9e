/*
 * Knows the tappable obstacles of a race by numbers that mean the same on each machine. OnCreation
 * uses the authored list, or numbers what lies below its object if there is none, and fills the
 * lookup from it. Taps from the network go through the lookup, starting and stopping through the
 * list.
 */
#include "race/spectators/ControllerSpecatorEngagement.h"

#include "race/props/ObstacleInteractable.h"

DESCRIBE(ControllerSpecatorEngagement, Component, _obstacles)

bool ControllerSpecatorEngagement::TakesPlaceOf(ControllerSpecatorEngagement&) {
    Log::Warning("ControllerSpecatorEngagement - more than one instance, killing this one.", this);
    // The whole object goes, with whatever else sits on it.
    Destroy(&Object());
    return false;
}

// All machines have the same scene, and count alike.
void ControllerSpecatorEngagement::LookUpAndAssignUniqueIds() {
    _obstacles.clear();
    for (ObstacleInteractable* const obstacle : Object().GetAllBelow<ObstacleInteractable>()) {
        // The number is the place in the list, 0 for the first, and so depends on the order in
        // which they are found.
        obstacle->_pIdUniqueOverNetwork(int(_obstacles.size()));
        _obstacles.emplace_back(obstacle);
    }
}

void ControllerSpecatorEngagement::OnCreation() {
    if (_obstacles.empty()) LookUpAndAssignUniqueIds();
    // The first with a number keeps it. A later one with the same number is still set up and
    // stopped, but no tap reaches it.
    for (const Ref<ObstacleInteractable>& obstacle : _obstacles)
        if (obstacle && !_obstacleLookup.try_emplace(obstacle->_pIdUniqueOverNetwork(), obstacle).second)
            Log::Warning(
                "ControllerSpecatorEngagement - more than one obstacles with unique ID found, fix in editor "
                "inspector window before next build: " +
                    std::to_string(obstacle->_pIdUniqueOverNetwork()),
                this);
}

void ControllerSpecatorEngagement::SetUpInteractableObstacles(bool localPlayerIsSpecter) {
    for (const Ref<ObstacleInteractable>& obstacle : _obstacles)
        if (obstacle) obstacle->SetUp(localPlayerIsSpecter);
}
void ControllerSpecatorEngagement::StopInteractableObstacles() {
    for (const Ref<ObstacleInteractable>& obstacle : _obstacles)
        if (obstacle) obstacle->Stop();
}
void ControllerSpecatorEngagement::OnObstacleTappedByNetworkUser(int userNetworkId, int obstacleUniqueId) {
    const auto found = _obstacleLookup.find(obstacleUniqueId);
    // A tap is dropped without a word if the number is unknown, the obstacle is gone or somebody
    // already controls it.
    if (found != _obstacleLookup.end() && found->second && !found->second->_pIsControlled())
        found->second->OnTap(userNetworkId);
}
