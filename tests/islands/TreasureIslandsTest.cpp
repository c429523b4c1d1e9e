// Every treasure island can be won on foot, in time, past its traps.
#include <gtest/gtest.h>

#include <fstream>
#include <sstream>

#include "TestShore.h"
#include "islands/LandingArea.h"
#include "runtime/core/Game.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Collider.h"
#include "runtime/physics/Physics.h"

namespace {

struct Way {
    std::string island, landing;
    std::vector<Vec3> places;
};

// He runs from place to place, and jumps where the ground ends or rises before him.
class Runner : public TestShore {
public:
    explicit Runner(const Way& way) : TestShore("Islands/" + way.island, {0, 60, 0}) {
        const Transform* landing = island->transform().FindChild("Body/Ground/" + way.landing);
        if (!landing) landing = island->transform().FindChild(way.landing);
        _start = landing->Object().GetBelow<LandingArea>()->transform().Position();
        PutAt(_start);
    }
    // Who has fallen into the water is aboard again.
    void GoOn() {
        if (!hopper->_pInput()) Land(*ship, _start);
        Steer({});
        HoldJump(false);
        Run(1);
    }
    bool RunTo(Vec3 goal, float seconds) {
        for (const double end = Time::Now() + seconds; Time::Now() < end; Game::Step()) {
            const Vec3 way = goal - Place();
            const float far = Vec2{way.x, way.z}.Length();
            if (hopper->_pIsCelebrating()) return true;
            if (!hopper->_pInput()) return false;
            if (far < 0.5f && way.y < 0.7f && hopper->_pIsStanding()) return true;
            Vec2 stick = far > 0.15f ? Vec2{way.x, way.z} / far : Vec2();
            const float ahead = Step(Place() + Vec3{stick.x, 0, stick.y} * 0.7f), there = Step(goal);
            const bool isEdge = hopper->_pIsStanding() && std::abs(ahead) > 0.42f;
            // A lift or a raft that is not here yet.
            if (isEdge && ahead < -0.7f && (there > 1.6f || there < -3)) stick = {};
            Steer(stick);
            HoldJump(!hopper->_pIsStanding() ||
                     (isEdge && stick != Vec2() && ahead < 2 && (ahead > 0 || there > ahead + 0.6f)));
        }
        return false;
    }

    // Where he can go on after a fall; else from the beginning.
    size_t NearestOf(const std::vector<Vec3>& places) const {
        for (size_t i = places.size(); i-- > 1;)
            if (Place().y > 1.5f && std::abs(places[i].y - Place().y) < 0.7f) return i;
        return 0;
    }

private:
    // How much higher the ground is there.
    float Step(Vec3 place) const {
        constexpr uint32_t Ground = 1 << 14 | 1 << 15;
        const float top = std::max(place.y, Place().y) + 2.4f;
        const auto floor = Physics::Ray({place.x, top, place.z}, -Vec3::Up(), 12, Ground, Triggers::Ignore);
        return floor ? floor->point.y - Place().y : -12;
    }

    Vec3 _start;
};

class TreasureIslandsTest : public testing::TestWithParam<Way> {};

TEST_P(TreasureIslandsTest, IsWonOnFoot) {
    const Way& way = GetParam();
    Runner runner(way);
    const double begin = Time::Now();
    size_t next = 0;
    int falls = 0;
    // A chest is reached with the last place; a prize makes him dance.
    const auto hasWon = [&] { return next >= way.places.size() || runner.hopper->_pIsCelebrating(); };
    while (!hasWon() && Time::Now() < begin + 120) {
        const Vec3 goal = way.places[next];
        if (runner.RunTo(goal, 9)) {
            ++next;
            continue;
        }
        std::printf("%s: lost before %s, at %s\n", way.island.c_str(), ToText(goal).c_str(),
                    ToText(runner.Place()).c_str());
        runner.GoOn();
        next = runner.NearestOf(way.places);
        ++falls;
    }
    EXPECT_TRUE(hasWon());
    EXPECT_LE(falls, 3);
    std::printf("%s: %.0f seconds\n", way.island.c_str(), Time::Now() - begin);
}

// One line for each way: the island, where he lands, and places as x,y,z that the island sees, the prize last.
std::vector<Way> ReadWays() {
    std::ifstream file("tests/islands/ways.txt");
    std::vector<Way> ways;
    for (std::string line; std::getline(file, line);) {
        std::istringstream words(line);
        Way way;
        if (line.starts_with('#') || !(words >> way.island >> way.landing)) continue;
        for (std::string place; words >> place;) {
            const std::vector<std::string> numbers = Split(place, ',');
            way.places.push_back({std::stof(numbers.at(0)), std::stof(numbers.at(1)), std::stof(numbers.at(2))});
        }
        ways.push_back(way);
    }
    return ways;
}
INSTANTIATE_TEST_SUITE_P(Ways, TreasureIslandsTest, testing::ValuesIn(ReadWays()), [](const auto& way) {
    return way.param.island + "From" + way.param.landing + "Nr" + std::to_string(way.index);
});

}  // namespace
