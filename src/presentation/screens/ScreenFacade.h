// The front door of all screens: shows them, opens pop-ups, and knows what is on top.
#pragma once

#include <optional>
#include <unordered_map>

#include "engine/core/Facades.h"
#include "engine/core/ObjectPool.h"
#include "presentation/screens/ScreenBase.h"
#include "runtime/picture/Camera.h"

// One for the whole run, as Facades<ScreenFacade>::Instance(), on the object above all screens.
class ScreenFacade : public Component {
    DESCRIBED(ScreenFacade)
public:
    using Action = Callback<void()>;

    static inline Event<ScreenBase&> _pOnRegisterScreen;
    static inline Event<> _pOnCurrentScreenChanged, _pOnCurrentLocationChanged;

    // ---- the main flow; the callback runs when the screen has arrived ----

    // The way back from it leads to the present one, unless something else is said.
    void ShowScreen(const Ref<ScreenBase>& screen, bool doClearHistory = false, bool doAddCurrentScreenToHistory = true,
                    Action onComplete = nullptr);
    void ShowScreen(const std::string& screenName, bool doClearHistory = false, bool doAddCurrentScreenToHistory = true,
                    Action onComplete = nullptr);
    void ShowNoScreen(bool doClearHistory, bool doAddCurrentScreenToHistory, Action onComplete = nullptr);
    void ShowPreviousScreen(Action onComplete = nullptr);

    // ---- pop-ups, each in a flow of its own, which it leaves with EndFlow ----

    void ShowPopupOverlay(const Ref<ScreenBase>& screen, Action onShowComplete = nullptr, Action onFlowEnd = nullptr);
    Ref<ScreenFlow> CreateScreenFlow(Action onFlowEnd);  // none when all are in use
    void DestroyScreenFlow(const Ref<ScreenFlow>& flow);

    // ---- registration ----

    void RegisterScreen(const Ref<ScreenBase>& screen);
    void BeginRegisteringScreens();
    void EndRegisteringScreens();
    Ref<ScreenBase> LoadScreenTemplate(const Ref<ScreenBase>& screenTemplate);  // the new screen, switched off

    // ---- questions ----

    Ref<ScreenBase> FindScreen(const std::string& screenName) const;
    template <class T>
    Ref<T> GetScreenInstance() const {
        return GetScreenInstance(TypeOf<T>()).template As<T>();
    }
    Ref<ScreenBase> FindActiveScreen(const ScreenBase::LayerMatch& pred) const;
    template <class T>
    Ref<T> FindActiveScreenOfType() const {
        return FindActiveScreen([](const ScreenBase& s) { return dynamic_cast<const T*>(&s) != nullptr; })
            .template As<T>();
    }
    void ForEachActiveScreen(const std::function<void(ScreenBase&)>& action) const;
    bool IsScreenOnTop(const Ref<ScreenBase>& screen) const;  // in the uppermost flow
    // Of screens with the same depth, that of the uppermost flow lies on top. Each screen asks for that as it is shown.
    void ArrangeActiveScreens(ScreenBase& shown) const;
    const Ref<Camera>& _pMainUICamera() const { return _uiCamera; }
    const Ref<Canvas>& _pMainCanvas() const { return _uiMainCanvas; }
    const Ref<ScreenBase>& _pCurrentScreen() const { return _currentScreen; }  // the uppermost that is no layer
    const std::string& _pCurrentLocation() const { return _currentLocation; }
    const std::string& _pPreviousLocation() const { return _previousLocation; }
    const Ref<ScreenFlow>& _pMainScreenFlow() const { return _mainScreenFlow; }
    const std::vector<Ref<ScreenFlow>>& _pActiveScreenFlows() const { return _activeScreenFlows; }
    bool _pMoreThanOneFlowActive() const { return _activeScreenFlows.size() > 1; }
    bool _pIsAnyScreenTweening() const;
    // None when the camera or the canvas is missing, or does not see the other.
    std::optional<Vec3> ScreenToCanvasWorldPoint(Vec2 screenPoint) const {
        return ScreenToCanvasWorldPoint(screenPoint, _uiMainCanvas);
    }
    std::optional<Vec3> ScreenToCanvasWorldPoint(Vec2 screenPoint, const Ref<Canvas>& screenCanvas) const;

    void OnCreation() override;
    void BeforeFirstFrame() override;

private:
    Ref<ScreenBase> GetScreenInstance(const Type& type) const;
    SceneObject& ParentFor(const ScreenBase& screenTemplate);
    void InitScreenFlows();
    void OnEndScreenRegistrationJobs();
    void OnScreenDepthChanged(ScreenBase&) { CheckRefreshScreenOrder(); }
    void CheckRefreshScreenOrder();
    void RefreshScreenOrder();
    void OnScreenChanged();
    void RefreshActiveScreenOrder();
    void RefreshCurrentScreen();
    void RefreshCurrentLocation();
    void OnDeviceBackButtonPressed(bool& isHandled);

    Ref<Canvas> _uiMainCanvas;     // authored: new screens are placed below it
    Ref<Canvas> _secondaryCanvas;  // authored, optional
    Ref<Camera> _uiCamera;         // authored
    int _screenFlowCountMax = 4;   // authored: the main flow and so many pop-ups but one

    std::vector<Ref<ScreenBase>> _screens;
    std::unordered_map<const Type*, Ref<ScreenBase>> _screenSingletons;
    TovakEngine::JobCounter _screenRegistrationJobs{Callback<void()>(this, &ScreenFacade::OnEndScreenRegistrationJobs)};
    std::unique_ptr<TovakEngine::ObjectPool<std::shared_ptr<ScreenFlow>>> _screenFlowPool;
    Ref<ScreenFlow> _mainScreenFlow;
    std::vector<Ref<ScreenFlow>> _activeScreenFlows;  // the uppermost last
    Ref<ScreenBase> _currentScreen;
    std::string _currentLocation, _previousLocation;
};
