// A page of the developers' menu: a title, a grid of buttons, and an area for information.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "debug/menu/DpadUI.h"
#include "engine/core/SimpleIntegerIdGenerator.h"
#include "runtime/core/Text.h"

// Declares a page of buttons and text together with its buttons. A page owns its buttons through
// shared pointers, while a button refers back to its page with a plain reference. Add builds a
// button for the page, and the manager calls Show, OnGUI and Hide as the page comes to the top, is
// drawn and is left. Both types also take a role in the d-pad navigation: the page is its screen,
// and the button is an element on it with the rectangle it was last given.
class TovakDebugMenu;
class TovakDebugMenuButton;
using DebugPage = std::shared_ptr<TovakDebugMenu>;

//     const auto page = std::make_shared<TovakDebugMenu>("WIND");
//     page->Add("North", [] { ControllerWindDirection::_pInstance()->_pAngleDegCurrent(0); });
//     page->AddInfoTextFunction([] { return ToText(ControllerWindDirection::_pAngleOfWindDegrees()); }, true);
//     TovakDebugMenuManager::RegisterRootDebugMenu(page);
class TovakDebugMenu : public Referable, public TovakEngine::DpadUI::IScreen {
public:
    using Button = std::shared_ptr<TovakDebugMenuButton>;
    using Text = std::function<std::string()>;
    using DDrawInfoAreaGUI = std::function<void(const Rect& area)>;

    static constexpr const char *NEW_LINE = "\n\r", *TAB = "\t", *DOUBLE_TAB = "\t\t";

    explicit TovakDebugMenu(std::string menuName, bool continuouslyRefreshInfoText = false);

    Event<TovakDebugMenu&> _onShown, _onHidden;

    // ---- buttons; the first one leads back ----

    void AddButton(const Button& button);
    // The arguments choose the button's constructor: a text, or a function that gives one, with an
    // action, or another page to lead to.
    template <class... Args>
    Button Add(Args&&... args) {
        const auto button = std::make_shared<TovakDebugMenuButton>(*this, std::forward<Args>(args)...);
        AddButton(button);
        return button;
    }
    void RemoveButton(const Button& button);
    void RemoveAllButtons();
    Button FindButtonByNavigateTo(const DebugPage& page) const;
    const std::vector<Button>& _pButtons() const { return _debugMenuButtons; }
    std::string GenerateButtonId();

    bool _pIsSingleColumn() const { return _isSingleColumn; }
    void _pIsSingleColumn(bool isSingle) { _isSingleColumn = isSingle; }
    int _pColumnCount() const;
    int _pRowCount() const;
    std::string _pBackButtonText() const;
    void _pOverrideBackButtonText(const std::string& text) { _overrideBackButtonText = text; }

    // ---- information ----

    const std::string& _pName() const { return _debugMenuName; }
    void AddInfoTextFunction(Text text, bool addTextRefreshButton);
    void AddInfoAreaFunction(DDrawInfoAreaGUI draw) { _drawInfoAreaGUI = std::move(draw); }
    // Works the text out anew on each call, and gives an empty one where no function is set.
    // _pShownText returns the stored text instead, without calling the function.
    std::string _pInfoText() const { return _refreshTextAreaFunction ? _refreshTextAreaFunction() : ""; }
    void _pInfoText(const std::string& text);  // until the next refresh
    const std::string& _pShownText() const { return _debugText; }
    bool _pContinuouslyRefreshInfoText() const { return _continuouslyRefreshInfoText; }
    void _pContinuouslyRefreshInfoText(bool refreshes) { _continuouslyRefreshInfoText = refreshes; }
    virtual void RefreshText();

    // ---- by the manager ----

    void Show(int menuDepth);  // each time it comes to the top
    void Hide();
    bool _pIsShowing() const { return _isShowing; }
    virtual void OnGUI();
    virtual void RecalculateSizes() { RefreshText(); }

    int _pElementCount() const override { return int(_debugMenuButtons.size()); }
    Ref<TovakEngine::DpadUI::IElement> GetElement(int index) const override;
    Ref<TovakEngine::DpadUI::IElement> _pInitialFocusElement() const override { return GetElement(0); }
    int _pDepth() const override { return _menuDepth; }
    bool _pIsBlocking() const override { return true; }
    bool _pIsScrollingHorizontal() const override { return false; }
    bool _pIsScrollingVertical() const override { return true; }
    std::optional<int> GetBlockingElementDepth() const override { return std::nullopt; }
    void OnElementGainedFocus(TovakEngine::DpadUI::IElement&) override {}
    void OnElementLostFocus(TovakEngine::DpadUI::IElement&) override {}

protected:
    virtual void OnPreShow() {}
    virtual void OnShown() {}
    virtual void OnHidden() {}
    virtual void DrawButtons();
    virtual void DrawInfoText();
    static void DrawScrolledText(const char* id, const Rect& area, const std::string& text);

    std::string _debugMenuName;

private:
    void AddBackButton();
    void OnButtonsChanged();

    std::vector<Button> _debugMenuButtons;
    TovakEngine::SimpleIntegerIdGenerator _buttonIdGenerator;
    Text _refreshTextAreaFunction;
    DDrawInfoAreaGUI _drawInfoAreaGUI;
    std::string _debugText, _overrideBackButtonText;
    // The last flag has no initial value here, so a constructor has to set it before it is read.
    bool _hasTextDefined = false, _isShowing = false, _isSingleColumn = false, _continuouslyRefreshInfoText;
    // Starts at -1, below the depths that the manager passes to Show, since those are indexes
    // counted from 0.
    int _menuDepth = -1;
};

class TovakDebugMenuButton : public Referable, public TovakEngine::DpadUI::IElement {
public:
    using Text = TovakDebugMenu::Text;
    using Action = std::function<void()>;

    explicit TovakDebugMenuButton(TovakDebugMenu& page) : _parentMenu(page), _buttonId(page.GenerateButtonId()) {}
    TovakDebugMenuButton(TovakDebugMenu& page, Text getText, Action onPress);
    TovakDebugMenuButton(TovakDebugMenu& page, const std::string& text, Action onPress);
    TovakDebugMenuButton(TovakDebugMenu& page, const DebugPage& navigateToOnPress);  // called as that page is now

    const std::string& _pButtonId() const { return _buttonId; }
    const std::string& _pText() const { return _buttonText; }
    const DebugPage& _pNavigateToOnPress() const { return _navigateToOnPress; }
    // Reads the label again without a press. Pages also call this on their buttons after an action
    // that changes more labels than its own.
    void OnShow() { RefreshButtonText(); }
    void Press();
    void OnGUI(int buttonIndex);
    void SetRect(const Rect& rect) { _buttonRect = rect; }

    Ref<TovakEngine::DpadUI::IScreen> _pScreen() const override { return Ref<TovakDebugMenu>(_parentMenu); }
    Rect _pRect() const override { return _buttonRect; }
    int _pDepth() const override { return 0; }
    bool _pIsVisible() const override { return true; }
    void RefreshRect() override {}
    // OnLostFocus clears only _hasFocus, so _comesIntoView outlasts the focus until other code
    // takes it back.
    void OnGainedFocus() override { _hasFocus = _comesIntoView = true; }
    void OnLostFocus() override { _hasFocus = false; }

private:
    void RefreshButtonText();

    // A Button kept elsewhere does not keep its page alive, so it must not be used once the page
    // is gone. A shared pointer here would form a cycle with the page's list, and neither would be
    // freed.
    TovakDebugMenu& _parentMenu;  // owns it
    std::string _buttonId, _buttonText;
    Text _getButtonText;
    Action _onPress;
    // Shared, so a page that is reached just through this button lives as long as the button does.
    // Subpages therefore need no registration of their own.
    DebugPage _navigateToOnPress;
    Rect _buttonRect;
    bool _hasFocus = false, _comesIntoView = false;
};
std::string ToText(const TovakDebugMenuButton& button);
