// What a frame costs in the middle of a battle, without a picture.
#include <benchmark/benchmark.h>

#include "runtime/core/Random.h"
#include "ships/TestSea.h"

namespace {

// All ships of a match, close to each other; none ever sinks.
void BM_FrameOfBattle(benchmark::State& state) {
    Random::Seed(1);
    TestSea sea("NONE", TestSea::Ships::REAL);
    std::vector<Ref<ActorLogicBoat>> ships;
    for (int i = 0; i < state.range(0); ++i)
        ships.emplace_back(sea.Launch(Quat::About(Vec3::Up(), float(i) * 24) * Vec3{0, 0, 20 + float(i % 3) * 8},
                                      float(i) * 50, "Ship00_DeadReconing"));
    double balls = 0;
    for (auto _ : state) {
        Game::Step(1 / 60.f);
        state.PauseTiming();
        for (const auto& ship : ships) ship->_pHealth(ship->_pHealthMax());
        balls += sea.BallsInTheAir();
        state.ResumeTiming();
    }
    state.counters["balls"] = benchmark::Counter(balls, benchmark::Counter::kAvgIterations);
}
BENCHMARK(BM_FrameOfBattle)->Arg(1)->Arg(15)->Unit(benchmark::kMicrosecond)->Iterations(3000);

}  // namespace
