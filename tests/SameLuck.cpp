// Every test has the same luck in every run, also when it runs alone.
#include <gtest/gtest.h>

#include "runtime/core/Random.h"

namespace {

class SameLuck : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        Random::Seed(1);
        LooksRandom::Seed(1);
    }
};
const bool isListening = (testing::UnitTest::GetInstance()->listeners().Append(new SameLuck), true);

}  // namespace
