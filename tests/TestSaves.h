// A fresh folder for saved files, so that a test never touches the player's.
#pragma once

#include <cstdlib>

#include "runtime/core/Game.h"
#include "runtime/files/Files.h"

class TestSaves {
public:
    TestSaves() {
        std::string pattern = (std::filesystem::temp_directory_path() / "game-saves-XXXXXX").string();
        folder = mkdtemp(pattern.data());
        Files::UsePersistent(folder);
    }
    ~TestSaves() {
        Game::Stop();  // or it would still write
        std::filesystem::remove_all(folder);
    }

    Files::Path folder;
};
