// What a frame costs with many actors in it.
#include <benchmark/benchmark.h>

#include "actors/TestActors.h"
#include "actors/TestConnection.h"
#include "runtime/core/Game.h"

namespace {

// Rafts that all drift and turn, in a room without others.
void BM_FrameOfActors(benchmark::State& state, const char* raft) {
    TestAssets assets;
    WriteRafts(assets);
    Game::Start();
    AddConnection();
    Rooms::SetOffline(true);
    Rooms::CreateRoom();
    Game::Step();
    for (int i = 0; i < state.range(0); ++i) {
        auto* actor = Rooms::CreateRoomObject(raft, {float(i), 0, 0}, {})->Get<ActorLogicRaft>();
        actor->drift = {0, 0, 1};
        actor->turn = 10;
    }
    for (auto _ : state) Game::Step(1 / 60.f);
    Game::Stop();
}
BENCHMARK_CAPTURE(BM_FrameOfActors, WithoutBrains, "NetRaft")->Arg(0)->Arg(100)->Unit(benchmark::kMicrosecond);

}  // namespace
