// Pooled objects: those of one machine, and those that all machines of a room share.
#include "../actors/TestActors.h"
#include "TestNetwork.h"
#include "net/pools/PoolHubLocal.h"
#include "net/pools/PoolHubNetwork.h"
#include "runtime/picture/ParticleSystem.h"

using testing::Contains;
using testing::HasSubstr;

// A raft that the host makes for the room.
class ActorMessagesPooledRaft : public ActorMessagesRaft, public IRoomInstantiatedObject {
    DESCRIBED(ActorMessagesPooledRaft)
public:
    void OnCreation() override {
        ActorMessagesRaft::OnCreation();
        RegisterRoomObject();
    }
    void OnDestruction() override { UnRegisterRoomObject(); }
};
DESCRIBE(ActorMessagesPooledRaft, ActorMessagesRaft)

namespace {

// ---- on one machine ----

class PoolHubLocalTest : public testing::Test {
protected:
    // Two splashes, and rafts that grow on demand.
    void Begin(const std::string& settings = "") {
        WriteRafts(assets);
        assets.Write("templates/Splash.json",
                     R"({ "components": [ { "ParticleSystem": { "_duration": 0.1, "_lifetime": 0.1 } },
            { "PlayFxAndDestroy": { "_fxParticles": "#Splash", "_poolType": "FX_SPLASH" } } ], "id": "Splash" })");
        assets.Write("templates/Spray.json", R"({ "id": "Spray", "components": [ { "ParticleSystem": { "_duration": 0.1,
            "_lifetime": 0.1 } }, { "PlayFxAndDestroy": { "_fxParticles": "#Spray" } } ] })");
        // The settings are pasted straight behind the closing bracket of the list, inside
        // PoolHubLocal, so they must be empty or begin with a comma. The first entry has no
        // templates, which the hub reports as object set 0. The other two give 2 splashes and 1
        // raft, three children of the hub.
        assets.WriteScene("Arena", R"({ "objects": [ { "components": [ { "InitialisationFacade": {} } ], "children": [
            { "id": "hub", "name": "Hub", "components": [ { "InitialisationProxy": { "_targetScript": "#hub:PoolHubLocal" } },
              { "PoolHubLocal": { "_objectsToInstantiate": [
                { "_type": "FX_SHIP_HIT" },
                { "_type": "FX_SPLASH", "_objectTemplates": [ "Splash" ], "_numberToStore": 2 },
                { "_type": "ACTOR_TURRET", "_objectTemplates": [ "Raft" ], "_isActor": true, "_numberToStore": 1 } ])" +
                                       settings + "} } ] } ] } ] }");
        Game::Start();
    }
    ~PoolHubLocalTest() override { Game::Stop(); }

    static PoolHubLocal& Hub() { return *PoolHubLocal::_pInstance(); }

    TestAssets assets;
    Messages messages;
};

TEST_F(PoolHubLocalTest, FillsAnObjectAFrame) {
    Begin();
    std::vector<int> counts;
    const Transform& hub = Hub().transform();
    while (Hub()._pInitialisationState() != InitialisationState::FINISHED && counts.size() < 50) {
        EXPECT_FALSE(Hub().RequestPooledObject(ePooledTypeLocal::FX_SPLASH, true));
        Game::Step(0.02f);
        counts.push_back(hub.ChildCount());
    }
    EXPECT_EQ(counts.back(), 3);
    // A frame may add nothing, so equal counts pass, but a step from 1 to 3 would fail: the
    // cloning has to stay spread over the frames.
    for (size_t i = 1; i < counts.size(); ++i) EXPECT_LE(counts[i], counts[i - 1] + 1);
    EXPECT_THAT(messages.problems, Contains(HasSubstr("Init List has no object Set: 0")));
    EXPECT_THAT(messages.problems, Contains(HasSubstr("request for object instance from pool before pool is set up")));
}

TEST_F(PoolHubLocalTest, HandsOutTheLeastUsedFreeObject) {
    Begin(R"(, "_synchronousInit": true)");
    Game::RunFor(0.1f);
    using enum ePooledTypeLocal;
    const Ref<SceneObject> first = Hub().RequestPooledObject(FX_SPLASH, true);
    ASSERT_TRUE(first);
    // What is out no longer hangs under the hub, and it is still inactive: whoever asked for it
    // switches it on.
    EXPECT_FALSE(first->IsActive() || first->Parent());
    // With a type the hub looks in that pool alone and must refuse the splash; without one it
    // finds the right pool itself.
    EXPECT_FALSE(Hub().ReturnInstance(first->Id(), ACTOR_TURRET)) << "that is another pool";
    EXPECT_TRUE(Hub().ReturnInstance(first->Id()));
    const Ref<SceneObject> second = Hub().RequestPooledObject(FX_SPLASH, true);
    // The first splash has been used once and the second never, so the second comes next. Then the
    // first is the one still free, and a further request gives null because this hub was not told
    // to grow.
    EXPECT_NE(second, first);
    EXPECT_EQ(Hub().RequestPooledObject(FX_SPLASH, true), first.Get());
    EXPECT_FALSE(Hub().RequestPooledObject(FX_SPLASH, true)) << "all are in use";
    EXPECT_FALSE(Hub().RequestPooledObject(FX_HEAL_SHIP, true));
    EXPECT_THAT(messages.problems, Contains(HasSubstr("request for object that is not pooled: FX_HEAL_SHIP")));
}

TEST_F(PoolHubLocalTest, ActorsBeginAnewEachTime) {
    Begin(R"(, "_instantiateOnFailedRequest": true)");
    Game::RunFor(0.5f);
    auto take = [] { return Hub().RequestPooledObject(ePooledTypeLocal::ACTOR_TURRET, true)->Get<ActorLogicRaft>(); };
    ActorLogicRaft& raft = *take();
    EXPECT_NE(take(), &raft) << "the pool grows";
    raft.Object().SetActive(true);
    EXPECT_TRUE(raft._pIsAlive() && raft._pIsInUse());
    raft._pHealth(5);
    Hub().ReturnInstance(raft.Object().Id());
    EXPECT_FALSE(raft._pIsAlive() || raft._pIsInUse() || raft.Object().IsActive());
    // The second raft was never returned, so it counts as in use although nobody switched it on.
    // That leaves this one as the free raft, and switching it on must bring 100 health instead of
    // the old 5.
    ASSERT_EQ(take(), &raft);
    raft.Object().SetActive(true);
    EXPECT_EQ(raft._pHealth(), 100);
}

TEST_F(PoolHubLocalTest, EffectsGoBackWhenTheyHavePlayed) {
    Begin();
    Game::RunFor(0.5f);
    const Ref<SceneObject> splash = PoolHubLocal::ShowEffect(ePooledTypeLocal::FX_SPLASH, {1, 2, 3});
    // Cloned by hand and without a _poolType, it is destroyed when it has played, and the Ref then
    // reads as empty.
    const Ref<SceneObject> spray = Clone(Resources::Load<SceneObject>("Spray"));
    EXPECT_EQ(splash->transform().Position(), (Vec3{1, 2, 3}));
    EXPECT_TRUE(splash->IsActive());
    Game::RunFor(1);
    EXPECT_FALSE(splash->IsActive());
    EXPECT_TRUE(splash->Parent());
    EXPECT_FALSE(spray) << "it belongs to no pool";
}

TEST_F(PoolHubLocalTest, ASecondHubStaysEmpty) {
    Begin();
    Game::RunFor(0.5f);
    const Ref<PoolHubLocal> first = PoolHubLocal::_pInstance();
    auto* second = Clone(first.Get());
    // The clone may bring along objects of the first hub, so they are counted before it
    // initialises and compared afterwards, instead of expecting zero.
    const size_t objects = second->transform().Children().size();
    second->OnStartInitialising();
    EXPECT_EQ(second->OnUpdateInitialising(), InitialisationState::FINISHED);
    EXPECT_EQ(second->transform().Children().size(), objects);
    EXPECT_EQ(PoolHubLocal::_pInstance(), first);
}

// ---- in a room ----

constexpr int HubView = 50;
using enum ePooledTypeNetwork;

struct PoolHubNetworkTest : testing::Test, Crowd {
    PoolHubNetworkTest() {
        WriteRafts(assets);
        assets.Write("templates/PooledRaft.json", R"({ "name": "PooledRaft", "components": [ { "NetView": {} },
            { "ActorDataProject": { "_blueprintName": "Raft", "_initialisationType": "AT_CREATION", "_networkedActor": true } },
            { "ActorLogicRaft": {} }, { "ActorVisualRaft": {} }, { "ActorMessagesPooledRaft": {} } ] })");
        // It has a NetView but no IRoomInstantiatedObject, so the hub logs it and goes on with the
        // next entry.
        assets.Write("templates/Crate.json", R"({ "components": [ { "NetView": {} } ] })");
        assets.WriteScene("Start", R"({ "objects": [] })");
        // Two entries for the same type add up: ACTOR_BOAT_00 gets 3 + 1 rafts and ACTOR_BOAT_01
        // gets one, five in all. The view number 50 has to be the same as HubView, or Tell does
        // not reach the hub.
        assets.WriteScene("Arena", R"({ "objects": [ { "components": [ { "InitialisationFacade": {} } ], "children": [
            { "id": "hub", "name": "Hub", "components": [ { "InitialisationProxy": { "_targetScript": "#hub:PoolHubNetwork" } },
              { "NetView": { "_id": 50 } },
              { "PoolHubNetwork": { "_instantiateOnFailedRequest": true, "_objectsToInstantiate": [
                { "_type": "ACTOR_BOAT_04" },
                { "_type": "ACTOR_STORM", "_objectTemplateNames": [ "Crate" ], "_numberToStore": 3 },
                { "_type": "ACTOR_BOAT_00", "_objectTemplateNames": [ "PooledRaft" ], "_numberToStore": 3 },
                { "_type": "ACTOR_BOAT_00", "_objectTemplateNames": [ "PooledRaft" ], "_numberToStore": 1 },
                { "_type": "ACTOR_BOAT_01", "_objectTemplateNames": [ "PooledRaft" ], "_numberToStore": 1 } ] } } ] } ] } ] })");
        Game::Start();
        AddConnection();
    }
    // The link maker points into this fixture, so the game must stop here, before the Crowd base
    // and its party are destroyed.
    ~PoolHubNetworkTest() override { Game::Stop(); }

    void EnterAsHost() {
        Enter();
        Rooms::LoadRoomScene("Arena");
        Sail(1);
    }
    // Another player is host; this machine comes when it has made so many objects.
    void EnterAfter(int objects) {
        party.Join(2);
        party.Say(2, ToService::Scene{"Arena"});
        // Entered tells the scene number from before the Arena was set. Objects and calls carry
        // the number of the scene they belong to, so they need the next one.
        scene = party.Next<FromService::Entered>(2)->scene + 1;
        // Each raft is made in the room before the hub is told of it by its view: 300, 301 and so
        // on.
        for (int i = 0; i < objects; ++i) {
            party.Say(2, ToService::Make{.scene = uint16_t(scene), .view = uint16_t(300 + i), .path = "PooledRaft"});
            Tell("MessageReceive_PoolHost_InformOfPooledObjectCreation",
                 {300 + i, std::string("PooledRaft"), int(ACTOR_BOAT_00), true});
        }
    }
    // Calls are buffered by default, so what is told before this machine enters is replayed to it
    // when it does.
    void Tell(const std::string& name, std::vector<Value> arguments) { Say(2, HubView, name, std::move(arguments)); }
    static PoolHubNetwork& Hub() { return *PoolHubNetwork::_pInstance(); }
    // Numbers of the rafts that are out, and that hang.
    static std::string Rafts() {
        // Free rafts are inactive, so the search has to include inactive objects.
        std::string out, free;
        for (const auto* raft : SceneObject::FindAll<ActorMessagesPooledRaft>(true))
            (raft->Object().IsActive() ? out : free) += " " + ToText(raft->_pIdNetwork());
        return "out" + out + ", free" + free;
    }

    TestAssets assets;
    Messages messages;
};

TEST_F(PoolHubNetworkTest, TheHostFillsThePoolsAndHandsOut) {
    EnterAsHost();
    ASSERT_TRUE(Hub()._pFinishedInit());
    EXPECT_EQ(Rafts(), "out, free 301 302 303 304 305");
    EXPECT_THAT(messages.problems,
                Contains(HasSubstr("Object to pool has no IRoomInstantiatedObject, ignoring: Crate")));
    EXPECT_THAT(messages.problems, Contains(HasSubstr("Init List has no object Set: 0")));

    const Ref<SceneObject> raft = Hub().RequestPooledObject(ACTOR_BOAT_00, true);
    ASSERT_TRUE(raft);
    // The host knows at once which raft it gives, but the raft is switched on when the message has
    // come back from the server. The five frames below are enough for that, and for the return as
    // well.
    EXPECT_FALSE(raft->IsActive()) << "before the server has told everybody";
    Sail(0.1f);
    EXPECT_TRUE(raft->IsActive());
    Hub().MessageSend_PoolsAll_ReturnPooledActor(raft->Get<NetView>()->Id(), ACTOR_BOAT_00);
    Sail(0.1f);
    EXPECT_FALSE(raft->IsActive());
    EXPECT_NE(Hub().RequestPooledObject(ACTOR_BOAT_00, true), raft.Get()) << "the others were used less";
}

TEST_F(PoolHubNetworkTest, AnEmptyPoolGrowsByOneAtATime) {
    EnterAsHost();
    EXPECT_TRUE(Hub().RequestPooledObject(ACTOR_BOAT_01, true));
    // Unlike the local hub, this one gives null when it has to grow, and the new raft arrives
    // later. Three requests in vain must order one raft, not three, hence 5 + 1 = 6 below.
    for (int i = 0; i < 3; ++i) EXPECT_FALSE(Hub().RequestPooledObject(ACTOR_BOAT_01, true));
    Sail(0.1f);
    EXPECT_EQ(SceneObject::FindAll<ActorMessagesPooledRaft>(true).size(), 6u);
    EXPECT_TRUE(Hub().RequestPooledObject(ACTOR_BOAT_01, true));
    EXPECT_FALSE(Hub().RequestPooledObject(ACTOR_BOAT_01, true)) << "and again";
    Sail(0.1f);
    EXPECT_TRUE(Hub().RequestPooledObject(ACTOR_BOAT_01, true));
}

TEST_F(PoolHubNetworkTest, WhoComesLateHasTheSamePools) {
    EnterAfter(4);
    Tell("MessageReceive_PoolHost_InitialisationFinished", {});
    // Three go out and 301 comes back before this machine is there. It has to rebuild that from
    // the calls: 300 and 302 out, 301 and 303 free.
    for (const int raft : {300, 301, 302})
        Tell("MessageReceive_PoolHost_InformOfPoolRelease", {raft, int(ACTOR_BOAT_00), true});
    Tell("MessageReceive_PoolHost_ReturnPooledActor", {301, int(ACTOR_BOAT_00)});
    Enter();
    Sail(0.5f);
    EXPECT_EQ(Rafts(), "out 300 302, free 301 303");
    EXPECT_FALSE(Hub().RequestPooledObject(ACTOR_BOAT_00, true));
    EXPECT_THAT(messages.problems, Contains(HasSubstr("requesting from pool on non-host machine, should not happen")));

    party.service.Closed(2);
    Sail(0.1f);
    // Both 301 and 303 are free, but 301 has been used once. Getting 303 shows that the replayed
    // calls kept the use counts too, so the new host chooses as the old one would.
    const SceneObject* raft = Hub().RequestPooledObject(ACTOR_BOAT_00, true);
    ASSERT_TRUE(raft) << "the new host hands out";
    EXPECT_EQ(raft->Get<NetView>()->Id(), 303);
}

TEST_F(PoolHubNetworkTest, ANewHostFinishesWhatTheOldOneBegan) {
    EnterAfter(2);
    Enter();
    Sail(0.5f);
    // The other machine is host and has not said that it is done, so this hub waits instead of
    // filling the pools itself.
    EXPECT_FALSE(Hub()._pFinishedInit());
    party.service.Closed(2);
    Sail(0.5f);
    EXPECT_TRUE(Hub()._pFinishedInit());
    // The two rafts of the old host count: three more are made to reach 3 + 1 + 1, not five new
    // ones.
    EXPECT_EQ(SceneObject::FindAll<ActorMessagesPooledRaft>(true).size(), 5u);
}

TEST_F(PoolHubNetworkTest, OthersCanNotPlayTheHost) {
    EnterAsHost();
    party.Join(2);
    // The Arena is loaded already when player 2 enters, so here the number is right without the
    // step that EnterAfter needs.
    scene = party.Next<FromService::Entered>(2)->scene;
    const Ref<SceneObject> raft = Hub().RequestPooledObject(ACTOR_BOAT_00, true);
    Sail(0.1f);
    const std::string before = Rafts();
    // Player 2 is neither the host nor the owner of this raft, so none of these three calls may
    // move a raft in or out.
    Tell("MessageReceive_PoolHost_ReturnPooledActor", {raft->Get<NetView>()->Id(), int(ACTOR_BOAT_00)});
    Tell("MessageReceive_PoolHost_InformOfPoolRelease", {302, int(ACTOR_BOAT_00), true});
    Tell("MessageReceive_PoolHost_InformOfPooledObjectCreation", {302, std::string("PooledRaft"), 0, true});
    Sail(0.1f);
    EXPECT_EQ(Rafts(), before);

    // The same return is accepted once its sender owns the raft. The frames in between let the
    // change of owner arrive before the call.
    raft->Get<NetView>()->GiveTo(Rooms::FindPlayer(2));
    Sail(0.1f);
    Tell("MessageReceive_PoolHost_ReturnPooledActor", {raft->Get<NetView>()->Id(), int(ACTOR_BOAT_00)});
    Sail(0.1f);
    EXPECT_FALSE(raft->IsActive()) << "its owner may put it back";
}

TEST_F(PoolHubNetworkTest, AnActorGoesBackToItsPoolAndToTheHost) {
    EnterAsHost();
    party.Join(2);
    auto& raft = *Hub().RequestPooledObject(ACTOR_BOAT_00, true)->Get<ActorLogicRaft>();
    Sail(0.1f);
    raft._pPoolTypeNetwork(ACTOR_BOAT_00);
    const NetView& view = *raft.Object().Get<NetView>();
    raft._pActorMsgsProject()->TransferOwnershipImmediate(Rooms::FindPlayer(2));
    Sail(0.1f);
    EXPECT_EQ(view.OwnerNumber(), 2);
    // Player 2 owns the raft at this moment. Returning it must also bring the ownership back to
    // the host, who hands it out the next time.
    raft.ReturnActor();
    Sail(0.1f);
    EXPECT_EQ(view.OwnerNumber(), 1);
    EXPECT_FALSE(raft.Object().IsActive());
}

TEST_F(PoolHubNetworkTest, AnObjectThatIsNotThereIsOnlyLogged) {
    EnterAfter(0);
    Enter();
    Sail(0.5f);
    // No object with the view 777 was ever made, so the hub has nothing to put into the pool and
    // must carry on after logging it.
    Tell("MessageReceive_PoolHost_InformOfPooledObjectCreation",
         {777, std::string("PooledRaft"), int(ACTOR_BOAT_00), true});
    Sail(0.1f);
    EXPECT_THAT(messages.problems, Contains(HasSubstr("no room object PooledRaft with the view 777")));
}

}  // namespace
