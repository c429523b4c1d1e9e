// The surface that the game shows itself on, and how it is drawn. Lengths in pixels of the picture, from the lower left.
#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "runtime/core/Maths.h"

class Texture;

struct ScreenSize {
    int width = 0, height = 0;
    bool operator==(const ScreenSize&) const = default;
};

class Screen {
public:
    // 1920 x 1080 without a window.
    static int Width();
    static int Height();
    static float Aspect() { return float(Width()) / float(Height()); }
    static Rect SafeArea();  // free of cut-outs; by default everything
    // For tests, and for the window when it changes. From the next frame on.
    static void SetSize(int width, int height);
    static void SetSafeArea(Rect area);

    // The picture may be drawn smaller than the window; sizes, touches and the safe area follow from the next frame on.
    static ScreenSize Resolution() { return {Width(), Height()}; }
    static std::vector<ScreenSize> Resolutions();
    static void SetResolution(int width, int height);  // the window stays as it is
    static void SetResolution(int width, int height, bool fullScreen);
    static void SetWindowed() {}  // it is one already

    static void SetTargetFrameRate(int framesPerSecond);  // 60 at most, which -1 means, too
    static void SetVerticalSync(int count);
    static void SetSleepTimeout(int seconds);  // -1: never, -2: the system's
    static int SleepTimeout();

    // What was drawn last; none when nothing draws.
    static std::unique_ptr<Texture> ReadPicture();
    static bool SavePicture(const std::filesystem::path& file);  // as PNG
};

// Named levels of what drawing may cost.
class Quality {
public:
    static const std::vector<std::string>& Names();  // "Normal", "Low"
    static int Current();
    // Edge smoothing is the expensive part.
    static void SetCurrent(int index, bool expensiveToo = true);
    static bool SmoothsEdges();
    static bool HasWaves() { return Current() == 0; }
    // How large the world is drawn, in shares of the picture; the interface always has its full size. Windows begin
    // with less than 1 on machines without a graphics card, and with 2 on others: nothing smooths edges better.
    static float SceneScale();
    static void SetSceneScale(float scale);
};
