/*
 * Builds a grid of standing places from ray casts, links them to their neighbours and drops links
 * whose line of sight is blocked; in the game the map is rebuilt from stored records. The work
 * runs as routines spread over frames: plotting starts generating, generating starts validating,
 * and that ends in idle. Saving has to be asked for separately. All of it works on _map, ordered
 * by x, z and height; _index and the links hold plain pointers into it, which stay good while
 * entries are added but not once it is cleared.
 */
#include "ai/navigation/LevelMap.h"

#include <algorithm>
#include <array>

#include "progression/GlobalDefines.h"
#include "runtime/core/Application.h"
#include "runtime/core/Log.h"
#include "runtime/core/Random.h"
#include "runtime/core/Text.h"
#include "runtime/physics/Physics.h"

DESCRIBE(LevelMap, Component, _showMap, _showCoOrds, _loadOnRun, _startPosTrans, _levelExtents, _characterRadius,
         _characterHeight, _verticalStepMax, _verticalJumpMax, _storedData)

namespace {

// The first is the amount of work between two frames, the second limits how far LinkTo looks
// across a gap.
constexpr int NUM_ITERATIONS_PER_FRAME = 50, LIMIT_LOOKAHEAD = 4;
constexpr float CAST_HEIGHT = 100;  // metres
// In the order of eLink, so an index here is also the direction of a link. The second number is z,
// and 3 is one cell, as in POS_INTERVAL.
constexpr Vec2 LINK_OFFSETS[] = {{0, 3}, {3, 3}, {3, 0}, {3, -3}, {0, -3}, {-3, -3}, {-3, 0}, {-3, 3}};

void Tell(const std::string& text) { Log::Info("LevelMap - " + text); }

// The entry with the nearest key, the lower one of two; none in an empty map.
template <class V>
V* Nearest(std::map<float, V>& map, float key) {
    if (map.empty()) return nullptr;
    const auto above = map.lower_bound(key);
    if (above == map.begin()) return &above->second;
    const auto below = std::prev(above);
    // With keys 0 and 3, a key of 1.5 is equally far from both and gets 0, while 1.6 gets 3.
    return above == map.end() || key - below->first <= above->first - key ? &below->second : &above->second;
}

}  // namespace

float LevelMap::RoundToNearestCoOrd(float value) {
    const float cells = std::abs(value) / POS_INTERVAL;
    // 4.5 is 1.5 cells, which ceil(1.0) makes 1, so the result is 3; 4.6 gives 6. The sign is put
    // back afterwards, so both sides of zero round alike, and adding zero turns a minus zero into
    // a plain one.
    return std::copysign(std::ceil(cells - 0.5f) * POS_INTERVAL, value) + 0.f;
}

// ---- one thing after the other ----

void LevelMap::MapLevel() {
    Tell("Request To Start Mapping Procedure");
    if (Application::IsPlaying()) return Log::Warning("LevelMap - Aborting procedure because we are not in tools");
    if (_pIsWorking()) return Log::Warning("LevelMap - already running new request to start ignored. ");
    if (!_map.empty()) Tell("Map already exists, this data will be lost");
    SwitchToState(eState::PLOTTING_POSIITONS);
}

// What is said when a state finds no map, or no data, to work on; none for those that need nothing.
const char* LevelMap::Missing(eState state) const {
    if (state == eState::LOADING_DATA) return _storedData.empty() ? "No saved Data found" : nullptr;
    if (!_map.empty()) return nullptr;
    switch (state) {
        case eState::GENERATING_LINKS: return "No map found, Links Not generated";
        case eState::VALIDATING_LINKS: return "No map found, Links Not Validated";
        case eState::SAVING_DATA: return "No map found, nothing saved";
        default: return nullptr;
    }
}

Routine LevelMap::Work(eState state) {
    switch (state) {
        case eState::PLOTTING_POSIITONS: return PlotPositions();
        case eState::GENERATING_LINKS: return GenerateLinks();
        case eState::VALIDATING_LINKS: return ValidateLinks();
        case eState::SAVING_DATA: return SaveData();
        default: return LoadData();
    }
}

// Routines call this as their last step, so a short one may have started its successor and set
// _work before Start returns here. Storing the finished handle then would lose the one that runs.
void LevelMap::SwitchToState(eState state) {
    // The old routine has to end first, or two of them would change the same map.
    Stop(_work);
    _stateCurrent = state;
    Tell("changing To State " + Enum<eState>::Name(state));
    if (state == eState::IDLE) return;
    if (const char* const problem = Missing(state)) {
        Tell(problem);
        return SwitchToState(eState::IDLE);
    }
    // Work that takes no time has gone on to the next state by now.
    if (const RoutineHandle work = Start(Work(state)); !work.IsDone()) _work = work;
}

std::string LevelMap::_pStatusString() const {
    switch (_stateCurrent) {
        case eState::IDLE: return "IDLE";
        case eState::PLOTTING_POSIITONS:
            return Format("Plotting Positions: {0}, Pending: {1}", _index.size(), _plotsToScan.size());
        case eState::GENERATING_LINKS: return Format("Generating links: {0}", _numLinksGenerated);
        // ValidateLinks starts _numLinksGenerated again from zero, so here it is the number of
        // links that passed.
        case eState::VALIDATING_LINKS:
            return Format("Validating links: {0}, Invalid: {1}", _numLinksGenerated, _numLinksInvalid);
        case eState::SAVING_DATA: return Format("Saving Data: {0} / {1}", _storedData.size(), _index.size());
        case eState::LOADING_DATA: return "Loading Data";
    }
    return "UNKNOWN";
}

void LevelMap::OnCreation() {
    if (Application::IsPlaying() && _loadOnRun && !_storedData.empty()) SwitchToState(eState::LOADING_DATA);
}
void LevelMap::_pGoMovableParent(const Ref<SceneObject>& value) {
    // Set before loading, because LoadData asks for it when it works out places in the world.
    _goMovableParent = value;
    SwitchToState(eState::LOADING_DATA);
}

std::vector<PosData*> LevelMap::Positions() {
    std::vector<PosData*> positions;
    for (auto& [x, column] : _map)
        for (auto& [z, floors] : column)
            for (auto& [height, position] : floors) positions.push_back(&position);
    return positions;
}

// ---- places ----

Routine LevelMap::PlotPositions() {
    _map.clear();
    // These pointers lead into _map, so they have to go with it.
    _index.clear();
    _startPos = {};
    if (_startPosTrans) {
        const Vec3 start = _startPosTrans->Position();
        _startPos = {RoundToNearestCoOrd(start.x), RoundToNearestCoOrd(start.z)};
    }
    _plotsToScan = {_startPos};
    for (int done = 0; !_plotsToScan.empty(); ++done) {
        // done runs from 0 to 50 before this holds, which makes 51 entries of the queue a frame.
        if (done > NUM_ITERATIONS_PER_FRAME) {
            done = 0;
            co_await NextFrame();
        }
        // Taken from the front while neighbours join at the back, so the map grows outwards from
        // the start.
        const Vec2 cell = _plotsToScan.front();
        _plotsToScan.pop_front();
        MapPosition(cell);
    }
    SwitchToState(eState::GENERATING_LINKS);
}

bool LevelMap::IsFree(Vec3 centre) const {
    // One slot is enough, since a single collider already means that there is no room.
    std::array<Ref<Collider>, 1> found;
    return Physics::Overlap(centre, _characterRadius, uint32_t(GlobalDefines::LAYERMASK_WAYPOINTING), Triggers::Ignore,
                            found) == 0;
}

// From above: floors without room below the next one, or beside a wall, hold nobody.
void LevelMap::MapPosition(Vec2 cell) {
    // Several neighbours can queue a cell before its turn comes; the later entries end here.
    if (FloorsAt(cell)) return;
    // Makes the entry even if no floor turns up. An empty one marks the cell as looked at, keeps
    // it from being queued again and lets LinkTo recognise a gap.
    Floors& floors = _map[cell.x][cell.y];
    std::array<RayHit, 20> hits;
    const int count = Physics::RayAll({cell.x, CAST_HEIGHT, cell.y}, -Vec3::Up(), 10 * CAST_HEIGHT,
                                      uint32_t(GlobalDefines::LAYERMASK_WAYPOINTING), Triggers::Count, hits);
    // The height test below needs each surface to come after the one above it.
    std::sort(hits.begin(), hits.begin() + count,
              [](const RayHit& a, const RayHit& b) { return a.distance < b.distance; });
    float above = std::numeric_limits<float>::max();
    for (const RayHit& hit : std::span(hits).first(size_t(count))) {
        const Vec3 place{cell.x, hit.point.y, cell.y};
        // The surface above is replaced even when a floor is skipped. With a height of 5.5, hits
        // at 10, 6 and 0 keep 10 and 0: there are only 4 m over 6, but 6 m over 0.
        if (std::exchange(above, place.y) - place.y < _characterHeight) continue;
        // Two spheres stand for the body. With height 5.5 and radius 2 their centres are 3.5 and
        // 2.75 m up, so they reach from 0.75 to 5.5 m and whatever is lower than that does not
        // count as a wall.
        if (!IsFree(place + Vec3::Up() * (_characterHeight - _characterRadius)) ||
            !IsFree(place + Vec3::Up() * (_characterHeight / 2)))
            continue;
        // The id is the size of _index before the push, so ids run from 0 and match the position
        // in it.
        _index.push_back(&floors.try_emplace(place.y, int(_index.size()), place).first->second);
    }
    for (const Vec2 offset : LINK_OFFSETS) {
        // Cells without a floor spread too, so the search gets across holes. The limit counts from
        // the start: 1000 m allow 333 cells each way.
        const Vec2 next = cell + offset, way = next - _startPos;
        if (!FloorsAt(next) && std::abs(way.x) <= _levelExtents && std::abs(way.y) <= _levelExtents)
            _plotsToScan.push_back(next);
    }
}

LevelMap::Floors* LevelMap::FloorsAt(Vec2 cell) {
    // Uses find, since operator[] would add an empty cell and make it look as if it had been
    // mapped. Keys must match exactly, which works because they are whole multiples of the cell
    // size.
    const auto column = _map.find(cell.x);
    if (column == _map.end()) return nullptr;
    const auto floors = column->second.find(cell.y);
    return floors == column->second.end() ? nullptr : &floors->second;
}

// ---- links ----

Routine LevelMap::GenerateLinks() {
    _numLinksGenerated = 0;
    int done = 0;
    for (PosData* position : Positions())
        for (int direction = 0; direction < 8; ++direction) {
            LinkTo(*position, direction);
            if (++done <= NUM_ITERATIONS_PER_FRAME) continue;
            done = 0;
            co_await NextFrame();
        }
    SwitchToState(eState::VALIDATING_LINKS);
}

// An empty cell is jumped across, to the first one beyond that is not.
void LevelMap::LinkTo(PosData& from, int direction) {
    const Vec2 cell{from._pos.x, from._pos.z}, offset = LINK_OFFSETS[direction];
    Floors* floors = FloorsAt(cell + offset);
    // A neighbour that was never mapped is no gap; only one that was looked at and found empty is.
    if (!floors) return;
    const bool isGap = floors->empty();
    // far goes from 2 to 5, so the last cell tried is 15 m away along an axis. The first cell with
    // floors ends the search, even if none of them is within jumping height.
    for (int far = 2; isGap && (!floors || floors->empty()) && far <= LIMIT_LOOKAHEAD + 1; ++far)
        floors = FloorsAt(cell + offset * float(far));
    if (!floors) return;
    for (auto& [height, to] : *floors)
        if (std::abs(height - from._pos.y) <= _verticalJumpMax) Link(from, to, direction, isGap);
}

void LevelMap::Link(PosData& from, PosData& to, int direction, bool isForced) {
    const float rise = to._posRunTime.y - from._posRunTime.y;
    // With the default limits a rise or drop of 1.2 m is walked and one of 4 m is jumped.
    const bool isJump = std::abs(rise) > _verticalStepMax && std::abs(rise) <= _verticalJumpMax;
    from._links[size_t(direction)].push_back(
        {to._uId, isJump || isForced, rise, from._posRunTime, to._posRunTime, &to});
    ++_numLinksGenerated;
}

// Only those who see each other stay linked.
void LevelMap::Validate(PosData& from, std::vector<LinkData>& links, size_t index) {
    PosData& to = *links[index]._posDataLinkedTo;
    // The ray starts at eye height and keeps the offset between the two places, so it ends at eye
    // height as well.
    const Vec3 eyes = from._pos + Vec3::Up() * _characterHeight, way = to._pos - from._pos;
    if (!Physics::Ray(eyes, way, way.Length(), uint32_t(GlobalDefines::LAYERMASK_PROJECTILE_ENVIRO), Triggers::Count)) {
        ++_numLinksGenerated;
        return;
    }
    // The link back goes too, or sight would hold one way only. It sits in the lists of the other
    // place, so the index used next still fits.
    to.RemoveLinksToWpId(from._uId);
    links.erase(links.begin() + ptrdiff_t(index));
    ++_numLinksInvalid;
}

Routine LevelMap::ValidateLinks() {
    _numLinksGenerated = _numLinksInvalid = 0;
    int done = 0;
    for (PosData* position : Positions())
        for (auto& links : position->_links)
            for (size_t i = links.size(); i-- > 0;) {
                // Counting down keeps the index right when Validate erases an entry: only entries
                // already dealt with move up.
                Validate(*position, links, i);
                if (++done <= NUM_ITERATIONS_PER_FRAME) continue;
                done = 0;
                co_await NextFrame();
            }
    SwitchToState(eState::IDLE);
}

// ---- stored ----

Routine LevelMap::SaveData() {
    _storedData.clear();
    for (const PosData* position : Positions()) {
        StoredData& stored = _storedData.emplace_back();
        stored._uId = position->_uId;
        stored._pos = position->_pos;
        // Ids are stored because pointers would mean nothing in the next run.
        for (size_t direction = 0; direction < 8; ++direction)
            for (const LinkData& link : position->_links[direction])
                stored._links[direction].push_back(link._linkedWpId);
        stored.TranslateToSaveData();
        if (_storedData.size() % NUM_ITERATIONS_PER_FRAME == 0) co_await NextFrame();
    }
    SwitchToState(eState::IDLE);
}

Routine LevelMap::LoadData() {
    _map.clear();
    _index.clear();
    Tell("Data Found to load, Num Entries to Populate: " + std::to_string(_storedData.size()));
    // Sorted by id, which gives _index its order below.
    std::map<int, PosData*> byId;
    for (size_t i = 0; i < _storedData.size(); ++i) {
        StoredData& stored = _storedData[i];
        stored.TranslateToGameData();
        PosData& position = _map[stored._pos.x][stored._pos.z][stored._pos.y] = PosData(stored._uId, stored._pos);
        // Has to come before the linking, because Link copies this place and takes the rise from
        // it.
        if (_goMovableParent) position._posRunTime = transform().PointToWorld(stored._pos);
        byId[stored._uId] = &position;
        if (i % NUM_ITERATIONS_PER_FRAME == NUM_ITERATIONS_PER_FRAME - 1) co_await NextFrame();
    }
    for (const auto& [id, position] : byId) _index.push_back(position);
    Tell("WP generation complete, linking Wps together");
    // A second pass, because a link may lead to a place that comes later in the stored data.
    for (size_t i = 0; i < _storedData.size(); ++i) {
        for (size_t direction = 0; direction < 8; ++direction)
            for (const int id : _storedData[i]._links[direction]) {
                const auto target = byId.find(id), owner = byId.find(_storedData[i]._uId);
                if (target != byId.end()) Link(*owner->second, *target->second, int(direction), false);
                else Log::Warning("LevelMap - WP not found: " + std::to_string(id));
            }
        if (i % NUM_ITERATIONS_PER_FRAME == NUM_ITERATIONS_PER_FRAME - 1) co_await NextFrame();
    }
    SwitchToState(eState::IDLE);
}

// ---- looking up ----

PosData* LevelMap::LookUpNearestPosData(Vec3 position) {
    // The keys of the map are in the space of its object, so a place in the world is converted
    // first.
    if (_goMovableParent) position = transform().PointToLocal(position);
    // x is decided first, then z within that column, then the height. If the cell found has no
    // floors, the answer is none.
    Column* const column = Nearest(_map, RoundToNearestCoOrd(position.x));
    Floors* const floors = column ? Nearest(*column, RoundToNearestCoOrd(position.z)) : nullptr;
    return floors ? Nearest(*floors, position.y) : nullptr;
}

PosData* LevelMap::LookUpPosDataSafe(Vec3 coOrds, float yTolerance) {
    // The coordinates must already lie on the grid and in the space of the map; nothing is rounded
    // or converted here.
    Floors* const floors = FloorsAt({coOrds.x, coOrds.z});
    PosData* const nearest = floors ? Nearest(*floors, coOrds.y) : nullptr;
    return nearest && std::abs(nearest->_pos.y - coOrds.y) <= yTolerance ? nearest : nullptr;
}

PosData* LevelMap::FindRandomWayPoint() {
    return _index.empty() ? nullptr : _index[size_t(Random::Int(0, int(_index.size())))];
}

int LevelMap::GetLinkIndexClosestToDirection(Vec3 direction) {
    const float degrees = std::atan2(direction.x, direction.z) * RadiansToDegrees;
    // Zero degrees is +z and the angle grows towards +x. Pointing along -x gives -90, so -2, and
    // with 8 added 6, which is WEST; 180 and -180 both end as 4.
    return (int(std::lround(degrees / 45)) + 8) % 8;
}
