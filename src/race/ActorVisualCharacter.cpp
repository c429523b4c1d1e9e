/*
 * Finds the local player's runner and keeps his track data current. SetUpTrackData must have run
 * before EachFrame has anything to update.
 */
#include "race/ActorVisualCharacter.h"

#include "runtime/core/SceneObject.h"

DESCRIBE(ActorVisualCharacter, ActorVisualProject)

ActorVisualCharacter* ActorVisualCharacter::FindLocalPlayerCharacterVisual() {
    for (ActorVisualCharacter* const runner : SceneObject::FindAll<ActorVisualCharacter>())
        if (runner->_pIsInUse() && runner->_pIsPlayer()) return runner;
    return nullptr;
}

void ActorVisualCharacter::SetUpTrackData() {
    // The collector is built once and only initialised again when the runner is given out anew.
    if (!_trackData) _trackData.emplace(*this);
    _trackData->Initialise();
}

void ActorVisualCharacter::EachFrame() {
    ActorVisualProject::EachFrame();
    if (_trackData && _pIsInUse()) _trackData->Update();
}
