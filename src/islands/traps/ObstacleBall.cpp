/*
 * Moves balls out of a chute and lets them push hoppers. PushOut guides a kinematic ball from one
 * point to the other, then hands it to physics. A plain ball pushes the local hopper it hits and
 * goes on until its lifetime ends; a fire ball pushes the local hoppers in its radius and is
 * destroyed at once. Both use Push for the direction and strength.
 */
#include "islands/traps/ObstacleBall.h"

#include "engine/core/PlaneExtensions.h"
#include "islands/hopper/ActorDataIslandHopper.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "net/pools/PoolHubLocal.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Body.h"
#include "runtime/physics/Contact.h"
#include "runtime/physics/SphereCollider.h"

DESCRIBE(ObstacleBall, Component, _forceOnHopperCollision, _impactAudioGroupName, _playAudioOnAnyCollision)
DESCRIBE(ObstacleBallFire, ObstacleBall, _explodeRadius)

float ObstacleBall::_pRadius() {
    if (!_collider) _collider = Object().GetBelow<SphereCollider>(true);
    // A collider radius of 0.5 at scale 3 gives 1.5. Only x is read, so the scale should be even
    // on all axes.
    return (_collider ? _collider->Radius() : 1) * transform().WorldScale().x;
}

void ObstacleBall::EachFrame() {
    _timerAudio = std::max(_timerAudio - Time::Delta(), 0.f);
    _timerLife += Time::Delta();
    if (_timerLife >= MAX_LIFETIME) Destroy(Object());
}

void ObstacleBall::PlayImpact() {
    // A thud out of view is dropped before the timer is set, so it does not hold back the next
    // one.
    if (_impactAudioGroupName.empty() || _timerAudio > 0 || !ControllerCamera::IsInView(transform().Position())) return;
    _timerAudio = MIN_TIME_AUDIO;
    SoundFacade::PlayOneShotSFX(_impactAudioGroupName, transform().Position());
}

void ObstacleBall::Push(const Ref<ActorLogicIslandHopper>& hopper, Vec3 from) const {
    const Vec3 way = (hopper->_pTargetPos() - from).Normalised();
    // A way of (0.6, -0.8, 0) becomes (0.6, 0, 0) and then (1, 0, 0), so the push keeps its full
    // strength.
    const Vec3 raised = Extensions::SetY(way, std::max(way.y, 0.f)).Normalised();
    hopper->_pRigidbody()->AddForce(raised * _forceOnHopperCollision, ForceMode::Impulse);
}

void ObstacleBall::OnCollisionStarted(const Contact& contact) {
    if (_playAudioOnAnyCollision) PlayImpact();
    // A force of zero also ends the thud that is meant for hoppers only.
    if (_forceOnHopperCollision == 0) return;
    const Ref<ActorLogicIslandHopper> hopper = contact.other.Object().Get<ActorLogicIslandHopper>();
    if (!hopper || !hopper->_pIsLocalActor() || !hopper->_pIsInUse() || !hopper->_pRigidbody() ||
        hopper->_pIsKinematic())
        return;
    if (!_playAudioOnAnyCollision) PlayImpact();
    Push(hopper, transform().Position());
}

void ObstacleBallFire::OnCollisionStarted(const Contact&) {
    // Further contacts may arrive for a ball already due to be destroyed; they must not set off a
    // second blast.
    if (_explodeRadius <= 0 || Object().IsDoomed()) return;
    const Vec3 place = transform().Position();
    if (ControllerCamera::IsInView(place)) {
        PoolHubLocal::ShowEffect(ePooledTypeLocal::FX_SHIP_HIT, place, 0.75f);
        SoundFacade::PlayOneShotSFX("GAME_EXPLODE_SMALL", place);
    }
    for (const auto& found : ActorDataIslandHopper::GetAllIslandHoppersWithinRange(place, _explodeRadius, false))
        if (const auto& hopper = found._actorLogicIslandHopper; hopper->_pIsLocalActor() && hopper->_pRigidbody())
            Push(hopper, place);
    Destroy(Object());
}

Routine PushOut(Ref<ObstacleBall> ball, Ref<Transform> from, Ref<Transform> to, std::function<float()> speed) {
    const Ref<Body> body = ball->Object().Get<Body>();
    // Lifts the ball's centre by its radius, so that it rests on the line between the points.
    const Vec3 raised = from->Up() * ball->_pRadius();
    ball->transform().SetPosition(from->Position() + raised);
    if (!body) co_return;
    body->SetKinematic(true);
    const float length = Distance(from->Position(), to->Position());
    float done = 0;
    do {
        body->MoveTo(Lerp(from->Position(), to->Position(), std::min(done, 1.f)) + raised);
        co_await PhysicsStep();
        // The ball can be destroyed during the wait, for example when its lifetime ends.
        if (!body) co_return;
        // At length 4, speed 2 and a step of 0.02 seconds, done grows by 0.01 a step. A length of
        // zero finishes at once instead of dividing by zero.
        done = length > 0 ? done + speed() * Time::Delta() / length : 1;
    } while (done < 1);
    body->SetKinematic(false);
}
