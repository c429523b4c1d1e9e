/*
 * Plays sound through OpenAL Soft with its wave writer as the card and judges the output by the
 * file it writes. The fixture points the library to a configuration of its own, then starts the
 * game and opens the output. Tests change a source or the application and step the game to pass
 * the change on, then watch whether the file grows or how loud its newest part is. The card runs
 * in real time beside the game, so these checks wait on the clock and not on game steps.
 */
#include <gtest/gtest.h>
#include <sys/resource.h>

#include <chrono>
#include <csignal>
#include <thread>

#include "TestAssets.h"
#include "runtime/audio/AudioOutput.h"
#include "runtime/audio/AudioSource.h"
#include "runtime/core/Application.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"

namespace {

using namespace std::chrono_literals;

// The sound card is a file.
struct AudioOutputTest : testing::Test {
    AudioOutputTest() {
        // The configuration has to be in place before the output opens. Listen depends on its
        // 16-bit stereo, as it reads the file in pairs of int16.
        std::ofstream(folder / "card.conf")
            << "drivers = wave\nchannels = stereo\nsample-type = int16\n[wave]\nfile = " << heard.string() << "\n";
        setenv("ALSOFT_CONF", (folder / "card.conf").c_str(), 1);
        Game::Start();
        AudioOutput::Open();
    }
    ~AudioOutputTest() override {
        AudioOutput::Close();
        Game::Stop();
    }
    // Returns as soon as the file grows, so a long limit costs time only when there is silence. An
    // answer of false takes the whole of it.
    bool PlaysWithin(std::chrono::steady_clock::duration time) const {
        const auto size = std::filesystem::file_size(heard);
        const auto end = std::chrono::steady_clock::now() + time;
        while (std::filesystem::file_size(heard) == size && std::chrono::steady_clock::now() < end)
            std::this_thread::sleep_for(5ms);
        return std::filesystem::file_size(heard) > size;
    }
    // The card takes nothing more.
    void PullOut() const {
        // A write beyond the size limit raises this signal, which would end the process. Ignored,
        // it lets the write fail instead.
        std::signal(SIGXFSZ, SIG_IGN);
        rlimit usual;
        getrlimit(RLIMIT_FSIZE, &usual);
        // Only the soft limit goes to zero. The hard one stays, since an ordinary process could
        // not raise it again afterwards.
        const rlimit full{0, usual.rlim_max};
        setrlimit(RLIMIT_FSIZE, &full);
        std::this_thread::sleep_for(500ms);
        setrlimit(RLIMIT_FSIZE, &usual);
        // Files may grow again by now, so silence here means that the output has given up the card
        // and not just waited.
        EXPECT_FALSE(PlaysWithin(300ms));
    }

    // How loud it is on the left and on the right, a moment from now.
    std::pair<double, double> Listen() const {
        // Waits for twenty growths of the file, so that sound from before the last change is
        // behind the part that is read.
        for (int i = 0; i < 20; ++i) PlaysWithin(10s);
        std::ifstream file(heard, std::ios::binary);
        // 4000 bytes are the last 1000 stereo frames. A steady 9000 at full gain would add up to 9
        // million on a side.
        file.seekg(-4000, std::ios::end);
        std::pair<double, double> sum;
        for (int16_t both[2]; file.read(reinterpret_cast<char*>(both), sizeof(both));)
            sum.first += std::abs(both[0]), sum.second += std::abs(both[1]);
        return sum;
    }

    TestAssets assets;
    // Members are made in the order they stand, so the folder is asked for after the assets are
    // there.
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

TEST_F(AudioOutputTest, WhoPullsOutHisHeadphonesHearsTheNextCard) {
    PullOut();
    Game::Step();
    EXPECT_TRUE(PlaysWithin(10s));
}

TEST_F(AudioOutputTest, WhoHasNoOtherCardHearsHisHeadphonesOnceTheyAreBack) {
    PullOut();
    const std::filesystem::path away = folder.string() + ".away";
    // With the folder away there is neither a configuration nor a place for the file while the
    // game steps.
    std::filesystem::rename(folder, away);
    Game::Step();
    std::filesystem::rename(away, folder);
    // The output doesn't come back at once; the game has to run on until it tries again.
    Game::RunFor(6);
    EXPECT_TRUE(PlaysWithin(10s));
}

TEST_F(AudioOutputTest, StereoIsHeardAsItIsAndPlacedSoundsFromTheirSide) {
    std::vector<int16_t> leftOnly(4000);
    // Left and right samples take turns, so the even ones are the left side: a square wave of 40
    // frames, 200 a second at this rate. The odd ones stay zero.
    for (size_t i = 0; i < leftOnly.size(); i += 2) leftOnly[i] = i % 80 < 40 ? 9000 : -9000;
    AudioSource& source = SceneObject::Create("gull").Add<AudioSource>();
    source._clip = Resources::Make<AudioClip>(2, 8000, std::move(leftOnly));
    source._loop = true;
    source.Play();
    Game::Step();
    const auto [left, right] = Listen();
    EXPECT_GT(left, 100 * right);
    // Blended fully into space, the clip is heard from its place at the right, whatever side it
    // was recorded on.
    source._spatialBlend = 1;
    source.transform().SetPosition({1, 0, 0});
    source.Play();
    Game::Step();
    const auto [far, near] = Listen();
    EXPECT_GT(near, 2 * far);
}

TEST_F(AudioOutputTest, LongClipsAreHeardBeyondTheirEndWhenTheyLoop) {
    std::vector<int16_t> beep(7 * 8000);
    for (size_t i = 0; i < beep.size(); ++i) beep[i] = i % 40 < 20 ? 9000 : -9000;
    AudioSource& source = SceneObject::Create("music").Add<AudioSource>();
    source._clip = Resources::Make<AudioClip>(1, 8000, std::move(beep));
    source._loop = true;
    // Begins 0.2 seconds before the end of the 7 second clip, so the loop comes almost at once.
    source.SetPlayPosition(6.8f);
    source.Play();
    Game::Step();
    Listen();
    // No step lies between the two calls of Listen, so the output must go on across the end
    // without help from the game loop.
    EXPECT_GT(Listen().first, 1e6) << "while the next scene loads";
    for (int i = 0; i < 40; ++i) {
        Game::Step();
        PlaysWithin(10s);
    }
    EXPECT_GT(Listen().first, 1e6);
    source.Stop();
    Game::Step();
    EXPECT_LT(Listen().first, 1e4);
}

TEST_F(AudioOutputTest, ALoopNeitherBeginsNorEndsWithACrack) {
    AudioSource& source = SceneObject::Create("storm").Add<AudioSource>();
    // The samples never change, so a leap in the file can only come from the start, the seam of
    // the loop or the stop.
    source._clip = Resources::Make<AudioClip>(1, 8000, std::vector<int16_t>(4000, 9000));
    source._loop = true;
    source.Play();
    Game::Step();
    EXPECT_GT(Listen().first, 1e6);
    source.Stop();
    Game::Step();
    EXPECT_LT(Listen().first, 1e4);
    std::ifstream file(heard, std::ios::binary);
    file.seekg(68);  // behind its head
    int last = 0, leap = 0;
    for (int16_t both[2]; file.read(reinterpret_cast<char*>(both), sizeof(both)); last = both[0])
        leap = std::max(leap, std::abs(both[0] - last));
    // At full gain the way from 0 to 9000 must thus take more than 18 frames.
    EXPECT_LT(leap, 500);
}

}  // namespace
