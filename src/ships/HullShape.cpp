/*
 * Finds the step that brings one hull clear of another. Each counts as a keel, the line between
 * the centres of its round ends, with half its width of room about it; so two hulls overlap when
 * their keels cross or are nearer than both half widths together. WayOutOf moves a copy and
 * returns how far it got.
 */
#include "ships/HullShape.h"

#include "engine/data/MathHelper.h"

namespace {

struct Keel {
    Vec2 aft, fore;
};

Keel KeelOf(const HullShape& hull) {
    const Vec3 aft = hull.Aft(), fore = hull.Fore();
    return {{aft.x, aft.z}, {fore.x, fore.z}};
}

bool AreCrossed(const Keel& a, const Keel& b) {
    const auto side = [](const Keel& keel, Vec2 point) {
        return MathHelper::Vector2Cross(keel.fore - keel.aft, point - keel.aft) > 0;
    };
    return side(a, b.aft) != side(a, b.fore) && side(b, a.aft) != side(b, a.fore);
}

// From the other keel to this one.
Vec2 ShortestWay(const Keel& keel, const Keel& other) {
    using MathHelper::ClosestPointOnLineSegment2D;
    // Unless two lines cross, the shortest way between them touches an end of one, so four
    // candidates suffice.
    Vec2 shortest{1e6f, 0};
    for (const Vec2 way : {keel.aft - ClosestPointOnLineSegment2D(keel.aft, other.aft, other.fore),
                           keel.fore - ClosestPointOnLineSegment2D(keel.fore, other.aft, other.fore),
                           ClosestPointOnLineSegment2D(other.aft, keel.aft, keel.fore) - other.aft,
                           ClosestPointOnLineSegment2D(other.fore, keel.aft, keel.fore) - other.fore})
        if (way.Length() < shortest.Length()) shortest = way;
    return shortest;
}

Vec3 StepOutOf(const HullShape& hull, const HullShape& other) {
    const float room = hull.halfWidth + other.halfWidth;
    const Keel own = KeelOf(hull), theirs = KeelOf(other);
    const Vec2 way = ShortestWay(own, theirs);
    const float length = way.Length();
    const bool crosses = AreCrossed(own, theirs);
    if (!crosses && length >= room) return {};
    // Whoever has run through the other goes back on the way he came.
    const Vec2 out = length > 1e-3f ? way / (crosses ? -length : length)
                                    : Vec2{hull.place.x - other.place.x, hull.place.z - other.place.z}.Normalised();
    // Half widths of 2 each make a room of 4. Keels 1 apart need 3 more; if they cross, with 1 as
    // the shortest way back, the hull goes that 1 and then the whole 4, so 5.
    const Vec2 move = out * (crosses ? room + length : room - length);
    return {move.x, 0, move.y};
}

}  // namespace

// Where the first step leads from one end to the other, there is a second one.
Vec3 HullShape::WayOutOf(const HullShape& other) const {
    HullShape moved = *this;
    for (int step = 0; step < 2; ++step) moved.place += StepOutOf(moved, other);
    return moved.place - place;
}
