// What it costs that 15 captains think, in the middle of a battle.
#include <benchmark/benchmark.h>

#include "runtime/core/Random.h"
#include "ships/TestSea.h"
#include "ships/captains/BrainBoat.h"

namespace {

void BM_FifteenCaptains(benchmark::State& state) {
    // A fixed seed gives each run the same random numbers.
    Random::Seed(1);
    TestSea sea("NONE", TestSea::Ships::REAL);
    std::vector<Ref<ActorLogicBoat>> ships;
    // Steps of 24 degrees spread the 15 ships round a full circle, at distances of 20, 28 and 36
    // in turn.
    for (int i = 0; i < 15; ++i)
        ships.emplace_back(sea.Launch(Quat::About(Vec3::Up(), float(i) * 24) * Vec3{0, 0, 20 + float(i % 3) * 8},
                                      float(i) * 50, "Ship00_DeadReconing"));
    for (auto _ : state) {
        // The world moves untimed; only the two brain ticks count. Full health each frame keeps
        // all captains in the battle.
        state.PauseTiming();
        Game::Step(1 / 60.f);
        for (const auto& ship : ships) ship->_pHealth(ship->_pHealthMax());
        state.ResumeTiming();
        for (const auto& ship : ships) {
            ship->_pBrain()->Tick();
            ship->_pBrain()->PhysicsTick();
        }
    }
}
BENCHMARK(BM_FifteenCaptains)->Unit(benchmark::kMicrosecond)->Iterations(2000);

}  // namespace
