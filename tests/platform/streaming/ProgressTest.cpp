// Progress outlives the program, however it ends, and stays with its player.
#include <gtest/gtest.h>
#include <unistd.h>

#include <csignal>
#include <fstream>
#include <iostream>

#include "InProcess.h"
#include "MoodySdk.h"
#include "TestAssets.h"
#include "TestSaves.h"
#include "engine/core/StaticUpdateMessages.h"
#include "persistence/SaveDataBuffer.h"
#include "runtime/core/Application.h"
#include "runtime/core/Random.h"
#include "runtime/core/SceneObject.h"

using namespace TovakEngine;
using Status = MoodySdk::Status;

namespace {

// Runs inside a child process, so that every start is a first one and an end may be as rough as it
// likes.
void StartGame() {
    Game::Start();
    Clone(Resources::Load<SceneObject>("VistrelFacade"));
}

struct ProgressTest : testing::Test {
    // The game is not started here but in the children, which share the folder of saves and so
    // find what an earlier one left.
    ProgressTest() { assets.UsePackaged("templates"); }
    TestAssets assets;
    TestSaves saves;
};

// Leaves the present progress to a save that waits for another.
void SaveToSlowDisk(float seconds) {
    // The first save takes 0 coins along and has to wait behind the sleeping job. The real number
    // is put back after that, so it survives only if the end of the program saves once more and
    // waits for it.
    const int coins = SaveSlotFacade::GetInt("coins");
    SaveSlotFacade::SetInt("coins", 0);
    Threads::Run([=] { usleep(useconds_t(seconds * 1e6f)); });
    SaveSlotFacade::SaveCurrentSlot();
    SaveSlotFacade::SetInt("coins", coins);
}

void KillWhenSaved(int frames) {
    // SIGKILL cannot be caught, so nothing can be saved after it. The limit of 600 frames ends a
    // save that hangs, and the missing coins then show it.
    if (!SaveSlotFacade::_pIsCurrentSlotSaving() || frames > 600) raise(SIGKILL);
    StaticUpdateMessages::OnNextUpdate.Add([=] { KillWhenSaved(frames + 1); });
}

void PauseForEver() {
    // The pause must have begun its save when this returns, since the next line may kill at once.
    Application::SetPaused(true);
    KillWhenSaved(0);
}

void QuitFromBehind() {
    // A save made on losing focus finds 0 coins. The right number comes a frame later, so quitting
    // must save again although the player is already away.
    const int coins = SaveSlotFacade::GetInt("coins");
    SaveSlotFacade::SetInt("coins", 0);
    Application::SetFocus(false);
    StaticUpdateMessages::OnNextUpdate.Add([=] {  // the game goes on without the player
        SaveSlotFacade::SetInt("coins", coins);
        Application::Quit();
    });
}

void LoseTerminal() {
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    // Stderr now leads into a pipe whose reading end is closed below, so a message written there
    // fails as it does on a lost terminal, and may raise SIGPIPE. The hangup follows.
    dup2(ends[1], STDERR_FILENO);
    close(ends[0]);
    close(ends[1]);
    raise(SIGHUP);
}

TEST_F(ProgressTest, ItIsThereAfterEveryEnd) {
    // Starts the game anew as this player and hands the coins back as exit code, which has room
    // for 0 to 255; 100 means the slot never became playable. With _exit no orderly end runs, so
    // looking changes nothing.
    const auto coinsOf = [](const std::string& player) {
        return WEXITSTATUS(InProcess([&] {
            Vistrel::VistrelSdkLinuxImpl::SetProfile(player);
            StartGame();
            if (!StepUntil(IsPlayable)) _exit(100);
            _exit(SaveSlotFacade::GetInt("coins"));
            return true;
        }));
    };
    const struct {
        const char* name;
        void (*end)();
        // The expected wait status: 0 for an orderly end, or the number of the signal that killed
        // the process.
        int signal;
    } cases[] = {
        {"quits", [] { Application::Quit(); }, 0},
        {"is told to end", [] { raise(SIGTERM); }, 0},
        {"loses its terminal", &LoseTerminal, 0},
        {"quits without focus", &QuitFromBehind, 0},
        {"quits while the disk is slow", [] { SaveToSlowDisk(3.5f), Application::Quit(); }, 0},
        {"is killed in a pause", [] { SaveToSlowDisk(0.1f), PauseForEver(); }, SIGKILL},
        {"is killed after a save",
         [] { SaveSlotFacade::SaveCurrentSlot([](bool success) { success ? raise(SIGKILL) : 0; }); }, SIGKILL}};
    int coins = 0;
    for (const auto& [name, end, signal] : cases) {
        // Every case has its own number, from 1 to 7, so what the case before left behind cannot
        // pass for a success.
        ++coins;
        const int status = InProcess([&, end = end] {
            StartGame();
            if (!StepUntil(IsPlayable)) return false;
            SaveSlotFacade::SetInt("coins", coins);
            // The end comes in the first update of the running game and not before Run() has
            // begun.
            StaticUpdateMessages::OnNextUpdate.Add(end);
            Game::Run();
            return true;
        });
        EXPECT_EQ(status, signal) << name;
        EXPECT_EQ(coinsOf("LOCAL"), coins) << name;
        // The coins are LOCAL's and must not turn up with another player.
        EXPECT_EQ(coinsOf("anne"), 0) << name;
    }
}

TEST_F(ProgressTest, WithoutTheServiceItGoesOnFromTheCopyOnTheDevice) {
    const struct {
        Status mood;
        // What a run finds and what it leaves; each run finds what the one before it left. After
        // two runs without network the service still has 500 and the device 508, and the fourth
        // run, with the service back, must begin with 508.
        int before, after;
    } runs[] = {{Status::Ok, 0, 500},
                {Status::ErrorNetwork, 500, 507},
                {Status::ErrorNetwork, 507, 508},
                {Status::Ok, 508, 509},
                {Status::Ok, 509, 510}};
    for (const auto& [mood, before, after] : runs) {
        const int status = InProcess([&, mood = mood, before = before, after = after] {
            MoodySdk::Use();
            // Set before the start, since the first load already meets it.
            MoodySdk::mood = mood;
            StartGame();
            if (!StepUntil(IsPlayable) || SaveSlotFacade::GetInt("coins") != before) return false;
            SaveSlotFacade::SetInt("coins", after);
            bool isSaved = false;
            // Without network the save still has to report success, because the copy on the device
            // counts.
            SaveSlotFacade::SaveCurrentSlot([&](bool success) { isSaved = success; });
            return StepUntil([&] { return isSaved; });
        });
        EXPECT_EQ(status, 0) << before << " coins";
    }
}

// ---- random runs ----

constexpr const char* players[] = {"anne", "bess", ""};

// Every writing raises "coins", whoever plays. What was reported as saved, or was there at an end in order, stands in a
// ledger.
class OneRun {
public:
    OneRun(const Files::Path& folder, int seed) : _folder(folder) {
        Random::Seed(seed);
        std::string player;
        std::ifstream ledger(_folder / "ledger");
        // A later line replaces an earlier one of the same player, so the last number stands.
        for (int coins; ledger >> player >> coins;) _saved[player] = coins;
    }

    bool Play() {
        MoodySdk::Use();
        StartGame();
        ChoosePlayer();
        // From 20 to 199 steps, as the upper bound is not drawn.
        for (int i = Random::Int(20, 200); i > 0 && _isRight; --i) DoSomething();
        // About half of the runs end here, without Stop(), and leave whatever was under way
        // unfinished.
        if (Random::Int(0, 2)) return _isRight;  // the battery is empty
        // For an orderly end the service recovers and gives its held answers. The present coins
        // are noted before Stop(), which then has to keep them.
        MoodySdk::answersAtOnce = true;
        MoodySdk::mood = Status::Ok;
        while (MoodySdk::IsBusy()) MoodySdk::Answer();
        if (HasProgress())
            NoteSaved(VistrelFacade::_pLoggedInProfile().gamerProfileId, SaveSlotFacade::GetInt("coins"));
        Game::Stop();
        return _isRight;
    }

    // The service has it, or the device for it.
    bool IsAllThere() {
        // The file of the service is the starting point. A copy on the device kept under the
        // player's name goes before it; failing that, the common copy counts if it is this
        // player's and marked as ahead.
        const std::string copy = "SDBRSSLC_VistrelCloudSave";
        for (const std::string player : {"anne", "bess"}) {
            std::string text = Files::ReadText(_folder / "CloudSave" / player / "MAIN").value_or("");
            if (Preferences::Has(copy + "_OF_" + player)) text = Preferences::GetText(copy + "_OF_" + player);
            else if (Preferences::GetText(copy + "_USER") == player && Preferences::GetInt(copy + "_AHEAD"))
                text = Preferences::GetText(copy);
            SaveDataBuffer slot("slot");
            // A player without any save keeps an empty slot, with no owner and 0 coins, which is
            // right as long as the ledger has nothing either.
            if (!text.empty()) slot.Deserialize(text);
            Check(player, *slot.GetString("player", ""), slot.GetInt("coins"));
        }
        return _isRight;
    }

private:
    void DoSomething() {
        static constexpr Status moods[] = {Status::Ok, Status::Ok, Status::SlotConflict, Status::ErrorNetwork};
        // Of 24 equally likely draws, three save, three write and fourteen let an answer go and
        // step the game, so that requests overlap but also get done.
        switch (Random::Int(0, 24)) {
            case 0: MoodySdk::mood = moods[Random::Int(0, 4)]; break;
            case 1: MoodySdk::answersAtOnce = !MoodySdk::answersAtOnce; break;
            case 2: ChoosePlayer(); break;
            case 3: Application::SetPaused(!Application::IsPaused()); break;
            case 4:
            case 5:
            case 6: Save(); break;
            case 7:
            case 8:
            case 9: Write(); break;
            default:
                if (MoodySdk::IsBusy()) MoodySdk::Answer();
                usleep(200);  // for the service
                Game::Step();
        }
    }
    void ChoosePlayer() { MoodySdk::Play(players[Random::Int(0, 3)]); }
    void Write() {
        if (!IsPlayable()) return;
        const std::string player = VistrelFacade::_pLoggedInProfile().gamerProfileId;
        // Looked at before it is overwritten, as afterwards a slot mixed up with another player's
        // could not be told apart.
        Check(player, *SaveSlotFacade::GetString("player", ""), SaveSlotFacade::GetInt("coins"));
        SaveSlotFacade::SetString("player", player);
        // Higher than anything seen so far, for any player, so a smaller number found later means
        // lost progress.
        SaveSlotFacade::SetInt("coins", ++_last);
    }
    // A slot has this key once Write() has been there; before that there is nothing to note.
    static bool HasProgress() { return IsPlayable() && SaveSlotFacade::HasKey("player"); }
    void Save() {
        if (!HasProgress()) return;
        // Player and coins are taken now, because by the time the answer comes another may play or
        // more may have been earned.
        const std::string player = VistrelFacade::_pLoggedInProfile().gamerProfileId;
        SaveSlotFacade::SaveCurrentSlot([=, this, coins = SaveSlotFacade::GetInt("coins")](bool success) {
            if (success) NoteSaved(player, coins);
        });
    }
    void NoteSaved(const std::string& player, int coins) {
        // Answers may come late, and an older save must not lower the number.
        _saved[player] = std::max(_saved[player], coins);
        // Opened, written out and closed for every line, so the ledger is complete even if the run
        // ends abruptly.
        std::ofstream(_folder / "ledger", std::ios::app) << player << " " << _saved[player] << std::endl;
    }

    void Check(const std::string& player, const std::string& owner, int coins) {
        // Carries the count on from earlier runs, which is why IsAllThere() must run before
        // Play().
        _last = std::max(_last, coins);
        // More coins than the ledger says are fine, since a save can succeed without its news
        // arriving; fewer are a loss. With 7 noted, 9 passes and 6 does not.
        if ((owner.empty() || owner == player) && coins >= _saved[player]) return;
        std::cout << player << " has " << coins << " coins of " << owner << " and saved " << _saved[player] << "\n";
        _isRight = false;
    }

    Files::Path _folder;
    std::map<std::string, int> _saved;
    int _last = 0;
    bool _isRight = true;
};

TEST_F(ProgressTest, WhatWasSavedStaysWithItsPlayer) {
    constexpr int NumLives = 8, RunsOfEach = 6;
    int numSaved = 0;
    for (int life = 0; life < NumLives; ++life) {
        // A life has a folder of its own, and its six runs build on one another.
        TestSaves saves;
        for (int run = 0; run < RunsOfEach; ++run) {
            const int status = InProcess([&] {
                // Left undeleted on purpose of its callbacks: they hold its address and may still
                // come while the process ends. The seeds go from 0 to 47, run 3 of life 2 having
                // 15, so a failure can be repeated.
                OneRun& game = *new OneRun(saves.folder, life * RunsOfEach + run);
                return game.IsAllThere() && game.Play();
            });
            // Stops at the first failure, as later runs of this life would start from the damaged
            // saves.
            ASSERT_EQ(status, 0) << "life " << life << ", run " << run;
        }
        std::ifstream ledger(saves.folder / "ledger");
        numSaved += int(std::count(std::istreambuf_iterator<char>(ledger), {}, '\n'));
    }
    // Guards against a test that passes because hardly anything was saved in its 48 runs.
    EXPECT_GT(numSaved, 50);
}

}  // namespace
