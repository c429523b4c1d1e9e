// Texts, and an interface in which nothing happens.
#include <benchmark/benchmark.h>

#include <fstream>

#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/interface/EventSystem.h"
#include "runtime/interface/InputModule.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/TextLayout.h"
#include "runtime/picture/Window.h"

namespace {

// A number that counts up beside its word.
void BM_LabelWithNewText(benchmark::State& state, const char* word) {
    Game::Start();
    auto& label = SceneObject::Create("label").Add<Label>();
    int count = 0;
    for (auto _ : state) {
        // The number changes the text in each pass, so the size of an earlier text cannot simply
        // be given again.
        label.SetText(word + std::to_string(++count));
        benchmark::DoNotOptimize(label.TextSize());
    }
    Game::Stop();
}
// The same count beside words in four scripts, so their costs can be compared.
BENCHMARK_CAPTURE(BM_LabelWithNewText, Latin, "Doubloons ");
BENCHMARK_CAPTURE(BM_LabelWithNewText, Cyrillic, "Дублоны ");
BENCHMARK_CAPTURE(BM_LabelWithNewText, Japanese, "ダブロン金貨 ");
BENCHMARK_CAPTURE(BM_LabelWithNewText, Arabic, "دبلون ");

void BM_IdleObjects(benchmark::State& state) {
    Game::Start();
    SceneObject& events = SceneObject::Create("events");
    events.Add<EventSystem>();
    events.Add<InputModule>();
    // These carry no components: what they cost is their mere presence in the scene.
    for (int i = 0; i < 3000; ++i) SceneObject::Create("idle");
    for (auto _ : state) Game::Step();
    Game::Stop();
}
BENCHMARK(BM_IdleObjects)->Unit(benchmark::kMicrosecond);

// All that the program holds while the title shows.
void BM_MemoryAtTheTitle(benchmark::State& state) {
    // Without a window the benchmark is reported as skipped, and no figure appears.
    if (!Window::OpenHidden({1280, 720})) return state.SkipWithError("cannot draw");
    Game::Start("Start");
    // Sixty steps of a quarter second give the title 15 seconds of game time to load and settle.
    for (auto _ : state)
        for (int frame = 0; frame < 60; ++frame) Game::Step(0.25f);
    // Reads word by word until the name turns up, and ends with the file if it never does. The
    // value is in kB, so 204800 becomes 200 MB.
    for (std::ifstream file("/proc/self/status"); file;) {
        std::string name, value;
        file >> name;
        if (name != "VmRSS:") continue;
        file >> value;
        state.counters["MB"] = std::stod(value) / 1024;
    }
    Game::Stop();
    Window::Close();
}
BENCHMARK(BM_MemoryAtTheTitle)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
