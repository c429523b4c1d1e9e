// Each benchmark runs in a process of its own, as a test does: what stays in memory belongs to one set of assets.
#include <benchmark/benchmark.h>

#include <filesystem>
#include <iostream>

int main(int count, char** arguments) {
    if (count > 1) {
        benchmark::Initialize(&count, arguments);
        if (benchmark::ReportUnrecognizedArguments(count, arguments)) return 2;
        benchmark::RunSpecifiedBenchmarks();
        return 0;
    }
    const std::string self = std::filesystem::read_symlink("/proc/self/exe").string();
    FILE* const names = popen(("'" + self + "' --benchmark_list_tests").c_str(), "r");
    int failed = 0;
    for (char name[256]; names && std::fscanf(names, "%255s", name) == 1;)
        if (std::system(("'" + self + "' '--benchmark_filter=^" + name + "$'").c_str()) != 0) {
            std::cerr << name << " has failed\n";
            ++failed;
        }
    if (names) pclose(names);
    return failed > 0;
}
