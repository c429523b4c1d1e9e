// The physics of a full match at sea, and its share of a frame of 1/60 s.
#include <benchmark/benchmark.h>

#include "runtime/core/Game.h"
#include "runtime/core/Random.h"
#include "runtime/core/SceneObject.h"
#include "runtime/physics/Body.h"
#include "runtime/physics/Collider.h"
#include "runtime/physics/Physics.h"

namespace {

// Sails in a circle by writing its place, and looks round in every frame.
class SailingShip : public Component {
    DESCRIBED(SailingShip)
public:
    void EachFrame() override {
        transform().TurnInWorld(Vec3::Up(), 0.5f);
        transform().SetPosition(transform().Position() + transform().Forward() * 0.1f);
        std::array<Ref<Collider>, 16> found;
        benchmark::DoNotOptimize(Physics::Overlap(transform().Position(), 10, ~0u, Triggers::Ignore, found));
    }
};
DESCRIBE(SailingShip, Component)

class FlyingShot : public Component {
    DESCRIBED(FlyingShot)
public:
    void EachFrame() override { transform().SetPosition(transform().Position() + Vec3{0.01f, 0, 0.3f}); }
    void OnTriggerEntered(Collider&) override { transform().SetPosition({Random::Float(-200, 200), 1, -200}); }
};
DESCRIBE(FlyingShot, Component)

SceneObject& MakeBody(const char* name, Vec3 position) {
    SceneObject& object = SceneObject::Create(name);
    object.transform().SetPosition(position);
    object.Add<Body>().SetKinematic(true);
    return object;
}

void FrameOfASeaMatch(benchmark::State& state) {
    Game::Start();
    Random::Seed(1);
    const int ships = 16 * int(state.range(0)), shots = 60 * int(state.range(0));
    for (int i = 0; i < 400; ++i) {
        SceneObject& rock = SceneObject::Create("rock");
        rock.transform().SetPosition({Random::Float(-200, 200), 0, Random::Float(-200, 200)});
        rock.Add<BoxCollider>().SetSize({5, 5, 5});
    }
    for (int i = 0; i < ships; ++i) {
        SceneObject& ship = MakeBody("ship", {Random::Float(-150, 150), 0, Random::Float(-150, 150)});
        ship.Add<BoxCollider>().SetSize({2, 2, 5});
        ship.Add<SailingShip>();
    }
    for (int i = 0; i < shots; ++i) {
        SceneObject& shot = MakeBody("shot", {Random::Float(-200, 200), 1, Random::Float(-200, 200)});
        shot.Add<SphereCollider>().SetTrigger(true);
        shot.Add<FlyingShot>();
    }
    int frame = 0;
    for (auto _ : state) {
        Game::Step();
        if (++frame % 6 < 5)
            benchmark::DoNotOptimize(Physics::Ray({0, 1, 0}, Vec3::Forward(), 200, ~0u, Triggers::Ignore));
    }
    for (SceneObject* root : World::Roots()) Destroy(root);
    Game::Step();
    Game::Stop();
}
BENCHMARK(FrameOfASeaMatch)->Arg(1)->Arg(2)->Arg(4)->Unit(benchmark::kMicrosecond);

}  // namespace
