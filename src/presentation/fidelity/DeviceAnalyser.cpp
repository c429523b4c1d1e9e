/*
 * Rates a device by its processors, memory and graphics memory, each read against the same three
 * rows, and averages the three scores. Score works on one measure, chosen by a pointer to member.
 * CalculateScores stores the results that the getters return, which are 0 until it has run.
 */
#include "presentation/fidelity/DeviceAnalyser.h"

#include <algorithm>
#include <array>

#include "runtime/picture/Device.h"

namespace {

struct Benchmark {
    float _benchmarkScore, _numProcessors, _systemMemory, _graphicsMemory;
};
constexpr std::array<Benchmark, 3> ANDROID_BENCHMARKS{{{250, 2, 500, 128}, {500, 4, 2000, 512}, {1000, 8, 3000, 1024}}};

// On the line between two rows; below the first and above the last in proportion to that row.
float Score(float Benchmark::*measure, int value) {
    const auto row = std::find_if(ANDROID_BENCHMARKS.begin(), ANDROID_BENCHMARKS.end(),
                                  [&](const Benchmark& benchmark) { return float(value) <= benchmark.*measure; });
    if (row == ANDROID_BENCHMARKS.begin() || row == ANDROID_BENCHMARKS.end()) {
        // The end iterator becomes the last row here. One processor gives 1 / 2 * 250 = 125,
        // sixteen give 16 / 8 * 1000 = 2000: scores have no upper limit.
        const Benchmark& nearest = *std::min(row, std::prev(ANDROID_BENCHMARKS.end()));
        return float(value) / (nearest.*measure) * nearest._benchmarkScore;
    }
    const Benchmark& below = row[-1];
    // Three processors lie between the rows of 2 and 4: share 0.5, score 250 + 0.5 * 250 = 375.
    const float share = (float(value) - below.*measure) / (row->*measure - below.*measure);
    return below._benchmarkScore + share * (row->_benchmarkScore - below._benchmarkScore);
}

}  // namespace

void DeviceAnalyser::CalculateScores() {
    CalculateScores(Device::ProcessorCount(), Device::SystemMemoryMB(), Device::GraphicsMemoryMB());
}

void DeviceAnalyser::CalculateScores(int numProcessors, int systemMemory, int graphicsMemory) {
    _processorScore = Score(&Benchmark::_numProcessors, numProcessors);
    _ramScore = Score(&Benchmark::_systemMemory, systemMemory);
    _graphicsRamScore = Score(&Benchmark::_graphicsMemory, graphicsMemory);
    _overallScore = (_processorScore + _ramScore + _graphicsRamScore) / 3;
}
