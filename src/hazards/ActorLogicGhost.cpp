/*
 * Runs the ghost ship's frame: the controller ticks, waiting shots are dealt with, then the
 * steering input becomes speed and turn. After that the ship looks for coasts it touches and sails
 * along them for a short while, and at last it is held inside the boundary. Diving, or the rising
 * treasure island, locks it in place, which also forbids it to fire. The data component supplies
 * the flags, times and sizes; the visual holds the guns, so shots go through it.
 */
#include "hazards/ActorLogicGhost.h"

#include <array>

#include "ai/AvoidableIsland.h"
#include "hazards/ActorDataGhost.h"
#include "hazards/ActorVisualGhost.h"
#include "hazards/BrainGhost.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Collider.h"
#include "runtime/physics/Physics.h"
#include "ships/BoatController_AI.h"
#include "ships/SeaMatch.h"
#include "ships/shots/Cannon.h"

DESCRIBE(ActorLogicGhost, ActorLogicVessel)

using namespace GlobalDefines;

bool ActorLogicGhost::_pIsLockedInPlace() const {
    return _actorDataGhost->CheckFlagGhost(eGhostFlags::DIVING) || SeaMatch::_pTreasureIslandRising();
}
float ActorLogicGhost::_pTimeFireCool() const { return _actorDataGhost ? _actorDataGhost->_pTimeFireCool() : 0; }
float ActorLogicGhost::_pTimeFireCharge() const { return _actorDataGhost ? _actorDataGhost->_pTimeFireCharge() : 0; }

// ---- life ----

void ActorLogicGhost::OnCreation() {
    ActorLogicVessel::OnCreation();
    _actorDataGhost = Object().Get<ActorDataGhost>();
    _actorVisGhost = Object().Get<ActorVisualGhost>();
    if (_actorVisGhost) FindCannons(_actorVisGhost->_pCannons());
}

void ActorLogicGhost::InitialiseActor() {
    ActorLogicVessel::InitialiseActor();
    Object().Name = "GHOST_" + ToText(_pIdActor());
    Object().Layer = LAYER_BOAT;
    // Drops a way round an island that was still under way, so that a life doesn't begin with an
    // old detour.
    _voyage = {};
    _pAllegiance(-1);  // teams count from 0, and its balls hurt them all
    _pController(std::make_unique<BoatController_AI>());
}

void ActorLogicGhost::CreateBrainForActorTypeClass() {
    ActorLogicVessel::CreateBrainForActorTypeClass();
    _brainGhost = BrainAs<BrainGhost>("boat");
}

void ActorLogicGhost::EachFrame() {
    ActorLogicVessel::EachFrame();
    if (!_pIsAlive() || !_pShouldUpdateLogic()) return;
    // Ticks before UpdateMovement reads the input, so that what the tick changes counts in the
    // same frame.
    _pController()->Tick();
    UpdateFireRequests();
    UpdateMovement();
    UpdateCollisions();
    // Puts a ship that is too far out back on the circle, in the same direction. With a boundary
    // of 100, (120, 0, 160) is 200 out and becomes (60, 0, 80).
    if (_pPosition().LengthSqr() >= BOUNDARY_MAX_SIZE_SQRD) _pPosition(_pPosition().Normalised() * BOUNDARY_MAX_SIZE);
}

// ---- what it does ----

void ActorLogicGhost::UpdateMovement() {
    const Vec2 course = _pController()->_pNormMovementInput();  // none while it is locked in place
    // The input's length is the throttle: 0.5 asks for half the top speed.
    Sail(course.Length() * _actorData->_pSpeedMax());
    // Without active input there is no direction to measure an angle from, so the turn is 0.
    Turn(_pController()->_pHasActiveInput() ? SignedAngle(course, _pForward2D()) : 0);
}

void ActorLogicGhost::UpdateCollisions() {
    // Islands are searched only while no detour runs. The same test follows again because the
    // search may just have begun one, which is then sailed from this frame on.
    if (_voyage.timeRoundIsland <= 0) TouchIslands();
    if (_voyage.timeRoundIsland <= 0) return;
    // Runs down even if the island has gone, so a detour ends in any case.
    _voyage.timeRoundIsland -= Time::Delta();
    const AvoidableIsland* const island = _voyage.island ? _voyage.island->_pIslandData() : nullptr;
    if (island) SailAlongCoast(*island, _voyage.speed, 1, 4);
}

void ActorLogicGhost::TouchIslands() {
    std::array<Ref<Collider>, 5> touched;
    const int count = Physics::Overlap(_pPosition(), _actorDataGhost->_pSphereCastRadius(), LAYERMASK_ISLANDS,
                                       Triggers::Count, touched);
    for (int i = 0; i < count; ++i) {
        // Set before the island is tried, so after a fruitless search it still holds the last one
        // touched, or none. UpdateCollisions doesn't read it until a detour runs.
        _voyage.island = touched[size_t(i)]->Object().Get<AvoidableBase>();
        const AvoidableIsland* const island = _voyage.island ? _voyage.island->_pIslandData() : nullptr;
        if (island && BeginWayRound(*island, TIME_COLLISION_RESOLVE)) return;
    }
}

void ActorLogicGhost::Fire(const CannonFireRequest& due) {
    if (_actorVisGhost) _actorVisGhost->FireCannon(due._indexCannon, due._type, true);
}
