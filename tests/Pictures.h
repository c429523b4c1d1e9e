// Pictures for people to look at: build/<preset>/pictures.
#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <string>
#include <vector>

#include "runtime/core/Game.h"
#include "runtime/core/Resources.h"
#include "runtime/core/Text.h"
#include "runtime/picture/Screen.h"
#include "runtime/picture/Window.h"

// Nothing else is drawn: without a graphics card that takes most of the time.
struct Pictures {
    Pictures() { Window::SetDraws(false); }
    ~Pictures() { Window::SetDraws(true); }

    // In a broad window, a high one and the usual one, unless others are wanted.
    static void Save(const std::string& name,
                     const std::vector<ScreenSize>& shapes = {{2000, 900}, {1024, 768}, {1280, 720}}) {
        const auto folder = Resources::Folder().parent_path() / "pictures";
        std::filesystem::create_directories(folder);
        Window::SetDraws(true);
        for (const auto [width, height] : shapes) {
            Screen::SetSize(width, height);
            for (int frame = 0; frame < 2; ++frame) Game::Step(0.01f);
            EXPECT_TRUE(Screen::SavePicture(folder / Format("{0}_{1}x{2}.png", name, width, height)));
        }
        Window::SetDraws(false);
    }
};
