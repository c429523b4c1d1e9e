/*
 * The base of the menu pages: a title, a grid of buttons and an area for text or further controls.
 * Show() and Hide() switch a page, and while it is drawn, OnGUI() draws these parts in each frame
 * with places from the manager. A press runs the action of a button or else navigates to its page,
 * then reads its label again. The information text is kept between frames and changes only through
 * RefreshText(). Changes to the buttons of a showing page are passed on to the manager, so that
 * the focus can follow.
 */
#include "debug/menu/TovakDebugMenu.h"

#include <imgui/imgui.h>

#include "debug/ImmediateGui.h"
#include "debug/menu/TovakDebugMenuManager.h"

// ---- buttons ----

TovakDebugMenu::TovakDebugMenu(std::string menuName, bool continuouslyRefreshInfoText)
    : _debugMenuName(std::move(menuName)), _continuouslyRefreshInfoText(continuouslyRefreshInfoText) {
    AddBackButton();
}

void TovakDebugMenu::AddBackButton() {
    // The label is a function, so an override set later appears at its next refresh.
    Add([this] { return _pBackButtonText(); }, [] { TovakDebugMenuManager::NavigateBack(); });
}
std::string TovakDebugMenu::_pBackButtonText() const {
    return _overrideBackButtonText.empty() ? "..." : _overrideBackButtonText;
}
std::string TovakDebugMenu::GenerateButtonId() {
    return _debugMenuName + "_Button_" + ToText(_buttonIdGenerator._pNew());
}

void TovakDebugMenu::AddButton(const Button& button) {
    if (std::ranges::find(_debugMenuButtons, button) != _debugMenuButtons.end()) return;
    _debugMenuButtons.push_back(button);
    // Show() has already gone over the list by then, so a latecomer is told here.
    if (_isShowing) button->OnShow();
    OnButtonsChanged();
}
void TovakDebugMenu::RemoveButton(const Button& button) {
    // Removing a button that is not on the page tells nobody.
    if (std::erase(_debugMenuButtons, button)) OnButtonsChanged();
}
void TovakDebugMenu::RemoveAllButtons() {
    _debugMenuButtons.clear();
    // Every page needs its way back, so that button returns at once.
    AddBackButton();
}
TovakDebugMenu::Button TovakDebugMenu::FindButtonByNavigateTo(const DebugPage& page) const {
    const auto found = std::ranges::find(_debugMenuButtons, page, &TovakDebugMenuButton::_pNavigateToOnPress);
    return found == _debugMenuButtons.end() ? nullptr : *found;
}
Ref<TovakEngine::DpadUI::IElement> TovakDebugMenu::GetElement(int index) const {
    // An index outside the list gives null instead of reading past its end.
    return index >= 0 && index < _pElementCount() ? Ref(*_debugMenuButtons[size_t(index)]) : nullptr;
}
void TovakDebugMenu::OnButtonsChanged() {
    // A hidden page need not report: the manager only hears of changes to what is showing.
    if (_isShowing && TovakDebugMenuManager::_pExists())
        TovakDebugMenuManager::_pInstance()->OnDpadUIButtonsChanged(*this);
}

int TovakDebugMenu::_pColumnCount() const {
    return _isSingleColumn ? 1 : TovakDebugMenuManager::_pButtonColumnCountDefault();
}
int TovakDebugMenu::_pRowCount() const { return TovakDebugMenuManager::_pButtonRowCountDefault(); }

// ---- information ----

void TovakDebugMenu::AddInfoTextFunction(Text text, bool addTextRefreshButton) {
    // Only stored here; the text appears once RefreshText() runs.
    _refreshTextAreaFunction = std::move(text);
    if (addTextRefreshButton) Add("Refresh Info", [this] { RefreshText(); });
}

void TovakDebugMenu::_pInfoText(const std::string& text) {
    // A fixed text takes the usual way through RefreshText(), so overrides of it run too. The
    // page's own function is put back afterwards; if there is one, its next refresh replaces this
    // text. The reference to text is not used beyond this call.
    const Text own = std::exchange(_refreshTextAreaFunction, [&] { return text; });
    RefreshText();
    _refreshTextAreaFunction = own;
}

void TovakDebugMenu::RefreshText() {
    if (!_refreshTextAreaFunction) return;
    // The text is assigned only after the function has returned, so one that throws leaves the
    // former text in place.
    Log::Guarded([this] { _debugText = _refreshTextAreaFunction(); });
    _hasTextDefined = true;
}

// ---- on the screen ----

void TovakDebugMenu::Show(int menuDepth) {
    // Comes before _isShowing is set, so buttons changed in here are not reported one by one; the
    // loop below tells them all.
    OnPreShow();
    _isShowing = true;
    RecalculateSizes();
    // Goes over a copy, since OnShow() may change the list.
    for (const Button& button : std::vector(_debugMenuButtons)) button->OnShow();
    _menuDepth = menuDepth;
    OnShown();
    _onShown(*this);
}
void TovakDebugMenu::Hide() {
    _isShowing = false;
    // A depth of -1 marks a page that is not shown.
    _menuDepth = -1;
    OnHidden();
    _onHidden(*this);
}

namespace {

// The caller must close the area with ImGui::EndChild(), even if nothing of it is visible.
void BeginArea(const char* id, const Rect& area) {
    ImGui::SetCursorPos(ImVec2(area.x, area.y));
    ImGui::BeginChild(id, ImVec2(area.width, area.height));
    ImmediateGui::ScrollByDragging();
}

constexpr std::string_view COLOUR_BEGIN = "<color=", COLOUR_END = "</color>";

// "Pirates: <color=#FF0000>+2</color>". Such lines are not wrapped.
void DrawColouredText(const std::string& text) {
    // Without spacing, the pieces of a line join up as if they were one text.
    ImGui::PushStyleVar(ImGuiStyleVar_ItemSpacing, ImVec2(0, 0));
    for (const std::string& whole : Split(text, '\n')) {
        std::string_view line = whole;
        // Draws so many characters and cuts them off, so line begins with what is still to come.
        const auto draw = [&](size_t length) {
            ImGui::TextUnformatted(line.data(), line.data() + length);
            line.remove_prefix(length);
        };
        // The example above draws the 9 characters of "Pirates: ", cuts the 7 of the opening mark,
        // reads "#FF0000", draws "+2" in that colour and cuts the 8 of the closing mark.
        for (size_t begin; (begin = line.find(COLOUR_BEGIN)) != line.npos;) {
            draw(begin);
            line.remove_prefix(COLOUR_BEGIN.size());
            // Without a '>' the whole rest is taken for the colour and nothing is left to draw. If
            // the rest is empty, size() - 1 wraps to the greatest number, and sign + 1 below wraps
            // back to 0, so nothing is cut.
            const size_t sign = std::min(line.find('>'), line.size() - 1);
            // A colour that cannot be read becomes the default one.
            const Colour colour = TryParse<Colour>(line.substr(0, sign)).value_or(Colour());
            line.remove_prefix(sign + 1);
            // Without a closing mark the colour lasts to the end of the line, and the cut below
            // takes no more than is there.
            const size_t end = std::min(line.find(COLOUR_END), line.size());
            ImGui::SameLine();
            ImGui::PushStyleColor(ImGuiCol_Text, ImVec4(colour.r, colour.g, colour.b, colour.a));
            draw(end);
            ImGui::PopStyleColor();
            line.remove_prefix(std::min(COLOUR_END.size(), line.size()));
            ImGui::SameLine();
        }
        // Drawn even when empty: this ends a line that SameLine() held open, and keeps blank lines
        // at their height.
        draw(line.size());
    }
    ImGui::PopStyleVar();
}

}  // namespace

void TovakDebugMenu::OnGUI() {
    const Rect title = TovakDebugMenuManager::_pInstance()->_menuTitleArea();
    ImGui::PushFont(ImmediateGui::Font(ImmediateGui::Letters::TITLE));
    ImGui::SetCursorPos(ImVec2(title.x, title.y));
    ImGui::TextUnformatted(_debugMenuName.c_str());
    ImGui::PopFont();
    // Keeps the ids of the areas apart between pages, as all of them use "Buttons" and "Info".
    ImGui::PushID(_debugMenuName.c_str());
    DrawButtons();
    DrawInfoText();
    ImGui::PopID();
    // Comes after the drawing, so the new text is seen in the next frame.
    if (_continuouslyRefreshInfoText) RefreshText();
}

void TovakDebugMenu::DrawButtons() {
    Rect area = TovakDebugMenuManager::_pInstance()->_menuButtonArea();
    area.width += ImGui::GetStyle().ScrollbarSize;  // beside the buttons
    BeginArea("Buttons", area);
    const std::vector buttons = _debugMenuButtons;  // a press may change them
    for (size_t i = 0; i < buttons.size(); ++i) buttons[i]->OnGUI(int(i));
    const ImVec2 origin = ImGui::GetWindowPos();
    // Fills the unused cells with pale ones: 2 columns by 5 rows with 7 buttons leave the cells 7
    // to 9. With more buttons than cells there are none.
    for (int i = int(buttons.size()); i < _pColumnCount() * _pRowCount(); ++i) {
        const Rect rect = TovakDebugMenuManager::_pInstance()->GetButtonPosition(i, this);
        // Button places count from the corner of the area, but the draw list wants places on the
        // screen.
        const ImVec2 from(origin.x + rect.x, origin.y + rect.y);
        ImGui::GetWindowDrawList()->AddRectFilled(from, ImVec2(from.x + rect.width, from.y + rect.height),
                                                  ImGui::GetColorU32(ImGuiCol_Button, 0.25f), 4);
    }
    ImGui::EndChild();
}

void TovakDebugMenu::DrawScrolledText(const char* id, const Rect& area, const std::string& text) {
    BeginArea(id, area);
    if (text.find(COLOUR_BEGIN) != text.npos) DrawColouredText(text);
    else {
        // 0 wraps at the right edge of the area.
        ImGui::PushTextWrapPos(0);
        ImGui::TextUnformatted(text.data(), text.data() + text.size());
        ImGui::PopTextWrapPos();
    }
    ImGui::EndChild();
}

void TovakDebugMenu::DrawInfoText() {
    const Rect area = TovakDebugMenuManager::_pInstance()->_infoTextDisplayArea();
    // Text alone may be coloured; with further controls it is drawn plainly above them, within the
    // same scrolling area.
    if (_hasTextDefined && !_drawInfoAreaGUI) return DrawScrolledText("Info", area, _debugText);
    if (!_drawInfoAreaGUI) return;
    BeginArea("Info", area);
    // Passed through "%s", so a percent sign in the text is not taken for a format.
    if (_hasTextDefined) ImGui::TextWrapped("%s", _debugText.c_str());
    _drawInfoAreaGUI(area);
    ImGui::EndChild();
}

// ---- one button ----

TovakDebugMenuButton::TovakDebugMenuButton(TovakDebugMenu& page, Text getText, Action onPress)
    : TovakDebugMenuButton(page) {
    // No label is set yet; RefreshButtonText() gets it from the function.
    _getButtonText = std::move(getText);
    _onPress = std::move(onPress);
}
TovakDebugMenuButton::TovakDebugMenuButton(TovakDebugMenu& page, const std::string& text, Action onPress)
    : TovakDebugMenuButton(page) {
    _buttonText = text;
    _onPress = std::move(onPress);
}
TovakDebugMenuButton::TovakDebugMenuButton(TovakDebugMenu& page, const DebugPage& navigateToOnPress)
    : TovakDebugMenuButton(page) {
    // The page must not be null. Its name is taken once, so the button keeps it even if the page
    // is renamed.
    _buttonText = navigateToOnPress->_pName();
    _navigateToOnPress = navigateToOnPress;
}

void TovakDebugMenuButton::RefreshButtonText() {
    // A button with a fixed text has no function and keeps its label.
    if (_getButtonText) Log::Guarded([this] { _buttonText = _getButtonText(); });
}

void TovakDebugMenuButton::Press() {
    const Ref<TovakDebugMenuButton> self(this);  // the action may take it off its page
    // A copy, because the action may destroy the button and its _onPress while it is still
    // running.
    const Action action = _onPress;
    if (action) Log::Guarded([&] { action(); });
    else if (_navigateToOnPress && TovakDebugMenuManager::_pExists())
        TovakDebugMenuManager::_pInstance()->NavigateTo(_navigateToOnPress);
    if (self) self->RefreshButtonText();
}

void TovakDebugMenuButton::OnGUI(int buttonIndex) {
    const Rect rect = TovakDebugMenuManager::_pInstance()->GetButtonPosition(buttonIndex, &_parentMenu);
    const ImVec2 size(rect.width, rect.height);
    ImGui::SetCursorPos(ImVec2(rect.x, rect.y));
    // The label after "##" is hidden and serves only as id, so buttons with equal texts stay
    // distinct. A drag that scrolls the list and ends on a button is no press.
    const bool isPressed = ImGui::Button(("##" + _buttonId).c_str(), size) && !ImmediateGui::IsDragging();
    const ImVec2 from = ImGui::GetItemRectMin(), to = ImGui::GetItemRectMax();
    // The focus moves by these rectangles, so they are given in places on the screen.
    SetRect({from.x, from.y, size.x, size.y});
    ImDrawList& list = *ImGui::GetWindowDrawList();
    // The text is drawn by hand to be wrapped and centred. A button 200 wide has margins of 10 and
    // wraps at 180; text 120 wide starts at 40. Text too high starts at the top and is clipped.
    const float margin = size.x / 20, width = size.x - 2 * margin;
    const ImVec2 text = ImGui::CalcTextSize(_buttonText.c_str(), nullptr, false, width);
    const ImVec2 place(from.x + std::max((size.x - text.x) / 2, margin), from.y + std::max((size.y - text.y) / 2, 0.f));
    list.PushClipRect(from, to, true);
    list.AddText(ImGui::GetFont(), ImGui::GetFontSize(), place, ImGui::GetColorU32(ImGuiCol_Text), _buttonText.c_str(),
                 nullptr, width);
    list.PopClipRect();
    if (_hasFocus) list.AddRect(from, to, ImGui::GetColorU32(ImGuiCol_NavHighlight), 4, 0, 3);
    // Scrolls once per request; otherwise the list would be held in place in every frame.
    if (std::exchange(_comesIntoView, false)) ImGui::SetScrollHereY();
    // Comes last, as the action may change the page or remove this button.
    if (isPressed) Press();
}

std::string ToText(const TovakDebugMenuButton& button) {
    return Format("{0} [{1}]", button._pButtonId(), "TovakDebugMenuButton");
}
