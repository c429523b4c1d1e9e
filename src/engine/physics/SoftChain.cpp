/*
 * Simulates a row of nodes joined by sections. The constructor makes the nodes and the sections
 * between neighbours, and their number then stays. A step gathers a length force for each section
 * and a bending torque for each pair of adjacent sections, applies them to the nodes, and last
 * moves those that are not kinematic. Direction constraints add to the same torques beforehand.
 * Acceleration, damping and collisions are separate calls that a step does not make itself.
 */
#include "engine/physics/SoftChain.h"

#include <algorithm>
#include <limits>

#include "engine/data/MathHelper.h"
#include "engine/physics/PhysicsHelper.h"

namespace TovakEngine::Physics {

DESCRIBE(SoftChain::NodeParameters, void, _radius, _isKinematic)
DESCRIBE(SoftChain::Parameters, void, _length, _radius, _mass, _bounce, _friction, _stiffSpringCoeff,
         _stiffDampingCoeffScale, _lengthSpringCoeff, _lengthDampingCoeffScale, _nodeCount, _nodeParameters)

namespace {

float Cube(float x) { return x * x * x; }

}  // namespace

// The chain's mass is shared by volume; the scale changes nothing of that.
float SoftChain::Node::_pMass() const {
    // Goes with the inverse mass of 0. Kinematic nodes still count in the volume, so the others
    // together weigh less than the chain's mass. Radii 1 and 2 in a chain of mass 9 give volumes 1
    // and 8, and so masses 1 and 8.
    if (_params._isKinematic) return std::numeric_limits<float>::infinity();
    return _chain._params._mass * Cube(_pRadius() / _chain._scale) / _chain.VolumeOfNodes();
}
float SoftChain::Node::_pRadius() const {
    return (_params._radius > 0 ? _params._radius : _chain._params._radius) * _chain._scale;
}
// The mass of each node that is not kinematic needs this sum, so it is kept until the cache is set
// below 0 again.
float SoftChain::VolumeOfNodes() const {
    if (_volumeCached < 0) {
        _volumeCached = 0;
        for (const Node& node : _nodes) _volumeCached += Cube(node._pRadius() / _scale);
    }
    return _volumeCached;
}

SoftChain::SoftChain(const Parameters& params) : _params(params) {
    const size_t count = size_t(std::max(0, params._pNodeCount()));
    _nodes.reserve(count);  // sections refer to nodes
    // Nodes beyond the list get default parameters: the chain's radius, and not kinematic.
    for (size_t i = 0; i < count; ++i)
        _nodes.emplace_back(*this, i < params._nodeParameters.size() ? params._nodeParameters[i] : NodeParameters());
    for (size_t i = 1; i < count; ++i) _sections.push_back({_nodes[i - 1], _nodes[i], {}});
}

void SoftChain::SetParameters(const Parameters& params) {
    _params = params;
    // Nodes past the end of the given list keep their own earlier parameters.
    for (size_t i = 0; i < std::min(_nodes.size(), params._nodeParameters.size()); ++i)
        _nodes[i]._params = params._nodeParameters[i];
}

void SoftChain::_pScale(float value) {
    if (value == _scale) return;
    _scale = value;
    _volumeCached = -1;
}

void SoftChain::InitializePosition(Vec3 pos, Vec3 dir, Vec3 bendAxis, float bendAngleDeg) {
    Vec3 step = dir * (_params._pSectionLength() * _scale);
    // The bend is spread over the joints between sections, two fewer than the nodes: 90 degrees
    // over 5 nodes turns each of 3 joints by 30. With two nodes or fewer there is no joint, and
    // the division is avoided.
    const Quat turn = _nodes.size() > 2 ? Quat::About(bendAxis, bendAngleDeg / float(_nodes.size() - 2)) : Quat();
    for (Node& node : _nodes) {
        node._pos = pos;
        node._vel = {};
        pos += step;
        step = turn * step;
    }
}

// A kinematic node is left out when a step moves the nodes, so it stays where SetNodePosition()
// puts it, whatever its velocity.
void SoftChain::SetNodeKinematic(int nodeId, bool kinematic) {
    if (Node* node = NodeAt(*this, nodeId)) node->_params._isKinematic = kinematic;
}
void SoftChain::SetNodePosition(int nodeId, Vec3 pos) {
    if (Node* node = NodeAt(*this, nodeId)) node->_pos = pos;
}
void SoftChain::SetNodeVelocity(int nodeId, Vec3 vel) {
    if (Node* node = NodeAt(*this, nodeId)) node->_vel = vel;
}
Vec3 SoftChain::GetNodePosition(int nodeId) const {
    const Node* node = NodeAt(*this, nodeId);
    return node ? node->_pos : Vec3();
}
Vec3 SoftChain::GetNodeVelocity(int nodeId) const {
    const Node* node = NodeAt(*this, nodeId);
    return node ? node->_vel : Vec3();
}
// The pointer holds as long as the chain does, as nodes are added only in the constructor.
IParticle3D* SoftChain::GetNodeParticle(int nodeId) { return NodeAt(*this, nodeId); }
Vec3 SoftChain::GetSectionAxis(int sectionId) const {
    return (GetNodePosition(sectionId + 1) - GetNodePosition(sectionId)).Normalised();
}

void SoftChain::AddAcceleration(Vec3 accel, float dt) {
    for (Node& node : _nodes)
        if (!node._params._isKinematic) Particle3DExtensions::AddAcceleration(node, accel, dt);
}

void SoftChain::AddDamping(float dampingCoeff, float dt) {
    for (Node& node : _nodes) {
        const float speed = node._pSpeed();
        // The impulse is divided by the speed to scale the velocity, so a node almost at rest has
        // to be skipped.
        if (node._params._isKinematic || speed < 0.0001f) continue;
        const float impulse =
            PhysicsHelper::CalculateBrakingImpulse(node._pInvMass(), 0, speed, 0, speed * dampingCoeff * dt);
        Particle3DExtensions::AddImpulse(node, node._vel * (impulse / speed));
    }
}

void SoftChain::ConstrainJoint(Section& a, Section& b, float dt) {
    if (a.Way() == Vec3() || b.Way() == Vec3()) return;
    const float scale = Cube(_scale);
    Vec3 axis;
    const float angle = MathHelper::GetAxisAndAngle(b.Way(), a.Way(), axis);
    const float turning = Dot(
        Particle3DPair::GetAngularVelocity(a._nodeA, a._nodeB) - Particle3DPair::GetAngularVelocity(b._nodeA, b._nodeB),
        axis);
    const Vec3 damping = axis * (-turning * _params._pStiffDampingCoeff() * scale);
    // b gets the opposite torque, so its effect is subtracted to give the change in the turning of
    // a relative to b.
    const float change = LimitDamping(turning, a.Effect(damping, axis, dt) - b.Effect(-damping, axis, dt));
    // Inertia of the two sections turning against each other: 2 and 2 give 1. Multiplied by the
    // limited change and divided by dt, it makes a torque again: a change of -0.5 with inertia 1
    // and dt 0.02 gives -25.
    const float inertia = 1 / (1 / a.Inertia() + 1 / b.Inertia());
    if (!std::isfinite(inertia)) return;  // held in place on both sides
    const Vec3 torque = axis * (-angle * _params._stiffSpringCoeff * scale + change * inertia / dt);
    a._torqueAcc += torque;
    b._torqueAcc -= torque;
}

// Only adds to the section's torque, which the next step applies and empties, so it has to be
// called again before each step. Several calls add up. Unlike at the joints, spring and damping
// are taken as given, without the chain's scale.
void SoftChain::ConstrainSectionAngle(int sectionId, Vec3 wantDir, float spring, float damping, float dt) {
    if (sectionId < 0 || size_t(sectionId) >= _sections.size()) return;
    Section& section = _sections[size_t(sectionId)];
    if (section.Way() == Vec3() || !std::isfinite(section.Inertia())) return;
    Vec3 axis;
    const float angle = MathHelper::GetAxisAndAngle(wantDir, section.Way(), axis);
    const float turning = Dot(Particle3DPair::GetAngularVelocity(section._nodeA, section._nodeB), axis);
    const float change = LimitDamping(turning, section.Effect(axis * (-turning * damping), axis, dt));
    section._torqueAcc += axis * (-angle * spring + change * section.Inertia() / dt);
}

void SoftChain::UpdatePhysics(float dt) {
    if (dt <= 0) return;
    const float scale = Cube(_scale);
    for (Section& section : _sections) {
        const Vec3 force = Particle3DPair::CalculateConstrainDistanceForce(
            section._nodeA, section._nodeB, _params._pSectionLength() * _scale, _params._lengthSpringCoeff * scale,
            _params._pLengthDampingCoeff() * scale, dt);
        section._nodeA._forceAcc += force;
        section._nodeB._forceAcc -= force;
    }
    for (size_t i = 1; i < _sections.size(); ++i) ConstrainJoint(_sections[i - 1], _sections[i], dt);
    // Applied only after all sections and joints have been worked out, so that these see the
    // velocities from before the step. The exchange empties each sum for the next step.
    for (Node& node : _nodes) Particle3DExtensions::AddForce(node, std::exchange(node._forceAcc, {}), dt);
    for (Section& section : _sections)
        Particle3DPair::AddTorque(section._nodeA, section._nodeB, std::exchange(section._torqueAcc, {}), dt);
    for (Node& node : _nodes)
        if (!node._params._isKinematic) Particle3DExtensions::IntegratePosition(node, dt);
}

void SoftChain::UpdatePhysics(float dt, float timeStep, float& timeAccumulator,
                              const std::function<void(float)>& onPreStep) {
    if (timeStep <= 0) return;
    // With 0.01 left over, a dt of 0.04 and steps of 0.02, two steps run and 0.01 remains. The
    // callback runs before every step, which makes it the place for forces that last one step
    // only.
    for (timeAccumulator += dt; timeAccumulator > timeStep; timeAccumulator -= timeStep) {
        if (onPreStep) onPreStep(timeStep);
        UpdatePhysics(timeStep);
    }
}

void SoftChain::CollideWithPlane(Vec3 planePoint, Vec3 planeNormal) {
    for (Node& node : _nodes)
        if (!node._params._isKinematic)
            Particle3DExtensions::CollideWithStaticPlane(node, planePoint, planeNormal, node._pRadius(),
                                                         _params._bounce, _params._friction);
}

bool SoftChain::CollideWithChain(SoftChain& other, Vec3& totalImpulseOut) {
    totalImpulseOut = {};
    bool haveTouched = false;
    for (Node& node : _nodes)
        for (Node& otherNode : other._nodes) {
            Vec3 impulse;
            // The call stands to the right of |=, so it still runs for the remaining pairs after a
            // first touch. The less bouncy chain decides: 0.2 against 0.6 gives 0.2.
            haveTouched |= Particle3DPair::Collide(node, otherNode, node._pRadius(), otherNode._pRadius(),
                                                   std::min(_params._bounce, other._params._bounce), impulse);
            totalImpulseOut += impulse;
        }
    return haveTouched;
}

}  // namespace TovakEngine::Physics
