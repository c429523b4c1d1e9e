// One lesson of the tutorial.
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "tutorial/ControllerModularFTUE.h"
#include "ui/frontend/ScreenLayerCharacterPopup.h"
#include "ui/frontend/ScreenLayerTutorialFinger.h"

// A list of steps. The present one is asked in each frame until it says that it is done; after the last one the lesson is
// over. Its controller takes note of that in the frame after.
class ModularFTUEBase : public Referable {
public:
    using eModule = ControllerModularFTUE::eModularFtueIds;
    enum class eModFTUEState { NOT_RUN = 0, RUNNING = 1, FINISHED = 2 };

    eModule _pId() const { return _id; }
    bool _pIsToRun() const { return _currentState == eModFTUEState::NOT_RUN; }
    bool _pIsFinished() const { return _currentState == eModFTUEState::FINISHED; }
    bool _pHasPreReqs() const;  // what it builds upon has been learnt

    void StartFTUE();
    void ExitFTUE();
    void ResetFtue();  // as if it had never begun
    virtual void Update();
    virtual bool CheckTrigger() { return false; }  // its moment has come; most are asked for

protected:
    using Step = std::function<bool()>;
    using Condition = std::function<bool()>;
    using Action = std::function<void()>;

    explicit ModularFTUEBase(eModule id, std::vector<eModule> preReqFtues = {})
        : _id(id), _preReqFtues(std::move(preReqFtues)) {}

    virtual void OnStart() {}
    virtual void OnExit() {}                       // takes back what it has changed
    virtual bool IsOver() const { return false; }  // the player has gone where it has nothing to say

    // ---- steps ----

    void Add(std::vector<Step> steps) { std::ranges::move(steps, std::back_inserter(_steps)); }
    static bool Always() { return true; }
    static Step Once(Condition condition, Action action);
    Step Wait(float seconds);
    Step WaitUntouched(float seconds, Action then = nullptr);  // meanwhile no tap counts
    bool HasWaited(float seconds);                             // counts the frames in which it is asked
    int _pCurrentStep() const { return _currentStep; }
    void GoTo(int step);

    // ---- guidance ----

    template <class T>
    static bool IsUp() {
        const auto& screen = ScreenBaseProject<T>::_pInstance();
        return screen && screen->_pIsShowing();
    }
    // Nothing but the pirate who speaks lies on it.
    static bool IsOnTop(const Ref<ScreenBase>& screen);
    static bool IsSilent() { return !IsUp<ScreenLayerCharacterPopup>(); }
    // Bubble Beard, one text after another.
    static void Say(std::initializer_list<const char*> keys, eCharacterPosition position = eCharacterPosition::BOTTOM);
    static void StopSpeaking();
    // A finger, or also light on it; nothing new when they are there.
    static void KeepFingerAt(const Transform& target, Vec2 part = ScreenLayerTutorialFinger::MIDDLE);
    static void PointAt(const Transform& target, float share = 1, Vec2 part = ScreenLayerTutorialFinger::MIDDLE);
    static void CloseFinger();
    static void CloseSpotlight();
    static void StopPointing();
    void _pIsInputBlocked(bool isBlocked);

    std::vector<Step> _steps;

private:
    void End(eModFTUEState state);

    eModule _id;
    std::vector<eModule> _preReqFtues;
    eModFTUEState _currentState = eModFTUEState::NOT_RUN;
    int _currentStep = 0;
    float _time = 0;  // seconds of the present wait
};
