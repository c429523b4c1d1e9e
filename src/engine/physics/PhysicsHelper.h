// Impulses along a line, simple tests, ballistics, and bodies that move together with all that is joined to them.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "runtime/core/Maths.h"
#include "runtime/physics/Physics.h"

class Body;
class Hinge;

namespace TovakEngine::Physics {

// Inverse masses, and speeds along the line. The impulse is A's; B gets the opposite one.
namespace PhysicsHelper {

inline float CalculateRequiredImpulse(float invMassA, float invMassB, float velA, float velB, float wantSpeedDelta) {
    return (wantSpeedDelta - (velA - velB)) / (invMassA + invMassB);
}
inline float CalculateCollisionImpulse(float invMassA, float invMassB, float velA, float velB, float bounce) {
    return -(velA - velB) * (1 + bounce) / (invMassA + invMassB);
}
inline float CalculateBrakingImpulse(float invMassA, float invMassB, float velA, float velB, float maxImpulse) {
    return Clamp((velB - velA) / (invMassA + invMassB), -maxImpulse, maxImpulse);
}
inline float CalculateFrictionImpulse(float invMassA, float invMassB, float velA, float velB, float normalImpulse,
                                      float frictionCoeff) {
    return CalculateBrakingImpulse(invMassA, invMassB, velA, velB, std::abs(normalImpulse * frictionCoeff));
}

// The upward speed of a jump that ends at this height. The weight is in metres a second, each second.
inline float GetInitialVelocityToAchieveTrajectoryHeight(float height, float weight = -::Physics::Gravity().y) {
    return std::sqrt(2 * weight * height);
}

// Boxes that only touch overlap by 0. The normal pushes A out.
bool DoBoundsCollisionTest(const Box& boundsA, const Box& boundsB, Vec3& normal, float& penetration);
bool DoRayCircleTest(Vec2 rayStart, Vec2 rayDir, Vec2 circlePos, float circleRadius, float& rayHitDist);
// The joints of all scenes on these layers; at the same place the body that carries each.
void GetJointsAndTheirRigidbodies(std::vector<Hinge*>& joints, std::vector<Body*>& rigidbodies, uint32_t layerMask);

}  // namespace PhysicsHelper

namespace CorePhysicsExtensions {

// Every body joined to it, directly or through others.
std::vector<Body*> GetConnectedBodies(Body& targ, uint32_t layerMask);
// All joined bodies keep their place relative to it, and their joints hold meanwhile. The answer is those bodies.
std::vector<Body*> MoveTo(Body& targ, Vec3 position, Quat rotation, uint32_t layerMask);

}  // namespace CorePhysicsExtensions

}  // namespace TovakEngine::Physics

// The flatter of the two ways of a shot to its target; none when it does not reach it, or straight above and below.
namespace PhysicsHelperProject {

// A pitch in degrees: below 0 is up.
std::optional<float> TryGetProjectileAngleOfElevationToHitTarget(Vec3 origin, Vec3 target, float projectileSpeed);
std::optional<Vec3> TryGetProjectileVelocityToHitTarget(Vec3 origin, Vec3 target, float projectileSpeed);

}  // namespace PhysicsHelperProject

class IHeightMap {
public:
    virtual ~IHeightMap() = default;
    virtual float GetHeight(float posX, float posZ) const = 0;
};
namespace HeightMapExtensions {
inline float GetHeight(const IHeightMap& map, Vec2 pos) { return map.GetHeight(pos.x, pos.y); }
inline float GetHeight(const IHeightMap& map, Vec3 pos) { return map.GetHeight(pos.x, pos.z); }
}  // namespace HeightMapExtensions
