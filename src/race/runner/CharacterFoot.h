// The ball on which a runner rolls.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class ActorLogicProject;
class Body;
class Hinge;
class SphereCollider;

// A motor turns it against the body above, as fast as he wants to run.
class CharacterFoot : public Component {
    DESCRIBED(CharacterFoot)
public:
    static constexpr float STATIC_FRICTION = 1, DYNAMIC_FRICTION = 4;
    static constexpr float GROUNDED_RAY_DISTANCE = 0.05f, RAY_OFFSET = 0.025f;  // metres
    static constexpr float MOTOR_FORCE = 25;                                    // newton metres

    const Ref<ActorLogicProject>& _pActorLogic() const { return _actorOwner; }
    void _pActorLogic(const Ref<ActorLogicProject>& owner);  // whose foot it is from now on
    const Ref<Body>& _pRigidbody() const { return _rigidbody; }
    float _pSpeed() const { return _speed; }  // metres a second over the ground
    void _pSpeed(float speed);
    float _pRadius() const;  // metres
    bool CheckGrounded() const;
    Vec3 _pPosRay() const;  // from there it feels downwards for the ground

    void OnCreation() override;
    void OnDeactivation() override { _stepsSinceGround = LONG_AGO; }
    void EachPhysicsStep() override { ++_stepsSinceGround; }
    void OnCollisionStayed(const Contact& contact) override;

private:
    static constexpr int LONG_AGO = 1000;

    // Authored, all on this object.
    Ref<SphereCollider> _collider;
    Ref<Body> _rigidbody;
    Ref<Hinge> _hingeJoint;

    Ref<ActorLogicProject> _actorOwner;
    int _stepsSinceGround = LONG_AGO;
    float _speed = 0;
};
