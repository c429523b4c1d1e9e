/*
 * Gives a broadside ball its heading, finds the ships in its way and decides what a hit does to
 * them. The trigger and the sweep for long steps pass through the same filter, which lets only a
 * ship of another allegiance through to OnHit of the base class; that calls back to Strike here.
 * The owner has to be set before a direction is plotted, and without one no contact counts.
 */
#include "ships/shots/ActorLogicCannonBall.h"

#include <algorithm>
#include <array>

#include "progression/GlobalDefines.h"
#include "runtime/core/SceneObject.h"
#include "runtime/physics/Collider.h"
#include "runtime/physics/Physics.h"
#include "runtime/physics/SphereCollider.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/shots/ActorDataProjectile.h"
#include "ships/shots/Cannon.h"

DESCRIBE(ActorLogicCannonBall, ActorLogicProjectile)

void ActorLogicCannonBall::_pType(eCannonBallType value) {
    // The type is kept even while there is no data to flag, so InitialiseActor can apply it again
    // later.
    _type = value;
    if (_actorDataCannonBall)
        _actorDataCannonBall->SetFlagCannonBall(eCannonBallFlags::FIRE_TRAIL_ON, value == eCannonBallType::FIREBALL);
}

void ActorLogicCannonBall::PlotTrajectoryInDirection(const Transform& trans, Vec3 inertia) {
    if (!_actorProjectOwner) return;
    _pPosition(trans.Position());
    const Vec3 forward = trans.Forward();
    // The barrel's flat direction is brought to length 1 before the inertia is added. With a
    // barrel tilted by 60 degrees it would otherwise be 0.5 long, and the same inertia would bend
    // the way twice as much.
    _pForward(Vec3{forward.x, 0, forward.z}.Normalised() + Vec3{inertia.x, 0, inertia.z});
}

void ActorLogicCannonBall::OnCreation() {
    ActorLogicProjectile::OnCreation();
    _actorDataCannonBall = Object().Get<ActorDataCannonBall>();
}

void ActorLogicCannonBall::InitialiseActor() {
    ActorLogicProjectile::InitialiseActor();
    _pType(_type);  // the flags have been cleared
    Object().Name = "CANNONBALL_" + std::to_string(_pIdActor());
}

void ActorLogicCannonBall::OnTriggerEntered(Collider& other) {
    // One that has missed is still there for a while.
    if (_pIsDead() || !_actorProjectOwner || other.Object().Layer != GlobalDefines::LAYER_BOAT) return;
    ActorLogicBoat* const ship = other.Object().Get<ActorLogicBoat>();
    // The ball starts at its own ship and may cross friends, so both are passed through without
    // using it up.
    if (!ship || ship->_pIdActor() == _actorProjectOwner->_pIdActor() || ship->_pAllegiance() == _pAllegiance()) return;
    // One that will come back lies at the bottom of the sea until then.
    if (!ship->_pActorVisBoat() || !ship->_pActorVisBoat()->_pIsSunk()) OnHit(-_pForward(), ship);
}

// At few pictures a second it would fly through ships.
void ActorLogicCannonBall::MeetOnTheWay(Vec3 step) {
    constexpr float Beam = 2;  // metres: no ship is narrower
    const auto* const ball = Object().Get<SphereCollider>();
    // Shorter steps are left to the trigger. At 60 metres a second a frame of 1/60 s gives 1 metre
    // and no sweep, one of 1/20 s gives 3 metres and a sweep.
    if (!ball || step.LengthSqr() < Beam * Beam) return;
    const ActorDataProjectile& data = *_actorDataProjectile;
    // A ship beyond the end of the range must not be hit: with 100 metres to live and 97 flown, a
    // step of 5 is swept for 3.
    const float left =
        data._pHasLifeDistance() ? data._pLifeDist() - data._pDistTravelled() : GlobalDefines::INFINITE_DISTANCE;
    std::array<RayHit, 8> hits;
    const Vec3 from = _pPosition();
    const int count = Physics::SweepAll(from, ball->Radius(), step, std::min(step.Length(), left),
                                        1u << GlobalDefines::LAYER_BOAT, Triggers::Count, hits);
    // The nearest comes first, since the first ship that counts ends the loop.
    std::ranges::sort(hits.begin(), hits.begin() + count, {}, &RayHit::distance);
    for (int i = 0; i < count && !_pIsDead(); ++i) {
        // The ball is moved to the contact before the hit is handled, because the blast, the
        // damage and the effect are placed at its position.
        _pPosition(hits[size_t(i)].point);
        OnTriggerEntered(*hits[size_t(i)].collider);
    }
    // Nothing counted, so it goes back to where it was: Fly still adds the whole step.
    if (!_pIsDead()) _pPosition(from);
}

void ActorLogicCannonBall::Strike(ActorLogicBoat& ship, Vec3 normal, int damagerId) {
    const int type = _actorDataProjectile->_pDamageType();
    if (ship._pIsImmuneToDamage()) return;  // nor does it show any
    // Where the ship is not the local actor, its visual alone is told of the blow.
    if (ship._pIsLocalActor()) ship.TakeDamage(_damage, _pPosition(), normal, damagerId, false, type);
    else if (ship._pActorVisBoat()) ship._pActorVisBoat()->TakeDamage(_damage, _pPosition(), normal, type, damagerId);
}
