/*
 * Runs the wheels' clips, the particles and a stone loop while the trap operates, and pushes
 * hoppers who enter its volumes. The moving parts are gathered from below the object on
 * activation, and starting and stopping then work on those lists.
 */
#include "islands/traps/ObstacleCogs.h"

#include "islands/hopper/ActorLogicIslandHopper.h"
#include "presentation/audio/SoundFacade.h"
#include "runtime/animation/ClipPlayer.h"
#include "runtime/core/SceneObject.h"
#include "runtime/physics/Body.h"
#include "runtime/picture/ParticleSystem.h"

DESCRIBE(ObstacleCogs, ObstacleTrapBase, _forceAmount)

void ObstacleCogs::OnActivation() {
    LookUpMovingParts();
    ObstacleTrapBase::OnActivation();
}

void ObstacleCogs::LookUpMovingParts() {
    // The search can run more than once, and without clearing each part would be listed twice.
    _pfxOnStart.clear();
    _animsOnStart.clear();
    for (ParticleSystem* effect : Object().GetAllBelow<ParticleSystem>(true)) _pfxOnStart.push_back(effect);
    for (ClipPlayer* wheel : Object().GetAllBelow<ClipPlayer>(true)) _animsOnStart.push_back(wheel);
}

void ObstacleCogs::StartOperation() {
    ObstacleTrapBase::StartOperation();
    // If no wheels are known yet, the search is made now, and the particles are looked up again
    // with them.
    if (_animsOnStart.empty()) LookUpMovingParts();
    for (const auto& effect : _pfxOnStart) effect->Play();
    for (const auto& wheel : _animsOnStart) wheel->Play();
    StartLoop("GAME_OBST_TURN_STONE", _pPosOrigin());
}
void ObstacleCogs::StopOperation() {
    ObstacleTrapBase::StopOperation();
    for (const auto& effect : _pfxOnStart)
        if (effect) effect->Stop();
    for (const auto& wheel : _animsOnStart)
        if (wheel) wheel->Stop();
    DropLoop();
}

void ObstacleCogs::OnHopperEnteredTriggerVolume(int triggerGroupId, const Hopper& hopper) {
    // Played before the test for a local hopper, so machines that do not move him sound it too.
    SoundFacade::PlayOneShotSFX("GAME_IMPACT_SAW", hopper->_pTargetPos());
    if (!hopper->_pIsLocalActor() || hopper->_pIsKinematic() || !hopper->_pRigidbody()) return;
    // With a _forceAmount of 5, group 0 gives 5 along forward and group 2 gives 5 the other way.
    const Vec3 way = triggerGroupId == 0 ? transform().Forward() : -transform().Forward();
    hopper->_pRigidbody()->AddForce(way * _forceAmount, ForceMode::Impulse);
}
