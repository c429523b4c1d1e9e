// One stack of screens: the one that shows, and those to go back to.
#pragma once

#include "presentation/screens/ScreenTransition.h"

class ScreenFlow : public Referable {
public:
    using Action = Callback<void()>;

    // The callback runs when the new screen has arrived; that of a request which a later one replaces never does.
    void ShowScreen(const Ref<ScreenBase>& nextScreen, bool doClearHistory, bool doAddCurrentScreenToHistory,
                    Action onComplete = nullptr);
    void ShowPreviousScreen(Action onComplete = nullptr);
    void ShowNoScreen(bool doClearHistory, bool doAddCurrentScreenToHistory, Action onComplete = nullptr);
    void End(Action onComplete = nullptr);
    void Reset();

    Ref<ScreenBase> _pCurrentScreen() const;  // during a transition the one that leaves or arrives
    bool _pIsTransitioning() const { return _screenTransition._pCurrentStage() != ScreenTransition::EStage::NULL_; }
    bool _pIsTransitioningIn() const { return _screenTransition._pCurrentStage() == ScreenTransition::EStage::IN; }
    bool _pIsTransitioningOut() const { return _screenTransition._pCurrentStage() == ScreenTransition::EStage::OUT; }
    const std::vector<Ref<ScreenBase>>& _pScreenHistory() const { return _screenHistory; }
    ScreenTransition& _pTransitionManager() { return _screenTransition; }
    const ScreenTransition& _pTransitionManager() const { return _screenTransition; }

    Event<> _pOnScreenChanged;  // after every completed transition
    Event<> _pOnEnd;            // until the next reset

private:
    void DoScreenTransition(bool doClearHistory, bool doAddCurrScreenToHistory, const Ref<ScreenBase>& nextScreen,
                            ScreenTransition::EOrder transitionOrder, Action onComplete);

    Ref<ScreenBase> _currentScreen;               // none while a transition runs
    std::vector<Ref<ScreenBase>> _screenHistory;  // the latest last
    ScreenTransition _screenTransition;
};
