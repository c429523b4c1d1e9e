/*
 * Reads the ways over the islands from a text file and decides, frame by frame, how a pirate
 * follows one. ReadAll gives the tests their ways. A test then asks IsThere whether a place is
 * reached and, if not, Towards for stick and jump. Towards keeps no state: it judges the ground
 * afresh by rays through Rise.
 */
#include "islands/TestWays.h"

#include <fstream>
#include <sstream>

#include "islands/hopper/ActorLogicIslandHopper.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Text.h"
#include "runtime/physics/Physics.h"

std::vector<Way> Way::ReadAll() {
    std::ifstream file("tests/islands/ways.txt");
    std::vector<Way> ways;
    for (std::string line; std::getline(file, line);) {
        std::istringstream words(line);
        Way way;
        // Lines beginning with # and lines with fewer than two words are skipped; the words after
        // those two are places as x,y,z.
        if (line.starts_with('#') || !(words >> way.island >> way.landing)) continue;
        for (std::string place; words >> place;) {
            const std::vector<std::string> numbers = Split(place, ',');
            way.places.push_back({std::stof(numbers.at(0)), std::stof(numbers.at(1)), std::stof(numbers.at(2))});
        }
        ways.push_back(way);
    }
    return ways;
}

Transform& Way::Landing(const SceneObject& on) const {
    const auto parts = on.GetAllBelow<Transform>();
    return **std::ranges::find_if(parts, [&](const Transform* part) { return part->Object().Name == landing; });
}

size_t Way::NearestTo(Vec3 place) const {
    // Counts down, so of several places at the same height the latest wins. Low ground, up to 1.5,
    // means the beginning.
    for (size_t i = places.size(); i-- > 1;)
        if (place.y > 1.5f && std::abs(places[i].y - place.y) < 0.7f) return i;
    return 0;
}

size_t Way::AfterRespawn(Vec3 place) const {
    const auto nearest = std::ranges::min_element(places, {}, [&](Vec3 other) { return Distance(place, other); });
    return size_t(nearest - places.begin());
}

// How much higher the ground is there.
static float Rise(Vec3 from, Vec3 place) {
    constexpr uint32_t Ground = 1 << 14 | 1 << 15;
    const float top = std::max(place.y, from.y) + 2.4f;
    // Without ground within 12 m the answer is -12, which Towards takes for a deep drop.
    const auto floor = Physics::Ray({place.x, top, place.z}, -Vec3::Up(), 12, Ground, Triggers::Ignore);
    return floor ? floor->point.y - from.y : -12;
}

bool Stride::IsThere(const ActorLogicIslandHopper& pirate, Vec3 goal) {
    const Vec3 way = goal - pirate._pPosition();
    return Vec2{way.x, way.z}.Length() < 0.5f && way.y < 0.7f && pirate._pIsStanding();
}

Stride Stride::Towards(const ActorLogicIslandHopper& pirate, Vec3 goal) {
    constexpr float Edge = 0.7f;  // metres ahead
    const Vec3 place = pirate._pPosition(), way = goal - place;
    const float far = Vec2{way.x, way.z}.Length();
    const Vec2 stick = far > 0.15f ? Vec2{way.x, way.z} / far : Vec2();
    const float ahead = Rise(place, place + Vec3{stick.x, 0, stick.y} * Edge), there = Rise(place, goal);
    const bool isStanding = pirate._pIsStanding(), isEdge = isStanding && std::abs(ahead) > 0.42f;
    // A lift or a raft that is not here yet.
    if (isEdge && ahead < -0.7f && (there > 1.6f || there < -3)) return {};
    // With ahead -1 and there 0 he leaps the gap, as 0 > -0.4; with both at -1 he just walks down.
    const bool leaps = isEdge && stick != Vec2() && ahead < 2 && (ahead > 0 || there > ahead + 0.6f);
    if (leaps && !pirate._pCanJump()) return {{}, true};  // he has only just landed
    return {stick, !isStanding || leaps};
}
