// Chance comes from the seed alone, from the title to the last ship, or no match could be looked at again.
#include <gtest/gtest.h>

#include "Programs.h"

TEST(BeginnerTest, TheSameWordsTellTheSameStory) {
    const auto play = [] { return OutputOf(CommandOf("beginner") + " 3 7 2>/dev/null"); };
    const std::string story = play();
    EXPECT_NE(story.find(" of 3 won"), std::string::npos);
    EXPECT_EQ(story, play());
}
