/*
 * Drives scene loading through a running game: scenes are written as JSON, a load is requested,
 * and frames are stepped until its end callback has run. The fixture's Load helper appends each
 * answered name to one string, so the tests can check both that a callback ran and in which order.
 * Two small start-up jobs are placed in scenes by name, one that takes several frames and one that
 * requests a further scene. The remaining tests cover scenes from bundles and the lookup of
 * objects by name.
 */
#include <gtest/gtest.h>

#include <set>

#include "Messages.h"
#include "TestAssets.h"
#include "TestSaves.h"
#include "engine/core/DefaultSceneLoader.h"
#include "engine/core/InitialisationObject.h"
#include "engine/core/SceneObjectReference.h"
#include "engine/core/ScreenFlowRequests.h"
#include "runtime/core/Game.h"

namespace {

// Lasts some frames; notes whether first screens may show.
class LateJob : public InitialisationObject {
    DESCRIBED(LateJob)
public:
    // Static, so that a test can read the results without holding the job, which belongs to a
    // scene.
    static inline int finished = 0;
    static inline bool showsScreens = true;

protected:
    void startInitialising() override {
        showsScreens = !ScreenFlowRequests::_pIsDisableAll();
        _currentState = InitialisationState::INITIALISING;
    }
    InitialisationState updateInitialisation() override {
        // With 5 frames, the first four updates leave 4, 3, 2 and 1 and go on; the fifth reaches 0
        // and finishes.
        if (--_frames > 0) return InitialisationState::INITIALISING;
        ++finished;
        return InitialisationState::FINISHED;
    }

private:
    int _frames = 5;
};
DESCRIBE(LateJob, InitialisationObject)

// Leads on to the next scene at once.
class Gate : public InitialisationObject {
    DESCRIBED(Gate)
protected:
    void startInitialising() override {
        _currentState = InitialisationState::FINISHED;
        // The load is additive, so the Gate scene stays, and with it the LateJob that still has
        // frames to run.
        DefaultSceneLoader::LoadLevel("Port", true, true, false);
    }
};
DESCRIBE(Gate, InitialisationObject)

struct SceneLoadingTest : testing::Test {
    SceneLoadingTest() {
        assets.WriteScene("Start", R"({"objects": []})");
        assets.WriteScene("Sea", R"({"objects": [{"name": "Ship"}]})");
        assets.WriteScene("Port", R"({"objects": [{"name": "Dock"}]})");
        assets.WriteScene("Gate",
                          R"({"objects": [{"components": [{"Gate": {}}]}, {"components": [{"LateJob": {}}]}]})");
        assets.WriteScene("Slow", R"({"objects": [{"components": [{"LateJob": {}}]}]})");
        Game::Start();
    }
    // The body runs before the members are destroyed, so the game stops while the folders of saves
    // and assets still exist.
    ~SceneLoadingTest() override { Game::Stop(); }

    bool Load(const std::string& name, bool isAdditive = false, bool isReload = false) {
        // The name is captured by value because the callback may run frames later, when the
        // parameter is gone.
        return DefaultSceneLoader::LoadLevel(name, true, isAdditive, isReload, [this, name] { ended += name + " "; });
    }
    TestSaves saves;
    TestAssets assets;
    std::string ended;
};

TEST_F(SceneLoadingTest, SingleAdditiveAndReload) {
    EXPECT_TRUE(Load("Sea"));
    // LoadLevel only starts the load; the callback needs frames to pass.
    EXPECT_EQ(ended, "");
    std::set<float> progress;
    for (int i = 0; i < 12; ++i) {
        Game::Step();
        progress.insert(SceneObject::Find<SceneLoader>()->_pLoadingProgress());
    }
    // More than two different values prove that progress passes through steps in between and does
    // not jump from start to end.
    EXPECT_GT(progress.size(), 2u);
    EXPECT_EQ(ended, "Sea ");
    // A scene that is already there gives false, yet its callback still runs, and before the call
    // returns. False therefore does not mean that nobody was answered.
    EXPECT_FALSE(Load("Sea"));  // is there
    EXPECT_EQ(ended, "Sea Sea ");
    // The new name marks the old object: after the reload a fresh Ship must exist and the marked
    // one must be gone.
    SceneObject::FindByName("Ship")->Name = "Old";
    DefaultSceneLoader::ReloadLevel();
    Game::RunFor(0.2f);
    EXPECT_TRUE(SceneObject::FindByName("Ship"));
    EXPECT_FALSE(SceneObject::FindByName("Old"));
    Load("Port", true);
    Game::RunFor(0.2f);
    EXPECT_TRUE(SceneObject::FindByName("Ship") && SceneObject::FindByName("Dock"));
    EXPECT_TRUE(SceneLoader::IsSceneLoaded("Sea"));
    EXPECT_TRUE(SceneLoader::IsSceneLoadedLast("Port"));
    // Both flags together load Sea afresh beside Port, which makes Sea the last loaded scene
    // again.
    Load("Sea", true, true);
    Game::RunFor(0.2f);
    EXPECT_TRUE(SceneLoader::IsSceneLoadedLast("Sea"));
    EXPECT_FALSE(SceneLoader::_pIsLoadingScene());
}

TEST_F(SceneLoadingTest, ALaterLoadTakesThePlaceOfTheFirst) {
    Load("Sea");
    Load("Port");
    // The load that is pushed aside is answered at once, before any frame, although its scene
    // never appears.
    EXPECT_EQ(ended, "Sea ");
    Game::RunFor(0.2f);
    EXPECT_EQ(ended, "Sea Port ");
    EXPECT_FALSE(SceneObject::FindByName("Ship"));
    EXPECT_TRUE(SceneObject::FindByName("Dock"));
    EXPECT_FALSE(SceneLoader::IsSceneLoaded("Sea"));
}

TEST_F(SceneLoadingTest, UnknownScenesAreRefused) {
    Messages messages;
    EXPECT_FALSE(Load("Moon"));
    EXPECT_FALSE(Load(""));
    EXPECT_THAT(messages.texts,
                testing::ElementsAre("[DefaultSceneLoader] LoadLevel() - Scene \"Moon\" is not in build settings",
                                     "[DefaultSceneLoader] LoadLevel() - sceneName is null or empty"));
    // A refused name differs from a scene that is already there: the callback does not run at all.
    EXPECT_EQ(ended, "");
}

TEST_F(SceneLoadingTest, TheEndMayWaitForTheStartUpJobs) {
    // The start value of -1 tells a callback that never ran from one that ran before the job had
    // finished, which would store 0.
    int finishedAtEnd = -1;
    DefaultSceneLoader::LoadLevel(
        "Slow", true, false, false, [&] { finishedAtEnd = LateJob::finished; }, true, true);
    Game::RunFor(0.5f);
    EXPECT_EQ(finishedAtEnd, 1);
    // Screens were held back when the job started, and the next line checks that the hold is gone
    // after the load.
    EXPECT_FALSE(LateJob::showsScreens);
    EXPECT_FALSE(ScreenFlowRequests::_pIsDisableAll());
}

TEST_F(SceneLoadingTest, BundlesAreFoundInBothPlaces) {
    SceneLoader& loader = SceneObject::Create("loader").Add<SceneLoader>();
    loader.levelName = "Island";
    loader.assetbundle = true;
    std::string answers;
    const auto note = [&](bool isLoaded) { answers += isLoaded ? "+" : "-"; };
    Load("Sea");
    // Without a bundle file the attempt fails at once and answers false, and the pending load of
    // Sea must go on undisturbed.
    EXPECT_FALSE(loader.AttemptLoadLevel(note));
    EXPECT_TRUE(SceneLoader::_pIsLoadingScene());  // the other one
    const Files::Path file = saves.folder / "Android/Island.assetbundle";
    std::filesystem::create_directories(file.parent_path());
    // A file that exists but cannot be parsed ends like a missing one, with a false answer and no
    // exception.
    Files::WriteText(file, "{ broken");
    EXPECT_FALSE(loader.AttemptLoadLevel(note));
    EXPECT_EQ(answers, "--");
    Files::WriteText(file, R"({"Island": {"objects": [{"name": "Palm"}]}})");
    EXPECT_TRUE(loader.AttemptLoadLevel(note));
    Game::RunFor(0.2f);
    EXPECT_EQ(answers, "--+");
    EXPECT_TRUE(SceneObject::FindByName("Palm"));
    assets.Write("streaming/Android/Island.assetbundle", R"({"Island": {"objects": [{"name": "Packaged"}]}})");
    // Island is already loaded by now, so the flag is needed for another load. The file in the
    // saves folder still exists, so finding Packaged shows that the streaming copy is preferred.
    loader.forceLoadIfAlreadyLoaded = true;
    loader.AttemptLoadLevel(note);
    Game::RunFor(0.2f);
    EXPECT_TRUE(SceneObject::FindByName("Packaged"));
}

TEST_F(SceneLoadingTest, ObjectsAreFoundByName) {
    SceneObject& dock = SceneObject::Create("dock");
    dock.Add<SceneObjectReference>();
    EXPECT_EQ(SceneObjectReference::FindSceneObject("dock"), &dock);
    EXPECT_EQ(SceneObjectReference::FindComponent<Transform>("dock"), &dock.transform());
    EXPECT_EQ(SceneObjectReference::FindSceneObject(""), nullptr);
    Messages messages;
    SceneObject& second = SceneObject::Create("dock");
    second.Add<SceneObjectReference>();
    EXPECT_EQ(messages.texts.size(), 1u);
    // Both objects carry the same name. Removing the later one must not remove the entry of the
    // first.
    Destroy(second);
    Game::Step();
    EXPECT_EQ(SceneObjectReference::FindSceneObject("dock"), &dock);
    Destroy(dock);
    Game::Step();
    EXPECT_EQ(SceneObjectReference::FindSceneObject("dock"), nullptr);
}

TEST_F(SceneLoadingTest, WhoeverIsAnsweredMayAskForAnotherScene) {
    DefaultSceneLoader::LoadLevel("Sea", true, false, false, [this] {
        ended += "Sea ";
        Load("Slow");
    });
    // Port pushes Sea aside, and Sea's callback asks for Slow while this call is still running.
    // That request is newer than Port, so Port is answered too and only Slow gets loaded.
    Load("Port");
    EXPECT_EQ(ended, "Sea Port ");  // the newest request is the one that counts
    Game::RunFor(0.2f);
    EXPECT_EQ(ended, "Sea Port Slow ");
    EXPECT_TRUE(SceneLoader::IsSceneLoadedLast("Slow"));
    EXPECT_FALSE(SceneObject::FindByName("Dock"));
}

TEST_F(SceneLoadingTest, AStartUpJobMayLoadTheNextScene) {
    int finishedAtEnd = -1;
    DefaultSceneLoader::LoadLevel(
        "Gate", true, false, false, [&] { finishedAtEnd = LateJob::finished; }, true);
    Game::RunFor(0.5f);
    // The end of Gate waits for LateJob even though another job in the same scene has started a
    // further load meanwhile.
    EXPECT_EQ(finishedAtEnd, 1);
    EXPECT_TRUE(SceneObject::FindByName("Dock"));
}

}  // namespace
