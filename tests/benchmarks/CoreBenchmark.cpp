// What the frame loop and clones cost, beside a plain loop that does the same work.
#include <benchmark/benchmark.h>

#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/World.h"

namespace {

// Its hook is empty, so what is measured is the cost of reaching it.
class Stepper : public Component {
    DESCRIBED(Stepper)
public:
    void EachFrame() override {}
};
DESCRIBE(Stepper, Component)

class Idler : public Component {
    DESCRIBED(Idler)
public:
    int number = 1;
    // Too long for the buffer inside common string types, so each clone has to allocate.
    std::string text = "a text of more than fifteen letters";
    Ref<Transform> root;
};
DESCRIBE(Idler, Component, number, text, root)

constexpr int Count = 10000;

// The benchmarks share one running game, and none of them stops it. Each must therefore destroy
// its objects, or the next would pay for them too.
void Start() {
    if (!Game::IsStarted()) Game::Start();
}

// The yardstick for FrameOfSteppers: the same 10000 virtual calls without a scene around them.
void PlainVirtualCalls(benchmark::State& state) {
    std::vector<std::unique_ptr<Component>> components;
    for (int i = 0; i < Count; ++i) components.push_back(std::make_unique<Stepper>());
    for (auto _ : state)
        for (const auto& component : components) component->EachFrame();
}
BENCHMARK(PlainVirtualCalls);

void FrameOfSteppers(benchmark::State& state) {
    Start();
    SceneObject& fleet = SceneObject::Create("fleet");
    for (int i = 0; i < Count; ++i) SceneObject::Create("ship", &fleet).Add<Stepper>();
    for (auto _ : state) Game::Step();
    Destroy(fleet);
    Game::Step();
}
BENCHMARK(FrameOfSteppers);

// Compared with FrameOfSteppers, this shows what components without a frame hook add to a frame.
void FrameOfIdlers(benchmark::State& state) {
    Start();
    SceneObject& fleet = SceneObject::Create("fleet");
    for (int i = 0; i < Count; ++i) SceneObject::Create("ship", &fleet).Add<Idler>();
    for (auto _ : state) Game::Step();
    Destroy(fleet);
    Game::Step();
}
BENCHMARK(FrameOfIdlers);

// ---- reading a pose, eight levels deep ----

template <class F>
void ReadDeep(benchmark::State& state, F read) {
    Start();
    SceneObject& root = SceneObject::Create("root");
    SceneObject* deepest = &root;
    // Seven children below the root make the eight levels.
    for (int i = 1; i < 8; ++i) deepest = &SceneObject::Create("below", deepest);
    // Without DoNotOptimize the compiler could drop a read whose result nobody uses.
    for (auto _ : state) benchmark::DoNotOptimize(read(deepest->transform()));
    Destroy(root);
    Game::Step();
}
void DeepPosition(benchmark::State& state) {
    ReadDeep(state, [](const Transform& transform) { return transform.Position(); });
}
BENCHMARK(DeepPosition);
void DeepRotation(benchmark::State& state) {
    ReadDeep(state, [](const Transform& transform) { return transform.Rotation(); });
}
BENCHMARK(DeepRotation);

// Ten objects with three components each; items are clones.
void CloneAndDestroy(benchmark::State& state) {
    Start();
    SceneObject& ship = SceneObject::Create("ship");
    for (int i = 0; i < 10; ++i) {
        // The ship itself is the first of the ten objects; the other nine are its children.
        SceneObject& part = i ? SceneObject::Create("part", &ship) : ship;
        part.Add<Stepper>();
        // One reference leads to the top of the cloned tree and one to the part itself, so cloning
        // meets both kinds.
        part.Add<Idler>().root = ship.transform();
        part.Add<Idler>().root = part.transform();
    }
    for (auto _ : state) {
        for (int i = 0; i < 10; ++i) Destroy(Clone(&ship));
        Game::Step();
    }
    // Ten clones are made in each pass, so the rate is per clone and includes a tenth of the
    // frame.
    state.SetItemsProcessed(state.iterations() * 10);
    Destroy(ship);
    Game::Step();
}
BENCHMARK(CloneAndDestroy);

}  // namespace
