/*
 * Holds the registered screens, the flows that show them and the knowledge of what is on top. The
 * main flow is taken from a pool at creation and pop-ups borrow further flows from the same pool,
 * giving them back when they end. Each change of screen in a flow sorts the active flows by depth,
 * and the current screen and the location are then read from that order. Registration runs in
 * counted batches, so that sorting the objects and notifying the screens wait for the end of a
 * batch.
 */
#include "presentation/screens/ScreenFacade.h"

#include <algorithm>

#include "engine/core/ViewExtensions.h"
#include "presentation/screens/BackButtonHandler.h"
#include "runtime/core/Log.h"

DESCRIBE(ScreenFacade, Component, _uiMainCanvas, _secondaryCanvas, _uiCamera, _screenFlowCountMax)

void ScreenFacade::OnCreation() {
    // The scene that holds it was loaded again: the first one and its screens go on.
    if (Facades<ScreenFacade>::Instance()) return Destroy(Object());
    Facades<ScreenFacade>::Register(this);
    Extensions::MainUICamera = [camera = _uiCamera] { return camera.Get(); };
    ScreenBase::_pOnScreenDepthChanged.Add(this, &ScreenFacade::OnScreenDepthChanged);
    BackButtonHandler::_pOnDeviceBackButtonPressed.Add(this, &ScreenFacade::OnDeviceBackButtonPressed);
    InitScreenFlows();
    Object().KeepAcrossScenes();
}

void ScreenFacade::InitScreenFlows() {
    _screenFlowPool =
        std::make_unique<TovakEngine::ObjectPool<std::shared_ptr<ScreenFlow>>>(_screenFlowCountMax, [this] {
            auto flow = std::make_shared<ScreenFlow>();
            // Subscribed where the flow is made and not where it is allocated, so that using it
            // again adds no second call.
            flow->_pOnScreenChanged.Add(this, &ScreenFacade::OnScreenChanged);
            return flow;
        });
    _mainScreenFlow = _screenFlowPool->Allocate().get();
    // From here on the list holds at least the main flow. IsScreenOnTop takes the last element
    // without a check, so the main flow must not be handed to DestroyScreenFlow.
    _activeScreenFlows = {_mainScreenFlow};
}

void ScreenFacade::BeforeFirstFrame() {
    // RegisterScreen opens and closes a job of its own. This outer one keeps the count above zero
    // in between, so the screens are sorted once and not after each of them.
    BeginRegisteringScreens();
    for (ScreenBase* screen : Object().GetAllBelow<ScreenBase>(true)) RegisterScreen(screen);
    EndRegisteringScreens();
}

// ---- main flow ----

void ScreenFacade::ShowScreen(const Ref<ScreenBase>& screen, bool doClearHistory, bool doAddCurrentScreenToHistory,
                              Action onComplete) {
    if (!_mainScreenFlow) return Log::Error("ScreenFacade: ShowScreen: Null _mainScreenFlow");
    _mainScreenFlow->ShowScreen(screen, doClearHistory, doAddCurrentScreenToHistory, std::move(onComplete));
}

void ScreenFacade::ShowScreen(const std::string& screenName, bool doClearHistory, bool doAddCurrentScreenToHistory,
                              Action onComplete) {
    // An empty name is a quiet request for nothing, while an unknown one is logged as an error.
    if (screenName.empty()) return;
    const Ref<ScreenBase> screen = FindScreen(screenName);
    if (!screen) return Log::Error("ScreenFacade: Failed to find screen: " + screenName);
    ShowScreen(screen, doClearHistory, doAddCurrentScreenToHistory, std::move(onComplete));
}

void ScreenFacade::ShowNoScreen(bool doClearHistory, bool doAddCurrentScreenToHistory, Action onComplete) {
    if (!_mainScreenFlow) return Log::Error("ScreenFacade: ShowNoScreen: Null _mainScreenFlow");
    _mainScreenFlow->ShowNoScreen(doClearHistory, doAddCurrentScreenToHistory, std::move(onComplete));
}

void ScreenFacade::ShowPreviousScreen(Action onComplete) {
    if (!_mainScreenFlow) return Log::Error("ScreenFacade: ShowPreviousScreen: Null _mainScreenFlow");
    _mainScreenFlow->ShowPreviousScreen(std::move(onComplete));
}

// ---- pop-ups ----

void ScreenFacade::ShowPopupOverlay(const Ref<ScreenBase>& screen, Action onShowComplete, Action onFlowEnd) {
    // After a refusal neither of the two callbacks runs, so a caller must not wait for them.
    const auto refuse = [](const std::string& problem) { Log::Warning("ScreenFacade: ShowPopupOverlay: " + problem); };
    if (!screen) return refuse("Null screen");
    if (screen->_pIsShowing()) return refuse("Screen already showing: " + ToText(*screen));
    // A screen belongs to one flow at a time, and it may have been given one without showing yet.
    if (screen->_pScreenFlow()) return refuse("Screen already assigned to screen flow: " + ToText(*screen));
    const Ref<ScreenFlow> flow = CreateScreenFlow(std::move(onFlowEnd));
    if (!flow) return Log::Error("ScreenFacade: ShowPopupOverlay: Failed to create new flow");
    // This is what returns the flow to the pool. CreateScreenFlow does not arrange it, so whoever
    // calls that directly has to call DestroyScreenFlow as well.
    flow->_pOnEnd.Add(this, &ScreenFacade::DestroyScreenFlow, flow);
    flow->ShowScreen(screen, false, true, std::move(onShowComplete));
}

Ref<ScreenFlow> ScreenFacade::CreateScreenFlow(Action onFlowEnd) {
    const auto allocated = _screenFlowPool->Allocate();
    if (!allocated) return nullptr;
    // Whoever knew it as the flow of an earlier pop-up forgets it.
    const Ref<ScreenFlow> flow = Renew(*allocated);
    flow->Reset();
    flow->_pOnEnd.Add(std::move(onFlowEnd));
    // Placed at the upper end, where flows without a screen belong; its first screen then sorts it
    // by depth.
    _activeScreenFlows.push_back(flow);
    return flow;
}

void ScreenFacade::DestroyScreenFlow(const Ref<ScreenFlow>& flow) {
    if (!flow) return;
    flow->_pOnEnd.Clear();  // its screen may ask for the end again
    std::erase(_activeScreenFlows, flow);
    _screenFlowPool->FreeSome([&](const auto& pooled) { return pooled.get() == flow.Get(); });
}

// ---- registration ----

void ScreenFacade::BeginRegisteringScreens() { _screenRegistrationJobs.BeginJob(); }
void ScreenFacade::EndRegisteringScreens() { _screenRegistrationJobs.EndJob(); }

void ScreenFacade::RegisterScreen(const Ref<ScreenBase>& screen) {
    if (!screen) return;
    BeginRegisteringScreens();
    // Drops the entries of screens that are gone before looking for a duplicate.
    std::erase(_screens, nullptr);
    if (std::find(_screens.begin(), _screens.end(), screen) == _screens.end()) _screens.push_back(screen);
    // Keyed by the exact class. A new entry, or one whose screen is gone, reads none and is
    // filled; otherwise the first screen stays. A second one of that class is only logged: it
    // remains in the list and can still be found by name.
    Ref<ScreenBase>& singleton = _screenSingletons[&screen->DescribedClass()];
    if (!singleton) singleton = screen;
    else if (!(singleton == screen))
        Log::Error("[ScreenFacade] Different " + screen->DescribedClass().FullName() +
                   " singleton already registered!");
    screen->RegisterScreen();
    _pOnRegisterScreen(*screen);
    EndRegisteringScreens();
}

void ScreenFacade::OnEndScreenRegistrationJobs() {
    CheckRefreshScreenOrder();
    // Runs over a copy, since a screen may register others in answer and so change the list. The
    // order has been refreshed before, so they are told once it is right.
    for (const Ref<ScreenBase>& screen : std::vector(_screens))
        if (screen) screen->NotifyNewScreensRegistered();
}

void ScreenFacade::CheckRefreshScreenOrder() {
    // A depth that changes during a batch does not sort at once, as the end of the batch does it
    // anyway.
    if (!_screenRegistrationJobs._pHasJobs()) RefreshScreenOrder();
}

// The order of the objects follows the depth.
void ScreenFacade::RefreshScreenOrder() {
    std::vector<ScreenBase*> sorted;
    for (const Ref<ScreenBase>& screen : _screens)
        if (screen) sorted.push_back(screen.Get());
    // Stable, so screens of equal depth keep the order of their registration. Depths 200, 10 and
    // 10 get the indices 2, 0 and 1.
    std::stable_sort(sorted.begin(), sorted.end(),
                     [](const ScreenBase* a, const ScreenBase* b) { return a->_pDepth() < b->_pDepth(); });
    for (size_t i = 0; i < sorted.size(); ++i) sorted[i]->transform().SetIndex(int(i));
}

// A template that asks for the secondary canvas where there is none is logged and goes below the
// main canvas, or below this object if that is missing too.
SceneObject& ScreenFacade::ParentFor(const ScreenBase& screenTemplate) {
    if (screenTemplate._pIsUseSecondaryRootCanvas()) {
        if (_secondaryCanvas) return _secondaryCanvas->Object();
        Log::Error("[ScreenFacade] No secondary canvas");
    }
    return _uiMainCanvas ? _uiMainCanvas->Object() : Object();
}

Ref<ScreenBase> ScreenFacade::LoadScreenTemplate(const Ref<ScreenBase>& screenTemplate) {
    if (!screenTemplate) return nullptr;
    SceneObject& source = screenTemplate->Object();
    // Its creation waits for the first show.
    const bool wasActive = source.IsActiveSelf();
    source.SetActive(false);
    const Ref<ScreenBase> screen = Clone(screenTemplate, &ParentFor(*screenTemplate));
    // The template was switched off only for the copying and gets its former state back, even if
    // the copy failed.
    source.SetActive(wasActive);
    if (!screen) return nullptr;
    // FindScreen compares object names, so the copy has to carry exactly that of its template.
    screen->Object().Name = source.Name;
    screen->transform().SetLocalScale(Vec3::One());
    RegisterScreen(screen);
    screen->Object().SetActive(false);
    return screen;
}

// ---- questions ----

Ref<ScreenBase> ScreenFacade::FindScreen(const std::string& screenName) const {
    // When two screens share a name, the one registered earlier is found.
    for (const Ref<ScreenBase>& screen : _screens)
        if (screen && screen->_pScreenName() == screenName) return screen;
    return nullptr;
}

Ref<ScreenBase> ScreenFacade::GetScreenInstance(const Type& type) const {
    // Looks up the exact class only: asking for a base class does not find a screen derived from
    // it.
    const auto found = _screenSingletons.find(&type);
    return found == _screenSingletons.end() ? nullptr : found->second;
}

Ref<ScreenBase> ScreenFacade::FindActiveScreen(const ScreenBase::LayerMatch& pred) const {
    if (!pred) return nullptr;
    // Goes from the lowest flow upwards, so of several matches the one in the lowest flow is the
    // answer.
    for (const Ref<ScreenFlow>& flow : _activeScreenFlows)
        if (const Ref<ScreenBase> current = flow->_pCurrentScreen())
            if (const Ref<ScreenBase> found = current->FindLayer(true, pred)) return found;
    return nullptr;
}

void ScreenFacade::ForEachActiveScreen(const std::function<void(ScreenBase&)>& action) const {
    for (const Ref<ScreenFlow>& flow : std::vector(_activeScreenFlows))  // the action may end some
        if (const Ref<ScreenBase> current = flow->_pCurrentScreen()) current->ForEachLayer(true, action);
}

bool ScreenFacade::IsScreenOnTop(const Ref<ScreenBase>& screen) const {
    return screen && screen->_pScreenFlow() == _activeScreenFlows.back();
}

bool ScreenFacade::_pIsAnyScreenTweening() const {
    return std::any_of(_activeScreenFlows.begin(), _activeScreenFlows.end(),
                       [](const Ref<ScreenFlow>& flow) { return flow->_pIsTransitioning(); });
}

std::optional<Vec3> ScreenFacade::ScreenToCanvasWorldPoint(Vec2 screenPoint, const Ref<Canvas>& screenCanvas) const {
    if (!screenCanvas || !_uiCamera) return std::nullopt;
    // First from pixels to a point in the canvas's own units, then from there to the world, on the
    // plane where the canvas's z is 0.
    const auto local = Canvas::PointOn(*screenCanvas, screenPoint, _uiCamera.Get());
    if (!local) return std::nullopt;
    return screenCanvas->transform().PointToWorld({local->x, local->y, 0});
}

// ---- what is on top ----

void ScreenFacade::OnScreenChanged() {
    // Has to come first, because the other two steps read the sorted list.
    RefreshActiveScreenOrder();
    RefreshCurrentScreen();
    RefreshCurrentLocation();
}

// Empty flows come last.
void ScreenFacade::RefreshActiveScreenOrder() {
    const auto rank = [](const Ref<ScreenFlow>& flow) {
        const Ref<ScreenBase> current = flow->_pCurrentScreen();
        // Pairs compare their first half first, and false is less than true. Depths 0 and 200 give
        // (false, 0) and (false, 200), while an empty flow gives (true, 0) and lands behind both.
        // Flows of equal rank keep their order, so the later pop-up stays above.
        return std::pair(!current, current ? current->_pDepth() : 0);
    };
    std::stable_sort(_activeScreenFlows.begin(), _activeScreenFlows.end(),
                     [&](const auto& a, const auto& b) { return rank(a) < rank(b); });
}

void ScreenFacade::ArrangeActiveScreens(ScreenBase& shown) const {
    bool isAmongThem = false;
    // Visits the flows from the lowest up and brings each canvas to the front in turn, so the
    // uppermost ends in front.
    ForEachActiveScreen([&](ScreenBase& screen) {
        if (screen._pCanvas()) screen._pCanvas()->BringToFront();
        isAmongThem = isAmongThem || &screen == &shown;
    });
    // A screen that is not yet the current one of its flow was not visited above, so it is raised
    // last, over the others.
    if (!isAmongThem && shown._pCanvas()) shown._pCanvas()->BringToFront();
}

void ScreenFacade::RefreshCurrentScreen() {
    Ref<ScreenBase> top;
    // Searches from the top down and passes over empty flows and layers. With a layer over a
    // pop-up over the home screen, the pop-up is the current screen.
    for (size_t i = _activeScreenFlows.size(); i-- > 0 && !top;) {
        const Ref<ScreenBase> current = _activeScreenFlows[i]->_pCurrentScreen();
        if (current && !current->_pIsLayer()) top = current;
    }
    // Listeners hear only of a real change, not of every transition in some flow.
    if (top == _currentScreen) return;
    _currentScreen = top;
    _pOnCurrentScreenChanged();
}

void ScreenFacade::RefreshCurrentLocation() {
    std::string location;
    // Joins the names from the lowest flow up, such as "Home.Shop", and layers count here too. The
    // dot depends on the index, which works because empty flows are sorted to the end and leave no
    // gap in front.
    for (size_t i = 0; i < _activeScreenFlows.size(); ++i)
        if (const Ref<ScreenBase> current = _activeScreenFlows[i]->_pCurrentScreen())
            location += (i > 0 ? "." : "") + current->_pScreenName();
    if (location == _currentLocation) return;
    _previousLocation = std::exchange(_currentLocation, location);
    _pOnCurrentLocationChanged();
}

// A pop-up that still arrives over it has taken its place already.
static bool IsBeingCovered(const ScreenBase& screen, const ScreenFacade& facade) {
    return std::ranges::any_of(facade._pActiveScreenFlows(), [&](const Ref<ScreenFlow>& flow) {
        const Ref<ScreenBase> popup = flow->_pCurrentScreen();
        // Equal depth counts as covering. A pop-up of depth 200 arriving over a screen of depth 10
        // covers it, one of depth 5 does not.
        return !(flow == facade._pMainScreenFlow()) && flow->_pIsTransitioningIn() && popup && !popup->_pIsLayer() &&
               popup->_pDepth() >= screen._pDepth();
    });
}

// While the current screen is being covered the key is not passed on and stays unhandled. A
// current screen that is itself an arriving pop-up meets the same test, so it gets the key only
// once it has arrived.
void ScreenFacade::OnDeviceBackButtonPressed(bool& isHandled) {
    if (!isHandled && _currentScreen && !IsBeingCovered(*_currentScreen, *this))
        _currentScreen->NotifyDeviceBackButtonPressed(isHandled);
}
