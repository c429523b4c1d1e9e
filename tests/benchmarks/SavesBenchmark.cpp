// What saving costs a player with much progress.
#include <benchmark/benchmark.h>

#include "TestSaves.h"
#include "persistence/SaveSlotFacade.h"

using namespace TovakEngine;

namespace {

// 3,000 keys, each of them new.
void NewSaveKeys(benchmark::State& state) {
    const TestSaves saves;
    SaveSlotFacade::SetCurrentSlot(0, true);
    for (auto _ : state) {
        for (int i = 0; i < 3000; ++i) SaveSlotFacade::SetInt("SHIP_LEVEL_" + std::to_string(i), i);
        state.PauseTiming();
        SaveSlotFacade::DeleteSlotData(0);
        state.ResumeTiming();
    }
}
BENCHMARK(NewSaveKeys)->Unit(benchmark::kMillisecond);

}  // namespace
