// What pirates ashore cost in a frame, without a picture.
#include <benchmark/benchmark.h>

#include "islands/TestShore.h"
#include "match/FreeSea.h"
#include "runtime/core/Game.h"
#include "runtime/core/Random.h"
#include "ships/ActorVisualBoat.h"

namespace {

// Six ships lie still; so many of their pirates run and jump on the playground.
void BM_FrameWithPiratesAshore(benchmark::State& state) {
    TestShore shore;
    Random::Seed(1);
    std::vector<Ref<ActorLogicBoat>> ships{shore.ship};
    // With the shore's own ship these make six, the five new ones 20 apart in a row.
    for (int i = 1; i < 6; ++i) ships.emplace_back(shore.sea.Launch({80, 0, float(i) * 20}, 0, "Ship00_DeadReconing"));
    for (const auto& ship : ships) {
        ship->_pActorDataBoat()->SetFlagBoat(eBoatFlags::DOCKED_WITH_ISLAND, true);
        ship->_pActorVisBoat()->RecallIslandHopper(true);
    }
    std::vector<Ref<ActorLogicIslandHopper>> pirates;
    // Each pirate needs a ship of its own, so an argument above 6 would read past the end of the
    // list.
    for (int i = 0; i < state.range(0); ++i)
        pirates.emplace_back(TestShore::Land(*ships[size_t(i)], {float(i) * 2 - 6, 1, 0}));
    int frame = 0;
    for (auto _ : state) {
        state.PauseTiming();
        for (size_t i = 0; i < pirates.size(); ++i) {
            // A pirate who has dropped out is landed again before the clock runs, so each timed
            // frame has the full number.
            if (!pirates[i]->_pIsInUse()) TestShore::Land(*ships[i], {0, 1, 0});
            // A new direction once a second; jump is held for 20 of every 90 frames, a third of a
            // second in each one and a half.
            if (frame % 60 == 0) pirates[i]->_pInput()->_pWorldSpaceJoystick(Random::OnCircle());
            pirates[i]->_pInput()->_pJumpPressed(frame % 90 < 20);
        }
        ++frame;
        state.ResumeTiming();
        Game::Step(1 / 60.f);
    }
}
BENCHMARK(BM_FrameWithPiratesAshore)->Arg(0)->Arg(1)->Arg(6)->Unit(benchmark::kMicrosecond)->Iterations(3000);

// The first sea with all that lives there, six ships, and so many of their pirates on the treasure island.
void BM_FrameOfFreeSail(benchmark::State& state) {
    const FreeSea sea;
    sea.island->SetState(eIslandState::RISEN, 0);
    Game::RunFor(0.1f);
    std::vector<Ref<ActorLogicBoat>> ships = ActorDataBoat::_pListBoats();
    // The list also holds boats that are not in use, and those have no part in the count or the
    // landings.
    std::erase_if(ships, [](const auto& ship) { return !ship->_pIsInUse(); });
    // With fewer ships than pirates asked for, the ships set the number.
    const size_t pirates = std::min(size_t(state.range(0)), ships.size());
    int frame = 0;
    for (auto _ : state) {
        state.PauseTiming();
        for (size_t i = 0; i < pirates; ++i) {
            ActorLogicIslandHopper& pirate = *ships[i]->_pActorVisBoat()->_pActorHopper();
            // Places are numbered 0 to 3, so the fifth pirate shares the place of the first.
            if (!pirate._pIsInUse()) sea.LandAt(int(i % 4), *ships[i]);
            if (frame % 60 == 0) pirate._pInput()->_pWorldSpaceJoystick(Random::OnCircle());
            pirate._pInput()->_pJumpPressed(frame % 90 < 20);
        }
        ++frame;
        state.ResumeTiming();
        Game::Step(1 / 60.f);
    }
    // Reported because the scene, not this benchmark, decides how many ships there are.
    state.counters["ships"] = double(ships.size());
}
BENCHMARK(BM_FrameOfFreeSail)->Arg(0)->Arg(6)->Unit(benchmark::kMicrosecond)->Iterations(3000);

}  // namespace
