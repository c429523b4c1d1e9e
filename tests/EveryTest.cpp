// Every test has the same luck in every run, also when it runs alone, and finds and leaves nothing among the files of
// whoever plays here.
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "runtime/core/Random.h"

namespace {

class EveryTest : public testing::EmptyTestEventListener {
    void OnTestProgramStart(const testing::UnitTest&) override { setenv("XDG_DATA_HOME", mkdtemp(_saves.data()), 1); }
    void OnTestProgramEnd(const testing::UnitTest&) override { std::filesystem::remove_all(_saves); }
    void OnTestStart(const testing::TestInfo&) override {
        Random::Seed(1);
        LooksRandom::Seed(1);
    }

    std::string _saves = (std::filesystem::temp_directory_path() / "tests-XXXXXX").string();
};
const bool isListening = (testing::UnitTest::GetInstance()->listeners().Append(new EveryTest), true);

}  // namespace
