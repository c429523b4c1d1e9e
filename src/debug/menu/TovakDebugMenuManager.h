// The developers' menu over the running game: F12 or three fingers open it. Only programs with the tools have one.
#pragma once

#include "debug/menu/TovakDebugMenu.h"
#include "engine/core/ControllerBase.h"

// Pages can be registered at any time, with or without a manager.
class TovakDebugMenuManager : public ControllerBase<TovakDebugMenuManager> {
    DESCRIBED(TovakDebugMenuManager)
public:
    static constexpr float TEXT_AREA_PADDING = 5;

    static inline Event<> _OnOpening;  // before the pages are listed: time to register them

    static void Create() { MakeInstance("TovakDebugMenuManager"); }

    // ---- pages ----

    static void RegisterRootDebugMenu(const DebugPage& page);
    static void UnregisterRootDebugMenu(const std::string& name);
    static void UnregisterRootDebugMenu(const DebugPage& page);
    static bool HasRootDebugMenu(const std::string& name);
    static void RegisterCoreDebugMenu(const DebugPage& page);
    static void UnregisterCoreDebugMenu(const std::string& name);
    static void UnregisterCoreDebugMenu(const DebugPage& page);
    static const std::vector<DebugPage>& _pRootMenus() { return RootMenus(); }

    // ---- the open ones ----

    void OnShow();
    void NavigateTo(const DebugPage& page);
    static void NavigateBack();
    void NavigateToPrevious();
    void ExitAllMenus();
    bool _pIsShowing() const { return !_navigationStack.empty(); }
    DebugPage _pTopMenu() const { return _pIsShowing() ? _navigationStack.back() : nullptr; }
    void OnDpadUIButtonsChanged(TovakDebugMenu& page) { _dpad.OnScreenLayoutChanged(page, true); }

    // ---- layout, in pixels from the upper left ----

    static int _pButtonColumnCountDefault() { return _pExists() ? _pInstance()->_buttonColoumns : 6; }
    static int _pButtonRowCountDefault() { return _pExists() ? _pInstance()->_buttonRows : 4; }
    Rect _menuTitleArea() const { return OnScreen(_titleArea); }
    Rect _menuInfoDisplayArea() const { return OnScreen(_infoDisplayArea); }
    Rect _menuButtonArea() const { return OnScreen(_buttonArea); }
    Rect _infoTextDisplayArea() const;
    float GetButtonWidth(const TovakDebugMenu* page = nullptr) const;
    float GetButtonHeight(const TovakDebugMenu* page = nullptr) const;
    // Within the button area.
    Rect GetButtonPosition(int position, const TovakDebugMenu* page = nullptr) const;

    void OnCreation() override;
    void EachFrame() override;
    void OnDestruction() override;

private:
    static std::vector<DebugPage>& RootMenus();
    static std::vector<DebugPage>& CoreMenus();
    static Rect OnScreen(const Rect& share);
    bool IsAskedFor();
    void ShowMenu(const DebugPage& page);
    void TakeKeys();
    void PressFocused() const;
    void Draw();

    Rect _titleArea{0.02f, 0.02f, 0.96f, 0.06f};  // authored: shares of the screen
    Rect _buttonArea{0.02f, 0.09f, 0.96f, 0.46f};
    Rect _infoDisplayArea{0.02f, 0.57f, 0.96f, 0.41f};
    int _buttonColoumns = 6, _buttonRows = 4;
    float _buttonSpacing = 5;
    float _holdTimeToShowMenu = 1;  // seconds, with three fingers

    float _menuTimer = 0;
    DebugPage _mainMenu, _coreMenu;
    std::vector<DebugPage> _navigationStack;  // the one on top last
    TovakEngine::DpadUI _dpad{"DebugMenu"};
};
