/*
 * Lays a course piece by piece along z and draws a track over it. Each piece begins at _end, moves
 * _end to its own far edge and marks waypoints there, so the order of the calls in the constructor
 * is the course itself. Obstacles are placed back from _end, and so come after the floor they
 * stand on. At the end the marks become the path, and the z that was reached becomes the length.
 */
#include "TestCourse.h"

#include "runtime/physics/Body.h"

namespace {

constexpr float Wide = 9, Thick = 1;
constexpr const char* Wood = "islands/blocks#wood";

// Moves its body evenly, or to and fro.
class Shuttle : public Component {
    DESCRIBED(Shuttle)
public:
    // The block has to stand in its place before this is added, as the sliding is measured from
    // here.
    void OnCreation() override { start = transform().Position(); }
    void EachPhysicsStep() override {
        Body& body = *Object().Get<Body>();
        time += Time::Delta();
        // Both poses follow from the whole time, so no error adds up. The sliding block is at
        // start + way after a quarter of its seconds and at start - way after three quarters.
        if (turning != 0) body.TurnTo(Quat::About(Vec3::Up(), turning * time));
        else body.MoveTo(start + way * std::sin(time * 2 * Pi / seconds));
    }

    float turning = 0;  // degrees a second
    Vec3 way;
    float seconds = 4, time = 0;
    Vec3 start;
};
DESCRIBE(Shuttle, Component)

Shuttle& Move(SceneObject& block) {
    // The body comes first: Shuttle takes it for granted in each physics step.
    block.Add<Body>().SetKinematic(true);
    return block.Add<Shuttle>();
}

}  // namespace

void TestCourse::Mark() { _places.push_back(_end); }

void TestCourse::Floor(float size) {
    TestRace::Build(_end + Vec3{0, -Thick / 2, size / 2}, {Wide, Thick, size}, {}, "islands/blocks#rock");
    for (int i = 0; i < 2; ++i) {
        _end.z += size / 2;
        Mark();
    }
}
// The size is measured along the slope, and negative degrees lead down: 9 metres at 20 degrees
// rise 3.08 and run 8.46.
void TestCourse::Slope(float size, float degrees) {
    const float rise = std::sin(degrees * DegreesToRadians) * size, run = std::cos(degrees * DegreesToRadians) * size;
    const Vec3 middle = _end + Vec3{0, rise / 2, run / 2};
    const Quat turned = Quat::FromEuler({-degrees, 0, 0});
    // Half the thickness is taken off along the slab's own normal, so that its top, not its
    // middle, joins both ends.
    TestRace::Build(middle - turned * Vec3{0, Thick / 2, 0}, {Wide, Thick, size}, {-degrees, 0, 0}, Wood);
    _end += Vec3{0, rise, run};
    Mark();
}
void TestCourse::Gap(float size) {
    _end.z += size;
    Mark();
}
void TestCourse::Stairs(int count, float high, float deep) {
    for (int i = 0; i < count; ++i) {
        // Up first, then the tread: six steps of 0.3 by 0.8 end 1.8 higher and 4.8 further on.
        _end.y += high;
        TestRace::Build(_end + Vec3{0, -Thick / 2, deep / 2}, {Wide, Thick, deep}, {}, Wood);
        _end.z += deep;
    }
    Mark();
}

std::vector<Ref<ActorLogicCharacter>> TestCourse::LaunchAll() const {
    std::vector<Ref<ActorLogicCharacter>> runners;
    // Each launch plays four steps, so the first runner has been in play for over a second when
    // the last one comes.
    for (int i = 0; i < 15; ++i)
        runners.emplace_back(_race.Launch({float(i % 5) * 1.6f - 3.2f, Height, 1 + float(i / 5) * 1.5f}));
    return runners;
}

TestCourse::TestCourse(TestRace& race) : _race(race) {
    Mark();
    Floor(18);
    TestRace::Build(_end + Vec3{0, 0.45f, 0}, {Wide, 0.9f, 0.6f}, {}, Wood);
    Floor(10);
    Slope(9, 20);
    Floor(14);
    Move(TestRace::Build(_end + Vec3{0, 0.9f, -7}, {7.4f, 0.5f, 0.5f}, {}, Wood)).turning = 100;
    TestRace::Build(_end + Vec3{0, 0.6f, -7}, {0.7f, 1.2f, 0.7f});
    Gap(3);
    Floor(10);
    Slope(12, -16);
    Floor(16);
    // Three wide and sliding three to each side, it just reaches both edges of the floor, 4.5 from
    // the middle.
    Move(TestRace::Build(_end + Vec3{0, 1, -8}, {3, 2, 1.2f})).way = {3, 0, 0};
    Stairs(6, 0.3f, 0.8f);
    Floor(8);
    Gap(4);
    Floor(26);
    length = _end.z;
    race.track.Draw("Course", _places);
    race.track.Open();
}
