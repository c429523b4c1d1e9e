// What a battle costs without its picture. The goal is 100 times real time: 0.167 ms for a frame of 1/60 s.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include <chrono>

#include "TrialBattle.h"
#include "runtime/core/Game.h"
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

// Neither time nor memory may grow: the last minute costs what the second did.
void HourOfABattle(benchmark::State& state) {
    Game::Start("EmptyScene");
    const auto minute = [] {
        const auto begun = std::chrono::steady_clock::now();
        Game::RunFor(60);
        return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - begun).count();
    };
    {
        const TrialBattle battle;
        minute();
        for (auto _ : state) {
            const size_t before = mallinfo2().uordblks;
            state.counters["second minute ms"] = minute();
            for (int i = 2; i < 59; ++i) minute();
            state.counters["last minute ms"] = minute();
            state.counters["more memory KB"] = (double(mallinfo2().uordblks) - double(before)) / 1024;
        }
    }
    Game::Stop();
}
BENCHMARK(HourOfABattle)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
