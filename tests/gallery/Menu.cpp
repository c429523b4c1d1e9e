/*
 * Plays through the developers' menu with injected keys and button presses, and saves the screen
 * at the end. Show starts the game and hands the entries to Press in order, each of which acts on
 * the menu that the one before left on top. An entry without a matching button ends it without a
 * picture.
 */
#include "gallery/Menu.h"

#include "TestSaves.h"
#include "debug/Tools.h"
#include "debug/menu/TovakDebugMenuManager.h"
#include "gallery/GoOn.h"
#include "runtime/picture/Input.h"
#include "runtime/picture/Screen.h"
#include "runtime/picture/Window.h"

static void OpenMenu() {
    Input::InjectKey(Key::F12, true);
    Input::InjectKey(Key::F12, false);
    Game::RunFor(0.1f);
}

// Text that parses as a number is a pause, never a button. Otherwise the first button whose label
// starts with the text is pressed, so the beginning of a label is enough.
static bool Press(const std::string& text) {
    if (const auto seconds = TryParse<float>(text)) {
        GoOn(*seconds);
        return true;
    }
    if (!TovakDebugMenuManager::_pInstance()->_pIsShowing()) OpenMenu();
    // The loop goes over a copy of the list, since a press may change the buttons of the menu
    // while it is being handled.
    for (const auto& button : std::vector(TovakDebugMenuManager::_pInstance()->_pTopMenu()->_pButtons())) {
        if (!button->_pText().starts_with(text)) continue;
        button->Press();
        Game::RunFor(0.1f);
        return true;
    }
    return false;
}

bool Menu::Show(const std::string& file, const std::vector<std::string>& buttons) {
    const TestSaves saves;  // buttons change what the player has
    if (!Window::OpenHidden({1280, 720})) return false;
    Game::Start();
    Tools::Open();
    Game::RunFor(8);
    if (buttons.empty()) OpenMenu();
    for (const std::string& button : buttons)
        if (!Press(button)) {
            Log::Error("There is no button \"" + button + "\"");
            return false;
        }
    const bool isSaved = Screen::SavePicture(file);
    Game::Stop();
    return isSaved;
}
