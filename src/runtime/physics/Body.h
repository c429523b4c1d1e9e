// Makes the colliders on its object and below move as one.
#pragma once

#include <limits>
#include <memory>

#include "runtime/core/Component.h"
#include "runtime/core/Enum.h"
#include "runtime/core/Maths.h"

// What a vector means to a body; stored in scenes by number.
enum class ForceMode {
    Force = 0,           // velocity changes by vector x step / mass
    Impulse = 1,         // by vector / mass
    VelocityChange = 2,  // by the vector
    Acceleration = 5,    // by vector x step
};
DESCRIBE_ENUM(ForceMode, Force, Impulse, VelocityChange, Acceleration)

// Any of them together: "X,Z".
enum class Axes { None = 0, X = 1, Y = 2, Z = 4 };
DESCRIBE_ENUM(Axes, None, X, Y, Z)

// Writing the transform moves it at once: the way there pushes nobody and gives no speed. A kinematic body goes only
// where it is told; it ignores forces and velocities.
class Body : public Component {
    DESCRIBED(Body)
public:
    Body();
    ~Body() override;

    float Mass() const { return _mass; }
    void SetMass(float kilograms);
    bool IsKinematic() const { return _kinematic; }
    void SetKinematic(bool kinematic);
    bool HasGravity() const { return _gravity; }
    void SetGravity(bool gravity);
    float Drag() const { return _drag; }
    void SetDrag(float drag) { _drag = drag; }
    float AngularDrag() const { return _angularDrag; }
    void SetAngularDrag(float drag) { _angularDrag = drag; }
    Axes Frozen() const { return _frozen; }
    void SetFrozen(Axes axes);
    Vec3 CentreOfMass() const { return _centreOfMass; }
    void SetCentreOfMass(Vec3 centre);  // in own space
    float MaxAngularSpeed() const { return _maxAngularSpeed; }
    void SetMaxAngularSpeed(float radiansPerSecond) { _maxAngularSpeed = radiansPerSecond; }

    Vec3 Position() const;
    void SetPosition(Vec3 position);
    Quat Rotation() const;
    void SetRotation(Quat rotation);
    Vec3 Velocity() const;
    void SetVelocity(Vec3 metresPerSecond);
    Vec3 AngularVelocity() const;
    void SetAngularVelocity(Vec3 radiansPerSecond);

    // In the next step: a kinematic body pushes and carries others on its way, walls hold a dynamic one. A write of the
    // transform before that cancels it.
    void MoveTo(Vec3 position);
    void TurnTo(Quat rotation);

    void AddForce(Vec3 vector, ForceMode mode = ForceMode::Force);
    void AddTorque(Vec3 vector, ForceMode mode = ForceMode::Force);
    // Away from the point: full there, nothing at the radius, linear between.
    void AddExplosion(float strength, Vec3 point, float radius);
    // Stands still until something touches, pushes or writes it.
    void Sleep();

    void OnActivation() override;
    void OnDeactivation() override;

    struct State;
    State& GetState() const { return *_state; }

private:
    float _mass = 1;
    bool _kinematic = false, _gravity = true;
    float _drag = 0, _angularDrag = 0.05f;
    Axes _frozen = Axes::None;  // no rotation about these own axes
    Vec3 _centreOfMass;
    float _maxAngularSpeed = std::numeric_limits<float>::infinity();
    std::unique_ptr<State> _state;
};
