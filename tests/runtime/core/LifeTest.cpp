// The life of components: which hook runs when, and what survives which change.
#include <gmock/gmock.h>

#include <thread>

#include "Recorder.h"
#include "TestAssets.h"
#include "runtime/core/Application.h"
#include "runtime/core/Game.h"
#include "runtime/core/Log.h"
#include "runtime/core/Threads.h"
#include "runtime/core/Time.h"

// Listing name lets Clone carry it over, which the test of the cloned template relies on.
DESCRIBE(Recorder, Component, name)

namespace {

// Adds the name of its object to the shared list when the game quits, so that the order between
// objects can be compared.
class QuitRecorder : public Component {
    DESCRIBED(QuitRecorder)
public:
    void OnQuit() override { recorded.push_back(Object().Name + " quit"); }
};
DESCRIBE(QuitRecorder, Component)

// Switches another object off and on.
class Waker : public Component {
    DESCRIBED(Waker)
public:
    // Both switches happen inside one hook, so the sleeper is off and on again before the pass
    // over the first-frame hooks is finished.
    void BeforeFirstFrame() override { sleeper->SetActive(false), sleeper->SetActive(true); }
    Ref<SceneObject> sleeper;
};
DESCRIBE(Waker, Component)

using Hooks = std::vector<std::string>;

// Runs each test in a freshly started game. The assets are a member, so they are in place before
// the constructor body starts the game and are still there when the destructor body stops it.
class LifeTest : public testing::Test {
protected:
    LifeTest() { Game::Start(); }
    ~LifeTest() override { Game::Stop(); }

    // What was recorded since the last call.
    static Hooks Take() { return std::exchange(recorded, {}); }

    // Switches the object off before adding the Recorder, so no hook has run when it returns. The
    // caller can still set hook functions or children and then wake the object.
    static Recorder& Make(const std::string& name, SceneObject* parent = nullptr) {
        SceneObject& object = SceneObject::Create(name, parent);
        object.SetActive(false);
        return object.Add<Recorder>();
    }

private:
    TestAssets assets;  // no scene
};

TEST_F(LifeTest, AddRunsCreationAndActivationBeforeItReturns) {
    SceneObject::Create("ship").Add<Recorder>();
    EXPECT_EQ(Take(), (Hooks{"ship created", "ship activated"}));
    Game::Step();
    // The first-frame hook waits for the next step and comes directly before the first frame hook.
    // The second step below shows that it isn't repeated.
    EXPECT_EQ(Take(), (Hooks{"ship first", "ship frame", "ship after"}));
    Game::Step();
    EXPECT_EQ(Take(), (Hooks{"ship frame", "ship after"}));
}

TEST_F(LifeTest, AllCreationsOfATreePrecedeItsActivations) {
    SceneObject& root = SceneObject::Create("root");
    root.SetActive(false);
    root.Add<Recorder>();
    SceneObject::Create("a", &root).Add<Recorder>();
    SceneObject::Create("b", &root).Add<Recorder>();
    // Adding to an inactive tree runs nothing, not even the creation hooks. They are made up for
    // when the root is switched on.
    EXPECT_EQ(Take(), Hooks());
    root.SetActive(true);
    // Waking makes two passes over the tree, parents first: creation for everyone, then
    // activation. An activation hook may therefore rely on every other component of the tree
    // having been created.
    EXPECT_EQ(Take(),
              (Hooks{"root created", "a created", "b created", "root activated", "a activated", "b activated"}));
    // Switching on what is already on runs no hook again.
    root.SetActive(true);
    EXPECT_EQ(Take(), Hooks());
    // Destroy only dooms the tree; the hooks run in the step. All deactivations come before the
    // first destruction, as with waking.
    Destroy(root);
    Game::Step();
    EXPECT_EQ(Take(), (Hooks{"root deactivated", "a deactivated", "b deactivated", "root destroyed", "a destroyed",
                             "b destroyed"}));
}

TEST_F(LifeTest, FirstFrameHooksPrecedeAllFrameHooks) {
    Recorder& older = SceneObject::Create("older").Add<Recorder>();
    Game::Step();
    // The younger one is born in the middle of the frame pass. It gets its first-frame hook and
    // its after hook in this same step, but its first frame hook has to wait for the next one.
    older.onFrame = [] { SceneObject::Create("younger").Add<Recorder>(); };
    Take();
    Game::Step();
    EXPECT_EQ(Take(), (Hooks{"older frame", "younger created", "younger activated", "younger first", "older after",
                             "younger after"}));
}

TEST_F(LifeTest, TheFirstFrameComesOnceForWhatAnotherSwitchesOffAndOn) {
    Waker& waker = SceneObject::Create("waker").Add<Waker>();
    // The waker is older, so its first-frame hook runs while the sleeper still waits for its own.
    // Being switched off and on must neither lose that wait nor enter it twice.
    waker.sleeper = SceneObject::Create("sleeper").Add<Recorder>().Object();
    Game::Step();
    EXPECT_EQ(std::count(recorded.begin(), recorded.end(), "sleeper first"), 1);
}

TEST_F(LifeTest, WhatIsTakenOutOfADestroyedObjectLivesOn) {
    SceneObject &ship = SceneObject::Create("ship"), &flag = SceneObject::Create("flag", &ship);
    Recorder& recorder = flag.Add<Recorder>();
    Game::Step();
    Take();
    Destroy(ship);
    // The child is doomed merely through its parent, so taking it out before the step saves it.
    // Its reference then stays alive and its frames go on.
    EXPECT_TRUE(flag.IsDoomed());
    flag.transform().SetParent(nullptr);
    const Ref<Recorder> ref = recorder;
    Game::Step();
    EXPECT_EQ(Take(), (Hooks{"flag frame", "flag after"}));
    Destroy(flag);
    // Here the flag itself was destroyed, and a new parent does not save it as leaving the old one
    // did above.
    flag.transform().SetParent(&SceneObject::Create("mast").transform());
    Game::Step();
    EXPECT_FALSE(ref);
    EXPECT_EQ(Take(), (Hooks{"flag deactivated", "flag destroyed"}));
}

TEST_F(LifeTest, WhatAHookPutsBelowADestroyedObjectEndsWithIt) {
    SceneObject& ship = SceneObject::Create("ship");
    Recorder &last = ship.Add<Recorder>(), &late = SceneObject::Create("late").Add<Recorder>();
    // The hook runs while the ship is already being destroyed and hangs a living object below it.
    // That object must go too, with its own deactivation and destruction, and not be left below a
    // parent that is gone.
    last.onDestruction = [&] { late.transform().SetParent(&ship.transform()); };
    Game::Step();
    Take();
    Destroy(ship);
    Game::RunFor(0.1f);
    EXPECT_EQ(Take(), (Hooks{"ship deactivated", "ship destroyed", "late deactivated", "late destroyed"}));
}

TEST_F(LifeTest, NewReferencesDoNotSaveFromDestruction) {
    SceneObject& ship = SceneObject::Create("ship");
    Destroy(ship);
    // Renew hands out a fresh reference to an object that is doomed already. The doom belongs to
    // the object, so this reference ends with the step as well.
    const Ref<SceneObject> renewed = Renew(ship);
    Game::Step();
    EXPECT_FALSE(renewed);
}

TEST_F(LifeTest, AReferenceKeepsItsIdentityAsABaseAndWhenItIsDead) {
    Recorder &captain = SceneObject::Create("captain").Add<Recorder>(),
             &cook = SceneObject::Create("cook").Add<Recorder>();
    const Ref<Recorder> dead = captain;
    std::vector<Ref<Component>> crew{captain, cook, nullptr};
    Destroy(captain);
    Game::Step();
    // The dead reference must match the captain's entry alone, even after its conversion to the
    // base type. If dead references compared like empty ones, the nullptr entry would be erased
    // too and one entry would be left instead of two.
    std::erase(crew, Ref<Component>(dead));
    ASSERT_EQ(crew.size(), 2u);
    EXPECT_TRUE(crew[0] == &cook);
}

TEST_F(LifeTest, UsingADeadReferenceNamesItsTypeAndThePlace) {
    try {
        // The arrow on an empty reference throws before name is touched. The message carries the
        // type and the source file of the use, which the two checks look for.
        Ref<Recorder>()->name.clear();
        FAIL();
    } catch (const NoneError& e) {
        EXPECT_THAT(e.what(), testing::StartsWith("A Ref<Recorder> that points to nothing was used\n"));
        EXPECT_THAT(e.what(), testing::HasSubstr("tests/runtime/core/LifeTest.cpp:"));
    }
}

TEST_F(LifeTest, DestroyedInItsOwnCreationGetsOnlyItsDestruction) {
    Recorder& doomed = Make("doomed");
    Recorder& below = SceneObject::Create("below", &doomed.Object()).Add<Recorder>();
    // The hook dooms its own object in the middle of waking the tree. The activation is then left
    // out, and so is the deactivation that would pair with it. The child below was not created yet
    // and gets no hook at all, though its reference stays valid until the step.
    doomed.onCreation = [&] { Destroy(doomed.Object()); };
    doomed.Object().SetActive(true);
    const Ref<Recorder> ref = below;
    EXPECT_TRUE(ref);
    Game::Step();
    EXPECT_EQ(Take(), (Hooks{"doomed created", "doomed destroyed"}));
    EXPECT_FALSE(ref);
}

TEST_F(LifeTest, ReferencesReadTheirTargetInItsDestructionAndNoneAfterwards) {
    Recorder& target = SceneObject::Create("target").Add<Recorder>();
    static Ref<Recorder> instance;
    instance = target;
    bool wasItself = false;
    // Compares inside the destruction hook, the last moment at which the reference still has to
    // find its target.
    target.onDestruction = [&] { wasItself = instance == &target; };
    Destroy(target);
    EXPECT_TRUE(instance);
    // Get passes over a doomed component at once, while references made earlier still reach it
    // until the step.
    EXPECT_EQ(target.Object().Get<Recorder>(), nullptr);
    Game::Step();
    EXPECT_TRUE(wasItself);
    EXPECT_FALSE(instance);
    EXPECT_THROW(instance->name.size(), NoneError);
}

TEST_F(LifeTest, NeverActiveMeansNoDestructionHook) {
    // No creation hook ran on the inactive object, so there is none for destruction to pair with.
    Destroy(Make("sleeper").Object());
    Game::Step();
    EXPECT_EQ(Take(), Hooks());
}

TEST_F(LifeTest, ADestroyedComponentGivesWayToANewOneAtOnce) {
    SceneObject& object = SceneObject::Create("ship");
    // The doomed component is still there until the next step, but Get and GetAll count just the
    // new one.
    Destroy(object.Add<Recorder>());
    Recorder& next = object.Add<Recorder>();
    EXPECT_EQ(object.Get<Recorder>(), &next);
    EXPECT_EQ(object.GetAll<Recorder>().size(), 1u);
}

TEST_F(LifeTest, SwitchedOffInItsFrameGetsNoHookBehindIt) {
    Recorder& ship = SceneObject::Create("ship").Add<Recorder>();
    Game::Step();
    Take();
    bool ranOn = false;
    ship.onFrame = [&] {
        // The deactivation hook runs inside this call, and then the frame hook goes on to its end.
        // The after hook of the same step is left out.
        ship.Object().SetActive(false);
        ranOn = true;
    };
    Game::Step();
    EXPECT_TRUE(ranOn);
    EXPECT_EQ(Take(), (Hooks{"ship frame", "ship deactivated"}));
    Game::Step();
    EXPECT_EQ(Take(), Hooks());
}

TEST_F(LifeTest, AnExceptionEndsOnlyItsHook) {
    Recorder& bad = SceneObject::Create("bad").Add<Recorder>();
    SceneObject::Create("good").Add<Recorder>();
    int exceptions = 0;
    // Adds one for each message of kind EXCEPTION, so other log messages don't disturb the count.
    Log::OnMessage.Add(
        [&](const std::string&, const std::string&, Log::Kind kind) { exceptions += kind == Log::Kind::EXCEPTION; });
    bad.onFrame = [] { throw std::runtime_error("leak"); };
    Game::Step();
    Game::Step();
    // Two steps give two exceptions. The throwing component isn't switched off: its after hook
    // runs in both steps, and so does the frame hook of the other object.
    EXPECT_EQ(exceptions, 2);
    EXPECT_EQ(std::count(recorded.begin(), recorded.end(), "good frame"), 2);
    EXPECT_EQ(std::count(recorded.begin(), recorded.end(), "bad after"), 2);
}

TEST_F(LifeTest, EnablingAndParentsDecideWhatRuns) {
    SceneObject &on = SceneObject::Create("on"), &off = SceneObject::Create("off");
    off.SetActive(false);
    Recorder& ship = SceneObject::Create("ship", &on).Add<Recorder>();
    Take();
    // Moving below an inactive parent deactivates at once, without a step.
    ship.transform().SetParent(&off.transform());
    EXPECT_EQ(Take(), (Hooks{"ship deactivated"}));
    EXPECT_FALSE(ship.IsRunning());
    ship.SetEnabled(false);
    // The new place is active but the component is disabled, so nothing runs. The activation comes
    // when both conditions hold again.
    ship.transform().SetParent(nullptr);
    EXPECT_EQ(Take(), Hooks());
    ship.SetEnabled(true);
    EXPECT_EQ(Take(), (Hooks{"ship activated"}));
}

TEST_F(LifeTest, WhatTheLastHooksMakeIsDestroyedToo) {
    Recorder& last = SceneObject::Create("last").Add<Recorder>();
    // Creates an object while Stop is already clearing up. It still lives a whole life, from
    // creation to destruction, before Stop returns.
    last.onDestruction = [] { SceneObject::Create("late").Add<Recorder>(); };
    Take();
    // The fixture's destructor stops the game once more, so Stop must bear being called twice.
    Game::Stop();
    EXPECT_EQ(Take(), (Hooks{"last deactivated", "last destroyed", "late created", "late activated", "late deactivated",
                             "late destroyed"}));
}

TEST_F(LifeTest, AClonedTemplateWakesWhenItIsSwitchedOn) {
    SceneObject& source = SceneObject::Create("source");
    source.SetActive(false);
    source.Add<Recorder>().name = "clone";
    // The clone of an inactive object is inactive too. That leaves time to set its creation hook,
    // which then finds the position given here already in place.
    SceneObject* clone = Clone(&source, Vec3{1, 2, 3}, Quat());
    EXPECT_EQ(Take(), Hooks());
    Vec3 standsAt;
    clone->Get<Recorder>()->onCreation = [&] { standsAt = clone->transform().Position(); };
    clone->SetActive(true);
    EXPECT_EQ(Take(), (Hooks{"clone created", "clone activated"}));
    EXPECT_EQ(standsAt, (Vec3{1, 2, 3}));
}

TEST_F(LifeTest, QuitReachesTheYoungestFirst) {
    SceneObject::Create("older").Add<QuitRecorder>();
    SceneObject::Create("younger").Add<QuitRecorder>();
    Game::Stop();
    EXPECT_EQ(Take(), (Hooks{"younger quit", "older quit"}));
}

TEST_F(LifeTest, SearchesGoParentsFirstInChildOrder) {
    SceneObject& root = SceneObject::Create("root");
    SceneObject& b = SceneObject::Create("b", &root);
    SceneObject& a = SceneObject::Create("a", &root);
    SceneObject::Create("below a", &a).Add<Recorder>();
    b.Add<Recorder>();
    root.Add<Recorder>();
    // Puts "a" before "b" although "b" is older. The search goes by child order and to the bottom
    // of each branch, so "below a" comes before "b".
    a.transform().SetIndex(0);
    const auto names = [&](bool inactive) {
        Hooks found;
        for (const Recorder* recorder : root.GetAllBelow<Recorder>(inactive)) found.push_back(recorder->Object().Name);
        return found;
    };
    EXPECT_EQ(names(false), (Hooks{"root", "below a", "b"}));
    a.SetActive(false);
    EXPECT_EQ(names(false), (Hooks{"root", "b"}));
    EXPECT_EQ(names(true), (Hooks{"root", "below a", "b"}));
    // "a" has no Recorder of its own, so the search climbs to its parent.
    EXPECT_EQ(a.GetAbove<Recorder>(), root.Get<Recorder>());
}

TEST_F(LifeTest, AFrameWithoutRealTimeIsNotFasterThanTheWorker) {
    std::atomic<bool> isDone = false;
    Threads::Run([&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        isDone = true;
    });
    // Called without a duration, the step must wait for the work handed to Threads. The worker
    // sleeps for 20 milliseconds, so a step that didn't wait would end before isDone is set.
    Game::Step();
    EXPECT_TRUE(isDone);
}

TEST_F(LifeTest, TimeStandsStillWhilePausedAndCountsAfterwards) {
    SceneObject::Create("ship").Add<Recorder>();
    Game::Step(0.1f);
    Take();
    // The pause takes hold after the next step, which still runs the frame and the after hook.
    Application::SetPaused(true);
    Game::Step(0.1f);
    EXPECT_EQ(Take().size(), 2u);  // the frame in which the pause was told
    Game::Step(10);
    EXPECT_EQ(Take(), Hooks());
    Application::SetPaused(false);
    Game::Step(0.1f);
    EXPECT_EQ(Take().size(), 2u);
    // The step of 10 during the pause ran no hook, but its time was kept: 10 + 0.1 = 10.1. The
    // scaled delta is capped at a third of a second, so the game makes no leap after a long pause.
    EXPECT_FLOAT_EQ(Time::UnscaledDelta(), 10.1f);
    EXPECT_FLOAT_EQ(Time::Delta(), 1 / 3.f);
}

}  // namespace
