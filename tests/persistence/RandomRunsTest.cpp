// Whatever players, clouds and batteries do: what was reported as saved is there.
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <iostream>

#include "FakeCloud.h"
#include "TestAssets.h"
#include "TestSaves.h"
#include "persistence/ProjectSaveDataController.h"
#include "persistence/SaveDataBackend_PlayerPrefs.h"
#include "persistence/SaveSlotFacade.h"
#include "runtime/core/Application.h"
#include "runtime/core/Game.h"
#include "runtime/core/Random.h"

using namespace TovakEngine;

namespace {

// The place in this list is also the number of the slot that ChooseProfile pairs with the user.
constexpr const char* users[] = {"anne", "bess"};

// A game that begins without progress gets a number of its own, "born"; "coins" rises with every writing, in all games.
struct Progress {
    int born = 0, coins = 0;
};

Progress ProgressIn(ISaveDataBackend& backend, const std::string& prefix) {
    return {backend.GetInt(prefix + "born"), backend.GetInt(prefix + "coins")};
}
Progress ProgressIn(const std::string& text) {
    SaveDataBuffer buffer("text");
    // A user without a stored text leaves the buffer empty.
    if (!text.empty()) buffer.Deserialize(text);
    return ProgressIn(buffer, "");
}

// One run of the program, in a process of its own.
class OneRun {
public:
    // The cloud keeps a copy on the device, or none.
    OneRun(const Files::Path& folder, int seed, bool keepsCopy) : _folder(folder), _cloud(&_signIn, keepsCopy) {
        // The same seed brings the same choices, so a failed run can be played again.
        Random::Seed(seed);
        for (const char* user : users)
            if (const auto text = Files::ReadText(folder / user)) _cloud.stored[user] = *text;
        // The file is written before the save is reported as a success, so whatever reaches the
        // ledger is already in the folder for the next run.
        _cloud.onStored = [this](const std::string& user, const std::string& text) {
            Files::WriteText(_folder / user, text);
        };
        std::ifstream ledger(_folder / "ledger");
        for (Progress saved; ledger >> saved.born >> saved.coins;) {
            // A game has a line for each save, and the highest counts. New numbers go on above all
            // of them.
            _saved[saved.born] = std::max(_saved[saved.born], saved.coins);
            _last = std::max(_last, saved.coins);
        }
    }

    // Each game that was saved stands in some store, at least as far as it was saved.
    bool IsAllThere() {
        SaveDataBackend_PlayerPrefs device;
        std::map<int, int> found;
        // Keeps the best state of each game over all stores. Numbers that were written but not
        // reported as saved raise _last too, so they are not given out twice.
        const auto note = [&](Progress progress) {
            found[progress.born] = std::max(found[progress.born], progress.coins);
            _last = std::max({_last, progress.born, progress.coins});
        };
        const std::string copy = "SDBRSSLC_FakeCloud";
        note(ProgressIn(Preferences::GetText(copy)));
        // A copy, because asking it for a user without a text adds an empty entry, which must not
        // get into the cloud.
        FakeCloud::Texts stored = _cloud.stored;
        for (int slot = 0; slot < 2; ++slot) {
            note(ProgressIn(device, "slot" + std::to_string(slot) + "_"));
            note(ProgressIn(stored[users[slot]]));
            note(ProgressIn(Preferences::GetText(copy + "_OF_" + users[slot])));
        }
        for (const auto& [born, coins] : _saved) {
            // More than was saved is fine, as later writes may have been kept: a game saved with
            // 12 may have 15 but not 9.
            if (found[born] >= coins) continue;
            std::cout << "The game " << born << " was saved with " << coins << " coins and has " << found[born] << "\n";
            return false;
        }
        return true;
    }

    void Play() {
        Game::Start();
        ProjectSaveDataController::CloudSaveBackend = [this] { return &_cloud; };
        ChooseProfile();
        for (int i = Random::Int(5, 60); i > 0; --i) {
            // The upper bound is left out, as users[Random::Int(0, 2)] needs it to be. So 0 to 12
            // can come, and three of the thirteen go to the default.
            switch (Random::Int(0, 13)) {
                case 0: _cloud.fails = !_cloud.fails; break;
                case 1: _cloud.answersAtOnce = !_cloud.answersAtOnce; break;
                case 2: ChooseProfile(); break;
                case 3:
                    SaveSlotFacade::SetBackend(Random::Int(0, 2)
                                                   ? SaveDataGroup::BackendParams::DEFAULT_GROUP
                                                   : SaveDataGroup::BackendParams::NonDefaultBackend(_cloud, false));
                    break;
                case 4: Application::SetPaused(!Application::IsPaused()); break;
                case 5: SaveDataFacade::Save(); break;
                case 6: Game::Step(); break;
                case 7: _signIn.SignIn(Random::Int(0, 2) ? "" : users[Random::Int(0, 2)]); break;  // unasked
                case 8:
                case 9: Save(); break;
                default:
                    // Answer() needs a waiting transfer, hence the question. Writing gets its turn
                    // when none is in flight.
                    if (_cloud.IsBusy()) _cloud.Answer();
                    else Write();
            }
        }
        if (Random::Int(0, 2)) Game::Stop();  // else the battery is empty
    }

private:
    void ChooseProfile() {
        const int slot = Random::Int(-1, 2);
        // Half of the time the slot is left first; otherwise the user changes while the old slot
        // is still current.
        if (Random::Int(0, 2)) SaveSlotFacade::SetCurrentSlot(-1, true);
        _signIn.SignIn(slot < 0 ? "" : users[slot]);
        SaveSlotFacade::SetCurrentSlot(slot, true);
    }
    void Write() {
        if (!SaveSlotFacade::_pHasCurrentSlotLoaded()) return;
        // A game without a number gets one, and the coins follow from the same counter: after 7, a
        // new game is born as 8 with 9 coins, and the next write makes 10.
        if (!SaveSlotFacade::HasKey("born")) SaveSlotFacade::SetInt("born", ++_last);
        SaveSlotFacade::SetInt("coins", ++_last);
    }
    void Save() {
        if (!SaveSlotFacade::_pHasCurrentSlotLoaded() || !SaveSlotFacade::HasKey("born")) return;
        // Read before the save starts, as its answer may come after further writes, and the ledger
        // must not claim more than was saved.
        const Progress now{SaveSlotFacade::GetInt("born"), SaveSlotFacade::GetInt("coins")};
        SaveSlotFacade::SaveCurrentSlot([this, now](bool success) {
            // The line is flushed and the file closed at once, so it survives a run that ends
            // without stopping the game.
            if (success) std::ofstream(_folder / "ledger", std::ios::app) << now.born << " " << now.coins << std::endl;
        });
    }

    Files::Path _folder;
    FakeSignIn _signIn;
    FakeCloud _cloud;
    std::map<int, int> _saved;  // coins of each game
    int _last = 0;
};

// Each life is one folder that eight runs use in turn, and each run first checks what those before
// it have left.
TEST(RandomRunsTest, WhatWasSavedIsThere) {
    const TestAssets assets;  // no scene
    constexpr int NumLives = 40, RunsOfEach = 8;
    int numSaved = 0;
    for (int life = 0; life < NumLives; ++life) {
        TestSaves saves;
        for (int run = 0; run < RunsOfEach; ++run) {
            // A process of its own gives each run fresh statics, as after a real restart; just the
            // files remain.
            const pid_t child = fork();
            if (child == 0) {
                // The object is not deleted, so no destructor saves or tidies up. Seeds do not
                // repeat: life 2, run 3 gets 19. Every other life has a cloud that keeps a copy on
                // the device.
                OneRun& game = *new OneRun(saves.folder, life * RunsOfEach + run, life % 2 == 0);
                const bool isAllThere = game.IsAllThere();
                if (isAllThere) game.Play();
                // _exit does not flush the streams, so the message about a lost game would be gone
                // without this.
                std::cout.flush();
                // Leaves without running destructors. Otherwise the child would go on with the
                // loop and the remaining tests as a second copy of the parent.
                _exit(isAllThere ? 0 : 1);
            }
            int status = 0;
            waitpid(child, &status, 0);
            // Zero means a normal end with code 0, so a crash of the child fails here like a lost
            // game does.
            ASSERT_EQ(status, 0) << "life " << life << ", run " << run;
        }
        std::ifstream ledger(saves.folder / "ledger");
        numSaved += int(std::count(std::istreambuf_iterator<char>(ledger), {}, '\n'));
    }
    // Makes sure that the runs have really saved: with an empty ledger every check above would
    // pass without saying anything.
    EXPECT_GT(numSaved, 200);
}

}  // namespace
