// A rope or rod: spheres in a row, kept apart by springs and pulled straight by others.
#pragma once

#include <functional>
#include <vector>

#include "engine/physics/Particles.h"
#include "runtime/core/Describe.h"

namespace TovakEngine::Physics {

class SoftChain {
public:
    struct NodeParameters {
        DESCRIBED(NodeParameters)
        float _radius = 0;  // 0: the chain's
        bool _isKinematic = false;
    };
    struct Parameters {
        DESCRIBED(Parameters)
        float _length = 0, _radius = 0, _mass = 0;
        float _bounce = 0, _friction = 0;
        float _stiffSpringCoeff = 0, _stiffDampingCoeffScale = 0;    // of the joints, per radian
        float _lengthSpringCoeff = 0, _lengthDampingCoeffScale = 0;  // of the sections, per metre
        int _nodeCount = 0;                                          // 0: as many as there are node parameters
        std::vector<NodeParameters> _nodeParameters;

        int _pNodeCount() const { return _nodeCount > 0 ? _nodeCount : int(_nodeParameters.size()); }
        int _pSectionCount() const { return _pNodeCount() - 1; }
        float _pSectionLength() const { return _length / float(_pSectionCount()); }
        float _pStiffDampingCoeff() const { return _stiffDampingCoeffScale * _stiffSpringCoeff; }
        float _pLengthDampingCoeff() const { return _lengthDampingCoeffScale * _lengthSpringCoeff; }
    };

    explicit SoftChain(const Parameters& params);
    SoftChain(const SoftChain&) = delete;
    SoftChain& operator=(const SoftChain&) = delete;

    const Parameters& _pParameters() const { return _params; }
    void SetParameters(const Parameters& params);  // the number of nodes stays
    float _pScale() const { return _scale; }
    void _pScale(float value);

    // Node 0 at the position, the others along the direction; the whole bends by the angle, in degrees.
    void InitializePosition(Vec3 pos, Vec3 dir, Vec3 bendAxis, float bendAngleDeg);
    // Nodes and sections that are not there are ignored; reading one gives zero.
    void SetNodeKinematic(int nodeId, bool kinematic);
    void SetNodePosition(int nodeId, Vec3 pos);
    void SetNodeVelocity(int nodeId, Vec3 vel);
    Vec3 GetNodePosition(int nodeId) const;
    Vec3 GetNodeVelocity(int nodeId) const;
    IParticle3D* GetNodeParticle(int nodeId);
    Vec3 GetSectionAxis(int sectionId) const;

    void AddAcceleration(Vec3 accel, float dt);
    void AddDamping(float dampingCoeff, float dt);
    // Pulls one section towards a direction, in the next step.
    void ConstrainSectionAngle(int sectionId, Vec3 wantDir, float spring, float damping, float dt);
    void UpdatePhysics(float dt);
    // Steps of a fixed length; the rest of the time stays in the accumulator.
    void UpdatePhysics(float dt, float timeStep, float& timeAccumulator,
                       const std::function<void(float)>& onPreStep = nullptr);

    void CollideWithPlane(Vec3 planePoint, Vec3 planeNormal);
    bool CollideWithChain(SoftChain& other, Vec3& totalImpulseOut);  // the impulses on this one

private:
    class Node : public IParticle3D {
    public:
        Node(SoftChain& chain, NodeParameters params) : _chain(chain), _params(params) {}

        float _pRadius() const;
        float _pMass() const override;
        float _pInvMass() const override { return _params._isKinematic ? 0 : 1 / _pMass(); }
        float _pSpeed() const override { return _vel.Length(); }
        void _pSpeed(float value) override { _vel = _vel.Normalised() * value; }
        Vec3 _pPosition() const override { return _pos; }
        void _pPosition(Vec3 value) override { _pos = value; }
        Vec3 _pVelocity() const override { return _vel; }
        void _pVelocity(Vec3 value) override { _vel = value; }

        SoftChain& _chain;
        NodeParameters _params;
        Vec3 _pos, _vel, _forceAcc;
    };
    struct Section {
        Node &_nodeA, &_nodeB;
        Vec3 _torqueAcc;

        Vec3 Way() const { return _nodeB._pos - _nodeA._pos; }
        float Inertia() const { return Particle3DPair::GetInertiaTensor(_nodeA, _nodeB); }
        // What a torque changes of the turning about an axis.
        float Effect(Vec3 torque, Vec3 axis, float dt) const {
            return Dot(Particle3DPair::CalculateAngularVelocityChangeFromTorque(_nodeA, _nodeB, torque, dt), axis);
        }
    };

    void ConstrainJoint(Section& a, Section& b, float dt);
    float VolumeOfNodes() const;  // without the factor that all spheres share
    template <class Chain>
    static auto* NodeAt(Chain& chain, int nodeId) {
        return nodeId >= 0 && size_t(nodeId) < chain._nodes.size() ? &chain._nodes[size_t(nodeId)] : nullptr;
    }

    Parameters _params;
    std::vector<Node> _nodes;
    std::vector<Section> _sections;
    mutable float _volumeCached = -1;  // below 0: to be computed
    float _scale = 1;
};

// Keeps turning one section towards a direction. To be applied before each step.
class SoftChainDirectionConstraint {
public:
    SoftChainDirectionConstraint(SoftChain& chain, int nodePairId) : _chain(chain), _nodePairId(nodePairId) {}

    void SetDirection(Vec3 dir) { _dir = dir; }
    void SetSpring(float spring, float damping) { _spring = spring, _damping = damping; }
    void ApplyForces(float dt) { _chain.ConstrainSectionAngle(_nodePairId, _dir, _spring, _damping, dt); }

private:
    SoftChain& _chain;
    int _nodePairId;
    Vec3 _dir;
    float _spring = 0, _damping = 0;
};

}  // namespace TovakEngine::Physics
