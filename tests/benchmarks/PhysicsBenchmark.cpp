// What a battle costs without its picture. The goal is 100 times real time: 0.167 ms for a frame of 1/60 s.
#include <benchmark/benchmark.h>

#include "TrialBattle.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

namespace {

void FrameOfABattle(benchmark::State& state) {
    Game::Start("EmptyScene");
    {
        const TrialBattle battle;
        Game::RunFor(1);
        const double begun = Time::Now();
        for (auto _ : state) Game::Step();
        state.counters["times real time"] = benchmark::Counter(Time::Now() - begun, benchmark::Counter::kIsRate);
    }
    Game::Stop();
}
BENCHMARK(FrameOfABattle)->Unit(benchmark::kMicrosecond);

}  // namespace
