// Clips, their events, and machines that choose among them.
#include <gtest/gtest.h>

#include "TestAssets.h"
#include "runtime/animation/ClipPlayer.h"
#include "runtime/animation/NoiseProfile.h"
#include "runtime/animation/StateMachine.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"

namespace {

using Notes = std::vector<std::string>;
// Lies outside the fixture because the hooks are made from JSON and have no way to the running
// test. It outlives a test, so notes that one doesn't take are still there for the next in the
// same process.
Notes notes;

// Hears the events of the clips beside it.
class Ear : public Component {
    DESCRIBED(Ear)
public:
    void OnPop(int times) { Note("pop" + std::to_string(times)); }
    void OnHalf() { Note("half"); }
    void OnReady() { Note("ready"); }
    // Lets a test look at the state in the middle of a frame and not just between steps.
    void EachFrame() override {
        if (onFrame) onFrame();
    }
    std::function<void(const std::string&)> onEvent;
    std::function<void()> onFrame;
    float size = 0;

private:
    // The note is written before the handler is called, so a handler that changes the clip can't
    // alter the order of the notes.
    void Note(const std::string& what) {
        notes.push_back(what);
        if (onEvent) onEvent(what);
    }
};
// The clips below refer to size and to the handlers by these names, so a new name here needs the
// same change in the JSON.
DESCRIBE(Ear, Component, size, OnPop, OnHalf, OnReady)

class NotingHook : public StateHook {
    DESCRIBED(NotingHook)
public:
    void OnStateEntered(StateMachine&) override { notes.push_back("into " + _name); }
    void OnStateLeft(StateMachine&) override { notes.push_back("out of " + _name); }

private:
    // Filled from the hook's own entry in the JSON, which repeats the name of the state; it isn't
    // taken from the state.
    std::string _name;
};
DESCRIBE(NotingHook, StateHook, _name)

class ClipsTest : public testing::Test {
protected:
    ClipsTest() {
        // Hidden has no length and just sets the scale to zero, Appear grows the model for half a
        // second, and Turn loops without touching the scale. The machine starts in Hidden, goes to
        // Appear on Spawn, to Turn when Appear is through, and back on Collect with a blend of 0.2
        // seconds. Reset leads to Hidden from any state, Hidden included.
        assets.Write("data/animations/pickup.json", R"({
          "clips": {
            "Hidden": { "length": 0, "tracks": [ { "object": "Model", "value": "scale", "keys": [ [0, [0, 0, 0]] ] } ] },
            "Appear": { "length": 0.5,
              "tracks": [ { "object": "Model", "value": "scale", "keys": [ [0, [0, 0, 0]], [0.5, [1, 1, 1]] ] },
                          { "value": "Ear.size", "keys": [ [0, 10], [0.5, 20] ] } ],
              "events": [ [0.1, "OnPop", 3], [0.2, "OnHalf"], [0.5, "OnReady"] ] },
            "Turn": { "length": 1, "loop": true, "events": [ [1, "OnReady"] ],
              "tracks": [ { "object": "Model", "value": "rotation", "keys": [ [0, [0, 0, 0]], [1, [0, 360, 0]] ] } ] }
          },
          "machine": {
            "parameters": { "Reset": "trigger", "Spawn": "trigger", "Collect": "trigger", "Fast": "bool" },
            "layers": [ { "name": "Base", "start": "Hidden", "always": [ { "to": "Hidden", "when": ["Reset"] } ],
              "states": {
                "Hidden": { "clip": "Hidden", "next": [ { "to": "Appear", "when": ["Spawn"] } ], "hooks": [ { "NotingHook": { "_name": "Hidden" } } ] },
                "Appear": { "clip": "Appear", "next": [ { "to": "Turn", "at": 1 } ], "hooks": [ { "NotingHook": { "_name": "Appear" } } ] },
                "Turn": { "clip": "Turn", "next": [ { "to": "Hidden", "when": ["Collect"], "blend": 0.2 } ] }
              } } ] } })");
        Game::Start();
        SceneObject& object = SceneObject::Create("pickup");
        // Tracks that name the object "Model" write to this child. The track without an object
        // writes to the Ear beside the player.
        model = SceneObject::Create("Model", &object).transform();
        ear = object.Add<Ear>();
    }
    ~ClipsTest() override { Game::Stop(); }

    ClipPlayer& AddPlayer() {
        ClipPlayer& player = ear->Object().Add<ClipPlayer>();
        player.SetAnimation(Resources::Load<Animation>("pickup"));
        return player;
    }
    StateMachine& AddMachine() {
        StateMachine& machine = ear->Object().Add<StateMachine>();
        machine.SetAnimation(Resources::Load<Animation>("pickup"));
        return machine;
    }
    // Empties the list as well, so each check sees only what came since the last one.
    static Notes Take() { return std::exchange(notes, {}); }

    TestAssets assets;
    Ref<Transform> model;
    Ref<Ear> ear;
};

TEST_F(ClipsTest, AClipWritesItsTracksAndEndsOnTheLastValues) {
    ClipPlayer& player = AddPlayer();
    EXPECT_TRUE(player.Play("Appear"));
    // An unknown name is refused and leaves the clip that is playing alone.
    EXPECT_FALSE(player.Play("Nothing"));
    // Half of the 0.5 seconds: the scale is halfway from 0 to 1, and the size is 10 + 0.5 * (20 -
    // 10) = 15.
    Game::Step(0.25f);
    EXPECT_NEAR(model->LocalScale().x, 0.5f, 1e-3);
    EXPECT_NEAR(ear->size, 15, 1e-3);
    EXPECT_NEAR(player.Clip("Appear")->NormalisedTime(), 0.5f, 1e-3);
    // Now 0.55 seconds have passed, more than the clip has. It writes its last keys, not values
    // beyond them, and its clock goes back to zero.
    Game::Step(0.3f);
    EXPECT_EQ(model->LocalScale(), Vec3::One());
    EXPECT_FALSE(player.IsPlaying());
    EXPECT_EQ(player.Clip("Appear")->Time(), 0);
    EXPECT_EQ(Take(), (Notes{"pop3", "half", "ready"}));
}

TEST_F(ClipsTest, ALongFrameRaisesAllEventsUntilOneHoldsTheClip) {
    ClipPlayer& player = AddPlayer();
    player.Play("Appear");
    ear->onEvent = [&](const std::string& what) {
        if (what == "half") player.Clip("Appear")->Speed = 0;
    };
    // One step of a third passes both 0.1 and 0.2, so two events are due in one frame. The handler
    // then sets the speed to zero, and the second step raises nothing.
    Game::Step(1 / 3.f);
    Game::Step(1 / 3.f);
    EXPECT_EQ(Take(), (Notes{"pop3", "half"}));
    player.Clip("Appear")->Speed = 1;
    // Wherever the clip was held, between 0.2 and 0.33, another third of a second takes it past
    // 0.5, and the last event follows just once.
    Game::Step(1 / 3.f);
    EXPECT_EQ(Take(), (Notes{"ready"}));
}

TEST_F(ClipsTest, TheEndEventCanPlayTheNextClip) {
    ClipPlayer& player = AddPlayer();
    player.Play("Appear");
    ear->onEvent = [&](const std::string& what) {
        if (what == "ready") player.Play("Turn");
    };
    Game::Step(1 / 3.f);
    // At 0.67 seconds Appear is over, and its last event starts Turn from inside the handler. The
    // ending of the old clip must not stop the new one.
    Game::Step(1 / 3.f);
    EXPECT_TRUE(player.IsPlaying());
    EXPECT_EQ(player.Current(), player.Clip("Turn"));
    Take();
    // Turn raises OnReady too, and the handler would play it again at each round.
    ear->onEvent = nullptr;
    // Nine steps make 3.009 seconds, so three rounds end. The extra thousandth keeps rounding from
    // leaving the third one short.
    for (int i = 0; i < 9; ++i) Game::Step(1 / 3.f + 0.001f);
    EXPECT_EQ(Take(), (Notes{"ready", "ready", "ready"}));
}

TEST_F(ClipsTest, SamplingRaisesNothing) {
    ClipPlayer& player = AddPlayer();
    player.Play("Appear");
    player.Stop();
    // The time is set right on the last event, yet Sample only writes the values of the tracks.
    player.Clip("Appear")->SetNormalisedTime(1);
    player.Sample();
    EXPECT_EQ(model->LocalScale(), Vec3::One());
    EXPECT_EQ(Take(), Notes());
}

TEST_F(ClipsTest, PlaysOnActivationUnlessACreationHookForbidsIt) {
    ear->Object().SetActive(false);
    // Added while the object is off, so it is the activation that starts the clip. Playing on
    // activation is the default.
    ClipPlayer& player = AddPlayer();
    ear->Object().SetActive(true);
    EXPECT_TRUE(player.IsPlaying());
    ear->Object().SetActive(false);
    EXPECT_FALSE(player.IsPlaying());
    player.SetPlayOnActivation(false);
    ear->Object().SetActive(true);
    EXPECT_FALSE(player.IsPlaying());
}

TEST_F(ClipsTest, ResetAndSpawnInOneFrameMakeItAppear) {
    StateMachine& machine = AddMachine();
    Game::Step();
    EXPECT_EQ(machine.CurrentState(0), StateMachine::Id("Base.Hidden"));
    machine.SetTrigger("Reset");
    machine.SetTrigger("Spawn");
    // Both triggers are set at once. Reset enters Hidden again and must leave Spawn unused, so
    // that it can still lead on to Appear.
    Game::Step();
    Game::Step();
    EXPECT_EQ(machine.CurrentState(0), StateMachine::Id("Base.Appear"));
    EXPECT_EQ(Take(), (Notes{"into Hidden", "out of Hidden", "into Hidden", "out of Hidden", "into Appear"}));
    // There is only one layer, and an index beyond it gives 0.
    EXPECT_EQ(machine.CurrentState(5), 0);
}

TEST_F(ClipsTest, AShortStateIsSeenByAFrameHook) {
    StateMachine& machine = AddMachine();
    std::vector<int> seen;
    ear->onFrame = [&] { seen.push_back(machine.CurrentState(0)); };
    // Each frame is twice as long as Appear. The machine still has to stay there for a frame, or
    // code that asks once a frame would never know of it.
    Game::Step(1);
    machine.SetTrigger("Spawn");
    for (int i = 0; i < 4; ++i) Game::Step(1);
    EXPECT_NE(std::find(seen.begin(), seen.end(), StateMachine::Id("Base.Appear")), seen.end());
    EXPECT_EQ(machine.CurrentState(0), StateMachine::Id("Base.Turn"));
}

TEST_F(ClipsTest, ABlendKeepsTheOldStateCurrentUntilItIsOver) {
    StateMachine& machine = AddMachine();
    machine.SetTrigger("Spawn");
    // 1.8 seconds are enough to get through Appear and into Turn, which leaves the scale at the 1
    // that Appear wrote.
    for (int i = 0; i < 6; ++i) Game::Step(0.3f);
    EXPECT_EQ(model->LocalScale(), Vec3::One());
    machine.SetTrigger("Collect");
    // Half of the 0.2 second blend: the scale is midway between that 1 and the 0 of Hidden.
    Game::Step(0.1f);
    EXPECT_EQ(machine.CurrentState(0), StateMachine::Id("Base.Turn"));
    EXPECT_EQ(machine.NextState(0), StateMachine::Id("Base.Hidden"));
    EXPECT_TRUE(machine.InTransition(0));
    EXPECT_NEAR(model->LocalScale().x, 0.5f, 0.01f);
    Game::Step(0.1f);
    // One step more than the blend needs, so that rounding can't leave it unfinished.
    Game::Step(0.1f);
    EXPECT_EQ(machine.CurrentState(0), StateMachine::Id("Base.Hidden"));
    EXPECT_FALSE(machine.InTransition(0));
    EXPECT_EQ(model->LocalScale(), Vec3());
}

TEST_F(ClipsTest, TriggersOfAnInactiveObjectAreDropped) {
    StateMachine& machine = AddMachine();
    Game::Step();
    machine.SetTrigger("Reset");
    ear->Object().SetActive(false);
    // One Reset is set before the object goes off and one while it is off, and both are dropped;
    // the bool set in the same place is kept.
    machine.SetTrigger("Reset");
    machine.SetBool("Fast", true);
    ear->Object().SetActive(true);
    EXPECT_TRUE(machine.GetBool("Fast"));
    machine.SetTrigger("Spawn");
    // The notes so far are thrown away. A Reset that had survived would show below as Hidden
    // entered a second time.
    Take();
    for (int i = 0; i < 3; ++i) Game::Step(0.1f);
    EXPECT_EQ(machine.CurrentState(0), StateMachine::Id("Base.Appear"));
    EXPECT_EQ(Take(), (Notes{"into Hidden", "out of Hidden", "into Appear", "pop3", "half"}));
}

TEST_F(ClipsTest, NoiseIsSmoothForDays) {
    assets.Write(
        "data/Rocking.json",
        R"({ "NoiseProfile": { "_waves": [ { "_perSecond": 0.31, "_move": [0, 0.05, 0], "_turn": [1.5, 0, 2] } ] } })");
    const auto* noise = Resources::Load<NoiseProfile>("Rocking");
    ASSERT_NE(noise, nullptr);
    float furthest = 0;
    // Near 100000 seconds, over a day, a float can only tell steps of 1/128 second apart, about
    // half a frame, and the motion would stutter. The limit is tight: a sine of 0.05 at 0.31
    // rounds a second moves at most about 0.0016 in a sixtieth.
    for (double time = 99990; time < 99999; time += 1 / 60.0) {
        const Vec3 now = noise->At(time).position;
        EXPECT_LT(Distance(now, noise->At(time + 1 / 60.0).position), 0.002f);
        furthest = std::max(furthest, now.y);
    }
    EXPECT_NEAR(furthest, 0.05f, 0.001f);
}

}  // namespace
