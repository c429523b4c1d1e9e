// The window, and the context that everything is drawn in. Without one the game runs all the same.
#pragma once

#include <memory>
#include <string>

#include "runtime/picture/Screen.h"

class Window {
public:
    // What draws; all empty without a window.
    struct Card {
        std::string name, vendor, version;
        int maxTextureSize = 0;
    };
    static Card GetCard();
    struct Shader {
        std::string name;
        size_t bytes;  // on the card
    };
    static std::vector<Shader> Shaders();

    // False, after an error, when this machine cannot draw. Before Game::Start.
    static bool Open(const std::string& title, ScreenSize size);
    static bool OpenHidden(ScreenSize size);  // draws, but shows nothing: for tests and pictures
    static bool IsOpen();
    static void Close();

    static std::unique_ptr<Texture> ReadPicture();
    // From the next frame on. A tool that keeps few pictures need not draw the others; those kept in textures still are.
    static void SetDraws(bool draws);
    // The picture keeps so many lines, or fewer, when the window takes another shape.
    static void SetPictureSize(ScreenSize size);
    static void SetIcon(const Texture& picture);  // in the taskbar
    static void SetFullScreen(bool fullScreen);
    static void SetVerticalSync(int count);
    static void SetSleeps(bool sleeps);  // whether the screen may go dark
    static void SetTyping(bool types);   // text comes in instead of keys
    static void Copy(const char* text);  // for pasting elsewhere
    static void PumpEvents();            // hands what has happened to Input, Screen and Application

private:
    static bool OpenAny(const std::string& title, ScreenSize size, bool isHidden);
};
