// Small screens, and the facade above them.
#pragma once

#include <gtest/gtest.h>

#include <array>
#include <string>
#include <vector>

#include "TestAssets.h"
#include "presentation/screens/ScreenBaseProject.h"
#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/UIInputBlocker.h"
#include "runtime/core/Game.h"

// What happened to all test screens, as "name event".
inline std::vector<std::string> happened;

// Hands over the notes and leaves the list empty, so the next call returns just what was noted
// after this one.
inline std::vector<std::string> TakeHappened() { return std::exchange(happened, {}); }

// Takes so many frames in each direction; takes no part in a direction of 0.
class FrameTweener : public Component, public IScreenTweener {
    DESCRIBED(FrameTweener)
public:
    // Read when a tween begins, so a later change does not touch one that is already running.
    int framesIn = 0, framesOut = 0;
    bool isBlocking = true;

    bool _pIsAutoTweenIn() const override { return framesIn > 0; }
    bool _pIsAutoTweenOut() const override { return framesOut > 0; }
    bool _pIsAutoTweenInBlocking() const override { return isBlocking; }
    bool _pIsAutoTweenOutBlocking() const override { return isBlocking; }
    // Both directions share one counter and _isIn tells whose it is, so at most one of the two
    // queries is true.
    bool _pIsTweeningIn() const override { return _isIn && _left > 0; }
    bool _pIsTweeningOut() const override { return !_isIn && _left > 0; }
    void BeginAutoTweenIn() override { Begin(true, framesIn); }
    void BeginAutoTweenOut() override { Begin(false, framesOut); }
    // Clearing the counter ends a tween of either direction at once, without waiting for a frame.
    void ForceEndTween() override { _left = 0; }
    // With framesIn = 2 the counter goes 2, 1, 0, so the tween is reported until the second call.
    // The lower bound keeps an idle tweener at 0.
    void AfterEachFrame() override { _left = std::max(_left - 1, 0); }

private:
    // Overwrites whatever was running: an exit begun halfway through an arrival drops the frames
    // the arrival had left.
    void Begin(bool isIn, int frames) {
        _isIn = isIn;
        _left = frames;
    }
    bool _isIn = false;
    int _left = 0;
};

class TestScreen : public ScreenBaseProject<TestScreen> {
    DESCRIBED(TestScreen)
public:
    // Optional hooks, run last in OnShowScreen and OnExitScreen, after the event has been noted.
    // Empty ones are skipped.
    std::function<void()> onShow, onExit;
    bool wantsBar = false, wasShown = false;
    bool blocksInput = false;  // until it has arrived

protected:
    void OnShowScreen() override {
        ScreenBaseProject::OnShowScreen();
        Note("show");
        wasShown = true;
        // Blocked before onShow runs, so the hook already meets the blocked input.
        if (blocksInput) BlockInput(true);
        if (onShow) onShow();
    }
    void OnExitScreen() override {
        ScreenBaseProject::OnExitScreen();
        Note("exit");
        if (onExit) onExit();
    }
    void OnScreenShowComplete() override {
        Note("shown");
        // Released before the base call, so whatever the base sets off finds this screen's block
        // gone.
        if (blocksInput) BlockInput(false);
        ScreenBaseProject::OnScreenShowComplete();
    }
    void OnScreenExitComplete() override {
        Note("gone");
        // Covers a screen that leaves before it has arrived, whose block would otherwise stay.
        // After a normal arrival there is nothing left to withdraw, which the blocker takes
        // without complaint.
        if (blocksInput) BlockInput(false);
        ScreenBaseProject::OnScreenExitComplete();
    }
    bool _pShowLayerFrontEndCommon() const override { return wantsBar; }
    void ConfigureLayerFrontEndCommon() override { Note("bar"); }

private:
    // The screen itself is the requester, so the request and its withdrawal belong together and do
    // not touch another screen's block.
    void BlockInput(bool isBlocked) { TovakEngine::UIInputBlocker::RequestInputBlocked(isBlocked, this); }
    void Note(const char* event) { happened.push_back(Object().Name + " " + event); }
};

// There is one screen of each class.
template <int N>
class NumberedScreen : public TestScreen {
    DESCRIBE_TEMPLATE(NumberedScreen<N>, TestScreen)
};

struct Look {
    int framesIn = 0, framesOut = 0;
    bool isBlocking = true;
    bool isOver = false;  // arrives over the screen before it
};

struct ScreensTest : testing::Test {
    ScreensTest() {
        assets.WriteScene("Start", R"({ "objects": [] })");
        assets.WriteScene("Sea",
                          R"({ "objects": [ { "name": "Ship", "components": [
                { "ScreenFlowInit": { "_screenName": "Map" } } ] } ] })");
        Game::Start();
        SceneObject& root = SceneObject::Create("Screens");
        canvas = SceneObject::Create("Canvas", &root).Add<Canvas>();
        facade = root.Add<ScreenFacade>();
        Game::Step();
        // The list of notes is global, so this also drops what an earlier test left in it.
        TakeHappened();
    }
    // Runs before the members are destroyed, so the assets are still there while the game stops.
    ~ScreensTest() override { Game::Stop(); }

    // A screen as it comes from a template: switched off.
    TestScreen& Make(const std::string& name, Look look = {}) {
        // Builds a table whose entry N adds a NumberedScreen<N>. The plus turns each lambda into a
        // plain function pointer; without it the entries would have different types and could not
        // share an array.
        static constexpr auto add = []<int... N>(std::integer_sequence<int, N...>) {
            return std::array{+[](SceneObject& object) -> TestScreen& { return object.Add<NumberedScreen<N>>(); }...};
        }
        (std::make_integer_sequence<int, 20>());
        SceneObject& object = SceneObject::Create(name, &canvas->Object());
        // Switched off before the screen is added, so the components arrive on an inactive object.
        object.SetActive(false);
        // Takes the next unused class. There are 20, and at() throws if one test makes a 21st
        // screen.
        TestScreen& screen = add.at(_made++)(object);
        auto& tweener = object.Add<FrameTweener>();
        tweener.framesIn = look.framesIn;
        tweener.framesOut = look.framesOut;
        tweener.isBlocking = look.isBlocking;
        const Place place{&screen.DescribedClass(), &screen};
        // The member is looked up by its text name, so the compiler does not notice when it is
        // renamed.
        place.type->FindMember("_isShowPreviousScreenWhileTweeningIn")->Set(place, Value(look.isOver));
        facade->RegisterScreen(screen);
        return screen;
    }
    void Show(TestScreen& screen, Callback<void()> then = nullptr) { facade->ShowScreen(screen, false, true, then); }
    // Does nothing for 0 or fewer frames.
    static void Step(int frames) {
        while (frames-- > 0) Game::Step();
    }

    TestAssets assets;
    Ref<Canvas> canvas;
    Ref<ScreenFacade> facade;

private:
    size_t _made = 0;
};
