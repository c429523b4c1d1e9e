// What markers, pointers and the mini-map cost a frame in a battle of sixteen ships: their own work, and their quads.
#include <benchmark/benchmark.h>

#include "runtime/picture/Quads.h"
#include "ships/TestSea.h"
#include "ui/hud/TestHud.h"

namespace {

template <class T>
void CollectHooks(std::vector<std::pair<Component*, void (Component::*)()>>& hooks) {
    for (T* component : SceneObject::FindAll<T>()) {
        // A pointer to a virtual method still calls the override of the component's own class.
        hooks.emplace_back(component, &Component::EachFrame);
        hooks.emplace_back(component, &Component::AfterEachFrame);
    }
}

struct Battle {
    Battle() {
        sea.LaunchPlayer({}, 0, "Ship00_DeadReconing");
        for (int i = 0; i < 15; ++i)
            sea.Launch(Quat::About(Vec3::Up(), float(i) * 24) * Vec3{0, 0, 20 + float(i % 3) * 8}, float(i) * 50,
                       "Ship00_DeadReconing");
        hud.emplace();
        // A second passes before the hooks are gathered, so that markers and pips made in that
        // time are found. Those made later are not timed.
        TestSea::Run(1);
        CollectHooks<EntrantMarkerManager>(hooks);
        CollectHooks<HUDEntrantMarker>(hooks);
        CollectHooks<MiniMap>(hooks);
        CollectHooks<MiniMapShipPip>(hooks);
    }

    void Sail() {
        Game::Step(1 / 60.f);
        for (const auto& ship : ActorDataBoat::_pListBoats()) ship->_pHealth(ship->_pHealthMax());  // none ever sinks
    }

    // Declared before the interface, so it is built first and destroyed last.
    TestSea sea{"NONE", TestSea::Ships::REAL};
    std::optional<TestHud> hud;
    std::vector<std::pair<Component*, void (Component::*)()>> hooks;
};

void BM_HudOfBattle(benchmark::State& state) {
    Battle battle;
    for (auto _ : state) {
        state.PauseTiming();
        battle.Sail();
        state.ResumeTiming();
        // The untimed step has already run this frame's hooks; here they run once more on their
        // own, apart from the rest of the frame.
        for (const auto& [component, hook] : battle.hooks) (component->*hook)();
    }
}
BENCHMARK(BM_HudOfBattle)->Unit(benchmark::kMicrosecond)->Iterations(2000);

void BM_HudOfBattleAsQuads(benchmark::State& state) {
    Battle battle;
    QuadBatch quads;
    for (auto _ : state) {
        state.PauseTiming();
        battle.Sail();
        // Emptied before each frame, so the batch never holds more than one interface.
        quads.Clear();
        state.ResumeTiming();
        QuadSources::OfInterface(*battle.hud->camera, quads);
    }
    // Four corners make a quad; the figure is that of the last frame.
    state.counters["quads"] = double(quads.Vertices().size()) / 4;
}
BENCHMARK(BM_HudOfBattleAsQuads)->Unit(benchmark::kMicrosecond)->Iterations(2000);

}  // namespace
