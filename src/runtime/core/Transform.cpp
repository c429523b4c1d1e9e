/*
 * Keeps the tree of transforms and their poses. Setters in world terms turn their values into
 * local ones and end in Write, which refuses what is not finite. World pose and matrix are caches:
 * GrowOld marks them old downwards, Refresh and RefreshMatrix work them out again from the
 * parents. Counts of followers are kept up the chain, and TakeMoved hands out one list of moved
 * transforms that all share.
 */
#include "runtime/core/Transform.h"

#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(Transform, Component)

// ---- the tree ----

bool Transform::IsBelow(const Transform& other) const {
    // Starts with itself, so a transform counts as below itself and SetParent refuses it as its
    // own parent.
    for (const Transform* above = this; above; above = above->_parent)
        if (above == &other) return true;
    return false;
}

void Transform::SetParent(Transform* parent, bool keepWorld) {
    if (parent == _parent) return;
    if (parent && parent->IsBelow(*this)) {
        Log::Error("An object cannot be put below itself", this);
        return;
    }
    SceneObject& object = Object();
    if (parent && parent->Object().IsInScene() != object.IsInScene()) {
        Log::Error("Templates and objects in scenes cannot hold each other", this);
        return;
    }
    // Who takes something out of what was destroyed wants to keep it.
    const bool isSpared = object.IsDoomed();
    if (isSpared && !World::Spare(object)) return;
    // Read before the tree changes, as afterwards the same local pose would be seen from the new
    // parent.
    const Vec3 position = Position(), scale = WorldScale();
    const Quat rotation = Rotation();
    // If this is 10 and Changes() gives 4 below the new parent, 6 are added to the own count
    // further down.
    const uint64_t changes = Changes();
    // The whole count of this branch leaves the old chain while _parent still leads there, and is
    // added to the new one after Join.
    if (_parent) _parent->CountFollowers(-_followers);
    object.Leave();
    object.Join(object._scene, parent ? &parent->Object() : nullptr);
    if (_parent) _parent->CountFollowers(_followers);
    _ownChanges += changes - Changes();  // the sum with the new parent's goes on rising
    HasChanged();
    ++_rearrangements;
    if (keepWorld) SetWorld(position, rotation, scale);
    object.UpdateActivity();
    if (isSpared && object.IsActive()) World::Activate({&object});  // what was added meanwhile
}

// Gives a copy, so changing it does not reorder anything. A root outside any scene gets an empty
// list, and Index() is 0 then.
std::vector<Transform*> Transform::Siblings() const {
    if (_parent) return _parent->_children;
    std::vector<Transform*> roots;
    if (const Scene* scene = Object()._scene)
        for (const SceneObject* root : scene->roots) roots.push_back(&root->transform());
    return roots;
}

int Transform::Index() const {
    const auto siblings = Siblings();
    return int(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

// The index counts without the transform itself, which is taken out first. Among four siblings, 9
// is clamped to 3, the last place; a negative one means the first.
void Transform::SetIndex(int index) {
    const auto place = [index](auto& siblings, auto* self) {
        std::erase(siblings, self);
        siblings.insert(siblings.begin() + std::clamp(index, 0, int(siblings.size())), self);
    };
    if (_parent) place(_parent->_children, this);
    else if (Scene* scene = Object()._scene) place(scene->roots, &Object());
}

Transform* Transform::FindChild(std::string_view path) const {
    const size_t slash = path.find('/');
    for (Transform* child : _children) {
        if (child->Object().Name != path.substr(0, slash)) continue;
        // Only the first child of that name is searched further: if a second "Arm" holds the
        // "Hand", "Arm/Hand" gives none.
        return slash == std::string_view::npos ? child : child->FindChild(path.substr(slash + 1));
    }
    return nullptr;
}

void Transform::TakePlaceOf(Transform& other) {
    SetLocal(other.Local());
    _parent = other._parent;
    _children = std::move(other._children);
    _ownChanges = other._ownChanges;
    // Copied and not counted upwards, since the sums of those above stay the same.
    _followers = other._followers, _ownFollowers = other._ownFollowers;
    HasChanged();
    if (_parent) std::replace(_parent->_children.begin(), _parent->_children.end(), &other, this);
    for (Transform* child : _children) child->_parent = this;
    GrowOld();
}

// ---- who follows ----

namespace {

std::vector<Transform*> moved;

}  // namespace

Transform::~Transform() {
    // Otherwise TakeMoved would hand out a pointer to what is gone.
    if (_isListed) std::erase(moved, this);
}

void Transform::CountFollowers(int more) {
    for (Transform* above = this; above; above = above->_parent) above->_followers += more;
}

// Does not look at _isListed itself; the caller must, or the transform stands in the list twice.
void Transform::List() {
    _isListed = true;
    moved.push_back(this);
}

// The flags are cleared so that whoever moves while the result is worked through is listed for the
// next call. The span shows a static list and holds only until that call.
std::span<Transform* const> Transform::TakeMoved() {
    static std::vector<Transform*> taken;
    taken.clear();
    std::swap(taken, moved);
    for (Transform* transform : taken) transform->_isListed = false;
    return taken;
}

// ---- the pose ----

void Transform::Write(Pose pose) {
    // The old pose stays as a whole. One NaN would otherwise spread to everything below.
    if (!pose.position.IsFinite() || !pose.rotation.IsFinite() || !pose.scale.IsFinite()) {
        Log::Error("A pose that is not finite was refused", this);
        return;
    }
    SetLocal(pose);
    HasChanged();
}

void Transform::SetLocalPosition(Vec3 position) {
    Pose pose = Local();
    pose.position = position;
    Write(pose);
}

void Transform::SetLocalRotation(Quat rotation) {
    Pose pose = Local();
    pose.rotation = rotation.Normalised();
    Write(pose);
}

void Transform::SetLocalScale(Vec3 scale) {
    Pose pose = Local();
    pose.scale = scale;
    Write(pose);
}

void Transform::GrowOld() {
    _isOld = true;
    for (Transform* child : _children)
        if (!child->_isOld) child->GrowOld();
}

void Transform::Refresh() const {
    const Pose pose = Local();
    _world = {pose.position, pose.rotation};
    // The position takes the parent's scale along, the rotation is only the product of rotations.
    if (_parent) _world = {_parent->PointToWorld(pose.position), _parent->Rotation() * pose.rotation};
    _isOld = false;
    _isMatrixOld = true;
}

void Transform::RefreshMatrix() const {
    // Must come first: Refresh marks the matrix old and would undo the last line here.
    if (_isOld) Refresh();
    const Pose pose = Local();
    _matrix = Mat4::Pose(pose.position, pose.rotation, pose.scale);
    if (_parent) _matrix = _parent->ToWorld() * _matrix;
    _isMatrixOld = false;
}

// Multiplied up the chain at each call and not cached; rotations between the levels are left out.
Vec3 Transform::WorldScale() const { return _parent ? Scaled(_parent->WorldScale(), LocalScale()) : LocalScale(); }

void Transform::SetPosition(Vec3 position) { SetLocalPosition(_parent ? _parent->PointToLocal(position) : position); }

void Transform::SetRotation(Quat rotation) {
    SetLocalRotation(_parent ? _parent->Rotation().Inverse() * rotation : rotation);
}

// Both parts go through one Write, so they are refused or taken together.
void Transform::SetPose(Vec3 position, Quat rotation) {
    Pose pose = Local();
    pose.position = _parent ? _parent->PointToLocal(position) : position;
    pose.rotation = (_parent ? _parent->Rotation().Inverse() * rotation : rotation).Normalised();
    Write(pose);
}

void Transform::SetWorld(Vec3 position, Quat rotation, Vec3 scale) {
    const Vec3 above = _parent ? _parent->WorldScale() : Vec3::One();
    // To be 6 below a parent of 2, the local scale becomes 3. Below a parent of 0 nothing can
    // reach the wanted scale, and dividing would give what Write refuses, so the value is kept as
    // given.
    for (int axis = 0; axis < 3; ++axis) scale[axis] = above[axis] == 0 ? scale[axis] : scale[axis] / above[axis];
    SetPose(position, rotation);
    SetLocalScale(scale);
}

void Transform::SetPitch(float degrees) {
    const Vec3 euler = Euler();
    SetEuler({degrees, euler.y, euler.z});
}
void Transform::SetYaw(float degrees) {
    const Vec3 euler = Euler();
    SetEuler({euler.x, degrees, euler.z});
}
void Transform::SetRoll(float degrees) {
    const Vec3 euler = Euler();
    SetEuler({euler.x, euler.y, degrees});
}

void Transform::SetForward(Vec3 forward) {
    // A vector without length has no direction; the rotation stays as it was.
    if (forward.Normalised() != Vec3()) SetRotation(Quat::Look(forward));
}
void Transform::SetUp(Vec3 up) {
    // Turns from the world's up and not from the present rotation, so an earlier heading is lost.
    if (up.Normalised() != Vec3()) SetRotation(Quat::FromTo(Vec3::Up(), up));
}
void Transform::SetRight(Vec3 right) {
    if (right.Normalised() != Vec3()) SetRotation(Quat::FromTo(Vec3::Right(), right));
}

// The turn stands on the right, so the axis is the object's own; in TurnInWorld it stands on the
// left, and the axis is the world's.
void Transform::Turn(Vec3 axis, float degrees) { SetLocalRotation(LocalRotation() * Quat::About(axis, degrees)); }
void Transform::TurnInWorld(Vec3 axis, float degrees) { SetRotation(Quat::About(axis, degrees) * Rotation()); }
void Transform::LookAt(Vec3 point, Vec3 up) {
    const Vec3 forward = point - Position();
    // A point at the transform's own position gives no direction and changes nothing.
    if (forward.Normalised() != Vec3()) SetRotation(Quat::Look(forward, up));
}
