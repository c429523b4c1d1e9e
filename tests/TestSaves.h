// A fresh folder for saved files, so that a test never touches the player's.
#pragma once

#include <cstdlib>

#include "persistence/SaveDataBuffer.h"
#include "runtime/core/Game.h"
#include "runtime/files/Files.h"
#include "tutorial/ControllerModularFTUE.h"

// Whoever plays has learnt all that the tutorial tells, or it would lead every test its own way.
class TestSaves {
public:
    using Progress = TovakEngine::SaveDataBuffer;
    struct Newcomer {};  // has no saved game yet

    TestSaves() : TestSaves(Veteran()) {}
    explicit TestSaves(Newcomer) {
        std::string pattern = (std::filesystem::temp_directory_path() / "game-saves-XXXXXX").string();
        folder = mkdtemp(pattern.data());
        Files::UsePersistent(folder);
    }
    explicit TestSaves(const Progress& progress) : TestSaves(Newcomer()) {
        const Files::Path place = folder / "CloudSave/LOCAL";
        Files::MakeFolder(place);
        Files::WriteText(place / "MAIN", progress.Serialize());
    }
    TestSaves(const TestSaves&) = delete;
    ~TestSaves() {
        Game::Stop();  // or it would still write
        std::filesystem::remove_all(folder);
    }

    static Progress Veteran() {
        using eModule = ControllerModularFTUE::eModularFtueIds;
        std::string learnt;
        for (const eModule module : Enum<eModule>::Values())
            if (module < eModule::MODFTUE_COUNT) learnt += ToText(module) + ",";
        return WhoKnows(learnt);
    }
    // With commas: "MODFTUE_BR,MODFTUE_HOME".
    static Progress WhoKnows(const std::string& modules) {
        Progress progress("progress");
        progress.SetString("FINISHED_FTUES", modules);
        progress.SetInt("FTUES_VERSION", 1);
        return progress;
    }

    Files::Path folder;
};
