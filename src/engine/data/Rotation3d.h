// Orientations and places that belong to no scene object.
#pragma once

#include <string>

#include "runtime/core/Transform.h"

namespace TovakEngine {

// An orientation that can be read and written as a quaternion or by one of its axes. Writing an axis keeps another one as
// near as it can.
class IRotation3D {
public:
    virtual ~IRotation3D() = default;
    virtual Quat _pQuaternion() const = 0;
    virtual void _pQuaternion(Quat value) = 0;
    virtual Vec3 _pRight() const = 0;
    virtual void _pRight(Vec3 value) = 0;
    virtual Vec3 _pUp() const = 0;
    virtual void _pUp(Vec3 value) = 0;
    virtual Vec3 _pForward() const = 0;
    virtual void _pForward(Vec3 value) = 0;
};

// A rotation kept with its axes, so that turning a vector is cheap.
class Rotation3d {
public:
    Rotation3d() : Rotation3d(Quat()) {}
    explicit Rotation3d(Quat quat) { _pQuaternion(quat); }
    explicit Rotation3d(const Transform& transform) : Rotation3d(transform.Rotation()) {}

    Quat _pQuaternion() const { return _quat; }
    void _pQuaternion(Quat value);
    Vec3 _pRight() const { return _right; }
    void _pRight(Vec3 value) { _pQuaternion(WithRight(value, _up)); }
    Vec3 _pUp() const { return _up; }
    void _pUp(Vec3 value) { _pQuaternion(WithUp(value, _right)); }
    Vec3 _pForward() const { return _forward; }
    void _pForward(Vec3 value) { _pQuaternion(Quat::Look(value, _up)); }
    void SetIdentity() { _pQuaternion(Quat()); }

    Vec3 operator[](int axis) const;  // right, up, forward; zero for any other
    float At(int axis, int component) const { return (*this)[axis][component]; }
    Vec3 RotateVector(Vec3 v) const { return _right * v.x + _up * v.y + _forward * v.z; }
    Vec3 InverseRotateVector(Vec3 v) const { return {Dot(v, _right), Dot(v, _up), Dot(v, _forward)}; }

    static Quat WithRight(Vec3 right, Vec3 up);
    static Quat WithUp(Vec3 up, Vec3 right);

    // A friend only, so that it hides no other ToText from its namespace.
    friend std::string ToText(const Rotation3d& rotation);

private:
    Vec3 _right, _up, _forward;
    Quat _quat;
};

// The world rotation of a scene object.
class TransformRotationWrapper : public IRotation3D {
public:
    explicit TransformRotationWrapper(Transform& transform) : _transform(transform) {}

    Quat _pQuaternion() const override { return _transform->Rotation(); }
    void _pQuaternion(Quat value) override { _transform->SetRotation(value); }
    Vec3 _pRight() const override { return _transform->Right(); }
    void _pRight(Vec3 value) override { _pQuaternion(Rotation3d::WithRight(value, _pUp())); }
    Vec3 _pUp() const override { return _transform->Up(); }
    void _pUp(Vec3 value) override { _pQuaternion(Rotation3d::WithUp(value, _pRight())); }
    Vec3 _pForward() const override { return _transform->Forward(); }
    void _pForward(Vec3 value) override { _pQuaternion(Quat::Look(value, _pUp())); }

private:
    Ref<Transform> _transform;
};

}  // namespace TovakEngine

using TovakEngine::Rotation3d;

// A place and a rotation, without scale.
class SimpleTransform {
public:
    SimpleTransform() = default;
    SimpleTransform(Vec3 position, Quat rotation) : position(position), _rotation(rotation) {}
    SimpleTransform(const Transform& transform) : SimpleTransform(transform.Position(), transform.Rotation()) {}

    Vec3 position;
    Quat _pQuaternion() const { return _rotation._pQuaternion(); }
    void _pQuaternion(Quat rotation) { _rotation._pQuaternion(rotation); }
    Vec3 right() const { return _rotation._pRight(); }
    Vec3 up() const { return _rotation._pUp(); }
    Vec3 forward() const { return _rotation._pForward(); }
    Vec3 operator[](int axis) const { return _rotation[axis]; }
    void SetIdentity() { *this = SimpleTransform(); }

    Vec3 TransformPoint(Vec3 p) const { return position + _rotation.RotateVector(p); }
    Vec3 TransformDirection(Vec3 d) const { return _rotation.RotateVector(d); }
    Vec3 InverseTransformPoint(Vec3 p) const { return _rotation.InverseRotateVector(p - position); }
    Vec3 InverseTransformDirection(Vec3 d) const { return _rotation.InverseRotateVector(d); }

private:
    Rotation3d _rotation;
};
std::string ToText(const SimpleTransform& transform);
