// Base of every screen, pop-up and layer: shows and hides itself, with its layers and animations.
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/core/JobCounter.h"
#include "presentation/screens/IScreenTweener.h"
#include "presentation/screens/ScreenFlow.h"
#include "runtime/core/Enum.h"
#include "runtime/core/SceneObject.h"
#include "runtime/interface/Canvas.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/RectangleTransform.h"

// What lies on top of what. Numbers between them are free for what is shown together.
enum class eScreenDepth {
    TITLE = 0,
    HOME = 1,
    LOBBY = 5,
    SCREEN = 10,
    REWARD = 20,
    CARD = 40,
    CARD_DETAIL = 50,
    TEAM_BOARDS = 60,
    COMMON_BUTTONS = 100,
    OVER_BUTTONS = 110,
    FATE_AT_SEA = 120,
    EVENT = 150,
    CONNECTING = 160,
    LOADING = 161,
    LANDING = 162,
    SPOTLIGHT = 170,  // the tutorial's: light on an element, a pirate who speaks, a finger
    SPEAKER = 172,
    FINGER = 174,
    SETTINGS = 180,
    LONG_TEXT = 190,
    POPUP = 200,
    CONNECTION_LOST = 210,
    BLACK = 1000
};
DESCRIBE_ENUM(eScreenDepth, TITLE, HOME, LOBBY, SCREEN, REWARD, CARD, CARD_DETAIL, TEAM_BOARDS, COMMON_BUTTONS,
              OVER_BUTTONS, FATE_AT_SEA, EVENT, CONNECTING, LOADING, LANDING, SPOTLIGHT, SPEAKER, FINGER, SETTINGS,
              LONG_TEXT, POPUP, CONNECTION_LOST, BLACK)

// Stands on a rectangle, which gets a canvas if it has none. The object's name is the name the screen is shown by.
class ScreenBase : public Component {
    DESCRIBED(ScreenBase)
public:
    enum class ScreenTweenType { Idle = 0, TweenIn = 1, TweenOut = 2 };
    using Action = Callback<void()>;
    using LayerMatch = std::function<bool(const ScreenBase&)>;

    Event<> _pOnShowScreen, _pOnShowComplete, _pOnExitScreen, _pOnExitComplete;
    Event<bool> _pOnLayoutChanged;  // whether the content has changed
    static inline Event<ScreenBase&> _pOnScreenDepthChanged;

    // ---- called by flows; the callback runs when all animations have ended ----

    // One that is shown again while it still leaves ends hidden: wait for _pOnExitComplete.
    void ShowScreen(const Ref<ScreenFlow>& screenFlow, bool isScreenTransition, Action onComplete = nullptr);
    void ExitScreen(bool isScreenTransition, bool isForceExitImmediate, Action onComplete = nullptr);
    void CancelShowScreen();
    void Initialise();
    void RegisterScreen() { OnRegisterScreen(); }
    void NotifyNewScreensRegistered();
    void NotifyDeviceBackButtonPressed(bool& isHandled);
    void NotifyLayoutChanged(bool hasContentChanged) { _pOnLayoutChanged(hasContentChanged); }

    // ---- navigation from this screen, in the flow that shows it or showed it last; nothing happens once that flow has
    // been opened for another pop-up ----

    void EndFlow(Action onComplete = nullptr);
    void Navigate(const Ref<ScreenBase>& nextScreen, bool doClearHistory, bool doAddCurrentScreenToHistory,
                  Action onComplete = nullptr);
    void NavigateBack(Action onComplete = nullptr);
    void ShowPopupOverlay(const Ref<ScreenBase>& popupOverlay, Action onShowComplete = nullptr,
                          Action onPopupOverlayEnd = nullptr);

    // ---- layers are shown and hidden together with this screen ----

    void AddLayer(const Ref<ScreenBase>& layer);
    void RemoveLayer(const Ref<ScreenBase>& layer);
    void RemoveAllLayers();
    void SetLayers(const std::vector<Ref<ScreenBase>>& layers);
    void ForEachLayer(bool includeSelf, const std::function<void(ScreenBase&)>& action,
                      const LayerMatch& layerMatch = nullptr);
    // Each action calls back when it is done. The answer counts what is still open, or is none.
    std::shared_ptr<TovakEngine::JobCounter> ForEachLayerAsync(
        bool includeSelf, const std::function<void(ScreenBase&, Action)>& asyncAction, Action onComplete,
        const LayerMatch& layerMatch = nullptr);
    Ref<ScreenBase> FindLayer(bool includeSelf, const LayerMatch& pred);
    bool HasLayer(const ScreenBase& layer) const;
    const std::vector<Ref<ScreenBase>>& _pLayers() const { return _layers; }

    // ---- state ----

    bool _pIsShowing() const { return _isShowing; }  // until its exit has completed
    ScreenTweenType _pCurrentTweenType() const { return _tweenType; }
    bool _pIsTweening() const { return _tweenType != ScreenTweenType::Idle; }
    bool _pIsShowPreviousScreenWhileTweeningIn() const { return _isShowPreviousScreenWhileTweeningIn; }
    bool _pIsLayer() const { return _isLayer; }
    bool _pIsUseSecondaryRootCanvas() const { return _isUseSecondaryRootCanvas; }
    const std::string& _pScreenName() const { return Object().Name; }
    const Ref<ScreenFlow>& _pScreenFlow() const { return _screenFlow; }
    const Ref<Canvas>& _pCanvas() const { return _canvas; }
    float _pAlpha() const { return _panel ? _panel->Alpha() : 1; }
    void _pAlpha(float alpha) {
        if (_panel) _panel->SetAlpha(alpha);
    }
    int _pDepth() const { return int(_uiScreenDepth); }
    void _pDepth(int depth);

    // ---- the part of the screen that nothing covers ----

    bool _pUseSafeArea() const { return bool(_screenSafeRect); }
    const Ref<RectangleTransform>& _pScreenSafeRect() const { return _screenSafeRect; }
    Rect GetSafeArea() const;  // pixels
    void ApplySafeArea(Rect area);
    void RefeshScreenSafe();

    // The text of a key in the player's language, or the key.
    static std::string Localise(const std::string& key);
    // Round the colours and back to the first.
    static Colour GetColourFromArray(const std::vector<Colour>& colours, float decimalProgress);
    static std::string formatCamelCaseForDebug(const std::string& text);

    void OnCreation() final { OnCreated(); }
    void EachFrame() final { Tick(); }
    void OnDestruction() override;

protected:
    // A derived screen calls the step of its base first.
    virtual void OnCreated();
    virtual void OnNewScreensRegistered() {}  // after each batch of new screens
    virtual void OnRegisterScreen() {}
    virtual void OnInitialise() {}  // within the first show
    virtual void OnShowScreen();
    virtual void OnExitScreen();
    virtual void OnExitScreen_HACK(bool& /*skipTweens*/) {}
    virtual void OnScreenShowComplete();
    virtual void OnScreenSoftShowComplete() {}
    virtual void OnScreenExitComplete();
    virtual void OnScreenSoftExitComplete() {}
    virtual void Tick();  // each frame while it is visible
    virtual void OnDeviceBackButtonPressed(bool& /*isHandled*/) {}

private:
    struct ActiveTweeners {
        int all = 0, blocking = 0;
    };
    ActiveTweeners CountActiveTweeners() const;  // of the present direction
    bool BeginTweeners(ScreenTweenType direction);
    void ForceEndTweeners(ScreenTweenType direction);
    void EndTweenIn();
    void EndTweenOut();
    void CheckScreenSoftShowComplete();
    void CheckScreenSoftExitComplete();
    void BlockSecondStage(bool isScreenTransition, Event<>& onSoftComplete);
    Ref<ScreenFlow> FlowToNavigate(const char* operation) const;
    void TakeLiveLayers();
    bool HoldsItsLayers() const;

    eScreenDepth _uiScreenDepth{};                      // authored
    bool _isLayer = false;                              // authored: never counts as the current screen
    bool _isUseSecondaryRootCanvas = false;             // authored
    bool _isShowPreviousScreenWhileTweeningIn = false;  // authored: it arrives over the screen before it
    std::vector<Ref<ScreenBase>> _layers;               // authored: screens, or their templates
    Ref<RectangleTransform> _screenSafeRect;            // authored, optional
    Ref<Canvas> _canvas;                                // authored, or that of the object
    Ref<CanvasGroup> _panel;

    std::vector<Ref<IScreenTweener>> _tweeners;
    bool _initialised = false, _isVisible = false, _isShowing = false;
    ScreenTweenType _tweenType = ScreenTweenType::Idle;
    Ref<ScreenFlow> _screenFlow;                    // while it shows
    Ref<ScreenFlow> _screenFlowForNavigateEndFlow;  // of the last show
    Rect _lastSafeArea;
    Event<> _onNextHardShowComplete, _onNextSoftShowComplete, _onNextHardExitComplete, _onNextSoftExitComplete;
};
DESCRIBE_ENUM(ScreenBase::ScreenTweenType, Idle, TweenIn, TweenOut)
