// Lets a body turn about an axis of another one.
#pragma once

#include <limits>
#include <memory>

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class Body;

// Anchor and axis are fixed by the poses at the moment of connecting. A hinge that breaks removes its component.
class Hinge : public Component {
    DESCRIBED(Hinge)
public:
    Hinge();
    ~Hinge() override;

    Body* ConnectedBody() const { return _connectedBody.Get(); }
    void Connect(Body* body);                                      // none: the world
    void SetMotor(bool on, float degreesPerSecond, float torque);  // turns the own body against the connected one
    float MotorSpeed() const { return _motorSpeed; }
    float BreakForce() const { return _breakForce; }
    void SetBreakForce(float force) { _breakForce = force; }
    float BreakTorque() const { return _breakTorque; }
    void SetBreakTorque(float torque) { _breakTorque = torque; }

    void OnActivation() override;
    void OnDeactivation() override;

    struct State;

private:
    friend class PhysicsWorld;
    void Join();  // anew, when it was joined
    void Part();
    bool Holds(const Body& body) const;
    void Sort();  // holds only while both bodies take part
    void ApplyMotor();
    bool IsOverloaded() const;

    Ref<Body> _connectedBody;
    Vec3 _anchor, _axis = Vec3::Right();  // in own space
    bool _useMotor = false;
    float _motorSpeed = 0, _motorTorque = 0;
    float _breakForce = std::numeric_limits<float>::infinity(), _breakTorque = std::numeric_limits<float>::infinity();
    bool _collideConnected = false;
    std::unique_ptr<State> _state;
};
