/*
 * Checks how start-up jobs in a scene are put in order and run by one facade. Jobs are components:
 * SlowJob does its own work over several frames, while Compass is started through a proxy that
 * points at it. Both write into a shared list of notes, and the tests compare that list with the
 * order that dependencies or number prefixes call for. Jobs begin only when the game is stepped,
 * so a test can subscribe to the facade between the start and the first frame. The later tests
 * cover a change of scene, a ring of dependencies and proxies with nothing to start.
 */
#include <gtest/gtest.h>

#include "Messages.h"
#include "TestAssets.h"
#include "engine/core/InitialisationFacade.h"
#include "engine/core/InitialisationProxy.h"
#include "runtime/core/Game.h"
#include "runtime/core/Scenes.h"

namespace {

std::vector<std::string> notes;

// Takes a number of frames.
class SlowJob : public InitialisationObject {
    DESCRIBED(SlowJob)
protected:
    // The job itself has to leave the waiting state here; updateInitialisation then reports how
    // far it is.
    void startInitialising() override {
        notes.push_back("start " + Object().Name);
        _currentState = InitialisationState::INITIALISING;
    }
    InitialisationState updateInitialisation() override {
        // Counts down before comparing, so a job with 3 frames finishes in its third update and
        // one with 1 in its first.
        if (--_frames > 0) return InitialisationState::INITIALISING;
        notes.push_back("end " + Object().Name);
        return InitialisationState::FINISHED;
    }

private:
    // Described below, so a scene can set it.
    int _frames = 1;
};
DESCRIBE(SlowJob, InitialisationObject, _frames)

class Compass : public Component, public InitialisationProxy::ITarget {
    DESCRIBED(Compass)
public:
    InitialisationState _pInitialisationState() const override { return _state; }
    void _pInitialisationState(InitialisationState state) override { _state = state; }
    void OnStartInitialising() override {
        notes.push_back("target " + Object().Name);
        // Finished within the start call, so a Compass leaves a "target" note and no "end" note.
        _state = InitialisationState::FINISHED;
    }
    InitialisationState OnUpdateInitialising() override { return _state; }

private:
    InitialisationState _state = InitialisationState::WAITING_TO_START;
};
DESCRIBE(Compass, Component)

using Notes = std::vector<std::string>;

class InitialisationTest : public testing::Test {
protected:
    ~InitialisationTest() override { Game::Stop(); }

    TestAssets assets;
};

// The scene lists the jobs in the reverse of the order they must run in, so the place in the file
// cannot be what decides. Settings waits for nothing, Sound for Settings, and Screens for both.
TEST_F(InitialisationTest, AStartSceneRunsItsJobsInTheOrderOfTheirDependencies) {
    assets.WriteScene("Start", R"({ "objects": [
      { "name": "Startup", "components": [ { "InitialisationFacade": {} } ], "children": [
        { "id": "screens", "name": "Screens", "components": [ { "SlowJob": { "_initDepends": [ "#sound", "#settings" ] } } ] },
        { "id": "sound", "name": "Sound", "components": [ { "SlowJob": { "_frames": 3, "_initDepends": [ "#settings" ] } } ] },
        { "id": "settings", "name": "Settings", "components": [ { "Compass": {} }, { "InitialisationProxy": { "_targetScript": "#settings:Compass" } } ] }
      ] } ] })");
    Game::Start();
    bool hasFinished = false;
    // Not too late after Start, as the jobs have yet to run.
    InitialisationFacade::_pInstance()->_pOnFinished.Add([&] { hasFinished = true; });
    EXPECT_EQ(notes, Notes());
    Game::RunFor(0.2f);
    EXPECT_EQ(notes, (Notes{"target Settings", "start Sound", "end Sound", "start Screens", "end Screens"}));
    EXPECT_TRUE(hasFinished);
    EXPECT_TRUE(InitialisationFacade::_pInstance()->_pHasFinished());
}

TEST_F(InitialisationTest, NumberPrefixesChainTheJobs) {
    assets.WriteScene("Start", R"({ "objects": [
      { "name": "Startup", "components": [ { "InitialisationFacade": { "_orderByNumberPrefix": true } } ], "children": [
        { "name": "3_Sound", "components": [ { "SlowJob": {} } ] },
        { "name": "2.10_Late", "components": [ { "SlowJob": {} } ] },
        { "name": "2.1_Screens", "components": [ { "SlowJob": {} } ] },
        { "name": "2_Flow", "components": [ { "SlowJob": {} } ] },
        { "name": "Camera", "components": [ { "SlowJob": {} } ] },
        { "name": "1_Settings", "components": [ { "SlowJob": {} } ] }
      ] } ] })");
    Game::Start();
    Game::RunFor(0.3f);
    Notes starts;
    for (const std::string& note : notes)
        if (note.starts_with("start ") && note != "start Camera") starts.push_back(note.substr(6));
    EXPECT_EQ(starts, (Notes{"1_Settings", "2_Flow", "2.1_Screens", "2.10_Late", "3_Sound"}));
    // Six jobs with a start and an end each, Camera included.
    EXPECT_EQ(notes.size(), 12u);
}

// The facade of the first scene outlives the change of scene and takes on the jobs that arrive.
// The second facade does not take over, and the job below it never starts.
TEST_F(InitialisationTest, JobsOfALaterSceneRunUnderTheSameFacade) {
    assets.WriteScene("Start",
                      R"({ "objects": [ { "name": "Startup", "components": [ { "InitialisationFacade": {} } ] } ] })");
    assets.WriteScene("Arena", R"({ "objects": [
      { "name": "Second", "components": [ { "InitialisationFacade": {} } ], "children": [
        { "name": "Never", "components": [ { "SlowJob": {} } ] } ] },
      { "id": "stuck", "name": "Stuck", "components": [ { "SlowJob": { "_frames": 1000 } } ] },
      { "name": "Pools", "components": [ { "SlowJob": { "_initDepends": [ "#stuck" ] } } ] } ] })");
    Game::Start();
    Game::Step();
    Scenes::LoadNow("Arena");
    Game::Step();
    const auto facade = InitialisationFacade::_pInstance();
    // The facade is unfinished as long as the new jobs are, even though its own scene brought
    // none.
    EXPECT_FALSE(facade->_pHasFinished());
    EXPECT_EQ(notes, (Notes{"start Stuck"}));
    // A job that is destroyed no longer holds up the others.
    Destroy(SceneObject::FindByName("Stuck"));
    Game::RunFor(0.1f);
    // Stuck has no "end" note: it was removed, not completed, and that is enough to let Pools go.
    EXPECT_EQ(notes, (Notes{"start Stuck", "start Pools", "end Pools"}));
    EXPECT_TRUE(facade->_pHasFinished());
}

// Sound and Screens wait for each other, so neither can start. The message names each waiting job
// with what it waits for in brackets, and comes once, not again and again during the 30 seconds.
TEST_F(InitialisationTest, AStartUpThatStandsStillSaysWhatItWaitsFor) {
    assets.WriteScene("Start", R"({ "objects": [
      { "name": "Startup", "components": [ { "InitialisationFacade": {} } ], "children": [
        { "id": "sound", "name": "Sound", "components": [ { "SlowJob": { "_initDepends": [ "#screens" ] } } ] },
        { "id": "screens", "name": "Screens", "components": [ { "SlowJob": { "_initDepends": [ "#sound" ] } } ] }
      ] } ] })");
    Messages messages;
    Game::Start();
    Game::RunFor(30);
    EXPECT_THAT(messages.texts,
                testing::Contains(testing::HasSubstr("Still waiting for: Sound (Screens), Screens (Sound)")).Times(1));
}

// The three proxies have no target, a target that is no ITarget, and an inactive object. Each must
// count as done, since the ship waits for them both by dependency and by prefix.
TEST_F(InitialisationTest, NothingWaitsForAProxyThatCannotStart) {
    assets.WriteScene("Start", R"({ "objects": [
      { "name": "Startup", "components": [ { "InitialisationFacade": { "_orderByNumberPrefix": true } } ], "children": [
        { "id": "a", "name": "1_NoTarget", "components": [ { "InitialisationProxy": {} } ] },
        { "id": "b", "name": "2_WrongTarget", "components": [ { "InitialisationProxy": { "_targetScript": "#b:Transform" } } ] },
        { "id": "c", "name": "3_Off", "active": false, "components": [
          { "Compass": {} }, { "InitialisationProxy": { "_targetScript": "#c:Compass" } } ] },
        { "name": "4_Ship", "components": [ { "SlowJob": { "_initDepends": [ "#a", "#b", "#c" ] } } ] }
      ] } ] })");
    Game::Start();
    Game::RunFor(0.1f);
    EXPECT_EQ(notes, (Notes{"start 4_Ship", "end 4_Ship"}));
    EXPECT_TRUE(InitialisationFacade::_pInstance()->_pHasFinished());
}

}  // namespace
