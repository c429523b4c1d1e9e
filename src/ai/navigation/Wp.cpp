/*
 * Turns directions into eighths of a circle round a place and keeps its links sorted by them. A
 * world direction goes through the scene object into local space, becomes a flag there, and from
 * the flag an index. InitWp has to find the scene object before InitLinks runs, which then sorts
 * the links and notes where each sector's row ends; the lookup by sector rests on those ends. The
 * tool half builds places, adds links and thins them out.
 */
#include "ai/navigation/Wp.h"

#include <algorithm>
#include <bit>

#include "ai/navigation/WpActorData.h"
#include "ai/navigation/WpMap.h"
#include "engine/core/PlaneExtensions.h"

DESCRIBE(WpLink, void, _type, _idWp, _dist, _sector)
DESCRIBE(Wp, void, _uId, _isMergedWp, _actorType, _flagsEdges, _flagsWalls, _linkIterate, _goName)

// ---- directions ----

eLocalSectorFlags Wp::GetSectorFlagFromLocalDirection(Vec3 dir) {
    // Height is dropped first, so a slope does not shift the sector; straight up or down leaves
    // nothing and counts as the front.
    const Vec3 level = Extensions::Level(dir).Normalised();
    if (level == Vec3()) return eLocalSectorFlags::FRWRD;
    // The clamp keeps rounding from pushing the cosine past 1, where acos gives no number. At 100
    // degrees (100 - 22.501) / 45 is 1.72, so index 2: RIGHT, or on the left 8 - 2 = 6, LEFT. At
    // exactly 22.5 it is still 0.
    const float angle = std::acos(std::clamp(level.z, -1.f, 1.f)) * RadiansToDegrees;
    // What lies between two belongs to the one nearer the front.
    const int index = std::max(int(std::ceil((angle - 22.501f) / 45)), 0);
    return GetSectorFlagFromIndex(level.x > 0 ? index : (NUM_SECTORS - index) % NUM_SECTORS);
}

int Wp::GetSectorIndexFromFlag(eLocalSectorFlags flag) {
    const auto bits = uint32_t(flag);
    // No bit, several bits or a bit above the eighth all give 0, so the result is always a valid
    // sector.
    return std::has_single_bit(bits) && bits < 1 << NUM_SECTORS ? std::countr_zero(bits) : 0;
}
eLocalSectorFlags Wp::GetSectorFlagFromIndex(int index) {
    return eLocalSectorFlags(index > 0 && index < NUM_SECTORS ? 1 << index : 1);
}
eLocalSectorFlags Wp::GetOppositeSector(eLocalSectorFlags flag) {
    // Half a turn is four sectors: LEFT is 6, (6 + 4) % 8 = 2 is RIGHT.
    return GetSectorFlagFromIndex((GetSectorIndexFromFlag(flag) + NUM_SECTORS / 2) % NUM_SECTORS);
}

eLocalSectorFlags Wp::GetSectorFlagFromWorldSpaceDirection(Vec3 worldDir) const {
    return _go ? GetSectorFlagFromLocalDirection(_go->transform().DirectionToLocal(worldDir))
               : eLocalSectorFlags::FRWRD;
}
int Wp::GetSectorIndexFromWorldSpaceDirection(Vec3 worldDir) const {
    return GetSectorIndexFromFlag(GetSectorFlagFromWorldSpaceDirection(worldDir));
}

bool Wp::HasEdgeInDirection(Vec3 worldDir) const {
    // Without a scene object the direction would fall back to FRWRD and could report an edge
    // there, hence the check.
    return _go && HasEdgeInSector(GetSectorFlagFromWorldSpaceDirection(worldDir));
}

bool Wp::IsCloser(const Wp& other, eLocalSectorFlags own, eLocalSectorFlags others) const {
    // Of several shared sectors just the lowest bit counts: RIGHT and BACK together are 20, which
    // picks RIGHT, so the other place must lie to the LEFT.
    const auto common = uint32_t(own) & uint32_t(others);
    if (!_go || !common) return false;
    const Vec3 way = (other._pPosition() - _pPosition()).Normalised();
    return GetSectorFlagFromWorldSpaceDirection(way) ==
           GetOppositeSector(GetSectorFlagFromIndex(std::countr_zero(common)));
}

void Wp::_pRadius(float radius) {
    // The scale is the diameter; the getter halves it again.
    if (_go) _go->transform().SetLocalScale(Vec3::One() * (2 * radius));
}

// ---- links ----

std::span<const WpLink> Wp::GetLinksInSectorByIndex(int index) const {
    // A sector's row starts where the one before it ends. Before InitLinks all ends are 0 and the
    // span is empty; a change to the list makes spans and ends stale.
    const size_t sector = index > 0 && index < NUM_SECTORS ? size_t(index) : 0, begin = _sectorEnds[sector];
    return std::span(_linkIterate).subspan(begin, _sectorEnds[sector + 1] - begin);
}

bool Wp::HasLinkToWp(uint32_t id) const { return std::ranges::count(_linkIterate, id, &WpLink::_idWp) > 0; }
bool Wp::HasLinkToWpOfType(uint32_t id, eLinkType type) const {
    return std::ranges::any_of(_linkIterate,
                               [&](const WpLink& link) { return link._idWp == id && link._type == type; });
}
eLinkType Wp::GetLinkTypeToWp(uint32_t id) const {
    eLinkType highest = eLinkType::WALK;
    for (const WpLink& link : _linkIterate)
        if (link._idWp == id) highest = std::max(highest, link._type);
    return highest;
}

// ---- loading ----

void Wp::InitWp(const WpMap& map) {
    if (!_go) _go = map.FindObject(_goName);
}

void Wp::InitLinks(const WpMap& map) {
    const auto sector = [](const WpLink& link) { return GetSectorIndexFromFlag(link._sector); };
    // Stable, so that links of one sector keep their stored order.
    std::ranges::stable_sort(_linkIterate, {}, sector);
    _sectorEnds = {};
    for (WpLink& link : _linkIterate) {
        // Counts go one slot up and are then summed. Two links in sector 0 and one in sector 2
        // give 0, 2, 0, 1, which becomes 0, 2, 2, 3, and 3 from there on.
        ++_sectorEnds[size_t(sector(link)) + 1];
        link._wplinked = map.FindWpFromId(link._idWp);
        if (link._wplinked) link._dirWorld = (link._wplinked->_pPosition() - _pPosition()).Normalised();
    }
    for (size_t i = 0; i < NUM_SECTORS; ++i) _sectorEnds[i + 1] += _sectorEnds[i];
}

// ---- making a map ----

void Wp::SetupForTool(Vec3 position, Vec3 normal, const WpActor& actorType, SceneObject& parent) {
    _actorType = actorType._name;
    // The id must be set before this, as the name is built from it, and InitWp finds the object
    // again by that name.
    _goName = _actorType + "_" + std::to_string(_uId);
    _go = SceneObject::Create(_goName, &parent);
    _go->transform().SetPosition(position);
    _go->transform().SetUp(normal);
    _pRadius(actorType._radiusActor);
}

void Wp::AddLinkToWpFromMapTool(eLocalSectorFlags sector, eLinkType type, Wp& target) {
    const Vec3 way = target._pPosition() - _pPosition();
    // One way only; a way back needs a call on the target.
    _linkIterate.push_back({type, target._uId, way.Length(), sector, &target, way.Normalised()});
}

void Wp::RemoveDuplicateLinks() {
    std::vector<WpLink> kept;
    for (const WpLink& link : _linkIterate) {
        const auto same = std::ranges::find(kept, link._idWp, &WpLink::_idWp);
        // A higher type takes over the slot of the first link, so the order of targets stays; on a
        // tie the first link stays.
        if (same == kept.end()) kept.push_back(link);
        else if (link._type > same->_type) *same = link;
    }
    _linkIterate = std::move(kept);
}

void Wp::RemoveDuplicateJumpDownLinks() {
    // A level jump counts as down too; jumps that lead up are all kept.
    const auto leadsDown = [](const WpLink& link) { return link._type == eLinkType::JUMP && link._dirWorld.y <= 0; };
    std::array<const WpLink*, NUM_SECTORS> shortest{};
    const auto best = [&](const WpLink& link) -> auto& {
        return shortest[size_t(GetSectorIndexFromFlag(link._sector))];
    };
    // These are pointers into the list, so it must stay untouched until the kept links are copied
    // out.
    for (const WpLink& link : _linkIterate)
        if (leadsDown(link) && (!best(link) || link._dist < best(link)->_dist)) best(link) = &link;
    std::vector<WpLink> kept;
    for (const WpLink& link : _linkIterate)
        if (!leadsDown(link) || best(link) == &link) kept.push_back(link);
    _linkIterate = std::move(kept);
}

void Wp::Shutdown() {
    if (_go) Destroy(_go);
    _go = nullptr;
}
