// The ways from place to place: walking, dropping, falling and jumping.
#include <algorithm>
#include <array>
#include <map>

#include "ai/navigation/mapper/WpMapper.h"
#include "engine/core/PlaneExtensions.h"
#include "runtime/physics/Physics.h"

namespace {

constexpr float RADIUS_PERCENTILE_GAP_LINK_CHECK = 0.15f;  // of the actor's radius, as the next one
constexpr float RADIUS_PERCENTILE_FALL_LINK_CHECK = 1.5f;
constexpr float HighestStep = 0.26f;  // of the actor's height: what it steps over
constexpr float Stride = 0.1f;        // metres between two looks at the ground

using Extensions::Level;

float LevelDistance(const Wp& a, const Wp& b) { return Level(b._pPosition() - a._pPosition()).Length(); }

// Gives null for an empty list, so a caller has to test the result or know that the list holds
// something.
Wp* NearestOnTheLevel(const Wp& from, const std::vector<Wp*>& others) {
    const auto nearest = std::ranges::min_element(others, {}, [&](const Wp* wp) { return LevelDistance(from, *wp); });
    return nearest == others.end() ? nullptr : *nearest;
}

}  // namespace

// One way only: the sector is the one in which the target lies as seen from the first place.
// Whoever wants a way back links a second time, as LinkRide does.
void WpMapper::Link(Wp& from, eLinkType type, Wp& to) {
    from.AddLinkToWpFromMapTool(from.GetSectorFlagFromWorldSpaceDirection(to._pPosition() - from._pPosition()), type,
                                to);
}

void WpMapper::LinkRide(Vec3 from, Vec3 to) {
    const auto nearest = [this](Vec3 point) {
        return std::ranges::min_element(_wpIterate, {},
                                        [&](const auto& wp) { return Distance(wp->_pPosition(), point); });
    };
    // With no places at all both searches give the end iterator, so the test for equality also
    // keeps it from being dereferenced.
    const auto start = nearest(from), end = nearest(to);
    if (start == end) return;
    Link(**start, eLinkType::WALK, **end);
    Link(**end, eLinkType::WALK, **start);
}

// The ray stops short of its goal by the last argument, so that the surface at the goal itself
// does not count as an obstacle.
bool WpMapper::IsClear(Vec3 from, Vec3 to, float shorter) const {
    return !Physics::Ray(from, to - from, Distance(from, to) - shorter, uint32_t(_currentActorData._layerMask),
                         Triggers::Ignore);
}

// ---- walking ----

bool WpMapper::MayWalk(const Wp& from, const Wp& to) const {
    const Vec3 way = to._pPosition() - from._pPosition();
    const float length = way.Length(), slope = _currentActorData._slopeMaxDeg * DegreesToRadians;
    const eLocalSectorFlags sector = from.GetSectorFlagFromWorldSpaceDirection(way);
    // The length is that of the sloping way itself, hence the sine and not the tangent: at 30
    // degrees a way of 2 metres may rise or sink by 1 metre. The last two sides of the test are
    // looked at from both ends, since an edge at the target that faces back here also breaks the
    // way.
    return way.y <= std::cos(slope) && std::abs(way.y) <= length * std::sin(slope) + 0.001f &&
           !from.HasWallInSector(sector) && !from.HasEdgeInSector(sector) && !to.HasEdgeInDirection(-way);
}

// In each direction to the nearest place that nothing stands before.
void WpMapper::UpdateGenerateLinksWalk(size_t index) {
    Wp& wp = *_wpIterate[index];
    // Links of every type go, not just the walking ones, so this has to run before falls and jumps
    // are added.
    wp._linkIterate.clear();
    const float reach = _currentActorData._radiusWpMax * 2.1f;
    const Vec3 head = Vec3::Up() * (_currentActorData._heightActor - _currentActorData._radiusActor);
    // The sectors that already have their link, as bits. The neighbours come nearest first, so the
    // first that passes all tests takes the sector and farther ones are skipped.
    int done = 0;
    for (Wp* other : _neighbours->Near(wp._pPosition(), reach)) {
        const Vec3 way = other->_pPosition() - wp._pPosition();
        const int sector = int(wp.GetSectorFlagFromWorldSpaceDirection(way));
        // The search also gives places whose round merely touches the reach, so the true distance
        // is tested again.
        if (other == &wp || done & sector || way.Length() > reach || !MayWalk(wp, *other)) continue;
        std::array<RayHit, 1> hits;
        // A ball as wide as the actor is pushed along at head height. When it hits something the
        // sector stays open, and a farther place in it may still be linked.
        if (Physics::SweepAll(wp._pPosition() + head, _currentActorData._radiusActor, way, way.Length(),
                              uint32_t(_currentActorData._layerMask), Triggers::Ignore, hits))
            continue;
        Link(wp, eLinkType::WALK, *other);
        done |= sector;
    }
}

// A hole in the ground, wider than the actor's foot.
bool WpMapper::HasGap(Vec3 from, Vec3 to) const {
    // The probe is a small ball, and each step is as long as the ball is wide, so that the probes
    // touch and no stretch is left out. An actor radius of 0.5 gives a ball of 0.075 and steps of
    // 0.15 metres. The radius must be above zero, or the place would not advance.
    const float radius = _currentActorData._radiusActor * RADIUS_PERCENTILE_GAP_LINK_CHECK;
    for (Vec3 place = from; !SamePoint(place, to); place = MoveTowards(place, to, 2 * radius))
        if (IsFree(place, radius) && !Physics::Ray(place, -Vec3::Up(), _currentActorData._radiusActor,
                                                   uint32_t(_currentActorData._layerMask), Triggers::Ignore))
            return true;
    return false;
}

// More than a step, or a slope on which one slides.
bool WpMapper::IsTooHighOrSteep(Vec3 from, Vec3 to) const {
    // Follows the real ground and not the straight line between the places. Only a rise counts;
    // ground that sinks lowers the level against which the next look is measured.
    const float step = HighestStep * _currentActorData._heightActor;
    float ground = from.y;
    bool wasSteep = false;
    for (Vec3 place = from; !SamePoint(place, to);) {
        place = MoveTowards(place, to, Stride);
        // Starts half a body above the higher of line and ground, so as not to begin inside a
        // rise. For an actor 2 metres tall it looks from 1 metre above to 3 metres below.
        const Vec3 above{place.x, std::max(ground, place.y) + _currentActorData._heightActor / 2, place.z};
        const auto hit = Physics::Ray(above, -Vec3::Up(), _currentActorData._heightActor * 2,
                                      uint32_t(_currentActorData._layerMask), Triggers::Ignore);
        // Where no ground is found, the last known height and steepness stay in force for the next
        // look.
        if (!hit) continue;
        const bool isSteep = IsSteep(hit->normal) && hit->point.y > ground;
        // One steep spot alone is let pass, as it may be the face of a step; two in a row are a
        // slope. For an actor 2 metres tall, a rise of more than 0.52 metres between two looks is
        // too high.
        if (hit->point.y - ground > step || (isSteep && wasSteep)) return true;
        wasSteep = isSteep;
        ground = hit->point.y;
    }
    return false;
}

void WpMapper::UpdateRemoveGapLinks(size_t index) {
    Wp& wp = *_wpIterate[index];
    // Judges the walking links again, now by the ground between the places. What goes is added to
    // the operation counter.
    _counterOperation += int(std::erase_if(wp._linkIterate, [&](WpLink& link) {
        const auto target = _wpLookUp.find(link._idWp);
        if (target == _wpLookUp.end()) return true;
        const Vec3 from = wp._pPosition(), to = target->second->_pPosition();
        if (HasGap(from, to)) return true;
        // A way that cannot be walked but has no gap may remain as a jump, if it rises by less
        // than the highest jump. With a limit of 1.5 metres a rise of 1 stays, and one of 1.5
        // goes.
        if (!IsTooHighOrSteep(from, to)) return false;
        link._type = eLinkType::JUMP;
        return _currentActorData._distJumpMaxVert <= to.y - from.y;
    }));
}

// ---- down and up ----

void WpMapper::UpdateGenerateLinksFall(size_t index) {
    // At most one link for each sector with an edge. The walking links must be there already,
    // since a place reached on foot needs no fall.
    Wp& wp = *_wpIterate[index];
    const WpActor& actor = _currentActorData;
    const float steepest = std::tan(actor._slopeMaxDeg * DegreesToRadians);
    for (int i = 0; i < Wp::NUM_SECTORS; ++i) {
        const eLocalSectorFlags sector = Wp::GetSectorFlagFromIndex(i);
        if (!wp.HasEdgeInSector(sector)) continue;
        const Vec3 place = wp._pPosition();
        // A point at head height, one actor radius out over the edge: from here the actor would
        // come down.
        const Vec3 over =
            place + Vec3::Up() * actor._heightActor + Wp::DIR_TO_SECTOR_LOCAL[size_t(i)] * actor._radiusActor;
        // The line runs down from this point, drawn in by a radius at both ends. With height 2,
        // radius 0.5 and a fall of 10 it goes from 1.5 above the place to 9.5 below it.
        std::vector<Wp*> others =
            _neighbours->Near(over - Vec3::Up() * actor._radiusActor,
                              over - Vec3::Up() * (actor._distFallMax + actor._heightActor - actor._radiusActor),
                              actor._radiusActor * RADIUS_PERCENTILE_FALL_LINK_CHECK);
        // What remains lies in this sector, lower but within the fall limit, and deeper than a
        // walkable slope would lead: at 45 degrees, 2 metres out means more than 2 metres down.
        // The ray runs beside the direct way, shifted up and outwards, so that the edge itself
        // does not block it.
        std::erase_if(others, [&](const Wp* other) {
            const Vec3 way = other->_pPosition() - place;
            return other == &wp || wp.HasLinkToWpOfType(other->_uId, eLinkType::WALK) ||
                   wp.GetSectorFlagFromWorldSpaceDirection(way) != sector || way.y >= 0 ||
                   -way.y > actor._distFallMax || -way.y <= Level(way).Length() * steepest ||
                   !IsClear(over, over + way, actor._radiusActor * RADIUS_PERCENTILE_GAP_LINK_CHECK + 0.01f);
        });
        if (Wp* const below = NearestOnTheLevel(wp, others)) {
            // A depth that a jump could climb again is a drop, a greater one a fall. With a jump
            // limit of 1.5 metres, 1.2 is a drop and 3 a fall.
            const bool isLow = place.y - below->_pPosition().y <= actor._distJumpMaxVert;
            wp.AddLinkToWpFromMapTool(sector, isLow ? eLinkType::DROP : eLinkType::FALL, *below);
        }
    }
}

// At most over one place between.
static bool IsWalk(const Wp& from, const Wp& to) {
    return from.HasLinkToWpOfType(to._uId, eLinkType::WALK) ||
           std::ranges::any_of(from._linkIterate, [&](const WpLink& link) {
               return link._type == eLinkType::WALK && link._wplinked->HasLinkToWpOfType(to._uId, eLinkType::WALK);
           });
}

// Up to the edge of what lies higher, or onto a ledge: too high to step on, too low to have an edge.
bool WpMapper::MayJump(const Wp& from, const Wp& to) const {
    const Vec3 place = from._pPosition(), way = to._pPosition() - place;
    const eLocalSectorFlags sector = from.GetSectorFlagFromWorldSpaceDirection(way);
    // A wall in the direction of the jump together with a rise above step height is taken for a
    // ledge. Otherwise the target must have an edge that faces back to the start.
    const bool isLedge = way.y > HighestStep * _currentActorData._heightActor && from.HasWallInSector(sector);
    // Only level or upward jumps pass; the way down is added by the caller. The ray starts a
    // little above the ground, so as not to hit it at once, and ends at head height over the
    // target.
    return &from != &to && way.y >= 0 && way.y <= _currentActorData._distJumpMaxVert &&
           (isLedge || to.HasEdgeInSector(Wp::GetOppositeSector(sector))) && !IsWalk(from, to) &&
           IsClear(place + Vec3::Up() * 0.01f, to._pPosition() + Vec3::Up() * _currentActorData._heightActor, 0.01f);
}

void WpMapper::UpdateGenerateLinksJump(size_t index) {
    Wp& wp = *_wpIterate[index];
    const Vec3 place = wp._pPosition();
    const float high = _currentActorData._distJumpMaxVert, far = _currentActorData._distJumpMaxHoriz;
    std::map<eLocalSectorFlags, std::vector<Wp*>> bySector;
    // The line is shortened by the sideways reach, which the search adds again at its end: 3 high
    // and 1 far gives a line of 2 metres. MayJump sorts out whatever lies too high or below.
    for (Wp* other : _neighbours->Near(place, place + Vec3::Up() * (high - far), far))
        if (MayJump(wp, *other))
            bySector[wp.GetSectorFlagFromWorldSpaceDirection(other->_pPosition() - place)].push_back(other);
    for (const auto& [sector, others] : bySector) {
        // A sector gets its list only when a place is put into it, so there is a nearest one.
        Wp& above = *NearestOnTheLevel(wp, others);
        wp.AddLinkToWpFromMapTool(sector, eLinkType::JUMP, above);
        // The way down may exist since the falls were made, which is why those have to come first.
        if (above.HasLinkToWpOfType(wp._uId, eLinkType::FALL) || above.HasLinkToWpOfType(wp._uId, eLinkType::DROP))
            continue;
        const eLocalSectorFlags back = Wp::GetOppositeSector(sector);
        // Back from an edge it is a jump, and from a ledge without one a drop.
        above.AddLinkToWpFromMapTool(back, above.HasEdgeInSector(back) ? eLinkType::JUMP : eLinkType::DROP, wp);
        above.RemoveDuplicateJumpDownLinks();
    }
}
