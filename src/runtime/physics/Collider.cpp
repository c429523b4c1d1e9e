#include "runtime/physics/Collider.h"

#include "runtime/core/SceneObject.h"
#include "runtime/physics/PhysicsWorld.h"

DESCRIBE(PhysicsMaterial, void, _frictionStatic, _frictionDynamic, _bounce, _frictionCombine, _bounceCombine)
DESCRIBE(Collider, Component, Property(_trigger, IsTrigger, SetTrigger), Property(_centre, Centre, SetCentre),
         _material)
DESCRIBE(SphereCollider, Collider, Property(_radius, Radius, SetRadius))
DESCRIBE(BoxCollider, Collider, Property(_size, Size, SetSize))
DESCRIBE(CapsuleCollider, Collider, Property(_radius, Radius, SetRadius), Property(_height, Height, SetHeight))

Collider::Collider() : _state(std::make_unique<State>(*this)) {}
Collider::~Collider() = default;

void Collider::SetTrigger(bool trigger) {
    _trigger = trigger;
    PhysicsWorld::Get().PartsHaveChanged();
}
void Collider::SetCentre(Vec3 centre) {
    _centre = centre;
    ShapeHasChanged();
}
void Collider::ShapeHasChanged() {
    _state->isShapeOld = true;
    PhysicsWorld::Get().PartsHaveChanged();
}

Body* Collider::Body() const { return Object().GetAbove<::Body>(); }

Box Collider::WorldBox() const {
    _state->CatchUp();
    if (!_state->shape) return {transform().PointToWorld(_centre), {}};
    btVector3 low, high;
    _state->shape->getAabb(_state->Pose(), low, high);
    return {FromBullet((low + high) / 2), FromBullet((high - low) / 2)};
}

void Collider::OnActivation() { PhysicsWorld::Get().Add(*this); }
void Collider::OnDeactivation() { PhysicsWorld::Get().Remove(*this); }

// ---- shapes ----

namespace {

constexpr float Smallest = 0.001f;  // less is "not a number" to the library, for ever

bool IsSound(std::initializer_list<float> sizes) {
    return std::all_of(sizes.begin(), sizes.end(), [](float size) { return std::isfinite(size) && size >= Smallest; });
}
Vec3 Absolute(Vec3 v) { return {std::abs(v.x), std::abs(v.y), std::abs(v.z)}; }

}  // namespace

void SphereCollider::SetRadius(float radius) {
    _radius = radius;
    ShapeHasChanged();
}
std::unique_ptr<btCollisionShape> SphereCollider::MakeShape(Vec3 scale) const {
    scale = Absolute(scale);
    const float radius = _radius * std::max({scale.x, scale.y, scale.z});
    return IsSound({radius}) ? std::make_unique<btSphereShape>(radius) : nullptr;
}

void BoxCollider::SetSize(Vec3 size) {
    _size = size;
    ShapeHasChanged();
}
std::unique_ptr<btCollisionShape> BoxCollider::MakeShape(Vec3 scale) const {
    const Vec3 half = Scaled(_size, Absolute(scale)) / 2;
    if (!IsSound({half.x, half.y, half.z})) return nullptr;
    auto box = std::make_unique<btBoxShape>(ToBullet(half));
    box->setMargin(std::min({0.01f, half.x / 2, half.y / 2, half.z / 2}));  // how far its corners are rounded
    return box;
}

void CapsuleCollider::SetRadius(float radius) {
    _radius = radius;
    ShapeHasChanged();
}
void CapsuleCollider::SetHeight(float height) {
    _height = height;
    ShapeHasChanged();
}
std::unique_ptr<btCollisionShape> CapsuleCollider::MakeShape(Vec3 scale) const {
    scale = Absolute(scale);
    const float radius = _radius * std::max(scale.x, scale.z);
    const float between = std::max(0.f, _height * scale.y - 2 * radius);  // of the centres of the two ends
    return IsSound({radius, between + 1}) ? std::make_unique<btCapsuleShape>(radius, between) : nullptr;
}

// ---- state ----

Collider::State::State(Collider& owner) : owner(owner) { searched.setUserPointer(&owner); }

btTransform Collider::State::Pose() const {
    const Transform& transform = owner.transform();
    return ToBullet(transform.PointToWorld(owner._centre), transform.Rotation());
}

void Collider::State::CatchUp() {
    const Transform& transform = owner.transform();
    const uint64_t now = transform.Changes();
    if (now == changes && !isShapeOld) return;
    changes = now;
    const Vec3 newScale = transform.WorldScale();
    if (isShapeOld || newScale != scale) {
        scale = newScale;
        PhysicsWorld::Get().Retire(std::exchange(shape, owner.MakeShape(scale)));
        searched.setCollisionShape(shape.get());
        isShapeOld = false;
    }
    searched.setWorldTransform(Pose());
}
