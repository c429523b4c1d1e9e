// Packaged files for one test, written into a folder of its own.
#pragma once

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>

#include "runtime/core/Resources.h"

class TestAssets {
public:
    TestAssets() {
        std::string pattern = (std::filesystem::temp_directory_path() / "game-assets-XXXXXX").string();
        _folder = mkdtemp(pattern.data());
        Resources::SetFolder(_folder);
    }
    ~TestAssets() {
        std::filesystem::remove_all(_folder);
        Resources::SetFolder(_before);
    }

    void Write(const std::string& path, const std::string& text) const {
        Own(std::filesystem::path(path).parent_path());
        if (std::filesystem::is_symlink(_folder / path)) std::filesystem::remove(_folder / path);
        std::ofstream(_folder / path, std::ios::binary) << text;
    }
    // A scene that stands in the order of scenes; the first one written is the start scene.
    void WriteScene(const std::string& name, const std::string& text) {
        _order += (_order.empty() ? "\"scenes/" : ", \"scenes/") + name + ".json\"";
        Write("scenes/order.json", "[" + _order + "]");
        Write("scenes/" + name + ".json", text);
    }
    // One of the game's own folders: "templates".
    void UsePackaged(const std::string& folder) const {
        const auto package = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "assets";
        std::filesystem::create_directory_symlink(package / folder, _folder / folder);
    }
    // All of the game's own that the test hasn't written itself.
    void UseOtherPackaged(const std::string& folder = "") const {
        const auto package = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "assets";
        for (const auto& entry : std::filesystem::directory_iterator(package / folder)) {
            const auto path = folder / entry.path().filename();
            if (!std::filesystem::exists(_folder / path)) std::filesystem::create_symlink(entry.path(), _folder / path);
            else if (entry.is_directory()) UseOtherPackaged(path);
        }
    }

private:
    // What links to one of the game's folders becomes a folder of links, or tests would write into the game.
    void Own(const std::filesystem::path& folder) const {
        if (folder.empty()) return;
        Own(folder.parent_path());
        const auto own = _folder / folder;
        if (!std::filesystem::is_symlink(own)) {
            std::filesystem::create_directories(own);
            return;
        }
        const auto packaged = std::filesystem::read_symlink(own);
        std::filesystem::remove(own);
        std::filesystem::create_directory(own);
        for (const auto& entry : std::filesystem::directory_iterator(packaged))
            std::filesystem::create_symlink(entry.path(), own / entry.path().filename());
    }

    const std::filesystem::path _before = Resources::Folder();
    std::filesystem::path _folder;
    std::string _order;
};
