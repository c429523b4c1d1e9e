// Where a scene object stands, and its place in the tree of objects.
#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

// Every scene object has one. Poses that are not finite are refused with an error.
class Transform : public Component {
    DESCRIBED(Transform)
public:
    ~Transform() override;

    Transform* Parent() const { return _parent; }
    // Below none: a root of its scene. The world pose stays, or the local one. A parent that is the object itself or
    // lies below it is refused with an error.
    void SetParent(Transform* parent, bool keepWorld = true);
    int ChildCount() const { return int(_children.size()); }
    Transform& Child(int index) const { return *_children.at(size_t(index)); }
    // For loops in which nothing is added or taken away.
    const std::vector<Transform*>& Children() const { return _children; }
    // Place among the parent's children, or among the roots.
    int Index() const;
    void SetIndex(int index);
    // A direct child by name, or one further below: "mast/flag". Inactive ones too; none when there is none.
    Transform* FindChild(std::string_view path) const;
    bool IsBelow(const Transform& other) const;  // or the same

    Vec3 Position() const { return InWorld().position; }
    void SetPosition(Vec3 position);
    Quat Rotation() const { return InWorld().rotation; }
    void SetRotation(Quat rotation);
    void SetPose(Vec3 position, Quat rotation);
    Vec3 Euler() const { return Rotation().Euler(); }  // each from 0 to below 360
    void SetEuler(Vec3 degrees) { SetRotation(Quat::FromEuler(degrees)); }
    Vec3 WorldScale() const;

    Vec3 LocalPosition() const { return Local().position; }
    void SetLocalPosition(Vec3 position);
    Quat LocalRotation() const { return Local().rotation; }
    void SetLocalRotation(Quat rotation);
    Vec3 LocalEuler() const { return LocalRotation().Euler(); }
    void SetLocalEuler(Vec3 degrees) { SetLocalRotation(Quat::FromEuler(degrees)); }
    Vec3 LocalScale() const { return Local().scale; }
    void SetLocalScale(Vec3 scale);

    // World angles; writing one leaves the other two.
    float Pitch() const { return Euler().x; }
    float Yaw() const { return Rotation().Yaw(); }
    float Roll() const { return Euler().z; }
    void SetPitch(float degrees);
    void SetYaw(float degrees);
    void SetRoll(float degrees);

    Vec3 Right() const { return Rotation().Right(); }
    Vec3 Up() const { return Rotation().Up(); }
    Vec3 Forward() const { return Rotation().Forward(); }
    // Zero vectors change nothing. Forward looks along the vector, upright; the others turn the shortest way from the
    // world's axis.
    void SetForward(Vec3 forward);
    void SetUp(Vec3 up);
    void SetRight(Vec3 right);

    void Turn(Vec3 axis, float degrees);  // about an own axis
    void TurnInWorld(Vec3 axis, float degrees);
    void LookAt(Vec3 point, Vec3 up = Vec3::Up());

    Vec3 PointToWorld(Vec3 p) const { return ToWorld().Point(p); }
    Vec3 PointToLocal(Vec3 p) const { return ToLocal().Point(p); }
    Vec3 VectorToWorld(Vec3 v) const { return ToWorld().Vector(v); }  // rotation and scale
    Vec3 VectorToLocal(Vec3 v) const { return ToLocal().Vector(v); }
    Vec3 DirectionToWorld(Vec3 d) const { return Rotation() * d; }  // rotation only
    Vec3 DirectionToLocal(Vec3 d) const { return Rotation().Inverse() * d; }
    const Mat4& ToWorld() const {
        if (_isOld || _isMatrixOld) RefreshMatrix();
        return _matrix;
    }
    Mat4 ToLocal() const { return ToWorld().Inverse(); }

    // Rises with every change of the world pose, also by a parent.
    uint64_t Changes() const { return _ownChanges + (_parent ? _parent->Changes() : 0); }
    static uint64_t AllChanges() { return _allChanges; }          // the same for all transforms together
    static uint64_t Rearrangements() { return _rearrangements; }  // rises with every change of a parent

    // For those who keep many poses up to date: instead of asking each transform they follow it, and are told what has
    // changed since the last call. All below what is told has moved along.
    void Follow() { CountFollowers(1), ++_ownFollowers; }
    void Unfollow() { CountFollowers(-1), --_ownFollowers; }
    bool IsFollowed() const { return _ownFollowers > 0; }
    bool IsAnyFollowedBelow() const { return _followers > _ownFollowers; }
    static std::span<Transform* const> TakeMoved();  // holds until the next call

protected:
    struct Pose {
        Vec3 position;
        Quat rotation;
        Vec3 scale = Vec3::One();
    };
    // A derived class may compute the pose from other things, and write it into them; it calls HasChanged when they
    // change.
    virtual Pose Local() const { return _local; }
    virtual void SetLocal(const Pose& pose) { _local = pose; }
    void HasChanged() {
        ++_ownChanges;
        ++_allChanges;
        if (!_isOld) GrowOld();
        if (_followers && !_isListed) List();
    }

private:
    friend class Cloner;
    friend class SceneObject;

    struct WorldPose {
        Vec3 position;
        Quat rotation;
    };
    const WorldPose& InWorld() const {
        if (_isOld) Refresh();
        return _world;
    }
    void Refresh() const;
    void RefreshMatrix() const;  // asked for much less often
    void GrowOld();              // with all below
    void CopyPose(const Transform& source) { Write(source.Local()); }
    void Write(Pose pose);
    void SetWorld(Vec3 position, Quat rotation, Vec3 scale);
    void TakePlaceOf(Transform& other);
    void CountFollowers(int more);  // of itself and all above
    void List();
    std::vector<Transform*> Siblings() const;

    Pose _local;
    Transform* _parent = nullptr;
    std::vector<Transform*> _children;
    uint64_t _ownChanges = 1;
    // The world pose is out of date; so are then those of all below.
    mutable bool _isOld = true;
    mutable WorldPose _world;
    mutable bool _isMatrixOld = true;
    mutable Mat4 _matrix;
    int _followers = 0, _ownFollowers = 0;  // with all below, and without
    bool _isListed = false;                 // as moved
    static inline uint64_t _allChanges = 0, _rearrangements = 0;
};
