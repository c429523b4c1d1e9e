/*
 * Checks how single instances come into being, get replaced and end, for components, assets,
 * controllers and plain references, and how handlers are queued for the next update. Each test
 * writes its assets first, then starts the game and asks the class for its instance; asking may
 * create one, while _pExists only looks. Destruction takes effect with the next Game::Step, so the
 * tests step before they look again. The update tests follow handlers from frame to frame and
 * through Game::Stop, also when another thread adds them.
 */
#include <gtest/gtest.h>

#include "Messages.h"
#include "TestAssets.h"
#include "engine/core/ControllerBase.h"
#include "engine/core/Facades.h"
#include "engine/core/StaticUpdateMessages.h"
#include "engine/core/TovakAssetSingleton.h"
#include "runtime/core/Game.h"
#include "runtime/core/Scenes.h"
#include "runtime/core/Threads.h"

namespace {

// The value of depth tells where an instance came from: 5 from the scene, 7 from the template, 0
// when it was made from nothing. initialised belongs to the instance and shows that OnInitialise
// ran once on it.
class Harbour : public TovakComponentSingleton<Harbour> {
    DESCRIBED(Harbour)
public:
    void OnInitialise() override { ++initialised; }
    int initialised = 0;
    int depth = 0;

    using TovakComponentSingleton::_allowBeingDestroyed;
};
DESCRIBE(Harbour, TovakComponentSingleton<Harbour>, depth)

class Tides : public TovakAssetSingleton<Tides> {
    DESCRIBED(Tides)
public:
    void Initialise() override { ++initialised; }
    int initialised = 0;
    // Differs from the 3 in the listed asset, so a test can tell a default from a loaded one.
    float height = 1;
};
DESCRIBE(Tides, TovakAssetSingleton<Tides>, height)

// One that stays, and one that gives way to the next.
class Lighthouse : public ControllerBase<Lighthouse> {
    DESCRIBED(Lighthouse)
public:
    // Runs for an accepted instance only; the refused second one leaves the counter as it is.
    void OnCreation() override { ++created; }
    static inline int created = 0;
    using ControllerBase::MakeInstance;
};
DESCRIBE(Lighthouse, Component)

class Tide : public ControllerBase<Tide> {
    DESCRIBED(Tide)
protected:
    // Answering true lets a later Tide become the instance, where Lighthouse keeps its first.
    bool TakesPlaceOf(Tide&) override { return true; }
};
DESCRIBE(Tide, Component)

class SingletonsTest : public testing::Test {
protected:
    // Some tests stop the game themselves, so Game::Stop must bear being called a second time
    // here.
    ~SingletonsTest() override { Game::Stop(); }

    TestAssets assets;
};

TEST_F(SingletonsTest, AComponentIsFoundElseClonedElseMade) {
    assets.WriteScene("With",
                      R"({ "objects": [ { "name": "Authored", "components": [ { "Harbour": { "depth": 5 } } ] } ] })");
    // No load is requested: starting the game brings in the scene, and the instance in it is found
    // with its authored depth.
    Game::Start();
    EXPECT_EQ(Harbour::_pInstance()->depth, 5);
    EXPECT_EQ(Harbour::_pInstance()->initialised, 1);
}

TEST_F(SingletonsTest, ATemplateNamedLikeTheClassIsCloned) {
    assets.Write("templates/Harbour.json",
                 R"({ "name": "Packaged", "components": [ { "Harbour": { "depth": 7 } } ] })");
    Game::Start();
    // Looking must not create; the clone appears only with the first call of _pInstance below.
    EXPECT_FALSE(Harbour::_pExists());
    EXPECT_EQ(Harbour::_pInstance()->depth, 7);
    // The file's name selects the template, while the clone takes its name from the object inside,
    // with "(Clone)" added.
    EXPECT_EQ(Harbour::_pInstance()->Object().Name, "Packaged(Clone)");
}

TEST_F(SingletonsTest, ASecondOneIsDestroyedAndADestroyedOneIsFinal) {
    Game::Start();
    const auto first = Harbour::_pInstance();
    // With this flag the first instance may be destroyed and followed by a new one. next never
    // gets the flag, so after its destruction no instance is made or accepted any more.
    first->_allowBeingDestroyed = true;
    const Ref<SceneObject> second = SceneObject::Create("second");
    second->Add<Harbour>();
    Game::Step();
    // The whole object goes, not just its surplus component. Compare Lighthouse, where the object
    // stays.
    EXPECT_FALSE(second);
    Destroy(first);
    Game::Step();
    const auto next = Harbour::_pInstance();
    ASSERT_TRUE(next);
    EXPECT_FALSE(next == first);
    EXPECT_EQ(next->initialised, 1);
    Destroy(next);
    Game::Step();
    EXPECT_FALSE(Harbour::_pInstance());
    SceneObject::Create("late").Add<Harbour>();
    EXPECT_FALSE(Harbour::_pExists());
}

TEST_F(SingletonsTest, AnAssetIsPackagedElseListedElseADefault) {
    assets.Write("data/Listed.json", R"({ "Tides": { "height": 3 } })");
    // No asset named Tides exists, so the instance has to come from the list held by the reference
    // component in the scene.
    assets.WriteScene(
        "Start", R"({ "objects": [ { "components": [ { "TovakAssetReference": { "_assets": [ "Listed" ] } } ] } ] })");
    Game::Start();
    EXPECT_EQ(Tides::_pInstance()->height, 3);
    EXPECT_EQ(Tides::_pInstance()->initialised, 1);
}

TEST_F(SingletonsTest, AMissingAssetGivesDefaults) {
    Game::Start();
    EXPECT_EQ(Tides::_pInstance()->height, 1);
}

TEST_F(SingletonsTest, AFacadeIsOverwrittenWithAWarning) {
    Game::Start();
    Harbour &a = SceneObject::Create("a").Add<Harbour>(), &b = SceneObject::Create("b").Add<Harbour>();
    std::vector<std::string> messages;
    Log::OnMessage.Add([&](const std::string& text, const std::string&, Log::Kind) { messages.push_back(text); });
    Facades<Harbour>::Register(a);
    Facades<Harbour>::Register(b);
    EXPECT_TRUE(Facades<Harbour>::Instance() == &b);
    // Clearing the reference gives no warning, so the overwriting with b remains the only message.
    Facades<Harbour>::Register(nullptr);
    ASSERT_EQ(messages.size(), 1u);
    EXPECT_TRUE(messages[0].starts_with("Overwritten pre-existing singleton reference for "));
    TovakEngine::Singleton<Harbour> holder;
    EXPECT_TRUE(holder.Set(a));
    // A filled holder refuses another instance, and Unset lets go only of the one it holds, so a
    // survives both calls.
    EXPECT_FALSE(holder.Set(b));
    EXPECT_FALSE(holder.Unset(b));
    EXPECT_TRUE(holder._pInstance() == &a);
}

TEST_F(SingletonsTest, TheNextUpdateRunsOnceAndBeforeTheOthers) {
    using TovakEngine::StaticUpdateMessages;
    // Before the start there is no main thread to compare with, which is an error and not simply
    // false.
    EXPECT_THROW(StaticUpdateMessages::_pIsOnMainThread(), std::logic_error);
    Game::Start();
    std::string order;
    StaticUpdateMessages::OnUpdate.Add([&] { order += "u"; });
    StaticUpdateMessages::OnNextUpdate.Add([&] {
        order += "n";
        // A handler added while the queue runs waits for the next frame. The frames give "nu",
        // "mu" and "u", together "numuu".
        StaticUpdateMessages::OnNextUpdate.Add([&] { order += "m"; });
    });
    Game::Step();
    EXPECT_EQ(order, "nu");
    Game::Step();
    Game::Step();
    EXPECT_EQ(order, "numuu");
}

TEST_F(SingletonsTest, WorkFromAnotherThreadReachesTheMainOneEvenWhileQuitting) {
    using TovakEngine::StaticUpdateMessages;
    Game::Start();
    // Each handler adds 1 only when it runs on the main thread, so 1000 proves both that none was
    // lost and that none ran elsewhere.
    std::atomic<int> ran = 0;
    Threads::Run([&] {
        for (int i = 0; i < 1000; ++i)
            StaticUpdateMessages::OnNextUpdate.Add([&] { ran += StaticUpdateMessages::_pIsOnMainThread(); });
    });
    for (int i = 0; i < 5; ++i) Game::Step();
    // The steps above may end before the other thread has added everything. Stop must take in the
    // rest before it returns, because the handlers refer to the local counter.
    Game::Stop();
    EXPECT_EQ(ran, 1000);
}

TEST_F(SingletonsTest, OnlyItsOwnObjectSurvivesTheScene) {
    assets.WriteScene("Port", R"({ "objects": [ { "name": "Town", "children": [
        { "name": "Quay", "components": [ { "Harbour": {} } ], "children": [ { "name": "Crane" } ] },
        { "name": "Gull" } ] } ] })");
    Game::Start();
    const Ref<Harbour> first = Harbour::_pInstance();
    // Each load brings another Quay with its own Harbour, which must give way to the first. Crane
    // lives on as the child of Quay, while Town and Gull go with their scene and come back with
    // the next.
    for (int i = 0; i < 3; ++i) {
        Scenes::LoadNow("Port");
        Game::Step();
    }
    EXPECT_EQ(Harbour::_pInstance(), first);
    std::map<std::string, int> names;
    for (const Transform* found : SceneObject::FindAll<Transform>()) ++names[found->Object().Name];
    // If Town or Gull were carried over as well, their counts would grow with each load.
    for (const char* name : {"Town", "Quay", "Crane", "Gull"}) EXPECT_EQ(names[name], 1) << name;
}

TEST_F(SingletonsTest, ASecondControllerFollowsTheRuleOfItsClass) {
    Game::Start();
    EXPECT_FALSE(Lighthouse::_pExists());
    const Ref<Lighthouse> first = Lighthouse::MakeInstance("Lighthouse");
    Messages messages;
    SceneObject& rock = SceneObject::Create("rock");
    rock.Add<Lighthouse>();
    EXPECT_THAT(messages.texts, testing::ElementsAre("[Lighthouse] Singleton instance already exists"));
    Game::Step();
    // Only the component is removed; rock remains and is used again for the Tides below.
    EXPECT_FALSE(rock.Get<Lighthouse>());
    EXPECT_EQ(Lighthouse::_pInstance(), first);
    EXPECT_EQ(Lighthouse::created, 1);
    Destroy(first);
    Game::Step();
    EXPECT_FALSE(Lighthouse::_pExists());

    Tide& old = rock.Add<Tide>();
    Tide& next = rock.Add<Tide>();
    EXPECT_EQ(Tide::_pInstance(), &next);
    // Destroying the replaced one must not clear the reference, which already points to its
    // successor.
    Destroy(old);
    Game::Step();
    EXPECT_EQ(Tide::_pInstance(), &next);
}

TEST_F(SingletonsTest, AHandlerThatAddsItselfAgainRunsAtThePaceOfFramesWhileQuitting) {
    using TovakEngine::StaticUpdateMessages;
    Game::Start();
    int runs = 0;
    std::function<void()> again = [&] {
        // Runs 1 to 5 add the handler again and run 6 does not, so there are five waits between
        // six runs. At 16 milliseconds a frame, stopping takes at least 80.
        if (++runs < 6) StaticUpdateMessages::OnNextUpdate.Add(again);
    };
    StaticUpdateMessages::OnNextUpdate.Add(again);
    const auto begin = std::chrono::steady_clock::now();
    Game::Stop();
    EXPECT_EQ(runs, 6);
    EXPECT_GE(std::chrono::steady_clock::now() - begin, std::chrono::milliseconds(5 * 16));
}

}  // namespace
