#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "TestAssets.h"
#include "runtime/audio/AudioSource.h"
#include "runtime/core/Application.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"

namespace {

using namespace std::chrono_literals;

// The sound card is a file.
struct AudioOutputTest : testing::Test {
    AudioOutputTest() {
        std::ofstream(folder / "card.conf") << "drivers = wave\n[wave]\nfile = " << heard.string() << "\n";
        setenv("ALSOFT_CONF", (folder / "card.conf").c_str(), 1);
        Game::Start();
        AudioOutput::Open();
    }
    ~AudioOutputTest() override {
        AudioOutput::Close();
        Game::Stop();
    }
    bool PlaysWithin(std::chrono::steady_clock::duration time) const {
        const auto size = std::filesystem::file_size(heard);
        const auto end = std::chrono::steady_clock::now() + time;
        while (std::filesystem::file_size(heard) == size && std::chrono::steady_clock::now() < end)
            std::this_thread::sleep_for(5ms);
        return std::filesystem::file_size(heard) > size;
    }

    TestAssets assets;
    std::filesystem::path folder = Resources::Folder(), heard = folder / "heard.wav";
};

TEST_F(AudioOutputTest, APausedAppIsSilent) {
    Game::Step();
    EXPECT_TRUE(PlaysWithin(10s));
    Application::SetPaused(true);
    Game::Step();
    EXPECT_FALSE(PlaysWithin(300ms));
    Application::SetPaused(false);
    Game::Step();
    EXPECT_TRUE(PlaysWithin(10s));
}

}  // namespace
