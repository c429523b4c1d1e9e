/*
 * Keeps one shared top bar in step with the screens that want it, and answers the buttons that the
 * game's screens have in common. A screen that wants the bar joins a static list as it is shown
 * and leaves it on exit, and after an exit the last one in the list gets the bar back. The
 * device's back key ends in GoBack, as the sound and the step back belong together.
 */
#include "presentation/screens/ScreenBaseProject.h"

#include "presentation/audio/SoundFacade.h"
#include "presentation/screens/ScreenFacade.h"
#include "runtime/core/Application.h"
#include "runtime/picture/Input.h"
#include "runtime/picture/Screen.h"

DESCRIBE(ScreenBaseProject<>, ScreenBase, _vistrelButtonPosition, GoBack, OnBtnShowDevSettings, OnBtnQuit)

Ref<AudioSource> ScreenBaseProject<>::PlayGuiSound(eGuiSounds sound, float delay) {
    return SoundFacade::PlayOneShotSFX(ToText(sound), {.delay = delay});
}

bool ScreenBaseProject<>::IsScreenOnTop(const Ref<ScreenBase>& screen) {
    const auto& facade = Facades<ScreenFacade>::Instance();
    return facade && screen && screen == facade->_pCurrentScreen();
}

// ---- top bar ----

namespace {

// A bar on its way out counts as hidden: if it is wanted it is shown anew, and if not it is left
// to finish.
void SetTopBarShowing(bool isWanted, const Ref<ScreenFlow>& flow) {
    const auto& screens = Facades<ScreenFacade>::Instance();
    const Ref<ScreenBase> bar = screens ? screens->FindScreen("ScreenLayerFrontEndCommon") : nullptr;
    if (!bar) return;
    const bool isLeaving = bar->_pCurrentTweenType() == ScreenBase::ScreenTweenType::TweenOut;
    if ((bar->_pIsShowing() && !isLeaving) == isWanted) return;
    // Ends the running exit at once, because a screen shown again while it still leaves ends up
    // hidden.
    if (isWanted && isLeaving) bar->ExitScreen(false, true);
    if (isWanted) bar->ShowScreen(flow, false);
    else if (!isLeaving) bar->ExitScreen(false, false);
}

}  // namespace

void ScreenBaseProject<>::OnShowScreen() {
    ScreenBase::OnShowScreen();
    if (!_pDoConfigureScreenLayerFrontEndCommon()) return;
    const bool wantsBar = _pShowLayerFrontEndCommon();
    if (wantsBar) _activeScreensThatWantToShowScreenLayerFrontEndCommon.push_back(this);
    // A screen that wants no bar hides it without touching the list. If A wants it and B does not,
    // showing B hides the bar, and B's exit finds A last and brings it back.
    SetTopBarShowing(wantsBar, _pScreenFlow());
    if (wantsBar) ConfigureLayerFrontEndCommon();
}

// The screen that comes next keeps the bar.
bool ScreenBaseProject<>::HandsOnTopBar() const {
    const auto flow = _pScreenFlow();
    const auto next = flow ? flow->_pTransitionManager()._pScreenIn().As<ScreenBaseProject<>>() : nullptr;
    return next && !(next == this) && next->_pDoConfigureScreenLayerFrontEndCommon() &&
           next->_pShowLayerFrontEndCommon();
}

void ScreenBaseProject<>::OnExitScreen() {
    ScreenBase::OnExitScreen();
    if (!_pDoConfigureScreenLayerFrontEndCommon()) return;
    auto& wanting = _activeScreensThatWantToShowScreenLayerFrontEndCommon;
    std::erase(wanting, nullptr);
    const auto own = std::find(wanting.begin(), wanting.end(), Ref<ScreenBaseProject<>>(this));
    if (own != wanting.end()) wanting.erase(own);
    const Ref<ScreenBaseProject<>> last = wanting.empty() ? nullptr : wanting.back();
    // With nobody left in the list the bar goes, unless the next screen wants it; otherwise it
    // would leave and return within one transition.
    if (last || !HandsOnTopBar()) SetTopBarShowing(bool(last), last ? last->_pScreenFlow() : nullptr);
    if (last) last->ConfigureLayerFrontEndCommon();
}

// ---- buttons ----

void ScreenBaseProject<>::GoBack() {
    // The back key reaches the screen before as long as the next one arrives.
    if (_pIsTweening() || !_pIsShowing()) return;
    const auto& facade = Facades<ScreenFacade>::Instance();
    // Only a screen of the main flow has a previous screen to return to here; layers and pop-ups
    // end their flow.
    if (!facade || _pIsLayer() || !(_pScreenFlow() == facade->_pMainScreenFlow())) EndFlow();
    else facade->ShowPreviousScreen();
}

void ScreenBaseProject<>::OnDeviceBackButtonPressed(bool& isHandled) {
    if (isHandled) return;
    // Set even when GoBack then refuses because of a running animation, so the key counts as used.
    isHandled = true;
    PlayGuiSound(eGuiSounds::GUI_BACK);
    GoBack();
}

void ScreenBaseProject<>::OnBtnShowDevSettings() {
    const auto& facade = Facades<ScreenFacade>::Instance();
    PlayGuiSound(facade ? eGuiSounds::GUI_FORWARD : eGuiSounds::GUI_DECLINE);
    if (facade) facade->ShowPopupOverlay(facade->FindScreen("ScreenDevSettings"));
}

void ScreenBaseProject<>::OnBtnQuit() { Application::Quit(); }

Vec2 ScreenBaseProject<>::_pMousePosition() const {
    const auto* rectangle = dynamic_cast<const RectangleTransform*>(&transform());
    if (!rectangle) return {};
    const Vec2 size = rectangle->GetRect().Size(), pointer = Input::PointerPosition();
    // Scales pixels to this rectangle: at 1920 units on 960 pixels, a pointer at 240 gives 480.
    return {size.x * pointer.x / float(Screen::Width()), size.y * pointer.y / float(Screen::Height())};
}
