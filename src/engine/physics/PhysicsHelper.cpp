/*
 * Answers geometric and ballistic questions, and moves groups of bodies held together by hinges.
 * MoveTo gathers the group through GetConnectedBodies, poses it as one rigid whole, then starts a
 * routine that lifts the break limits of joints for two physics steps. The limits they had before
 * wait in heldJoints, shared by all such routines and counted per joint, so that moves may
 * overlap. The shot functions build on each other: the velocity is derived from the pitch.
 */
#include "engine/physics/PhysicsHelper.h"

#include <algorithm>
#include <limits>

#include "engine/core/CollectionExtensions.h"
#include "engine/core/PlaneExtensions.h"
#include "engine/core/StaticUpdateMessages.h"
#include "engine/data/MathHelper.h"
#include "runtime/core/SceneObject.h"
#include "runtime/physics/Body.h"
#include "runtime/physics/Hinge.h"

namespace TovakEngine::Physics {

namespace PhysicsHelper {

bool DoBoundsCollisionTest(const Box& boundsA, const Box& boundsB, Vec3& normal, float& penetration) {
    // How far A must move up or down each axis to clear B. With A from 0.9 to 1.9 and B from 0 to
    // 1 in y, that is 0.1 up or 1.9 down.
    const Vec3 toUp = boundsB.Maximum() - boundsA.Minimum(), toDown = boundsA.Maximum() - boundsB.Minimum();
    const std::pair<float, Vec3> ways[] = {{toUp.y, {0, 1, 0}}, {toDown.y, {0, -1, 0}}, {toDown.x, {-1, 0, 0}},
                                           {toUp.x, {1, 0, 0}}, {toUp.z, {0, 0, 1}},    {toDown.z, {0, 0, -1}}};
    // The shortest way out wins, and on a tie the earlier entry, so up comes before the sides. A
    // negative value is a gap on that axis: the result is then false, though normal and
    // penetration are still written.
    const auto shortest = std::min_element(std::begin(ways), std::end(ways),
                                           [](const auto& a, const auto& b) { return a.first < b.first; });
    penetration = shortest->first;
    normal = shortest->second;
    return penetration >= 0;
}

bool DoRayCircleTest(Vec2 rayStart, Vec2 rayDir, Vec2 circlePos, float circleRadius, float& rayHitDist) {
    const Vec2 w = rayStart - circlePos;
    float near = 0, far = 0;
    rayHitDist = 0;
    // Solves |w + t * rayDir| = circleRadius for t. As t counts in lengths of rayDir, it is a
    // distance only for a unit direction.
    if (!MathHelper::SolveQuadratic(rayDir.LengthSqr(), 2 * Dot(w, rayDir), w.LengthSqr() - circleRadius * circleRadius,
                                    near, far))
        return false;
    rayHitDist = std::min(near, far);
    if (rayHitDist < -circleRadius) return false;
    rayHitDist = std::max(rayHitDist, 0.f);
    return true;
}

void GetJointsAndTheirRigidbodies(std::vector<Hinge*>& joints, std::vector<Body*>& rigidbodies, uint32_t layerMask) {
    joints = SceneObject::FindAll<Hinge>();
    // Filter before the bodies are collected, or the two lists would no longer match by index. A
    // joint on layer 3 passes when the mask contains 8.
    std::erase_if(joints, [&](Hinge* joint) { return !(layerMask >> (joint->Object().Layer & 31) & 1); });
    rigidbodies.clear();
    for (Hinge* joint : joints) rigidbodies.push_back(joint->Object().Get<Body>());
}

}  // namespace PhysicsHelper

namespace CorePhysicsExtensions {

namespace {

// Joints that hold whatever pulls at them, and what they bore before.
struct HeldJoint {
    Ref<Hinge> joint;
    float force, torque;
    int holders = 0;
};
std::vector<HeldJoint> heldJoints;

HeldJoint& Hold(Hinge& joint) {
    const auto held =
        std::find_if(heldJoints.begin(), heldJoints.end(), [&](const HeldJoint& h) { return h.joint == &joint; });
    // A new entry stores the joint's present limits, so this must run before they are raised. A
    // joint already held keeps its first entry; otherwise infinity would be saved as its normal
    // strength. The reference lasts only until the list changes.
    return held != heldJoints.end() ? *held : heldJoints.emplace_back(joint, joint.BreakForce(), joint.BreakTorque());
}

void Release(const Ref<Hinge>& joint) {
    // With two overlapping holds the first release only counts down to 1, and the second restores
    // the limits.
    if (joint && --Hold(*joint).holders == 0) {
        const HeldJoint held = Hold(*joint);
        joint->SetBreakForce(held.force);
        joint->SetBreakTorque(held.torque);
    }
    // Also drops entries whose joint has gone in the meantime.
    std::erase_if(heldJoints, [](const HeldJoint& held) { return !held.joint || held.holders == 0; });
}

// For some physics steps.
Routine SetJointIndestructible(std::vector<Ref<Hinge>> joints, int forFrames) {
    // The list is taken by value because the routine outlives the call that started it.
    for (const Ref<Hinge>& joint : joints) {
        ++Hold(*joint).holders;
        joint->SetBreakForce(std::numeric_limits<float>::infinity());
        joint->SetBreakTorque(std::numeric_limits<float>::infinity());
    }
    while (forFrames-- > 0) co_await PhysicsStep();
    for (const Ref<Hinge>& joint : joints) Release(joint);
}

}  // namespace

std::vector<Body*> GetConnectedBodies(Body& targ, uint32_t layerMask) {
    std::vector<Hinge*> joints;
    std::vector<Body*> carriers;
    PhysicsHelper::GetJointsAndTheirRigidbodies(joints, carriers, layerMask);
    std::vector<Body*> bodies{&targ};
    // The list grows while it is walked, hence indices. In a chain A-B-C starting at A, the first
    // pass adds B and the second C. Joints are followed from either end, and the Contains test
    // ends closed loops.
    for (size_t reached = 0; reached < bodies.size(); ++reached)
        for (size_t i = 0; i < joints.size(); ++i) {
            Body* const connected = joints[i]->ConnectedBody();
            Body* const other = connected == bodies[reached]     ? carriers[i]
                                : carriers[i] == bodies[reached] ? connected
                                                                 : nullptr;
            if (other && !CollectionExtensions::Contains(bodies, other)) bodies.push_back(other);
        }
    bodies.erase(bodies.begin());
    return bodies;
}

std::vector<Body*> MoveTo(Body& targ, Vec3 position, Quat rotation, uint32_t layerMask) {
    const auto bodies = GetConnectedBodies(targ, layerMask);
    // Taken before targ moves, since they are relative to its old pose.
    std::vector<std::pair<Vec3, Quat>> places;
    for (const Body* body : bodies)
        places.emplace_back(targ.transform().PointToLocal(body->transform().Position()),
                            targ.transform().Rotation().Inverse() * body->Rotation());
    targ.transform().SetPose(position, rotation);
    for (size_t i = 0; i < bodies.size(); ++i)
        bodies[i]->transform().SetPose(targ.transform().PointToWorld(places[i].first),
                                       targ.transform().Rotation() * places[i].second);
    // Refs, because the joints are used again some physics steps later. When no Relay is found the
    // bodies still move, but no limits are lifted.
    std::vector<Ref<Hinge>> joints;
    for (Body* body : bodies)
        if (Hinge* joint = body->Object().Get<Hinge>()) joints.emplace_back(joint);
    // The bodies may be switched off meanwhile.
    if (auto* host = SceneObject::Find<StaticUpdateMessages::Relay>())
        host->Start(SetJointIndestructible(std::move(joints), 2));
    return bodies;
}

}  // namespace CorePhysicsExtensions

}  // namespace TovakEngine::Physics

namespace PhysicsHelperProject {

std::optional<float> TryGetProjectileAngleOfElevationToHitTarget(Vec3 origin, Vec3 target, float projectileSpeed) {
    const float v2 = projectileSpeed * projectileSpeed, g = Physics::Gravity().y;
    const float distance = Extensions::MagnitudeXZ(target - origin), rise = target.y - origin.y;
    // Gravity is negative here, which makes the resulting pitch negative for up. With gravity -10,
    // speed 20 and a level target 20 away, reach is 160000 - 40000 = 120000, and atan((400 -
    // 346.4) / -200) is about -15 degrees. Below 0 no angle gets there; subtracting the root picks
    // the flatter shot.
    const float reach = v2 * v2 - g * (g * distance * distance - 2 * rise * v2);
    if (distance == 0 || reach < 0) return std::nullopt;
    return std::atan((v2 - std::sqrt(reach)) / (distance * g)) * RadiansToDegrees;
}

std::optional<Vec3> TryGetProjectileVelocityToHitTarget(Vec3 origin, Vec3 target, float projectileSpeed) {
    const auto pitch = TryGetProjectileAngleOfElevationToHitTarget(origin, target, projectileSpeed);
    if (!pitch) return std::nullopt;
    // Cannot be a zero vector: a target straight above or below has already returned none.
    const Vec3 ahead = Extensions::SetY(target - origin, 0).Normalised();
    // Back to up as positive: -15 degrees at speed 20 becomes about 19.3 ahead and 5.2 up.
    const float elevation = -*pitch * DegreesToRadians;
    return (ahead * std::cos(elevation) + Vec3::Up() * std::sin(elevation)) * projectileSpeed;
}

}  // namespace PhysicsHelperProject
