#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include "TestSaves.h"
#include "runtime/core/Game.h"
#include "runtime/core/Random.h"
#include "runtime/picture/Window.h"

// The title has particles, sounds, music and tips. The next number of the game's chance after ten seconds of it.
int NumberAfterTheTitle(bool isDrawn) {
    const pid_t child = fork();
    if (child == 0) {
        const TestSaves saves;
        if (isDrawn && !Window::OpenHidden({320, 180})) _exit(255);
        Game::Start();
        for (int i = 0; i < 40; ++i) Game::Step(0.25f);
        _exit(Random::Int(0, 250));
    }
    int status = 0;
    waitpid(child, &status, 0);
    return WEXITSTATUS(status);
}

TEST(ChanceTest, TheGamesNumbersAreTheSameWithAndWithoutAPicture) {
    EXPECT_EQ(NumberAfterTheTitle(true), NumberAfterTheTitle(false));
}
