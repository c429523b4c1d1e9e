/*
 * Runs each visit on a single countdown. StartHazard fills it and brings the ship to its place;
 * EachFrame lets it run below zero, so that the dive can be seen before the object is switched
 * off.
 */
#include "hazards/GhostHazardController.h"

#include "hazards/ActorDataGhost.h"
#include "hazards/ActorLogicGhost.h"
#include "hazards/HazardTools.h"
#include "runtime/core/Time.h"
#include "runtime/picture/ParticleSystem.h"

DESCRIBE(GhostHazardController, BaseEnvironmentHazard, _lifeTime, _pfxOmen, _goShipActor, _transCentre)

void GhostHazardController::OnCreation() {
    BaseEnvironmentHazard::OnCreation();
    if (!_goShipActor) return;
    _actorGhost = _goShipActor->Get<ActorLogicGhost>();
    _goShipActor->SetActive(false);
}

void GhostHazardController::StartHazard(int indexSpawnPoint) {
    // Set only if the ship's object is there too, so this one check covers both.
    if (!_actorGhost) return;
    _timerLife = _lifeTime;
    _goShipActor->SetActive(true);
    // The timer is full again, so this clears the diving flag that the last visit left behind.
    ShowOrHideGhost();
    const Ref<Transform> place = SpawnPoint(indexSpawnPoint);
    _actorGhost->Teleport(place ? place.Get() : _transCentre.Get());
    if (_pfxOmen) _pfxOmen->Play();
    Hazards::PlaySound("GAME_HAZARD_GHOSTSHIP", _actorGhost->_pPosition());
}

void GhostHazardController::EachFrame() {
    if (!_actorGhost || !_goShipActor->IsActiveSelf()) return;
    _timerLife -= Time::Delta();
    // With a life of 30 s the ship starts to dive at 30 s, when the timer reaches 0, and is
    // switched off at 34 s, when it reaches -4.
    if (_timerLife <= -TIME_DIVE) _goShipActor->SetActive(false);
    else ShowOrHideGhost();
}

void GhostHazardController::ShowOrHideGhost() {
    _actorGhost->_pActorDataGhost()->SetFlagGhost(eGhostFlags::DIVING, _timerLife <= 0);
}
