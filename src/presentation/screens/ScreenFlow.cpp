/*
 * Requests to show, go back, show nothing or end lead to DoScreenTransition, which starts a
 * transition, redirects the running one or cancels it. While one runs, _currentScreen is null and
 * the transition object holds the screens. Its completion callback sets _currentScreen, raises
 * _pOnScreenChanged and then runs the caller's callback. A leaving screen enters the history when
 * its transition starts, not when it ends.
 */
#include "presentation/screens/ScreenFlow.h"

#include "presentation/screens/ScreenBase.h"
#include "runtime/core/Log.h"

using EOrder = ScreenTransition::EOrder;

void ScreenFlow::ShowScreen(const Ref<ScreenBase>& nextScreen, bool doClearHistory, bool doAddCurrentScreenToHistory,
                            Action onComplete) {
    if (!nextScreen) return Log::Error("[ScreenFlow] Null nextScreen");
    DoScreenTransition(doClearHistory, doAddCurrentScreenToHistory && !doClearHistory, nextScreen,
                       nextScreen->_pIsShowPreviousScreenWhileTweeningIn() ? EOrder::IN_OUT : EOrder::OUT_IN,
                       std::move(onComplete));
}

void ScreenFlow::ShowPreviousScreen(Action onComplete) {
    // During a transition _currentScreen is null, so going back then changes nothing and completes
    // at once.
    if (!_currentScreen || _screenHistory.empty()) return onComplete();
    const Ref<ScreenBase> previous = _screenHistory.back();
    _screenHistory.pop_back();
    if (!previous) return Log::Error("[ScreenFlow] Null prevScreen");
    // What arrived over its predecessor also leaves from over it.
    DoScreenTransition(false, false, previous,
                       _currentScreen->_pIsShowPreviousScreenWhileTweeningIn() ? EOrder::IN_OUT : EOrder::OUT_IN,
                       std::move(onComplete));
}

void ScreenFlow::ShowNoScreen(bool doClearHistory, bool doAddCurrentScreenToHistory, Action onComplete) {
    DoScreenTransition(doClearHistory, doAddCurrentScreenToHistory && !doClearHistory, nullptr, EOrder::OUT_IN,
                       std::move(onComplete));
}

void ScreenFlow::End(Action onComplete) {
    DoScreenTransition(false, true, nullptr, EOrder::OUT_IN, [this, onComplete] {
        _pOnEnd();
        onComplete();
    });
}

void ScreenFlow::Reset() {
    _pOnEnd.Clear();
    _currentScreen = nullptr;
    _screenHistory.clear();
    _screenTransition.Reset();
}

Ref<ScreenBase> ScreenFlow::_pCurrentScreen() const {
    return _currentScreen ? _currentScreen : _screenTransition._pCurrentScreen();
}

void ScreenFlow::DoScreenTransition(bool doClearHistory, bool doAddCurrScreenToHistory,
                                    const Ref<ScreenBase>& nextScreen, EOrder transitionOrder, Action onComplete) {
    if (doClearHistory) _screenHistory.clear();
    const Action done = [this, nextScreen, onComplete] {
        _currentScreen = nextScreen;
        _pOnScreenChanged();
        onComplete();
    };
    // With A leaving for B and C asked for, A goes on leaving, C takes B's place and B's callback
    // is dropped.
    if (_pIsTransitioningOut() && _screenTransition._pOrder() == EOrder::OUT_IN)
        return _screenTransition.Modify(nextScreen, done);
    Ref<ScreenBase> outgoing = std::exchange(_currentScreen, nullptr);
    if (outgoing && doAddCurrScreenToHistory) _screenHistory.push_back(outgoing);
    if (_pIsTransitioning()) {
        // False means that a layer's leaving led on to a newer transition, which this older
        // request must not overwrite.
        if (!_screenTransition.Cancel()) return;
        outgoing = _screenTransition._pCurrentScreen();  // over which another one was to arrive
        // If the screen still in place is the wanted one, the one-screen Init finds its layers
        // here and moves none of them.
        if (outgoing == nextScreen) outgoing = nullptr;
    }
    if (!outgoing) return _screenTransition.Init(this, nextScreen, done);
    // A screen cannot arrive over itself: it would leave last.
    _screenTransition.Init(this, outgoing, nextScreen, outgoing == nextScreen ? EOrder::OUT_IN : transitionOrder, done);
}
