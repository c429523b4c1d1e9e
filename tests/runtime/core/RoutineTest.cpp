/*
 * Checks when routines, coroutines owned by a component, begin, wait, resume and end. A Worker
 * holds the routines under test and notes how many frames after its creation each point was
 * reached. The tests start them through Start, move time on with Step or RunFor and compare the
 * notes. Some also check that whatever a wait holds is released once, and not while it is still in
 * use.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <latch>

#include "TestAssets.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Threads.h"
#include "runtime/core/Time.h"

namespace {

class Worker : public Component {
    DESCRIBED(Worker)
public:
    std::vector<std::string> notes;

    Routine Count(int steps) {
        for (int i = 0; i < steps; ++i) {
            // The note is the number of frames since the worker was made, so the notes don't
            // depend on how many frames ran before.
            notes.push_back(std::to_string(Time::Frame() - begun));
            co_await NextFrame();
        }
    }
    // The type needs the leading colons because this member function hides its name inside the
    // class.
    Routine Wait(std::string name, ::Wait wait) {
        co_await std::move(wait);
        notes.push_back(name + std::to_string(Time::Frame() - begun));
    }
    Routine EndTwice() {
        co_await EndOfFrame();
        notes.push_back("end" + std::to_string(Time::Frame() - begun));
        co_await EndOfFrame();
        notes.push_back("end" + std::to_string(Time::Frame() - begun));
    }
    Routine SwitchOff() {
        co_await NextFrame();
        Object().SetActive(false);
        notes.push_back("ran on");
        co_await NextFrame();
        notes.push_back("came back");
    }
    Routine Fetch(Pending<int> pending) { notes.push_back("got " + std::to_string(co_await pending)); }
    Routine Both() {
        // Start returns at once; waiting for its handle holds this routine until the inner one has
        // ended.
        co_await Start(Count(2));
        notes.push_back("both");
    }

    // Both are forms that a compiler may get wrong: what is handed over without a name is destroyed once.
    Routine WaitForIts(std::shared_ptr<int> thing) {
        // The text is too long to be stored inside the string object in the common libraries, so
        // it owns memory, and destroying it twice would do real damage instead of passing
        // unnoticed.
        co_await Until([thing, name = std::string("a text of more than fifteen letters")] { return name.size() > 9; });
        notes.push_back(std::to_string(thing.use_count()));
    }
    // Something a routine can wait for: IsDone is asked until it is true, then Result becomes the
    // value of the co_await. 0 means no answer yet, 1 is yes, and any other positive number is no.
    struct Question {
        std::shared_ptr<int> asked;
        bool IsDone() const { return *asked > 0; }
        bool Result() const { return *asked == 1; }
    };
    static Question Ask(std::shared_ptr<int> asked) { return {std::move(asked)}; }
    Routine Decide(std::shared_ptr<int> asked) {
        if (co_await Ask(asked)) notes.push_back("yes");
    }

    int64_t begun = Time::Frame();
};
DESCRIBE(Worker, Component)

class RoutineTest : public testing::Test {
protected:
    // The game has to run before the object is created, and the assets have to outlast both, which
    // their place as a member ensures.
    RoutineTest() {
        Game::Start();
        worker = SceneObject::Create("worker").Add<Worker>();
    }
    ~RoutineTest() override { Game::Stop(); }

    TestAssets assets;  // no scene
    Ref<Worker> worker;
};

using Notes = std::vector<std::string>;

TEST_F(RoutineTest, BeginsAtOnceAndGoesOnFrameByFrame) {
    worker->Start(worker->Count(3));
    // The first stretch, up to the first wait, runs inside Start.
    EXPECT_EQ(worker->notes, (Notes{"0"}));
    Game::RunFor(0.1f);
    EXPECT_EQ(worker->notes, (Notes{"0", "1", "2"}));
}

TEST_F(RoutineTest, EachWaitEndsAtItsPoint) {
    worker->Start(worker->Wait("seconds", Seconds(0.05f)));
    worker->Start(worker->Wait("none", Seconds(0)));
    worker->Start(worker->Wait("until", Until([] { return true; })));
    worker->Start(worker->Wait("physics", PhysicsStep()));
    worker->Start(worker->EndTwice());
    Game::RunFor(0.1f);
    // Waits of zero seconds and conditions that are already true still take one frame. Ordinary
    // waits resume before the end of the same frame, and two waits for that end take two frames.
    EXPECT_EQ(worker->notes, (Notes{"none1", "until1", "end1", "physics2", "end2", "seconds3"}));
}

TEST_F(RoutineTest, OutlivesDisablingButNotDeactivation) {
    worker->Start(worker->Count(100));
    worker->SetEnabled(false);
    Game::Step();
    EXPECT_EQ(worker->notes.size(), 2u);
    // Deactivation ends the routine for good. Switching the object on again in the same breath
    // doesn't bring it back, so the notes stay at two.
    worker->Object().SetActive(false);
    worker->Object().SetActive(true);
    Game::Step();
    EXPECT_EQ(worker->notes.size(), 2u);
}

TEST_F(RoutineTest, SwitchingItselfOffRunsOnToTheNextWait) {
    worker->Start(worker->SwitchOff());
    Game::RunFor(0.1f);
    worker->Object().SetActive(true);
    Game::RunFor(0.1f);
    // The switch-off doesn't cut the routine short at that line, but the wait after it never
    // returns, even with the object active again.
    EXPECT_EQ(worker->notes, (Notes{"ran on"}));
}

TEST_F(RoutineTest, WaitsForOtherRoutinesAndResults) {
    worker->Start(worker->Both());
    Pending<int> pending;
    worker->Start(worker->Fetch(pending));
    Game::Step();
    std::latch isDone(1);
    // The copy of pending completes the one the routine waits for, so copies share their state.
    // The latch below makes sure that the result is there before the frames run.
    Threads::Run([&, pending] {
        pending.Complete(7);
        isDone.count_down();
    });
    isDone.wait();
    Game::RunFor(0.1f);
    EXPECT_THAT(worker->notes, testing::UnorderedElementsAre("0", "1", "got 7", "both"));
    worker->Start(worker->Fetch(pending));
    // The result is there already, so the co_await goes straight on and the note appears without a
    // step.
    EXPECT_EQ(worker->notes.back(), "got 7");
    EXPECT_EQ(worker->notes.size(), 5u);
}

TEST_F(RoutineTest, KeepsWhatItWaitsWithUntilTheWaitIsOver) {
    const auto thing = std::make_shared<int>(0);
    worker->Start(worker->WaitForIts(thing));
    worker->Start(worker->Decide(thing));
    Game::Step();
    EXPECT_EQ(worker->notes.size(), 1u);
    *thing = 1;
    Game::Step();
    EXPECT_EQ(worker->notes.back(), "yes");
    // Parameters, captures and the question all held a copy. A count of 1 shows that each was
    // given back once both routines had ended.
    EXPECT_EQ(thing.use_count(), 1);
}

TEST_F(RoutineTest, AConditionMayThrowOrEndItsRoutine) {
    const auto wait = [&](const char* name, std::function<bool()> condition) {
        return worker->Start(worker->Wait(name, Until(std::move(condition))));
    };
    // The condition uses an empty reference and throws. This ends its own routine without a note,
    // while the next one goes on as usual.
    const RoutineHandle broken = wait("broken", [none = Ref<Worker>()] { return none->notes.empty(); });
    wait("sound", [] { return true; });
    Game::Step();
    EXPECT_TRUE(broken.IsDone());
    EXPECT_EQ(worker->notes, (Notes{"sound1"}));
    wait("switched off", [this, text = std::string(99, 'x')] {
        // The condition ends the very routine it belongs to while it is still running. Its
        // captures must live until it returns, or reading text on the next line would touch freed
        // memory. Though it returns true, the routine doesn't resume.
        worker->Object().SetActive(false);
        return text.size() == 99;
    });
    Game::RunFor(0.1f);
    EXPECT_EQ(worker->notes.size(), 1u);
}

TEST_F(RoutineTest, RunsOnWhenItsOwnerGetsNewReferences) {
    worker->Start(worker->Count(3));
    // After Renew the worker is the same component, so its routine goes on to all three notes.
    worker = Renew(*worker);
    Game::RunFor(0.1f);
    EXPECT_EQ(worker->notes.size(), 3u);
}

TEST_F(RoutineTest, DoesNotStartOnAnInactiveObject) {
    worker->Object().SetActive(false);
    // The handle is done at once and not even the first stretch runs, so there is no "0".
    EXPECT_TRUE(worker->Start(worker->Count(1)).IsDone());
    EXPECT_EQ(worker->notes, Notes());
}

}  // namespace
