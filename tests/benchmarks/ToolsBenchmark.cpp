// What the developers' tools cost a frame while they are closed.
#include <benchmark/benchmark.h>

#include "../TestSaves.h"
#include "debug/Tools.h"

namespace {

void Frames(benchmark::State& state, bool hasTools) {
    const TestSaves saves;
    Game::Start("Empty");
    if (hasTools) Tools::Open();
    Game::Step();
    for (auto _ : state) Game::Step();
}
void FrameWithoutTools(benchmark::State& state) { Frames(state, false); }
void FrameWithClosedTools(benchmark::State& state) { Frames(state, true); }
BENCHMARK(FrameWithoutTools);
BENCHMARK(FrameWithClosedTools);

}  // namespace
