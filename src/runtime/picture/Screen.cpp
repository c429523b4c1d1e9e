/*
 * Holds the picture's size, its safe area and the quality settings in one shared state. A new size
 * or safe area waits beside the current one until the SCREEN phase takes both over, so code
 * between two such phases sees the same values throughout. Before the game has started they count
 * at once. Frame rate, sleep and window settings are passed on to Game and Window.
 */
#include "runtime/picture/Screen.h"

#include <algorithm>

#include "runtime/core/Game.h"
#include "runtime/core/Log.h"
#include "runtime/picture/Texture.h"
#include "runtime/picture/Window.h"

namespace {

struct State {
    ScreenSize size{1920, 1080}, nextSize = size;
    std::optional<Rect> safeArea, nextSafeArea;
    int sleepTimeout = -2;
    int quality = 0;
    bool smoothsEdges = true;
    float sceneScale = 1;
};
State& Get() {
    // Made at the first call and never destroyed, so it can be used while other statics are set up
    // or torn down.
    static State& state = *new State();
    return state;
}

void TakeChanges() {
    Get().size = Get().nextSize;
    Get().safeArea = Get().nextSafeArea;
}
// Enters the phase before main runs; the comma only gives the constant a value.
const int entered = (Game::InPhase(Phase::SCREEN, &TakeChanges), 0);

}  // namespace

int Screen::Width() { return Get().size.width; }
int Screen::Height() { return Get().size.height; }
Rect Screen::SafeArea() { return Get().safeArea.value_or(Rect{0, 0, float(Width()), float(Height())}); }

void Screen::SetSize(int width, int height) {
    // At least 1 each way, which keeps Aspect from dividing by 0.
    Get().nextSize = {std::max(width, 1), std::max(height, 1)};
    if (!Game::IsStarted()) TakeChanges();
}
void Screen::SetSafeArea(Rect area) {
    Get().nextSafeArea = area;
    if (!Game::IsStarted()) TakeChanges();
}

std::vector<ScreenSize> Screen::Resolutions() { return {{1280, 720}, {1600, 900}, {1920, 1080}, {2560, 1440}}; }
void Screen::SetResolution(int width, int height) { Window::SetPictureSize({width, height}); }
void Screen::SetResolution(int width, int height, bool fullScreen) {
    SetResolution(width, height);
    Window::SetFullScreen(fullScreen);
}

void Screen::SetTargetFrameRate(int framesPerSecond) {
    // Negative means 60, but 0 becomes 1 and 144 becomes 60.
    Game::SetFrameRate(framesPerSecond < 0 ? 60 : std::clamp(framesPerSecond, 1, 60));
}
void Screen::SetVerticalSync(int count) { Window::SetVerticalSync(count); }
void Screen::SetSleepTimeout(int seconds) {
    Get().sleepTimeout = seconds;
    Window::SetSleeps(seconds != -1);
}
int Screen::SleepTimeout() { return Get().sleepTimeout; }

std::unique_ptr<Texture> Screen::ReadPicture() { return Window::ReadPicture(); }
bool Screen::SavePicture(const std::filesystem::path& file) {
    const auto picture = ReadPicture();
    return picture && picture->Save(file);
}

const std::vector<std::string>& Quality::Names() {
    static const std::vector<std::string> names{"Normal", "Low"};
    return names;
}
int Quality::Current() { return Get().quality; }
void Quality::SetCurrent(int index, bool expensiveToo) {
    Get().quality = std::clamp(index, 0, int(Names().size()) - 1);
    // Without expensiveToo the smoothing stays as it was, whatever the level.
    if (expensiveToo) Get().smoothsEdges = Get().quality == 0;
}
bool Quality::SmoothsEdges() { return Get().smoothsEdges; }
// Without smoothing a scale of 2 counts as 1, while 0.5 stays. The stored scale is kept and counts
// again once smoothing returns.
float Quality::SceneScale() { return SmoothsEdges() ? Get().sceneScale : std::min(Get().sceneScale, 1.f); }
void Quality::SetSceneScale(float scale) { Get().sceneScale = Clamp(scale, 0.25f, 2); }
