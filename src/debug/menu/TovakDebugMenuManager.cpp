/*
 * Keeps the lists of registered pages and runs the open menu as a stack of them. OnShow rebuilds
 * the main and core pages from the lists and puts the main one on the stack; NavigateTo pushes,
 * NavigateToPrevious pops, and an empty stack means that the menu is closed. Opening and closing
 * also pair Input::BeginText with EndText and add or remove Draw, so the stack should change only
 * through these methods. Each frame either looks for the request to open or hands the typed keys
 * to the d-pad, which holds the focused button.
 */
#include "debug/menu/TovakDebugMenuManager.h"

#include <imgui/imgui.h>

#include "debug/ImmediateGui.h"
#include "debug/draw/DebugProfiler.h"
#include "debug/menu/CorePages.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Input.h"
#include "runtime/picture/Screen.h"

// Just the authored settings are named; the timer, the pages and the stack belong to the running
// menu.
DESCRIBE(TovakDebugMenuManager, Component, _titleArea, _buttonArea, _infoDisplayArea, _buttonColoumns, _buttonRows,
         _buttonSpacing, _holdTimeToShowMenu)

// ---- pages ----

namespace {

// Compares pointers, not names: the same page is listed once, but two pages that share a name are
// both kept. The order of registration becomes the order of the buttons.
void Register(std::vector<DebugPage>& pages, const DebugPage& page) {
    if (std::ranges::find(pages, page) == pages.end()) pages.push_back(page);
}
auto FindPage(std::vector<DebugPage>& pages, const std::string& name) {
    return std::ranges::find_if(pages, [&](const DebugPage& page) { return page->_pName() == name; });
}
// Takes out the first page with that name and leaves later ones of the same name; an unknown name
// changes nothing.
void Unregister(std::vector<DebugPage>& pages, const std::string& name) {
    if (const auto found = FindPage(pages, name); found != pages.end()) pages.erase(found);
}

}  // namespace

std::vector<DebugPage>& TovakDebugMenuManager::RootMenus() {
    // Made at the first call, so pages can be registered while other static objects are still
    // being built. It is not deleted, so it also outlasts them at exit.
    static auto& pages = *new std::vector<DebugPage>();
    return pages;
}
std::vector<DebugPage>& TovakDebugMenuManager::CoreMenus() {
    static auto& pages = *new std::vector<DebugPage>();
    return pages;
}

void TovakDebugMenuManager::RegisterRootDebugMenu(const DebugPage& page) { Register(RootMenus(), page); }
void TovakDebugMenuManager::UnregisterRootDebugMenu(const std::string& name) { Unregister(RootMenus(), name); }
void TovakDebugMenuManager::UnregisterRootDebugMenu(const DebugPage& page) { std::erase(RootMenus(), page); }
bool TovakDebugMenuManager::HasRootDebugMenu(const std::string& name) {
    return FindPage(RootMenus(), name) != RootMenus().end();
}
void TovakDebugMenuManager::RegisterCoreDebugMenu(const DebugPage& page) { Register(CoreMenus(), page); }
void TovakDebugMenuManager::UnregisterCoreDebugMenu(const std::string& name) { Unregister(CoreMenus(), name); }
void TovakDebugMenuManager::UnregisterCoreDebugMenu(const DebugPage& page) { std::erase(CoreMenus(), page); }

void TovakDebugMenuManager::OnCreation() {
    _mainMenu = std::make_shared<TovakDebugMenu_MainMenu>("MAIN DEBUG MENU");
    _coreMenu = std::make_shared<TovakDebugMenu>("CORE TECH");
    RegisterRootDebugMenu(_coreMenu);
}

void TovakDebugMenuManager::OnDestruction() {
    // Closing comes first, as it takes Draw, which is bound to this object, out of the gui and
    // ends the text input.
    ExitAllMenus();
    UnregisterRootDebugMenu(_coreMenu);
}

// ---- opening and closing ----

void TovakDebugMenuManager::OnShow() {
    CorePages::Register();
    _OnOpening();
    // The two pages outlive a closing of the menu, so without this their entries would double at
    // the next opening.
    _mainMenu->RemoveAllButtons();
    _coreMenu->RemoveAllButtons();
    _coreMenu->Add([] { return Format("PROFILER [{0}]", MainProfiler::_pInstance()._pIsEnabled() ? "X" : " "); },
                   [] { MainProfiler::_pInstance()._pIsEnabled(!MainProfiler::_pInstance()._pIsEnabled()); });
    // _coreMenu is itself among the root pages, which is how the main page gets its button to it.
    for (const DebugPage& page : RootMenus()) _mainMenu->Add(page);
    for (const DebugPage& page : CoreMenus()) _coreMenu->Add(page);
    NavigateTo(_mainMenu);
    Input::BeginText();  // keys are the menu's now, and do not steer
    ImmediateGui::Add({this, &TovakDebugMenuManager::Draw});
}

void TovakDebugMenuManager::NavigateTo(const DebugPage& page) {
    if (_pIsShowing()) _dpad.OnExitScreen(*_navigationStack.back());
    // Pushed before it is shown, because ShowMenu finds the depth by looking for the page in the
    // stack.
    _navigationStack.push_back(page);
    ShowMenu(page);
}

void TovakDebugMenuManager::ShowMenu(const DebugPage& page) {
    // The depth is the index in the stack: with the main page at 0, a page opened from it gets 1.
    page->Show(int(std::ranges::find(_navigationStack, page) - _navigationStack.begin()));
    _dpad.OnShowScreen(*page);
    _dpad.OnShowScreenComplete(*page);
}

void TovakDebugMenuManager::NavigateBack() {
    if (_pExists()) _pInstance()->NavigateToPrevious();
}

void TovakDebugMenuManager::NavigateToPrevious() {
    if (!_pIsShowing()) return;
    // A copy, because the stack's own pointer goes with the pop and the page is still needed after
    // it.
    const DebugPage page = _navigationStack.back();
    _navigationStack.pop_back();
    page->Hide();
    _dpad.OnExitScreen(*page);
    _dpad.OnExitScreenComplete(*page);
    // While pages remain, the one beneath is shown again and input stays with the menu; only the
    // last to go gives the keys back.
    if (_pIsShowing()) return ShowMenu(_navigationStack.back());
    Input::EndText();
    ImmediateGui::Remove({this, &TovakDebugMenuManager::Draw});
}

void TovakDebugMenuManager::ExitAllMenus() {
    while (_pIsShowing()) NavigateToPrevious();
}

// ---- input ----

bool TovakDebugMenuManager::IsAskedFor() {
    // Any other number of fingers sets the time back to 0. Unscaled time lets the hold count while
    // the game is paused or slowed.
    _menuTimer = Input::TouchCount() == 3 ? _menuTimer + Time::UnscaledDelta() : 0;
    return Input::KeyPressed(Key::F12) || _menuTimer > _holdTimeToShowMenu;
}

void TovakDebugMenuManager::EachFrame() {
    if (_pIsShowing()) TakeKeys();
    else if (IsAskedFor()) OnShow();
}

void TovakDebugMenuManager::TakeKeys() {
    if (!Input::IsEditing()) Input::BeginText();  // a text field of the game has ended
    // ImGui::GetIO needs a context, so that is checked first. While one of ImGui's text fields has
    // the keyboard, only F12 still acts on the menu.
    const bool isEditing = ImGui::GetCurrentContext() && ImGui::GetIO().WantTextInput;
    // Goes through a copy, since a key may close the menu, and so call Input::EndText, or run a
    // button's action in the middle of the loop.
    for (const Input::Typed& typed : std::vector(Input::TypedText())) {
        if (typed.key == Key::F12) return ExitAllMenus();
        if (isEditing) continue;
        switch (typed.key) {
            case Key::Escape: NavigateToPrevious(); break;
            case Key::Left: _dpad.ChangeFocus({-1, 0}); break;
            case Key::Right: _dpad.ChangeFocus({1, 0}); break;
            case Key::Up: _dpad.ChangeFocus({0, -1}); break;
            case Key::Down: _dpad.ChangeFocus({0, 1}); break;
            case Key::Enter: PressFocused(); break;
            default: break;
        }
        // Once the last page has closed, the remaining keys of this frame are dropped rather than
        // sent to a menu that is gone.
        if (!_pIsShowing()) return;
    }
}

void TovakDebugMenuManager::PressFocused() const {
    if (const auto button = _dpad._pFocusElement().As<TovakDebugMenuButton>()) button->Press();
}

// ---- drawing ----

Rect TovakDebugMenuManager::OnScreen(const Rect& share) {
    // Read on each call, so the areas follow a change of window size. At 1920 by 1080 the title
    // area begins at 38.4, 21.6 and measures 1843.2 by 64.8.
    const auto width = float(Screen::Width()), height = float(Screen::Height());
    return {share.x * width, share.y * height, share.width * width, share.height * height};
}

Rect TovakDebugMenuManager::_infoTextDisplayArea() const {
    const Rect area = _menuInfoDisplayArea();
    return {area.x + TEXT_AREA_PADDING, area.y + TEXT_AREA_PADDING, area.width - 2 * TEXT_AREA_PADDING,
            area.height - 2 * TEXT_AREA_PADDING};
}

float TovakDebugMenuManager::GetButtonWidth(const TovakDebugMenu* page) const {
    // A gap stands before, between and after the columns, hence one more gap than columns. For an
    // area 1843.2 wide with 6 columns and gaps of 5, that is (1843.2 - 35) / 6, about 301.4. The
    // count must not be 0.
    const auto columns = float(page ? page->_pColumnCount() : _buttonColoumns);
    return (_menuButtonArea().width - _buttonSpacing * (columns + 1)) / columns;
}
float TovakDebugMenuManager::GetButtonHeight(const TovakDebugMenu* page) const {
    const auto rows = float(page ? page->_pRowCount() : _buttonRows);
    return (_menuButtonArea().height - _buttonSpacing * (rows + 1)) / rows;
}
Rect TovakDebugMenuManager::GetButtonPosition(int position, const TovakDebugMenu* page) const {
    // Fills row by row: with 6 columns, position 8 lands in column 2 (8 % 6) of row 1 (8 / 6),
    // both counted from 0.
    const int columns = page ? page->_pColumnCount() : _buttonColoumns;
    const float width = GetButtonWidth(page), height = GetButtonHeight(page);
    return {_buttonSpacing + (width + _buttonSpacing) * float(position % columns),
            _buttonSpacing + (height + _buttonSpacing) * float(position / columns), width, height};
}

void TovakDebugMenuManager::Draw() {
    const DebugPage page = _pTopMenu();  // a press may close it
    if (!page) return;
    ImGui::SetNextWindowPos(ImVec2(0, 0));
    ImGui::SetNextWindowSize(ImGui::GetIO().DisplaySize);
    // Without padding, the window's contents start at the screen's corner. The push needs its pop
    // below, just as Begin needs End.
    ImGui::PushStyleVar(ImGuiStyleVar_WindowPadding, ImVec2(0, 0));
    ImGui::Begin("Menu", nullptr,
                 ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoMove | ImGuiWindowFlags_NoBringToFrontOnFocus |
                     ImGuiWindowFlags_NoScrollWithMouse);
    page->OnGUI();
    ImGui::End();
    ImGui::PopStyleVar();
}
