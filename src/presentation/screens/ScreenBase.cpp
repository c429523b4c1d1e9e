/*
 * Takes a screen through show and exit. ShowScreen and ExitScreen store the callbacks and start
 * the tweeners; Tick then watches these and completes the stage when none moves any more. Hard
 * callbacks wait for that end, while soft ones can run as soon as no blocking tweener is left, so
 * that a transition can go on. _screenFlow is the flow that shows the screen now and is dropped at
 * the exit; a second reference stays for navigation. Layers are further screens, shown in the same
 * flow.
 */
#include "presentation/screens/ScreenBase.h"

#include "engine/core/Extensions.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/localisation/TovakUILocalize.h"
#include "presentation/screens/ScreenFacade.h"
#include "runtime/core/Application.h"
#include "runtime/core/Log.h"
#include "runtime/picture/Screen.h"

using TovakEngine::JobCounter;

DESCRIBE(ScreenBase, Component, _uiScreenDepth, _isLayer, _isUseSecondaryRootCanvas,
         _isShowPreviousScreenWhileTweeningIn, _layers, _screenSafeRect, _canvas)

void ScreenBase::OnCreated() {
    // An authored canvas keeps its sorting order here; one that is found or added takes the
    // screen's depth.
    if (!_canvas) {
        _canvas = Extensions::EnsureComponent<Canvas>(Object());
        _canvas->SetSortingOrder(_pDepth());
    }
    _panel = Object().Get<CanvasGroup>();
}

void ScreenBase::Initialise() {
    // ShowScreen calls this every time, but the work is done once. The flag is set first, so a
    // call from within OnInitialise returns at once.
    if (std::exchange(_initialised, true)) return;
    // Collected only here: a tweener that is added later takes no part.
    for (IScreenTweener* tweener : Object().GetAllBelow<IScreenTweener>(true)) _tweeners.push_back(tweener);
    for (TovakUILocalize* text : Object().GetAllBelow<TovakUILocalize>(true)) text->AssignTextFromKey();
    // What is still a template by now found no live screen in TakeLiveLayers. Null entries stay,
    // which is why the loops over _layers test each one.
    std::erase_if(_layers, [this](const Ref<ScreenBase>& layer) {
        const bool isMissing = layer && !layer->Object().IsInScene();
        if (isMissing) Log::Error("The layer \"" + layer->_pScreenName() + "\" is not among the game's screens", this);
        return isMissing;
    });
    OnInitialise();
}

// Whoever waits for a screen that is gone would wait for ever.
void ScreenBase::OnDestruction() {
    if (Application::IsQuitting()) return;
    for (Event<>* list :
         {&_onNextHardShowComplete, &_onNextSoftShowComplete, &_onNextHardExitComplete, &_onNextSoftExitComplete})
        list->Take()();
}

// ---- show ----

void ScreenBase::ShowScreen(const Ref<ScreenFlow>& screenFlow, bool isScreenTransition, Action onComplete) {
    Initialise();
    // A screen without a flow is free, and the same flow may show it again; only a different one
    // counts.
    const auto isElsewhere = [&] { return _screenFlow && !(_screenFlow == screenFlow); };
    // A layer can take longer to leave than its pop-up, which opens again in another flow.
    if (isElsewhere() && _tweenType == ScreenTweenType::TweenOut) OnScreenExitComplete();
    // The screen stays as it is, and onComplete is not called.
    if (isElsewhere())
        return Log::Error("ShowScreen: '" + Object().Name +
                              "' already has a different screen flow set, ie already shown in a different flow!",
                          this);
    // The second reference outlives OnScreenExitComplete, so a button pressed late can still look
    // for its flow.
    _screenFlow = _screenFlowForNavigateEndFlow = screenFlow;
    Object().SetActive(true);
    _isVisible = true;
    if (const auto& facade = Facades<ScreenFacade>::Instance()) facade->ArrangeActiveScreens(*this);
    // Read before the flag is set below: a screen that shows already is not tweened in again, but
    // its new callbacks still run.
    const bool wasShowing = _isShowing;
    OnShowScreen();
    if (!_isVisible) return onComplete();  // it led on to another screen at once
    _isShowing = true;
    _onNextHardShowComplete.Add(std::move(onComplete));
    // Must come before the completion below, which takes the list; a block added after that would
    // not be released by this show.
    BlockSecondStage(isScreenTransition, _onNextSoftShowComplete);
    // When tweeners have begun, Tick completes the show later; otherwise it completes within this
    // call.
    if (!wasShowing && BeginTweeners(ScreenTweenType::TweenIn)) return;
    OnScreenShowComplete();
}

void ScreenBase::OnShowScreen() {
    _pOnShowScreen();
    if (_pUseSafeArea()) RefeshScreenSafe();
}

void ScreenBase::OnScreenShowComplete() {
    // After tweens that ran to their end this finds nothing to stop; it matters when a repeated
    // show completes while they still move.
    ForceEndTweeners(ScreenTweenType::TweenIn);
    _onNextHardShowComplete.Take()();
    CheckScreenSoftShowComplete();
    _pOnShowComplete();
}

void ScreenBase::CheckScreenSoftShowComplete() {
    // Empty if Tick has announced it already or no transition waits for this screen; the hook is
    // then not called.
    if (_onNextSoftShowComplete.IsEmpty()) return;
    _onNextSoftShowComplete.Take()();
    OnScreenSoftShowComplete();
}

void ScreenBase::CancelShowScreen() {
    if (!_isVisible) return;
    // Cleared, not called: whoever waited for this show hears nothing. This has to precede
    // ExitScreen, whose completion would call them as cut short.
    _onNextHardShowComplete.Clear();
    _onNextSoftShowComplete.Clear();
    ExitScreen(false, true);
}

// ---- exit ----

void ScreenBase::ExitScreen(bool isScreenTransition, bool isForceExitImmediate, Action onComplete) {
    OnExitScreen();
    bool skipTweens = isForceExitImmediate;
    // The hook gets the local flag, so a derived class can still have a say in whether the tweens
    // are skipped.
    OnExitScreen_HACK(skipTweens);
    // Both lists are filled before the tweeners begin, because an exit without tweens completes in
    // this same call and takes them.
    _onNextHardExitComplete.Add(std::move(onComplete));
    BlockSecondStage(isScreenTransition, _onNextSoftExitComplete);
    if (skipTweens || !BeginTweeners(ScreenTweenType::TweenOut)) OnScreenExitComplete();
}

void ScreenBase::OnExitScreen() { _pOnExitScreen(); }

void ScreenBase::OnScreenExitComplete() {
    // A show that this exit cut short is over, too; callbacks may begin a new one.
    const Event<> cutShort[] = {_onNextHardShowComplete.Take(), _onNextSoftShowComplete.Take()};
    ForceEndTweeners(ScreenTweenType::TweenOut);
    // Flags, flow and tween type are reset before any callback runs, so that a callback finds the
    // screen free and may show it again, even in another flow.
    _isVisible = _isShowing = false;
    _screenFlow = nullptr;
    _tweenType = ScreenTweenType::Idle;
    Object().SetActive(false);
    _pOnExitComplete();
    _onNextHardExitComplete.Take()();
    CheckScreenSoftExitComplete();
    // Called last and from the local copies: callbacks of a show that has begun in the meantime
    // are in the members and stay untouched.
    for (const Event<>& list : cutShort) list();
}

void ScreenBase::CheckScreenSoftExitComplete() {
    if (_onNextSoftExitComplete.IsEmpty()) return;
    _onNextSoftExitComplete.Take()();
    OnScreenSoftExitComplete();
}

void ScreenBase::BlockSecondStage(bool isScreenTransition, Event<>& onSoftComplete) {
    // Only during the first stage is there a second one to hold back. The callback that
    // BlockSecondStage returns goes into the soft list, so completing this stage softly lets the
    // transition go on.
    if (isScreenTransition && _screenFlow && _screenFlow->_pTransitionManager()._pIsInFirstStage())
        onSoftComplete.Add(_screenFlow->_pTransitionManager().BlockSecondStage());
}

// ---- tweeners ----

namespace {

bool TakesPart(const Ref<IScreenTweener>& tweener, bool isIn) {
    // The list is filled only once, so a tweener may be gone by now.
    return tweener && (isIn ? tweener->_pIsAutoTweenIn() : tweener->_pIsAutoTweenOut());
}
bool IsMoving(const Ref<IScreenTweener>& tweener, bool isIn) {
    return TakesPart(tweener, isIn) && (isIn ? tweener->_pIsTweeningIn() : tweener->_pIsTweeningOut());
}

}  // namespace

// False means that nothing was started: Tick will not end this stage, so the caller must complete
// it itself.
bool ScreenBase::BeginTweeners(ScreenTweenType direction) {
    if (!Object().IsActive()) return false;  // nothing would ever end them
    const bool isIn = direction == ScreenTweenType::TweenIn;
    bool hasBegun = false;
    for (const Ref<IScreenTweener>& tweener : _tweeners) {
        if (!TakesPart(tweener, isIn)) continue;
        if (isIn) tweener->BeginAutoTweenIn();
        else tweener->BeginAutoTweenOut();
        hasBegun = true;
    }
    if (hasBegun) _tweenType = direction;
    return hasBegun;
}

void ScreenBase::ForceEndTweeners(ScreenTweenType direction) {
    for (const Ref<IScreenTweener>& tweener : _tweeners)
        if (IsMoving(tweener, direction == ScreenTweenType::TweenIn)) tweener->ForceEndTween();
}

// Counts those that take part in the present direction and still move. A blocking one is in both
// numbers: three moving, one of them blocking, gives all = 3 and blocking = 1.
ScreenBase::ActiveTweeners ScreenBase::CountActiveTweeners() const {
    const bool isIn = _tweenType == ScreenTweenType::TweenIn;
    ActiveTweeners count;
    for (const Ref<IScreenTweener>& tweener : _tweeners) {
        if (!IsMoving(tweener, isIn)) continue;
        ++count.all;
        if (isIn ? tweener->_pIsAutoTweenInBlocking() : tweener->_pIsAutoTweenOutBlocking()) ++count.blocking;
    }
    return count;
}

void ScreenBase::Tick() {
    if (_pIsTweening()) {
        using EOrder = ScreenTransition::EOrder;
        // The screen that moves first holds up the other: the new one with IN_OUT, the old one
        // with OUT_IN. With all = 2 and blocking = 0 it lets the other begin while its own tweens
        // go on; with all = 0 the stage is over. Later ticks find the soft list empty and do
        // nothing more.
        const auto [all, blocking] = CountActiveTweeners();
        // Without a flow the order matches neither case, and only the full completion is left.
        const EOrder order = _screenFlow ? _screenFlow->_pTransitionManager()._pOrder() : EOrder::NULL_;
        if (_tweenType == ScreenTweenType::TweenIn) {
            if (!all) EndTweenIn();
            else if (!blocking && order == EOrder::IN_OUT) CheckScreenSoftShowComplete();
        } else {
            if (!all) EndTweenOut();
            else if (!blocking && order == EOrder::OUT_IN) CheckScreenSoftExitComplete();
        }
    }
    if (_pUseSafeArea()) RefeshScreenSafe();
}

void ScreenBase::EndTweenIn() {
    // Set before the completion, whose callbacks may start an exit; setting it afterwards would
    // wipe out that exit's TweenOut.
    _tweenType = ScreenTweenType::Idle;
    OnScreenShowComplete();
}
void ScreenBase::EndTweenOut() {
    _tweenType = ScreenTweenType::Idle;
    OnScreenExitComplete();
}

// ---- navigation ----

// None, without a word, when that flow shows something else by now: the button was pressed too late.
Ref<ScreenFlow> ScreenBase::FlowToNavigate(const char* operation) const {
    if (!_screenFlowForNavigateEndFlow.SharedHandle())
        Log::Error(Object().Name + ": " + operation + ": Null _screenFlowForNavigateEndFlow", this);
    return _screenFlowForNavigateEndFlow;
}

void ScreenBase::EndFlow(Action onComplete) {
    // Without a flow nothing happens and onComplete is not called; Navigate and NavigateBack do
    // the same.
    if (const auto flow = FlowToNavigate("EndFlow")) flow->End(std::move(onComplete));
}
void ScreenBase::Navigate(const Ref<ScreenBase>& nextScreen, bool doClearHistory, bool doAddCurrentScreenToHistory,
                          Action onComplete) {
    if (const auto flow = FlowToNavigate("Navigate"))
        flow->ShowScreen(nextScreen, doClearHistory, doAddCurrentScreenToHistory, std::move(onComplete));
}
void ScreenBase::NavigateBack(Action onComplete) {
    if (const auto flow = FlowToNavigate("NavigateBack")) flow->ShowPreviousScreen(std::move(onComplete));
}
void ScreenBase::ShowPopupOverlay(const Ref<ScreenBase>& popupOverlay, Action onShowComplete,
                                  Action onPopupOverlayEnd) {
    if (const auto& facade = Facades<ScreenFacade>::Instance())
        facade->ShowPopupOverlay(popupOverlay, std::move(onShowComplete), std::move(onPopupOverlayEnd));
}

void ScreenBase::NotifyDeviceBackButtonPressed(bool& isHandled) {
    if (isHandled) return;
    // The screen itself comes first, then its showing layers in list order, until one sets
    // isHandled. The loop runs over a copy, since a handler may change the layers.
    OnDeviceBackButtonPressed(isHandled);
    for (const Ref<ScreenBase>& layer : std::vector(_layers))
        if (!isHandled && layer && layer->_isShowing) layer->OnDeviceBackButtonPressed(isHandled);
}

// ---- layers ----

void ScreenBase::NotifyNewScreensRegistered() {
    // Done before the hook, so that derived classes find the live layers there.
    TakeLiveLayers();
    OnNewScreensRegistered();
}

// Files can only name the template of another screen: the screen made from it is meant.
void ScreenBase::TakeLiveLayers() {
    const auto& facade = Facades<ScreenFacade>::Instance();
    // A template without a live screen stays in the list, and the first Initialise takes it out
    // with an error.
    for (Ref<ScreenBase>& layer : _layers)
        if (layer && !layer->Object().IsInScene() && facade)
            if (const auto live = facade->FindScreen(layer->_pScreenName())) layer = live;
}

// A screen that leaves has sent its layers away already, or left them to the next one.
bool ScreenBase::HoldsItsLayers() const { return _isShowing && _tweenType != ScreenTweenType::TweenOut; }

void ScreenBase::AddLayer(const Ref<ScreenBase>& layer) {
    if (!layer) return;
    if (!HasLayer(*layer)) _layers.push_back(layer);
    // A layer that is listed already is not added twice, but it is shown if it is hidden. While
    // this screen is not up, the layer is only listed.
    if (HoldsItsLayers() && !layer->_isShowing) layer->ShowScreen(_screenFlow, false);
}

void ScreenBase::RemoveLayer(const Ref<ScreenBase>& layer) {
    // A copy, because the argument may be an element of _layers itself, which the erase would
    // overwrite or destroy.
    const Ref<ScreenBase> removed = layer;
    if (std::erase(_layers, removed) && removed && HoldsItsLayers() && removed->_isShowing)
        removed->ExitScreen(false, false);
}

void ScreenBase::RemoveAllLayers() {
    // The list is emptied before the first exit, so callbacks find no layers here and cannot
    // disturb the loop.
    for (const Ref<ScreenBase>& layer : std::exchange(_layers, {}))
        if (layer && HoldsItsLayers() && layer->_isShowing) layer->ExitScreen(false, false);
}

void ScreenBase::SetLayers(const std::vector<Ref<ScreenBase>>& layers) {
    // Copied first, because the argument may be _layers itself, which the next call empties.
    const auto wanted = layers;
    RemoveAllLayers();
    for (const Ref<ScreenBase>& layer : wanted) AddLayer(layer);
}

void ScreenBase::ForEachLayer(bool includeSelf, const std::function<void(ScreenBase&)>& action,
                              const LayerMatch& layerMatch) {
    if (!action) return;
    // layerMatch is not asked about the screen itself. In the loop below, layers that an action
    // adds wait for the next call, and those it removes are passed over.
    if (includeSelf) action(*this);
    // Actions may add and remove layers.
    for (const Ref<ScreenBase>& layer : std::vector(_layers))
        if (layer && HasLayer(*layer) && (!layerMatch || layerMatch(*layer))) action(*layer);
}

std::shared_ptr<JobCounter> ScreenBase::ForEachLayerAsync(bool includeSelf,
                                                          const std::function<void(ScreenBase&, Action)>& asyncAction,
                                                          Action onComplete, const LayerMatch& layerMatch) {
    if (!asyncAction) {
        onComplete();
        return nullptr;
    }
    const auto jobs = std::make_shared<JobCounter>(std::move(onComplete));
    // This extra job keeps the count above zero until all actions have started. With two screens
    // whose actions end at once it goes 1, 2, 1, 2, 1 and reaches 0 only at the last EndJob;
    // without it, onComplete would come after the first screen.
    jobs->BeginJob();
    ForEachLayer(
        includeSelf,
        [&](ScreenBase& screen) {
            jobs->BeginJob();
            // The callback shares the counter, which therefore lives until the last action has
            // ended, even if the caller drops the result.
            asyncAction(screen, [jobs] { jobs->EndJob(); });
        },
        layerMatch);
    jobs->EndJob();
    // Null tells the caller that there is nothing left to wait for.
    return jobs->_pHasJobs() ? jobs : nullptr;
}

Ref<ScreenBase> ScreenBase::FindLayer(bool includeSelf, const LayerMatch& pred) {
    // Unlike in ForEachLayer, the condition applies to the screen itself too, and it must be
    // given. The first match in list order wins.
    if (includeSelf && pred(*this)) return this;
    for (const Ref<ScreenBase>& layer : _layers)
        if (layer && pred(*layer)) return layer;
    return nullptr;
}

bool ScreenBase::HasLayer(const ScreenBase& layer) const {
    return std::find(_layers.begin(), _layers.end(), &layer) != _layers.end();
}

// ---- depth and safe area ----

void ScreenBase::_pDepth(int depth) {
    // The exchange gives back the old depth, so an unchanged one neither touches the canvas nor
    // raises the event. Before OnCreated there may be no canvas; the stored depth is used there.
    if (std::exchange(_uiScreenDepth, eScreenDepth(depth)) == eScreenDepth(depth)) return;
    if (_canvas) _canvas->SetSortingOrder(depth);
    _pOnScreenDepthChanged(*this);
}

Rect ScreenBase::GetSafeArea() const { return Screen::SafeArea(); }

void ScreenBase::ApplySafeArea(Rect area) {
    // Without a rect the area is not remembered, so one that is set later gets its anchors at the
    // next refresh.
    if (!_screenSafeRect) return;
    _lastSafeArea = area;
    const Vec2 low = area.Minimum(), high = area.Maximum();
    const float width = float(Screen::Width()), height = float(Screen::Height());
    // Anchors are shares of the screen: at 1000 by 2000, an area from (0, 100) to (1000, 1900)
    // gives 0, 0.05, 1 and 0.95.
    _screenSafeRect->SetAnchors({low.x / width, low.y / height, high.x / width, high.y / height});
}

void ScreenBase::RefeshScreenSafe() {
    // Tick comes here again and again, so the anchors are set only when the area has changed.
    if (GetSafeArea() != _lastSafeArea) ApplySafeArea(GetSafeArea());
}

// ---- utilities ----

std::string ScreenBase::Localise(const std::string& key) {
    const std::string text = LocalisationFacade::Instance().GetString(key);
    // A key without a text is shown itself, so the label does not stay blank.
    return text.empty() ? key : text;
}

Colour ScreenBase::GetColourFromArray(const std::vector<Colour>& colours, float decimalProgress) {
    if (colours.size() < 2) {
        Log::Info("ScreenBase: Must have at least 2 colours in order to use 'getColourFromArray'!");
        return {};
    }
    auto ring = colours;
    // The first colour is repeated at the end to close the ring: red, green, blue becomes red,
    // green, blue, red, and full progress leads back to the start.
    ring.push_back(colours.front());
    return Extensions::GetColourFromArray(ring, decimalProgress);
}

std::string ScreenBase::formatCamelCaseForDebug(const std::string& text) {
    std::string spaced;
    for (const char letter : text) {
        // Bytes from 0x80 up are parts of longer characters and pass unchanged; as negative chars
        // they would also be invalid for toupper.
        const bool isAscii = uint8_t(letter) < 0x80;
        const char upper = isAscii ? char(std::toupper(letter)) : letter;
        // What toupper leaves as it is gets a space before it, digits and signs as well as
        // capitals: "homeScreen2" becomes "Home Screen 2".
        if (!spaced.empty() && isAscii && letter == upper) spaced += ' ';
        spaced += spaced.empty() ? upper : letter;
    }
    return spaced;
}
