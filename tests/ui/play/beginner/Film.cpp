/*
 * Steps the game by fixed frames and saves a picture of the hidden window for each quarter of a
 * second of stepped time. Drawing is on only for frames that are saved; without a folder, or while
 * Keep is off, the game just goes on.
 */
#include "ui/play/beginner/Film.h"

#include <filesystem>

#include "Hand.h"
#include "presentation/screens/ScreenFacade.h"
#include "runtime/picture/Screen.h"
#include "runtime/picture/Window.h"
#include "ui/frontend/ScreenLoadingGeneric.h"
#include "ui/frontend/ScreenMpFrontEnd.h"

bool Film::Open(const std::string& folder) {
    std::filesystem::create_directories(folder);
    if (!Window::OpenHidden({1280, 720})) return false;
    Window::SetDraws(false);
    Quality::SetSceneScale(2);  // as with a graphics card
    _folder = folder;
    return true;
}

void Film::Keep(bool on) {
    // Step leaves drawing on after a picture and doesn't touch it while nothing is kept, so it has
    // to be turned off here.
    if (!on) Window::SetDraws(false);
    _keeps = on;
}

// What then goes on takes frames, not time.
static bool IsLoading() {
    const auto& screens = Facades<ScreenFacade>::Instance();
    const Ref<ScreenBase> screen = screens ? screens->_pMainScreenFlow()->_pCurrentScreen() : nullptr;
    return !screen || screen == ScreenLoadingGeneric::_pInstance() || screen == ScreenMpFrontEnd::_pInstance();
}

// Only the picture of each fourth of a second is drawn.
void Film::Step() {
    const float frame = IsLoading() ? 1 / 60.f : 1 / 30.f;
    if (_folder.empty() || !_keeps) return void(Game::Step(frame));
    _next -= frame;
    const bool isKept = _next <= 0;
    Window::SetDraws(isKept);
    Game::Step(frame);
    if (!isKept) return;
    // Adding instead of resetting carries the remainder over: a quarter of a second is 7.5 frames
    // of 1/30 s, so the pictures come 7 and 8 frames apart in turn.
    _next += 0.25f;
    Screen::SavePicture(Format("{0}/{1:0000}.png", _folder, _pictures++));
}
