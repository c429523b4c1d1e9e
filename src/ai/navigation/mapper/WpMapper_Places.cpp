// From points on the ground to few places: those that are close together become one.
#include <algorithm>

#include "ai/navigation/mapper/WpMapper.h"

namespace {

constexpr int NUM_GROUPING_CHECKS = 4;            // radii that are tried for each place on open ground
constexpr float DELTA_CHECK_SIZE_MULTIP = 0.25f;  // of what lies between the smallest and the largest
constexpr float GROUP_TYPES_RADIUS_MULTIPLIER = 1.25f;
constexpr float EDGE_MOVEMENT_RADIUS_MULTIPLIER = 0.15f;
// Limits how many places one merge can take in.
constexpr size_t MostNeighbours = 15;

bool IsOpen(const Wp& wp) { return !wp._pHasEdges() && !wp._pHasWalls(); }

}  // namespace

void WpMapper::UpdateGenerateWps(size_t index) {
    const Collision& sample = _collisions[index];
    // The list holds shared pointers, so the plain pointer in the table of ids stays good when the
    // list grows.
    Wp& wp = *_wpIterate.emplace_back(std::make_shared<Wp>());
    wp._uId = _idWpNext++;
    wp._flagsEdges = eLocalSectorFlags(sample._edgeFlags);
    wp._flagsWalls = eLocalSectorFlags(sample._wallFlags);
    wp.SetupForTool(sample._posColl, sample._dirNormal, _currentActorData, *_goWpRoot);
    _wpLookUp[wp._uId] = &wp;
}

// The others become part of the root, unless that grew too large: then nothing changes.
bool WpMapper::EngulfWayPoints(Wp& root, const std::vector<Wp*>& others, bool alterRadius, bool moveRoot) {
    Vec3 centre = root._pPosition(), normal = root._pNormal();
    for (const Wp* wp : others) centre += wp->_pPosition(), normal += wp->_pNormal();
    centre /= float(others.size() + 1);
    // Starts at the actor's size and grows to the far side of each round that is taken in. The
    // largest half side becomes the radius, and it is tested before anything is altered.
    Box box{centre, Vec3::One() * _currentActorData._radiusActor};
    for (const Wp* wp : others)
        box.GrowTo(wp->_pPosition() + (wp->_pPosition() - centre).Normalised() * wp->_pRadius());
    const float radius = std::max({box.halfSizes.x, box.halfSizes.y, box.halfSizes.z});
    if (radius > _currentActorData._radiusWpMax) return false;

    for (Wp* wp : others) {
        // Out of the index first: it looks for the entry in the cell of the place's current
        // position.
        _neighbours->Remove(*wp);
        wp->Shutdown();
    }
    // The index keeps copies of position and radius. So the root is taken out before it moves, and
    // put back once both are final.
    _neighbours->Remove(root);
    if (moveRoot) {
        root._go->transform().SetPosition(centre);
        root._go->transform().SetUp(normal);
    }
    if (alterRadius) root._pRadius(radius);
    // Keeps the root from gathering others in the passes for open ground. It can still be taken in
    // by another place.
    root._isMergedWp = true;
    _neighbours->Add(root);
    return true;
}

void WpMapper::UpdateGroupWpsPass1(size_t index) {
    Wp& wp = *_wpIterate[index];
    if (!wp._go || !IsOpen(wp) || wp._isMergedWp) return;
    const float most = _currentActorData._radiusWpMax, least = _currentActorData._radiusActor;
    for (int i = 0; i < NUM_GROUPING_CHECKS; ++i) {
        // From large to small: with 1 as the most and 0.2 as the least, the radii are 1, 0.8, 0.6
        // and 0.4. The least itself is not tried.
        const float radius = most - float(i) * DELTA_CHECK_SIZE_MULTIP * (most - least);
        const Vec3 place = wp._pPosition(), normal = wp._pNormal();
        if (DoWallCheck(place, normal, radius) || DoEdgeCheck(place, normal, radius)) continue;
        std::vector<Wp*> others = _neighbours->Near(place, radius);
        std::erase_if(others, [&](const Wp* other) {
            // The whole round of the other has to fit inside, not just its centre.
            return other == &wp || !IsOpen(*other) || Distance(other->_pPosition(), place) + other->_pRadius() > radius;
        });
        if (others.empty()) continue;
        // The first radius that is clear and holds others decides. If the merge is refused, no
        // smaller one is tried.
        EngulfWayPoints(wp, others, true, true);
        return;
    }
}

// Pushes the place away from its edges. Two neighbouring edges add up to a diagonal push, and two
// opposite ones cancel out. The index is not told of the move, so it must not hold the place at
// that time.
void WpMapper::UpdateMovingEdges(size_t index) {
    Wp& wp = *_wpIterate[index];
    const Transform& place = wp._go->transform();
    Vec3 back;
    for (int i = 0; i < Wp::NUM_SECTORS; ++i)
        if (wp.HasEdgeInSector(Wp::GetSectorFlagFromIndex(i)))
            back -= place.DirectionToWorld(Wp::DIR_TO_SECTOR_LOCAL[size_t(i)]);
    wp._go->transform().SetPosition(place.Position() + back * (wp._pRadius() * EDGE_MOVEMENT_RADIUS_MULTIPLIER));
}

std::vector<Wp*> WpMapper::FewNear(Wp& wp) const {
    const Vec3 place = wp._pPosition();
    const float radius = wp._pRadius() * GROUP_TYPES_RADIUS_MULTIPLIER;
    std::vector<Wp*> others = _neighbours->Near(place, radius);
    // The place itself goes before the list is cut, so that it takes up none of the slots. The
    // list is sorted by distance, so the cut keeps the nearest.
    std::erase(others, &wp);
    others.resize(std::min(others.size(), MostNeighbours));
    // The search counts rounds that merely touch; here the centre has to lie within the radius.
    std::erase_if(others, [&](const Wp* other) { return Distance(other->_pPosition(), place) > radius; });
    return others;
}

// Twice over: first only those farther from the edge are taken in, or from the wall.
void WpMapper::GroupAlong(size_t index, eLocalSectorFlags Wp::*flags, bool (Wp::*isCloser)(const Wp&) const) {
    // The index runs through the list twice: with 100 places, 30 and 130 both mean place 30, in
    // the first and in the second pass.
    Wp& wp = *_wpIterate[index % _wpIterate.size()];
    const bool isFirstPass = index < _wpIterate.size();
    if (!wp._go || !int(wp.*flags)) return;
    std::vector<Wp*> others = FewNear(wp);
    std::erase_if(others,
                  [&](const Wp* other) { return !int(other->*flags) || (isFirstPass && !(wp.*isCloser)(*other)); });
    // Neither moved nor widened, so the root keeps its position along the edge or wall.
    if (!others.empty()) EngulfWayPoints(wp, others, false, false);
}
void WpMapper::UpdateGroupEdgeWps(size_t index) { GroupAlong(index, &Wp::_flagsEdges, &Wp::IsCloserToEdge); }
void WpMapper::UpdateGroupWallWps(size_t index) { GroupAlong(index, &Wp::_flagsWalls, &Wp::IsCloserToWall); }

void WpMapper::UpdateGroupWpsPass2(size_t index) {
    Wp& wp = *_wpIterate[index];
    if (!wp._go || !IsOpen(wp) || wp._isMergedWp) return;
    std::vector<Wp*> others = FewNear(wp);
    // A larger place is not swallowed by a smaller one; equal ones may be.
    std::erase_if(others, [&](const Wp* other) { return !IsOpen(*other) || other->_pRadius() > wp._pRadius(); });
    if (!others.empty()) EngulfWayPoints(wp, others, false, false);
}

void WpMapper::UpdatePopulateTables(size_t index) { _wpLookUp[_wpIterate[index]->_uId] = _wpIterate[index].get(); }
