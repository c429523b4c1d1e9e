// What a frame costs with many actors in it.
#include <benchmark/benchmark.h>

#include "actors/TestConnection.h"
#include "ai/TestMinds.h"
#include "runtime/core/Game.h"

namespace {

// In a room without others: rafts that drift, turn and tell of it, and some that also think and look about.
void BM_FrameOfActors(benchmark::State& state) {
    TestAssets assets;
    WriteMinds(assets);
    Game::Start();
    AddConnection();
    Rooms::SetOffline(true);
    Rooms::CreateRoom();
    Game::Step();
    const auto make = [&](const char* raft, int64_t count) {
        for (int i = 0; i < count; ++i) {
            auto* actor = Rooms::CreateRoomObject(raft, {float(i) * 10, 0, 0}, {})->Get<ActorLogicRaft>();
            actor->drift = {0, 0, 1};
            actor->turn = 10;
        }
    };
    make("NetRaft", state.range(0));
    make("ThinkingRaft", state.range(1));
    for (auto _ : state) Game::Step(1 / 60.f);
    Game::Stop();
}
BENCHMARK(BM_FrameOfActors)
    ->ArgNames({"plain", "thinking"})
    ->Args({100, 0})
    ->Args({0, 16})
    ->Args({100, 16})
    ->Unit(benchmark::kMicrosecond);

}  // namespace
