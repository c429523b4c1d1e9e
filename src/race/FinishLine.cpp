#include "race/FinishLine.h"

#include "race/ControllerNetworkGameIsland.h"
#include "race/runner/ActorLogicCharacter.h"
#include "runtime/core/Random.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Transform.h"
#include "runtime/physics/Collider.h"

DESCRIBE(FinishLine, Component, _pathFindingTarget, _onFirst)

void FinishLine::OnTriggerEntered(Collider& other) {
    const auto* const runner = other.Object().Get<ActorLogicCharacter>();
    if (!runner || !_charactersFinished.insert(runner->_pIdActor()).second) return;
    if (_charactersFinished.size() == 1) _onFirst();
    if (const auto& race = ControllerNetworkGameIsland::_pInstance())
        race->OnCharacterReachedFinishLine(runner->_pIdActor());
}

Vec3 FinishLine::GetPathFindingDestination() const {
    const Transform& target = _pathFindingTarget ? *_pathFindingTarget : transform();
    return target.Position() + transform().Right() * Random::Float(-1, 1) * PATH_FINDING_DESTINATION_RANDOM_OFFSET;
}
