/*
 * Tests balls and blocks for overlap and finds where a line enters one. DoSimpleShapesOverlap puts
 * the ball first and gives none for a pair without a ball, even two blocks, so its caller needs
 * another way for those. EnterSimpleShape takes the line into the shape's own space, lets
 * EnterBall or EnterBlock solve it there, and turns the normal back into the world.
 */
#include "runtime/physics/SimpleShapes.h"

#include <algorithm>
#include <cmath>

namespace {

bool IsBall(const btCollisionObject& object) {
    return object.getCollisionShape()->getShapeType() == SPHERE_SHAPE_PROXYTYPE;
}
bool IsBlock(const btCollisionObject& object) {
    return object.getCollisionShape()->getShapeType() == BOX_SHAPE_PROXYTYPE;
}
btScalar RadiusOf(const btCollisionObject& ball) {
    return static_cast<const btSphereShape*>(ball.getCollisionShape())->getRadius();
}
btVector3 HalfSizesOf(const btCollisionObject& block) {
    return static_cast<const btBoxShape*>(block.getCollisionShape())->getHalfExtentsWithMargin();
}

bool DoesBallMeet(const btCollisionObject& ball, const btCollisionObject& other) {
    const btVector3& centre = ball.getWorldTransform().getOrigin();
    btScalar reach = RadiusOf(ball);
    btVector3 way;
    if (IsBall(other)) {
        reach += RadiusOf(other);
        way = other.getWorldTransform().getOrigin() - centre;
    } else {
        const btVector3 inBlock = other.getWorldTransform().invXform(centre), half = HalfSizesOf(other);
        // Clamping the centre gives the block's nearest point: with half sizes of 1, a centre at x
        // = 3 gives x = 1, which a ball of radius 2 just touches. A centre inside gives a distance
        // of 0.
        btVector3 nearest = inBlock;
        nearest.setMax(-half);
        nearest.setMin(half);
        way = nearest - inBlock;
    }
    return way.length2() <= reach * reach;
}

// Both in the shape's own space.
std::optional<LineEntry> EnterBall(btScalar radius, const btVector3& from, const btVector3& way) {
    const btScalar towards = -from.dot(way), outside = from.length2() - radius * radius;
    // A line without length has towards 0 and leaves here, before the division by its length.
    if (towards <= 0 || outside <= 0) return {};
    const btScalar length2 = way.length2(), root = towards * towards - length2 * outside;
    if (root < 0) return {};
    // The smaller root is the entry. Radius 1, from x = -3, way 4: towards 12, outside 8, root 144
    // - 128 = 16, share (12 - 4) / 16 = 0.5.
    const btScalar share = (towards - std::sqrt(root)) / length2;
    if (share > 1) return {};
    return LineEntry{share, (from + way * share) / radius};
}

// The line is inside from the latest begin to the earliest end over the three axes; the axis with
// the latest begin gives the normal.
std::optional<LineEntry> EnterBlock(const btVector3& half, const btVector3& from, const btVector3& way) {
    LineEntry entry{-1, {}};
    btScalar end = 1;
    for (int axis = 0; axis < 3; ++axis) {
        if (way[axis] == 0) {
            if (std::abs(from[axis]) > half[axis]) return {};
            continue;
        }
        const btScalar side = way[axis] > 0 ? -1 : 1;  // that it comes from
        const btScalar begins = (side * half[axis] - from[axis]) / way[axis];
        end = std::min(end, (-side * half[axis] - from[axis]) / way[axis]);
        if (begins <= entry.share) continue;
        entry = {begins, btVector3(0, 0, 0)};
        entry.normal[axis] = side;
    }
    // Below 0 the line began inside or has passed the block; beyond end it misses or stops short.
    if (entry.share < 0 || entry.share > end) return {};
    return entry;
}

}  // namespace

bool IsSimple(const btCollisionObject& object) { return IsBall(object) || IsBlock(object); }

std::optional<bool> DoSimpleShapesOverlap(const btCollisionObject& a, const btCollisionObject& b) {
    if (IsBall(a) && IsSimple(b)) return DoesBallMeet(a, b);
    if (IsBall(b) && IsSimple(a)) return DoesBallMeet(b, a);
    return {};
}

// Needs an object that passes IsSimple: what is no ball is cast to a block.
std::optional<LineEntry> EnterSimpleShape(const btCollisionObject& object, const btVector3& from, const btVector3& to) {
    const btTransform& pose = object.getWorldTransform();
    const btVector3 begin = pose.invXform(from), way = pose.invXform(to) - begin;
    auto entry = IsBall(object) ? EnterBall(RadiusOf(object), begin, way) : EnterBlock(HalfSizesOf(object), begin, way);
    if (entry) entry->normal = pose.getBasis() * entry->normal;
    return entry;
}
