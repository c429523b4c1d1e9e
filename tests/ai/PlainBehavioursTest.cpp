// Moves and attacks that any kind of actor can have.
#include <gtest/gtest.h>

#include "TestMinds.h"
#include "ai/BehaveMoveToDestination.h"
#include "ai/BehaveMoveToPosition.h"
#include "ai/BehaveReturnHome.h"
#include "ai/PathNodeGroup.h"
#include "runtime/core/Game.h"

namespace {

using Core = eBehaviourCore;

struct PlainBehavioursTest : testing::Test {
    PlainBehavioursTest() {
        WriteMinds(assets);
        Game::Start();
        raft = Launch({});
        brain = static_cast<BrainRaft*>(raft->_pBrain());
        Run(0.04f);
    }
    ~PlainBehavioursTest() override { Game::Stop(); }

    static Ref<ActorLogicTarget> Launch(Vec3 position) {
        return dynamic_cast<ActorLogicTarget*>(ActorDataBase::CreateActor("ThinkingRaft", position));
    }
    static void Run(float seconds) {
        for (int i = 0; i < int(seconds * 50 + 0.5f); ++i) Game::Step(0.02f);
    }
    template <class T>
    T& Push() {
        return static_cast<T&>(*brain->PushBehaviour(T::ID, eBType::MOVE));
    }
    int Move() const { return brain->GetCurrentBehaviourIdFromType(eBType::MOVE); }
    // Where it is sent, it is at once.
    void Arrive() {
        raft->_pPosition(brain->_pDestinationPos());
        Run(0.06f);
    }

    TestAssets assets;
    Ref<ActorLogicTarget> raft;
    Ref<BrainRaft> brain;
};

TEST_F(PlainBehavioursTest, GoesToAPointUnlessItIsHurt) {
    Push<BehaveMoveToPosition>()._pMoveToPos({0, 0, 50});
    Run(0.1f);
    EXPECT_EQ(brain->_pDestinationPos(), (Vec3{0, 0, 50}));
    Arrive();
    EXPECT_EQ(Move(), DRIFT);

    auto& careful = Push<BehaveMoveToPosition>();
    careful._pMoveToPos({});
    careful._pFiniahOnDamage(true);
    Run(0.1f);
    EXPECT_EQ(Move(), Core::MOVE_TO_POSIITON) << "it was sent nowhere";
    raft->_pHealth(50);
    Run(0.04f);
    EXPECT_EQ(Move(), DRIFT);
}

// How far away the target is, and whether it keeps still then, begins to follow or flees.
TEST_F(PlainBehavioursTest, KeepsItsDistanceToTheTarget) {
    const auto other = Launch({0, 0, 15});
    const auto goesWith = [&](float distance) {
        other->_pPosition({0, 0, distance});
        Run(0.1f);
        return brain->_pDestinationPos().z;
    };
    Run(1);
    brain->PushBehaviour(Core::MOVE_TO_TARGET, eBType::MOVE);
    EXPECT_EQ(goesWith(19), 0);
    EXPECT_EQ(goesWith(25), 25);
    EXPECT_EQ(goesWith(15), 25) << "it stops at two thirds";
    EXPECT_EQ(goesWith(13), 0);

    brain->PushBehaviour(Core::MOVE_WITHIN_RANGE, eBType::MOVE, true);
    EXPECT_EQ(goesWith(35), 0);
    EXPECT_EQ(goesWith(45), 45);
    EXPECT_EQ(goesWith(29), 0);
    EXPECT_EQ(goesWith(15), -25);
    EXPECT_EQ(goesWith(31), 0);
}

TEST_F(PlainBehavioursTest, ComesHomeAndDoesWhatItAlwaysDoes) {
    brain->_pHomePosition({30, 0, 0});
    Push<BehaveReturnHome>();
    Run(0.1f);
    Arrive();
    EXPECT_EQ(Move(), DRIFT);
    EXPECT_EQ(brain->GetBehaviourStackSizeOfType(eBType::MOVE), 1);
}

TEST_F(PlainBehavioursTest, FiresWhatItFaces) {
    const auto other = Launch({0, 0, 15});
    Run(1);
    brain->PushBehaviour(Core::ATTACK_RANGED_CORE, eBType::ATTACK);
    Run(0.1f);
    EXPECT_TRUE(brain->_pAttackRequested());
}

TEST_F(PlainBehavioursTest, WalksARouteToItsEnd) {
    auto& route = SceneObject::Create("Route").Add<PathNodeGroup>();
    route.transform().SetPosition({100, 0, 0});
    for (const float z : {0.f, 20.f, 40.f}) route.MakeNode({100, 0, z}, Vec3::Forward());
    for (const auto& [from, to] : {std::pair{0, 1}, {1, 0}, {1, 2}, {2, 1}}) route.MakeLink(from, to);
    ASSERT_TRUE(brain->DuvezConstructorScriptEnter(route));
    EXPECT_EQ(raft->_pPosition(), (Vec3{100, 0, 0}));
    Run(0.1f);
    EXPECT_EQ(brain->_pDestinationPos().z, 20);
    Arrive();
    EXPECT_EQ(brain->_pDestinationPos().z, 40);
    Arrive();
    EXPECT_EQ(Move(), DRIFT);
    EXPECT_EQ(brain->_pHomePosition(), (Vec3{100, 0, 40}));

    route.RemoveNode(1);
    EXPECT_EQ(route.GetRandomLink(0, -1), nullptr);
}

// ---- paths ----

// Straight along z, from 0 to 40.
struct StraightPath : PathAi {
    uint32_t _pUIdFirstPlot() const override { return 0; }
    const PathPlot* GetPlot(uint32_t) const override { return nullptr; }
    const PathPlot* _pLastPlot() const override {
        static const PathPlot last{{0, 0, 40}};
        return &last;
    }
    Vec3 GetPositionOnPath(uint32_t&, Vec3 position, float) const override { return {0, 0, position.z}; }
    Vec3 GetFollowPoint(uint32_t, Vec3 point, float lookAhead) const override { return point + Vec3{0, 0, lookAhead}; }
    float GetDistanceAlongPath(uint32_t, Vec3 position) const override { return position.z; }
};
struct QuickFinder : PathFinder {
    void SetUp(Vec3, Vec3, WpMap*, bool, int) override {}
    void _pDirection(Vec3) override {}
    bool StartSearch() override { return isWorking = true; }
    void Update() override { isWorking = false; }
    void StopPathFind(bool) override { isWorking = false; }
    bool _pIsWorking() const override { return isWorking; }
    bool _pHasFoundDestination() const override { return true; }
    std::unique_ptr<PathAi> TakePath() override { return std::make_unique<StraightPath>(); }

    bool isWorking = false;
};
struct Walk : BehaveMoveToDestTraversePath {
    int _pBehaviourType() const override { return FISH; }
};

TEST_F(PlainBehavioursTest, FollowsAPathUntilItArrivesOrIsStuck) {
    Walk walk;
    walk._pBrain(brain.Get());
    walk.InitialiseData();
    const auto step = [&](float z) {
        raft->_pPosition({0, 0, z});
        Run(0.02f);
        walk.Tick();
    };
    EXPECT_TRUE(walk.MoveToDestUsingPathFinder(std::make_unique<QuickFinder>()));
    for (float z = 0; z < 36; z += 0.5f) step(z);
    EXPECT_NEAR(brain->_pFollowPos().z, 35.5f, 0.1f);
    EXPECT_FALSE(walk._pIsFinishedPathTraversal());
    step(39);
    EXPECT_TRUE(walk._pIsFinishedPathTraversal());
    EXPECT_FALSE(walk._pIsFinishedInError());

    walk.MoveToDestUsingPathFinder(std::make_unique<QuickFinder>());
    for (int i = 0; i < 160; ++i) step(10);
    EXPECT_TRUE(walk._pIsFinishedInError());
}

}  // namespace
