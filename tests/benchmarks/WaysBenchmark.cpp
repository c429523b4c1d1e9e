// What it costs that 15 pirates search their ways over islands at once, and that an island's ways are loaded.
#include <benchmark/benchmark.h>

#include "ai/navigation/PathFinder.h"
#include "ai/navigation/TestMap.h"
#include "runtime/core/Game.h"
#include "runtime/core/Random.h"

namespace {

// A frame of all of them; who has found his way begins anew.
void BM_FifteenSearches(benchmark::State& state) {
    Random::Seed(2);
    Game::Start();
    const TestMap map = TestMap::Random(int(state.range(0)), 45);
    const bool isReachable = state.range(1);
    const auto& places = map->_pWpsIterate();
    if (!isReachable)
        for (const auto& wp : places)
            for (WpLink& link : wp->_linkIterate)
                if (link._idWp < places.size() / 2 && wp->_uId >= places.size() / 2) link._wplinked = nullptr;
    std::vector<std::unique_ptr<PathFinder>> finders(15);
    for (auto _ : state)
        for (auto& finder : finders) {
            if (!finder || !finder->_pIsWorking()) {
                PathFinderPool::ReturnPathFinder(std::move(finder));
                finder = PathFinderPool::GetPathFinder();
                const int half = int(places.size()) / 2;
                const Vec3 from = places[size_t(Random::Int(half, int(places.size())))]->_pPosition(),
                           to = places[size_t(Random::Int(0, half))]->_pPosition();
                finder->SetUp(from, to, &*map, true);
                finder->_pDirection((to - from).Normalised());
                finder->StartSearch();
            } else finder->Update();
        }
    finders.clear();
    Game::Stop();
}
BENCHMARK(BM_FifteenSearches)
    ->ArgNames({"places", "reachable"})
    ->Args({400, 1})
    ->Args({1200, 1})
    ->Args({1200, 0})
    ->Unit(benchmark::kMicrosecond);

// The frame that costs most: the list is read in one go.
void BM_WaysAreRead(benchmark::State& state) {
    Random::Seed(2);
    Game::Start();
    const TestMap map = TestMap::Random(int(state.range(0)), 45);
    for (auto _ : state) map->ResetForInit();
    Game::Stop();
}
BENCHMARK(BM_WaysAreRead)->Arg(1200)->Unit(benchmark::kMicrosecond);

}  // namespace
