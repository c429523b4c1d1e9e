/*
 * Passes a collider's changes on to the physics world, as marks and requests that are worked off
 * later. Setters ask for placing and sorting only while the collider takes part; otherwise the new
 * values just wait. Activation adds it to the world and deactivation removes it.
 */
#include "runtime/physics/Collider.h"

#include "runtime/core/SceneObject.h"
#include "runtime/physics/Body.h"
#include "runtime/physics/ColliderState.h"
#include "runtime/physics/PhysicsWorld.h"

DESCRIBE(PhysicsMaterial, void, _frictionStatic, _frictionDynamic, _bounce, _frictionCombine, _bounceCombine)
DESCRIBE(Collider, Component, Property(_trigger, IsTrigger, SetTrigger), Property(_centre, Centre, SetCentre),
         _material)

Collider::Collider() : _state(std::make_unique<State>(*this)) {}
Collider::~Collider() = default;

void Collider::SetTrigger(bool trigger) {
    if (std::exchange(_trigger, trigger) == trigger || !_state->TakesPart()) return;
    PhysicsWorld::Get().PlaceLater(*this);
    PhysicsWorld::Get().SortLater(*this);
}
void Collider::SetCentre(Vec3 centre) {
    _centre = centre;
    ShapeHasChanged();
}
// The flag stays set until the shape is made anew, so several changes in a row queue it once.
void Collider::ShapeHasChanged() {
    if (!std::exchange(_state->isShapeOld, true) && _state->TakesPart()) PhysicsWorld::Get().PlaceLater(*this);
}

Body* Collider::Body() const { return Object().GetAbove<::Body>(); }

Box Collider::WorldBox() const {
    // One that takes part needs the whole world caught up; any other only refreshes itself.
    if (_state->TakesPart()) PhysicsWorld::Get().CatchUp();
    else _state->CatchUp();
    if (!_state->shape) return {transform().PointToWorld(_centre), {}};
    btVector3 low, high;
    _state->shape->getAabb(_state->Pose(), low, high);
    return {FromBullet((low + high) / 2), FromBullet((high - low) / 2)};
}

void Collider::OnActivation() { PhysicsWorld::Get().Add(*this); }
void Collider::OnDeactivation() { PhysicsWorld::Get().Remove(*this); }
