// From the colliders of an island to the points on which the actor can stand.
#include <algorithm>
#include <array>

#include "ai/navigation/mapper/WpMapper.h"
#include "runtime/core/Log.h"
#include "runtime/physics/Physics.h"

namespace {

constexpr float COLLISION_CHECK_DELTA_OVERLAP = 0.95f;         // of the actor's radius, from sample to sample
constexpr float PERCENTAGE_HEIGHT_FOR_EDGE_CHECK = 0.35f;      // of the actor's height: where walls are felt
constexpr float RADIUS_PERCENTILE_TOLLERANCE_AT_EDGE = 0.25f;  // of the actor's radius, as the next one
constexpr float RADIUS_PERCENTILE_TOLLERANCE_AT_WALL = 0.51f;
constexpr float LowestGround = 0.1f;  // metres above the sea: below that nobody walks

float RadiansOf(float degrees) { return degrees * DegreesToRadians; }

}  // namespace

bool WpMapper::IsToWalkOn(const Collider& collider) const {
    return collider.Object().Tag.find(WAYPOINT_TAG) != std::string::npos;
}
bool WpMapper::IsFree(Vec3 centre, float radius) const {
    // One slot is enough, as only whether anything is there matters, not what or how much.
    std::array<Ref<Collider>, 1> found;
    return Physics::Overlap(centre, radius, uint32_t(_currentActorData._layerMask), Triggers::Ignore, found) == 0;
}
// For a normal of length 1, y is the cosine of the tilt, and that falls as the slope grows. With a
// limit of 45 degrees the bound is about 0.71: a y of 0.8 (37 degrees) passes, 0.6 (53 degrees) is
// steep. Undersides, with y below 0, are steep as well.
bool WpMapper::IsSteep(Vec3 normal) const { return normal.y < std::cos(RadiansOf(_currentActorData._slopeMaxDeg)); }

void WpMapper::BlanketSetWaypointTag() {
    if (_pIsWorking()) return;
    Log::Info("WpMap - Request To Blanket set all colliders with the Waypoint Tag");
    if (!_transCollisionParent) return Log::Error("WpMap - No collision root defined, cant find colliders");
    const auto colliders = _transCollisionParent->Object().GetAllBelow<Collider>(true);
    if (colliders.empty()) return Log::Warning("WpMap - No colliders found under parent trans, no tags to set.");
    int changed = 0;
    for (const Collider* collider : colliders) {
        // A tag that merely contains the word is left alone; any other tag is replaced as a whole,
        // not added to.
        if (IsToWalkOn(*collider)) continue;
        collider->Object().Tag = WAYPOINT_TAG;
        ++changed;
    }
    Log::Info("WpMap - Tags changed/added: " + std::to_string(changed));
}

// ---- samples ----

void WpMapper::UpdateCalculateBounds(size_t) {
    _collidersInMap.clear();
    const auto colliders = _transCollisionParent->Object().GetAllBelow<Collider>(true);
    Log::Info("WpMap - Colliders Found: " + std::to_string(colliders.size()));
    for (Collider* collider : colliders)
        if (IsToWalkOn(*collider)) _collidersInMap.push_back(collider);
    Log::Info("WpMap - Colliders With Waypoint Tag: " + std::to_string(_collidersInMap.size()));
    if (_collidersInMap.empty()) {
        // Ends the chain: with SINGLE_STATE, EachFrame goes to IDLE after this state instead of on
        // to FIND_COLLISIONS.
        _creationType = eCreationType::SINGLE_STATE;
        return Log::Warning("WpMap - No colliders found with waypoint tag");
    }
    // Starts as a point at the mapper's own position, so the box takes that in too. A mapper far
    // from the island makes the lattice larger.
    _bounds = {transform().Position(), {}};
    for (const Ref<Collider>& collider : _collidersInMap) _bounds.GrowTo(collider->WorldBox());
    // Room for samples above and beside the outermost ground: an actor 1.8 high with radius 0.4
    // adds 0.9 on each side.
    _bounds.halfSizes += Vec3::One() * (std::max(_currentActorData._heightActor, _currentActorData._radiusActor) / 2);
}

// In the order x, z, y, which UpdateFindCollisionsCast relies on. The one added is for the sample
// at the start: a length of 10 at a delta of 0.38 gives 26 steps, so 27 samples, the last at 9.88.
// The delta must be above 0.
static std::array<size_t, 3> Cells(Vec3 size, float delta) {
    return {size_t(size.x / delta) + 1, size_t(size.z / delta) + 1, size_t(size.y / delta) + 1};
}
size_t WpMapper::CountLattice() const {
    // Must be the same size and delta as in UpdateFindCollisionsCast, or indices would point to
    // wrong places. Half the radius means about eight times as many samples.
    const auto cells = Cells(_bounds.halfSizes * 2, _currentActorData._radiusActor * COLLISION_CHECK_DELTA_OVERLAP);
    return cells[0] * cells[1] * cells[2];
}

void WpMapper::UpdateFindCollisionsCast(size_t index) {
    const WpActor& actor = _currentActorData;
    const float delta = actor._radiusActor * COLLISION_CHECK_DELTA_OVERLAP;
    const auto cells = Cells(_bounds.halfSizes * 2, delta);
    // Takes the index apart, with x running fastest, then z, then y, so layers fill from the
    // bottom up. With cells of 4, 3 and 2, index 17 gives x 1, z 1 and y 1, as 1 + 4 * (1 + 3 * 1)
    // is 17.
    const Vec3 from =
        _bounds.Minimum() +
        Vec3{float(index % cells[0]), float(index / cells[0] / cells[1]), float(index / cells[0] % cells[1])} * delta;
    // Sideways, 0.55 of the radius is a little more than half the distance between samples (0.475
    // of it), so neighbours overlap and leave no gap.
    const float radius = actor._radiusActor / 4, upright = 0.55f * actor._heightActor,
                aside = 0.55f * actor._radiusActor;
    // Every sweep below stays within this ball, so where it is free, all six can be spared. That
    // settles the samples in open air with one query.
    if (IsFree(from, std::max(upright, aside))) return;
    for (const Vec3 way : {-Vec3::Up(), Vec3::Up(), -Vec3::Right(), Vec3::Right(), -Vec3::Forward(), Vec3::Forward()}) {
        std::array<RayHit, 20> hits;
        // The way is shortened by the ball's own radius, so its front ends exactly at the reach.
        // For an actor 1.8 high with radius 0.4 the ball has 0.1 and moves 0.89 up or down and
        // 0.12 aside.
        const int count = Physics::SweepAll(from, radius, way, (way.y != 0 ? upright : aside) - radius,
                                            uint32_t(actor._layerMask), Triggers::Ignore, hits);
        // Anything without the tag is passed over here; it counts later, as an obstacle. The
        // normal stays empty until UpdateCheckNormals.
        for (const RayHit& hit : std::span(hits).first(size_t(count)))
            if (std::ranges::find(_collidersInMap, hit.collider) != _collidersInMap.end())
                _collisions.push_back({from, hit.point, {}, hit.collider});
    }
}

// ---- what does not hold is dropped; from the last sample to the first ----

// Within something closed, which is met from all sides on the way there.
void WpMapper::UpdateRemoveEncapsulatedCollisions(size_t index) {
    Collision& sample = FromLast(index);
    // The full diagonal of the bounds, so each ray starts at or beyond their border wherever the
    // sample lies. Half sizes of 2, 3 and 6 have length 7, which makes 14.
    const float far = _bounds.halfSizes.Length() * 2;
    std::unordered_map<Ref<Collider>, int> timesMet;
    // The rays run towards the point from outside. A sample goes only when one and the same
    // collider is met on all six; several walls that together surround it do not add up. Its own
    // collider is left out, as the point lies on that.
    for (const Vec3 way : {-Vec3::Up(), Vec3::Up(), -Vec3::Right(), Vec3::Right(), -Vec3::Forward(), Vec3::Forward()}) {
        std::array<RayHit, 100> hits;
        const int count = Physics::RayAll(sample._posColl - way * far, way, far, uint32_t(_currentActorData._layerMask),
                                          Triggers::Ignore, hits);
        for (const RayHit& hit : std::span(hits).first(size_t(count)))
            if (!(hit.collider == sample._collider) && ++timesMet[hit.collider] == 6) sample._isDropped = true;
    }
}

void WpMapper::UpdateRemoveDuplications(size_t index) {
    Collision& sample = FromLast(index);
    // Whole thousandths: 1.2341 and 1.2344 both become 1234 and count as one place. The spaces
    // between the numbers keep different triples from giving the same text.
    const auto rounded = [](float value) { return std::to_string(std::lround(value * 1000)); };
    const std::string place =
        rounded(sample._posColl.x) + ' ' + rounded(sample._posColl.y) + ' ' + rounded(sample._posColl.z);
    // try_emplace tells whether the place was new, so the first sample met stays and later ones
    // go.
    sample._isDropped = !_uniquePositions.try_emplace(place, true).second;
}

void WpMapper::UpdateCheckNormals(size_t index) {
    Collision& sample = FromLast(index);
    const Vec3 way = sample._posColl - sample._posCast;
    // Goes 0.1 beyond the point, so that rounding does not make the ray end just short of the
    // surface. If it meets another collider first, something stands between and the sample is
    // dropped.
    const auto hit = Physics::Ray(sample._posCast, way, way.Length() + 0.1f, uint32_t(_currentActorData._layerMask),
                                  Triggers::Ignore);
    sample._isDropped =
        !hit || !(hit->collider == sample._collider) || IsSteep(hit->normal) || hit->point.y < LowestGround;
    if (!hit) return;
    // From here on the sample holds the point and normal of the ray. The checks for clearance,
    // edges and walls all build on that normal, so they have to come after this state.
    sample._posColl = hit->point;
    sample._dirNormal = hit->normal;
}

void WpMapper::UpdateCheckCollisionClearance(size_t index) {
    Collision& sample = FromLast(index);
    const float radius = _currentActorData._radiusActor, height = _currentActorData._heightActor;
    // Clamped because rounding can push y slightly above 1, for which acos gives no number.
    const float slope = std::acos(std::clamp(sample._dirNormal.y, -1.f, 1.f));
    // Upright on a slope, the capsule would cut into the ground; the lift along the normal
    // prevents that. With radius 0.4 at 30 degrees, the lower ball's centre is 0.35 from the slope
    // without it and 0.56 with it. On level ground the 0.01 remains, so the ground itself is not
    // found as an obstacle.
    const Vec3 foot = sample._posColl + sample._dirNormal * (std::sin(slope) * radius + 0.01f);
    std::array<Ref<Collider>, 1> found;
    // The lower limit on the upper centre matters for actors less than two radii high: both
    // centres then coincide and the capsule is a ball.
    sample._isDropped =
        Physics::OverlapCapsule(foot + Vec3::Up() * radius, foot + Vec3::Up() * std::max(height - radius, radius),
                                radius, uint32_t(_currentActorData._layerMask), Triggers::Ignore, found) > 0;
}

void WpMapper::UpdateCheckEdges(size_t index) {
    Collision& sample = FromLast(index);
    sample._edgeFlags = DoEdgeCheck(sample._posColl, sample._dirNormal, _currentActorData._radiusActor);
    const int edges = std::popcount(uint32_t(sample._edgeFlags));
    // Counts the sectors that do have ground: three edge flags leave NUM_SECTORS - 3, and the
    // sample goes if that is below the actor's minimum.
    sample._isDropped = Wp::NUM_SECTORS - edges < _currentActorData._sectorsForValidEdge;
}
void WpMapper::UpdateCheckWalls(size_t index) {
    // Nothing is dropped for its walls; the flags are only kept with the sample.
    Collision& sample = _collisions[index];
    sample._wallFlags = DoWallCheck(sample._posColl, sample._dirNormal, _currentActorData._radiusActor);
}

// ---- edges and walls round a place ----

// In every direction there is an edge where the ground is neither level, nor as far up or down as a slope may lead.
int WpMapper::DoEdgeCheck(Vec3 position, Vec3 normal, float radius) const {
    const float probe = _currentActorData._radiusActor * RADIUS_PERCENTILE_TOLLERANCE_AT_EDGE / 2;
    // How far the ground can rise or fall over two radii at the steepest slope allowed, plus the
    // probe. With radius 0.4 and 45 degrees that is 0.8 + 0.05.
    const float climb =
        2 * _currentActorData._radiusActor * std::tan(RadiansOf(_currentActorData._slopeMaxDeg)) + probe;
    const Quat turn = Quat::FromTo(Vec3::Up(), normal);
    int flags = 0;
    for (int i = 0; i < Wp::NUM_SECTORS; ++i) {
        // The directions are tilted along with the ground, so on an even slope the probes follow
        // its surface and find no edge there.
        const Vec3 place = position + turn * Wp::DIR_TO_SECTOR_LOCAL[size_t(i)] * radius, up = turn.Up();
        if (IsFree(place, probe) && IsFree(place - up * (climb - 0.009f), probe) &&
            IsFree(place + up * (climb + 0.011f), probe))
            flags |= 1 << i;
    }
    return flags;
}

int WpMapper::DoWallCheck(Vec3 position, Vec3 normal, float radius) const {
    const float probe = _currentActorData._radiusActor * RADIUS_PERCENTILE_TOLLERANCE_AT_WALL;
    const Quat turn = Quat::FromTo(Vec3::Up(), normal);
    // Raised so that the ball's underside is a little over 0.35 of the actor's height above the
    // ground; lower things are not felt as walls. With height 1.8 and radius 0.4 the centre is at
    // 0.845 and the underside at 0.641.
    const Vec3 from =
        position + turn.Up() * (probe + PERCENTAGE_HEIGHT_FOR_EDGE_CHECK * _currentActorData._heightActor + 0.011f);
    int flags = 0;
    for (int i = 0; i < Wp::NUM_SECTORS; ++i)
        if (IsWall(from, from + turn * Wp::DIR_TO_SECTOR_LOCAL[size_t(i)] * (probe + radius), probe)) flags |= 1 << i;
    return flags;
}

bool WpMapper::IsWall(Vec3 from, Vec3 to, float radius) const {
    const auto mask = uint32_t(_currentActorData._layerMask);
    std::array<Ref<Collider>, 1> found;
    if (Physics::Overlap(to, radius, mask, Triggers::Ignore, found) == 0) return false;
    // Ground to walk on can rise into the ball as well, so it is a wall only if the ray meets it
    // at a steep place. A gentle ramp is none.
    if (!IsToWalkOn(*found[0])) return true;
    // Long enough to reach the far side of the ball at the end point, not just its centre.
    const auto hit = Physics::Ray(from, to - from, radius + Distance(from, to) + 0.001f, mask, Triggers::Ignore);
    return hit && IsSteep(hit->normal);
}
