/*
 * Makes a map of waypoints for an island template, tests where it leads and writes it out as
 * assets. The constructor clones the template, Make runs the mapper over the clone, and _pMap
 * gives that result or else the packaged map. Unreachable, Write and SavePicture work on whatever
 * _pMap gives, so Make has to come before them when a new map is wanted. Shape boils the island
 * and the pirate's measures down to a hash; Write stores it, and IsUpToDate compares it with the
 * present one.
 */
#include "islands/IslandChart.h"

#include <algorithm>
#include <fstream>
#include <set>

#include "islands/ControllerIslandHop.h"
#include "islands/ControllerIslandHopPrize.h"
#include "islands/LandingArea.h"
#include "runtime/animation/ClipPlayer.h"
#include "runtime/animation/StateMachine.h"
#include "runtime/animation/TweenPlayer.h"
#include "runtime/core/Game.h"
#include "runtime/core/Random.h"
#include "runtime/data/Bytes.h"
#include "runtime/physics/Body.h"
#include "runtime/physics/MeshCollider.h"
#include "runtime/physics/Physics.h"
#include "ships/pickups/ControllerPickupsInArea.h"

namespace {

const std::string Folder = "Islands/", Ways = "Ways/", Kind = "Hopper";
constexpr float Near = 2.5f;  // metres: from a place there he sees it, and goes straight

// The pirate, as maps are made for him.
const WpActor& Pirate() {
    const WpActorData* const data = WpActorData::Get();
    const WpActor* const actor = data ? data->GetActorDataByIdName(Kind) : nullptr;
    // Stands in when the data or the entry is missing, so callers get a reference they can read in
    // either case.
    static const WpActor none;
    return actor ? *actor : none;
}
uint32_t Mask() { return uint32_t(Pirate()._layerMask); }

// Of the island, as a pirate feels it.
std::vector<Collider*> Solids(const SceneObject& island) {
    std::vector<Collider*> solids = island.GetAllBelow<Collider>(true);
    std::erase_if(solids, [mask = Mask()](const Collider* collider) {
        // Bit n of the mask stands for layer n: a collider on layer 9 stays only if bit 9 is set.
        // The & 31 keeps the shift within the 32 bits.
        return collider->IsTrigger() || !(mask >> (collider->Object().Layer & 31) & 1);
    });
    return solids;
}

bool DoesMove(const Collider& collider, const SceneObject& island) {
    // Looks at the object and its parents, since a part moves along with whatever carries it. The
    // walk ends only at the island, so the collider must belong to it; movers on the island object
    // itself do not count.
    for (const SceneObject* object = &collider.Object(); object != &island; object = object->Parent())
        if (object->Get<TweenPlayer>() || object->Get<ClipPlayer>() || object->Get<StateMachine>() ||
            object->Get<Body>())
            return true;
    return false;
}

std::vector<IslandChart::Goal> Treasures(const SceneObject& island) {
    std::vector<IslandChart::Goal> treasures;
    for (const ControllerPickupsInArea* area : island.GetAllBelow<ControllerPickupsInArea>(true))
        if (area->_pTransChestSpawn()) treasures.push_back({"the chest", area->_pTransChestSpawn()->Position()});
    for (const ControllerIslandHopPrize* prize : island.GetAllBelow<ControllerIslandHopPrize>(true))
        treasures.push_back({"the prize", prize->transform().Position()});
    return treasures;
}

}  // namespace

// ---- the island ----

IslandChart::IslandChart(const std::string& island)
    : _name(island),
      _island(Clone(Resources::Load<SceneObject>(Folder + island))),
      _hasWays(_island->GetBelow<WpMaps>(true)) {
    // Parts the template keeps switched off are to be charted too, so everything is on before
    // anything is measured.
    for (Transform* part : _island->GetAllBelow<Transform>(true)) part->Object().SetActive(true);
}
// The mapper and the packaged ways are put below the clone, so they go with it.
IslandChart::~IslandChart() {
    if (_island) Destroy(_island);
}

bool IslandChart::IsIsland(const std::string& name) {
    const SceneObject* const island = Resources::Load<SceneObject>(Folder + name);
    return island && island->Get<ControllerIslandHop>() && !Solids(*island).empty();
}

std::vector<std::string> IslandChart::Islands() {
    std::vector<std::string> islands;
    for (const std::string& path : Resources::TemplatesBelow(Folder)) {
        const std::string name = path.substr(Folder.size());
        // IsIsland comes first because it also makes sure that the template loads; the second test
        // reads through that pointer.
        if (IsIsland(name) && !Treasures(*Resources::Load<SceneObject>(path)).empty()) islands.push_back(name);
    }
    return islands;
}

std::string IslandChart::Shape() const {
    const WpActor& pirate = Pirate();
    std::string all;
    const auto add = [&](Vec3 v, float parts) {
        // Rounding to whole steps keeps tiny float differences from changing the hash as a rule.
        // With 50 parts a step is 2 centimetres, and 1.5 metres becomes "75 ".
        for (int axis = 0; axis < 3; ++axis) all += std::to_string(std::lround(v[axis] * parts)) + ' ';
    };
    add({pirate._radiusActor, pirate._heightActor, pirate._slopeMaxDeg}, 100);
    add({pirate._distJumpMaxVert, pirate._distJumpMaxHoriz, pirate._distFallMax}, 100);
    add({pirate._radiusWpMax, float(pirate._sectorsForValidEdge), 0}, 100);
    for (const Collider* collider : Solids(*_island)) {
        // Whether it moves is part of the text, so a wall that becomes a lift changes the hash
        // even if its form stays the same.
        all += collider->DescribedClass().Name() + (DoesMove(*collider, *_island) ? " moves " : " ");
        const Box box = collider->WorldBox();
        // The forward direction catches turns that leave the box as it was, such as half a turn of
        // a plain block.
        add(box.centre, 50), add(box.halfSizes, 50), add(collider->transform().Forward(), 20);
        const auto* const mesh = dynamic_cast<const MeshCollider*>(collider);
        if (!mesh || !mesh->GetMesh()) continue;
        // The box alone would miss a change inside the mesh, so each vertex goes in as well.
        for (const MeshVertex& vertex : mesh->GetMesh()->Vertices()) add(vertex.position, 50);
    }
    return Md5(all);
}

bool IslandChart::IsUpToDate() const {
    const WpMaps* const maps = Resources::Load<WpMaps>(Ways + _name);
    // Without packaged ways the answer is false, just as with ways of another shape.
    return maps && maps->_pShape() == Shape();
}

// Needs a ControllerIslandHop on the island object, which is what IsIsland asks for; Landings
// relies on it too.
bool IslandChart::_pIsForBots() const { return !_island->Get<ControllerIslandHop>()->_pIsTreasureIsland(); }

// ---- making its map ----

// The same thing once more, where it turns back.
std::vector<IslandChart::Ride> IslandChart::AddRides() {
    std::vector<Ride> rides;
    for (Collider* collider : Solids(*_island)) {
        // Only a tween on the collider's own object makes a ride; one on a parent does not.
        const auto* const tween = collider->Object().Get<TweenPlayer>();
        const auto end = tween ? tween->OtherEnd() : std::nullopt;
        if (!end) continue;
        // Cloned below the same parent, because the other end is given as a local position.
        SceneObject& other = *Clone(&collider->Object(), collider->Object().Parent());
        other.transform().SetLocalPosition(*end);
        const Box box = collider->WorldBox();
        const Vec3 top = box.centre + Vec3{0, box.halfSizes.y, 0};
        // The second place is the first one shifted by the way between the two objects, so the
        // clone must be moved before this. With the top at height 2 and the other end 5 metres
        // higher, one gets off at height 7.
        rides.push_back(
            {collider->Object(), other, top, top + other.transform().Position() - collider->transform().Position()});
    }
    return rides;
}

void IslandChart::Make() {
    // Tags from the template are wiped first, so that only what is tagged below counts as ground
    // for waypoints.
    for (Collider* collider : _island->GetAllBelow<Collider>(true)) collider->Object().Tag = "";
    for (Collider* collider : Solids(*_island))
        if (!DoesMove(*collider, *_island)) collider->Object().Tag = WpMapper::WAYPOINT_TAG;
    const std::vector<Ride> rides = AddRides();
    // Rides were left out above because they move. Tagging the thing and its double gives the
    // mapper ground at both ends.
    for (const Ride& ride : rides) ride.thing->Tag = ride.atOtherEnd->Tag = WpMapper::WAYPOINT_TAG;
    Random::Seed(1);  // the same island gives the same map
    _mapper = SceneObject::Create("Mapper", _island.Get()).Add<WpMapper>();
    _mapper->_pCollisionRoot(_island->transform());
    // The mapper works over many frames, so the game is stepped here until it is done, and the
    // caller waits as long.
    _mapper->Run("StartWholeProcedure");
    while (_mapper->_pIsWorking()) Game::Step();
    for (const Ride& ride : rides) {
        // The links join waypoints, so they can be made only after the mapper has run, and must be
        // there before the map is saved. The doubles have served their purpose by then.
        _mapper->LinkRide(ride.from, ride.to);
        Destroy(ride.atOtherEnd);
    }
    _mapper->SaveMapForUseInGame();
    _maps = _mapper->Object().Get<WpMaps>();
}

WpMap* IslandChart::_pMap() {
    // Once Make has created a mapper the packaged ways are no longer loaded, even if the mapper
    // brought forth no maps.
    if (!_maps && !_mapper) {
        SceneObject* const ways = Resources::Load<SceneObject>(Ways + _name);
        _maps = ways ? Clone(ways, _island.Get())->Get<WpMaps>() : nullptr;
    }
    WpMap* const map = _maps ? _maps->GetMapForActorType(Kind) : nullptr;
    if (!map || map->_pInitDone()) return map;
    map->ResetForInit();
    // Init does a limited number of iterations a call and returns true at the end; here the calls
    // follow each other without a frame between them.
    while (!map->Init(WpMaps::INIT_ITERATIONS_PER_FRAME)) {
    }
    return map;
}

// ---- where it leads ----

std::vector<IslandChart::Goal> IslandChart::Landings() const {
    std::vector<Goal> landings;
    for (const LandingArea* area : _island->GetAllBelow<LandingArea>(true)) {
        const SceneObject* const dock = area->Object().Parent();
        // The parent's name tells docks apart; an area directly below the island goes by its own
        // name.
        landings.push_back(
            {dock && dock != _island.Get() ? dock->Name : area->Object().Name, area->transform().Position()});
    }
    // The first start point serves only when there is no landing area at all.
    if (const auto start = _island->Get<ControllerIslandHop>()->GetStartTransByIndex(0); landings.empty() && start)
        landings.push_back({start->Object().Name, start->Position()});
    return landings;
}

// Follows the links from waypoint to waypoint until it meets the goal or runs out. The set of
// those seen keeps circles from going on for ever, and a waypoint leads to itself. Links are
// followed in their own direction only, so the way back needs a second call.
static bool Leads(const Wp* from, const Wp* to, bool canJump) {
    std::set<const Wp*> seen{from};
    std::vector<const Wp*> open{from};
    while (!open.empty()) {
        const Wp* const wp = open.back();
        open.pop_back();
        if (wp == to) return true;
        for (const WpLink& link : wp->_linkIterate)
            if (link._wplinked && (canJump || link._type != eLinkType::JUMP) && seen.insert(link._wplinked).second)
                open.push_back(link._wplinked);
    }
    return false;
}

std::vector<std::string> IslandChart::Unreachable() {
    WpMap* const map = _pMap();
    // An empty map ends here, so the search for the closest waypoint below has something to find.
    if (!map || map->_pWpsIterate().empty()) return {"there are no ways"};
    std::vector<std::string> problems;
    const auto placeAt = [&](const Goal& goal) -> const Wp* {
        const Wp* const wp = map->FindClosestWpToPosition(goal.place, false);
        // The closest waypoint may still be far off: at 3 metres the place counts as one where
        // nobody can stand.
        if (Distance(wp->_pPosition(), goal.place) <= Near) return wp;
        problems.push_back("nobody can stand near " + goal.name);
        return nullptr;
    };
    for (const Goal& treasure : Treasures(*_island)) {
        const Wp* const there = placeAt(treasure);
        for (const Goal& landing : Landings()) {
            const Wp* const here = placeAt(landing);
            if (!here || !there) continue;
            if (!Leads(here, there, true)) problems.push_back(landing.name + " does not lead to " + treasure.name);
            // Who carries a chest home does not jump.
            if (_pIsForBots() && !Leads(there, here, false))
                problems.push_back(treasure.name + " does not lead back to " + landing.name);
        }
    }
    return problems;
}

// ---- what is kept of it ----

static std::string Numbers(Vec3 v) {
    // Rounds to thousandths, so 1.2346 becomes 1.235. Adding 0 turns a negative zero, as from
    // -0.0002, into a plain one.
    const auto number = [](float value) { return ToText(std::round(value * 1000) / 1000 + 0.f); };
    return "[" + number(v.x) + ", " + number(v.y) + ", " + number(v.z) + "]";
}

void IslandChart::Write(const std::filesystem::path& assets) {
    const WpMap* const map = _pMap();
    if (!map) return;
    const std::string list = "ways/" + _name;
    std::filesystem::create_directories(assets / "texts/ways");
    std::filesystem::create_directories(assets / "templates/Ways");
    // Binary, so that no byte is changed as a line ending on the way to the disk.
    std::ofstream(assets / "texts" / list, std::ios::binary) << map->_pWpListDataFile()->Bytes();
    std::ofstream file(assets / "templates/Ways" / (_name + ".json"));
    // The shape is worked out at this moment, so the map should have been made from the island as
    // it now stands. "#root" points to the child with the id "root", which holds the waypoints.
    file << "{\n  \"name\": \"Ways\",\n  \"components\": [ { \"WpMaps\": { \"_shape\": \"" << Shape()
         << "\",\n    \"_wpMaps\": [ { \"_mapName\": \"" << map->_pMapName() << "\", \"_actorType\": \"" << Kind
         << "\", \"_radiusWpMax\": " << ToText(map->_pRadiusWpMax())
         << ", \"_goWpRoot\": \"#root\", \"_wpListData\": \"" << list
         << "\" } ] } } ],\n  \"children\": [ { \"id\": \"root\", \"name\": \"" << map->_pGoWpRoot()->Name
         << "\", \"active\": false, \"children\": [";
    // Goes before each entry and turns into a comma after the first, since JSON allows none after
    // the last.
    const char* separator = "\n";
    for (const auto& wp : map->_pWpsIterate()) {
        const Transform& place = wp->_go->transform();
        file << separator << "    { \"name\": \"" << wp->_goName
             << "\", \"position\": " << Numbers(place.LocalPosition())
             << ", \"rotation\": " << Numbers(place.LocalEuler()) << ", \"scale\": " << Numbers(place.LocalScale())
             << " }";
        separator = ",\n";
    }
    file << "\n  ] } ]\n}\n";
}

bool IslandChart::SavePicture(const std::filesystem::path& file) {
    constexpr float PixelsPerMetre = 28, Highest = 30;
    Box box{_island->transform().Position(), {}};
    for (const Collider* collider : Solids(*_island)) box.GrowTo(collider->WorldBox());
    // An island 10 metres wide gives 10 * 28 + 1 = 281 pixels.
    Texture picture(int(box.halfSizes.x * 2 * PixelsPerMetre) + 1, int(box.halfSizes.z * 2 * PixelsPerMetre) + 1);
    const Vec3 corner = box.Minimum();
    for (int y = 0; y < picture.Height(); ++y)
        for (int x = 0; x < picture.Width(); ++x) {
            const Vec3 above{corner.x + float(x) / PixelsPerMetre, Highest, corner.z + float(y) / PixelsPerMetre};
            // The ray starts at height 30 and is 30 long, so it ends at height 0: what lies lower
            // is painted as water, and what lies higher than 30 is missed.
            const auto hit = Physics::Ray(above, -Vec3::Up(), Highest, Mask(), Triggers::Ignore);
            // Level ground at height 5 gets (0.25 + 0.35) * 1 = 0.6; a slope gets less, as its
            // normal points less upwards.
            const float light = hit ? (0.25f + 0.07f * hit->point.y) * (0.3f + 0.7f * hit->normal.y) : 0;
            picture.SetPixel(x, y, hit ? Colour{light, light * 0.9f, light * 0.75f, 1} : Colour{0.1f, 0.3f, 0.4f, 1});
        }
    const auto dot = [&](Vec3 place, Colour colour, int size) {
        const int x = int((place.x - corner.x) * PixelsPerMetre), y = int((place.z - corner.z) * PixelsPerMetre);
        for (int dy = -size; dy <= size; ++dy)
            for (int dx = -size; dx <= size; ++dx)
                if (x + dx >= 0 && y + dy >= 0 && x + dx < picture.Width() && y + dy < picture.Height())
                    picture.SetPixel(x + dx, y + dy, colour);
    };
    static constexpr Colour Colours[] = {
        {0.6f, 1, 0.6f, 1}, {0.2f, 1, 1, 1}, {0.5f, 0.7f, 1, 1}, {1, 0.4f, 0.4f, 1}, {1, 1, 0.5f, 1}};
    if (WpMap* const map = _pMap()) {
        for (const auto& wp : map->_pWpsIterate())
            for (const WpLink& link : wp->_linkIterate)
                // Half the way only: what leads back has the other half.
                for (float share = 0; link._wplinked && share < 0.5f; share += 0.02f)
                    dot(Lerp(wp->_pPosition(), link._wplinked->_pPosition(), share), Colours[size_t(link._type) % 5],
                        0);
        // Drawn after the links so that the waypoints lie on top; landings and treasures follow
        // for the same reason, as larger squares of 9 by 9 pixels.
        for (const auto& wp : map->_pWpsIterate()) dot(wp->_pPosition(), {1, 1, 1, 1}, 1);
    }
    for (const Goal& goal : Landings()) dot(goal.place, {1, 0, 1, 1}, 4);
    for (const Goal& goal : Treasures(*_island)) dot(goal.place, {1, 0.8f, 0, 1}, 4);
    return picture.Save(file);
}
