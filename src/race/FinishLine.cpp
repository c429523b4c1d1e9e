/*
 * Counts runners in, each actor id once, and reports them to the race. A runner of this machine
 * counts as soon as he touches the trigger; another's waits in _seenToArrive until his
 * synchronised position has come to the line, which EachFrame tests.
 */
#include "race/FinishLine.h"

#include "race/ControllerNetworkGameIsland.h"
#include "race/runner/ActorLogicCharacter.h"
#include "race/runner/ActorMessagesCharacter.h"
#include "runtime/core/Random.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Transform.h"
#include "runtime/physics/Collider.h"

DESCRIBE(FinishLine, Component, _pathFindingTarget, _onFirst)

void FinishLine::OnTriggerEntered(Collider& other) {
    const Ref<ActorLogicCharacter> runner = other.Object().Get<ActorLogicCharacter>();
    if (runner && runner->_pIsLocalActor()) OnArrived(*runner);
    else if (runner) _seenToArrive.push_back(runner);
}

// Another machine's runner is seen to run on for a moment when he has stopped before it.
void FinishLine::EachFrame() {
    constexpr float Near = 1;  // metres
    std::erase_if(_seenToArrive, [this](const Ref<ActorLogicCharacter>& runner) {
        if (!runner) return true;
        const Vec3 told = runner->_pActorMsgsCharacter()->_pPositionSync();
        // Measured along the line's forward axis: 1.5 metres before it gives -1.5 and he waits,
        // 0.8 before it gives -0.8 and he has arrived.
        const bool isThere = Dot(told - transform().Position(), transform().Forward()) > -Near;
        if (isThere) OnArrived(*runner);
        return isThere;
    });
}

void FinishLine::OnArrived(const ActorLogicCharacter& runner) {
    // The insert fails for an id that is already in, so touching the trigger again tells nothing.
    if (!_charactersFinished.insert(runner._pIdActor()).second) return;
    if (_charactersFinished.size() == 1) _onFirst();
    if (const auto& race = ControllerNetworkGameIsland::_pInstance())
        race->OnCharacterReachedFinishLine(runner._pIdActor());
}

Vec3 FinishLine::GetPathFindingDestination() const {
    const Transform& target = _pathFindingTarget ? *_pathFindingTarget : transform();
    return target.Position() + transform().Right() * Random::Float(-1, 1) * PATH_FINDING_DESTINATION_RANDOM_OFFSET;
}
