// Screens, pop-ups and scenes in any order, at any moment. Whatever happened, as soon as nobody asks for anything new:
//
//  - nothing moves any more, and no flow is under way;
//  - the main flow shows what it was asked for last;
//  - a pop-up shows until it is closed, and its flow ends once for each time that it was opened;
//  - a screen shows together with all its layers, and nothing else shows;
//  - the uppermost screen is the current one;
//  - fingers are kept off only while a screen that wants it so arrives;
//  - of the requests to a flow the last one has been answered, and none twice.
//
// One exception: who interrupts a screen that arrives over another one may be left with what was there.
#include <set>

#include "Messages.h"
#include "TestScreens.h"
#include "presentation/screens/BackButtonHandler.h"
#include "runtime/core/Random.h"
#include "runtime/core/Scenes.h"
#include "runtime/picture/Input.h"

namespace {

using Screens = std::vector<TestScreen*>;

struct RandomRunsTest : ScreensTest, testing::WithParamInterface<int> {
    RandomRunsTest() {
        Random::Seed(uint64_t(GetParam()));
        SceneObject& events = SceneObject::Create("Events", &facade->Object());
        events.Add<BackButtonHandler>();
        events.Add<EventSystem>();
        layers = {&Make("Bar"), &Make("Coins", {3, 2}), &Make("Chat", {0, 4})};
        mains = {&Make("Home"),
                 &Make("Shop", {3, 0}),
                 &Make("Map", {0, 3}),
                 &Make("Crew", {4, 4}),
                 &Make("Chests", {6, 0, false}),
                 &Make("Gate", {2, 2}),
                 &Make("Sheet", {3, 3, true, true}),
                 &Make("Card", {0, 0, true, true})};
        mains[0]->SetLayers({*layers[0], *layers[1]});
        mains[1]->SetLayers({*layers[1]});
        mains[3]->onShow = [this] {  // one that chooses its layers late
            mains[3]->SetLayers(Chance(2) ? Layers{*layers[0], *layers[2]} : Layers{*layers[1]});
        };
        mains[4]->onExit = [this] {  // one that may lead on as it leaves
            if (Chance(3)) Ask(Chance(2) ? mains[0] : mains[3]);
        };
        mains[5]->onShow = [this] {  // one that may lead on as it arrives
            if (Chance(2)) Ask(mains[0]);
        };
        mains[6]->SetLayers({*layers[2]});
        popups = {&Make("Question"), &Make("Info", {2, 2}), &Make("Finger", {0, 5}), &Make("News", {5, 0, false}),
                  &Make("Gift", {3, 3})};
        for (size_t i = 0; i < popups.size(); ++i) popups[i]->_pDepth(10 + int(i));
        for (TestScreen* screen : {mains[1], mains[5], mains[6], popups[3], popups[4]}) screen->blocksInput = true;
        parts = {&Make("Badge", {2, 7}), &Make("Answer", {2, 2})};
        popups[4]->AddLayer(*parts[0]);
        parts[1]->_pDepth(20);
    }

    using Layers = std::vector<Ref<ScreenBase>>;
    static bool Chance(int one) { return Random::Int(0, one) == 0; }
    static TestScreen& AnyOf(const Screens& screens) { return *screens[size_t(Random::Int(0, int(screens.size())))]; }

    // ---- requests ----

    Callback<void()> Answer(bool replacesOthers) {
        if (replacesOthers) due.clear();
        due.insert(answers.size());
        answers.push_back(0);
        return [this, id = answers.size() - 1] {
            ++answers[id];
            due.erase(id);
        };
    }

    bool IsMainMoving() const { return facade->_pMainScreenFlow()->_pIsTransitioning(); }
    void NoteInterruption() {
        const ScreenTransition& transition = facade->_pMainScreenFlow()->_pTransitionManager();
        if (IsMainMoving() && transition._pOrder() == ScreenTransition::EOrder::IN_OUT) isInterruptedOver = true;
    }

    // None: no screen.
    void Ask(TestScreen* screen) {
        NoteInterruption();
        wanted = screen;
        const auto answer = Answer(true);
        if (screen) facade->ShowScreen(*screen, Chance(4), Chance(2), answer);
        else facade->ShowNoScreen(Chance(4), Chance(2), answer);
    }

    void Open(TestScreen& popup) {
        const bool isPossible = !popup._pIsShowing() && CountOpen() < 3;
        if (!isPossible) return;
        ends.push_back(0);
        facade->ShowPopupOverlay(popup, nullptr, [this, id = ends.size() - 1] { ++ends[id]; });
    }
    long CountOpen() const { return std::count(ends.begin(), ends.end(), 0); }

    // From the question to its second page.
    void TurnPage() {
        if (popups[0]->_pIsShowing() && !parts[1]->_pIsShowing()) popups[0]->Navigate(*parts[1], false, Chance(2));
    }

    void GoBack() {
        if (!IsMainMoving()) wanted.reset();
        facade->ShowPreviousScreen(Answer(false));
    }

    void PressBack() {
        wanted.reset();
        due.clear();
        Input::InjectKey(Key::Escape, true);
        Input::InjectKey(Key::Escape, false);
        Step(2);
    }

    void ChangeScene() {
        NoteInterruption();
        const size_t asked = answers.size();
        Scenes::Load("Sea");
        Step(3);
        wanted = mains[2];
        if (answers.size() > asked) wanted.reset();  // some screen led on meanwhile
        due.clear();
    }

    void ChangeLayers() {
        NoteInterruption();
        TestScreen& screen = AnyOf(mains);
        if (Chance(2)) screen.AddLayer(*layers[0]);
        else screen.RemoveLayer(*layers[0]);
    }

    void DoSomething() {
        happened.push_back("-");
        TestScreen& popup = AnyOf(popups);
        const int chance = Random::Int(0, 100);
        if (chance < 30) Ask(&AnyOf(mains));
        else if (chance < 38) Ask(nullptr);
        else if (chance < 46) GoBack();
        else if (chance < 54) PressBack();
        else if (chance < 56) ChangeScene();
        else if (chance < 75) Open(popup);
        else if (chance < 82) TurnPage();
        else if (chance < 88) ChangeLayers();
        else if (popup.wasShown) popup.EndFlow();
    }

    // ---- what holds ----

    void Check() {
        const Ref<ScreenBase> current = facade->_pMainScreenFlow()->_pCurrentScreen();
        EXPECT_FALSE(facade->_pIsAnyScreenTweening());
        EXPECT_TRUE(!wanted || current == *wanted);
        const ScreenBase* top = current.Get();
        std::set<const ScreenBase*> shouldShow;
        facade->ForEachActiveScreen([&](ScreenBase& screen) {
            shouldShow.insert(&screen);
            if (screen._pDepth() > (top ? top->_pDepth() : 0)) top = &screen;
        });
        EXPECT_TRUE(facade->_pCurrentScreen() == top);
        const auto isOpen = [](const TestScreen* screen) { return screen->_pIsShowing(); };
        EXPECT_EQ(std::count_if(popups.begin(), popups.end(), isOpen) + isOpen(parts[1]), CountOpen());
        EXPECT_TRUE(EventSystem::Current() && !TovakEngine::UIInputBlocker::_pIsInputBlocked());
        EXPECT_TRUE(due.empty());
        for (const int count : answers) EXPECT_LE(count, 1);
        for (const int count : ends) EXPECT_LE(count, 1);
        for (const Screens* screens : {&mains, &layers, &popups, &parts})
            for (TestScreen* screen : *screens) {
                EXPECT_FALSE(screen->_pIsTweening()) << screen->_pScreenName();
                EXPECT_EQ(screen->Object().IsActive(), screen->_pIsShowing()) << screen->_pScreenName();
                EXPECT_TRUE(isInterruptedOver || screen->_pIsShowing() == shouldShow.contains(screen))
                    << screen->_pScreenName();
            }
    }

    Screens mains, layers;              // of the main flow
    Screens popups, parts;              // a layer of the last pop-up, and a second page of the first one
    std::optional<TestScreen*> wanted;  // of the main flow, if that is known
    std::vector<int> answers, ends;     // how often each request was answered, and each pop-up's flow ended
    std::set<size_t> due;               // requests that must be answered
    bool isInterruptedOver = false;
};

TEST_P(RandomRunsTest, AllEndsInOrder) {
    testing::internal::CaptureStderr();
    Messages messages;
    for (int round = 0; round < 1000 && !HasFailure(); ++round) {
        for (int i = Random::Int(1, 10); i > 0; --i) {
            DoSomething();
            Step(Random::Int(0, 4));
        }
        Step(20);
        Check();
        if (HasFailure()) ADD_FAILURE() << "After " << testing::PrintToString(happened);
        happened.clear();
        if (std::exchange(isInterruptedOver, false)) {
            for (const Screens* screens : {&mains, &layers})
                for (TestScreen* screen : *screens) screen->ExitScreen(false, true);
            Ask(nullptr);
        }
    }
    testing::internal::GetCapturedStderr();
    EXPECT_THAT(messages.texts, testing::Each("[ScreenTransition] Can only cancel transition in IN stage!"));
}
INSTANTIATE_TEST_SUITE_P(Seeds, RandomRunsTest, testing::Range(1, 9));

}  // namespace
