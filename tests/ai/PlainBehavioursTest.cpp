// Moves and attacks that any kind of actor can have.
#include <gtest/gtest.h>

#include "TestMinds.h"
#include "ai/BehaveAttackCore.h"
#include "ai/BehaveMoveToDestination.h"
#include "ai/BehaveMoveToPosition.h"
#include "ai/BehaveReturnHome.h"
#include "ai/PathNodeGroup.h"
#include "ai/navigation/PathTraverser.h"
#include "navigation/TestMap.h"
#include "runtime/core/Game.h"

namespace {

using Core = eBehaviourCore;

// A thinking raft at the origin that goes nowhere by itself: the tests read where its brain wants
// to go and put it there.
struct PlainBehavioursTest : testing::Test {
    PlainBehavioursTest() {
        WriteMinds(assets);
        Game::Start();
        raft = Launch({});
        brain = static_cast<BrainRaft*>(raft->_pBrain());
        // Two frames, so that the brain has begun before a test pushes anything.
        Run(0.04f);
    }
    ~PlainBehavioursTest() override { Game::Stop(); }

    static Ref<ActorLogicTarget> Launch(Vec3 position) {
        return dynamic_cast<ActorLogicTarget*>(ActorDataBase::CreateActor("ThinkingRaft", position));
    }
    static void Run(float seconds) {
        for (int i = 0; i < int(seconds * 50 + 0.5f); ++i) Game::Step(0.02f);
    }
    // T::ID has to belong to T, as the cast checks nothing, and T must not be running already,
    // since such a push gives null.
    template <class T>
    T& Push() {
        return static_cast<T&>(*brain->PushBehaviour(T::ID, eBType::MOVE));
    }
    int Move() const { return brain->GetCurrentBehaviourIdFromType(eBType::MOVE); }
    // Where it is sent, it is at once.
    void Arrive() {
        raft->_pPosition(brain->_pDestinationPos());
        // Three frames in which the brain can notice the arrival and the next move can begin.
        Run(0.06f);
    }

    TestAssets assets;
    Ref<ActorLogicTarget> raft;
    Ref<BrainRaft> brain;
};

TEST_F(PlainBehavioursTest, GoesToAPointUnlessItIsHurt) {
    // Once it has arrived, the move ends by itself and the default shows again.
    Push<BehaveMoveToPosition>()._pMoveToPos({0, 0, 50});
    Run(0.1f);
    EXPECT_EQ(brain->_pDestinationPos(), (Vec3{0, 0, 50}));
    Arrive();
    EXPECT_EQ(Move(), DRIFT);

    auto& careful = Push<BehaveMoveToPosition>();
    careful._pMoveToPos({});
    // Nothing else can end this move, because it has no place to reach; the loss of health from
    // 100 to 50 has to do it.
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
    // Puts the target on the z axis and gives the z the raft wants to go to. The raft stays at 0,
    // so 0 means keeping still.
    const auto goesWith = [&](float distance) {
        other->_pPosition({0, 0, distance});
        Run(0.1f);
        return brain->_pDestinationPos().z;
    };
    Run(1);
    brain->PushBehaviour(Core::MOVE_TO_TARGET, eBType::MOVE);
    // It sets off somewhere between 19 and 25 m and stops only between 15 and 13. In the gap it
    // goes on with what it was doing, so 15 still gives the old goal of 25; without the gap it
    // would start and stop at one edge.
    EXPECT_EQ(goesWith(19), 0);
    EXPECT_EQ(goesWith(25), 25);
    EXPECT_EQ(goesWith(15), 25) << "it stops at two thirds";
    EXPECT_EQ(goesWith(13), 0);

    brain->PushBehaviour(Core::MOVE_WITHIN_RANGE, eBType::MOVE, true);
    // This one also keeps from coming too near. At 45 it follows; at 15 it flees to -25, which is
    // 40 m from the target on the raft's far side; 29 and 31 lie between and stop it.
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
    // The default was uncovered and not pushed a second time.
    EXPECT_EQ(brain->GetBehaviourStackSizeOfType(eBType::MOVE), 1);
}

TEST_F(PlainBehavioursTest, FiresWhatItFaces) {
    // Straight ahead of the raft, which looks along z.
    const auto other = Launch({0, 0, 15});
    Run(1);
    brain->PushBehaviour(Core::ATTACK_RANGED_CORE, eBType::ATTACK);
    Run(0.1f);
    EXPECT_TRUE(brain->_pAttackRequested());

    // Pushes with true, so the attack of whichever actor is given replaces the one it had.
    const auto fight = [](const ActorLogicBase& actor) {
        BehaveBase* const pushed = actor._pBrain()->PushBehaviour(Core::ATTACK_MELEE_CORE, eBType::ATTACK, true);
        return static_cast<BehaveAttackMeleeCore*>(pushed);
    };
    fight(*raft)->_pNumMeleeAttacks(2);
    // Goes back to the pool before the other raft asks, so that one can be handed the same object;
    // the 2 attacks set on it must not come along.
    brain->RemoveBehaviour(eBType::ATTACK);
    EXPECT_FALSE(fight(*other)->_pHasMeleeAttacks()) << "those of who had it before";
}

TEST_F(PlainBehavioursTest, WalksARouteToItsEnd) {
    auto& route = SceneObject::Create("Route").Add<PathNodeGroup>();
    route.transform().SetPosition({100, 0, 0});
    // Three places 20 m apart, linked both ways, so at the middle one the raft could also turn
    // back.
    for (const float z : {0.f, 20.f, 40.f}) route.MakeNode({100, 0, z}, Vec3::Forward());
    for (const auto& [from, to] : {std::pair{0, 1}, {1, 0}, {1, 2}, {2, 1}}) route.MakeLink(from, to);
    ASSERT_TRUE(brain->DuvezConstructorScriptEnter(route));
    // Entering the route puts the raft on its first node at once, without sailing there.
    EXPECT_EQ(raft->_pPosition(), (Vec3{100, 0, 0}));
    Run(0.1f);
    EXPECT_EQ(brain->_pDestinationPos().z, 20);
    Arrive();
    // It goes on to 40 and not back to 0, although a link leads there too.
    EXPECT_EQ(brain->_pDestinationPos().z, 40);
    Arrive();
    EXPECT_EQ(Move(), DRIFT);
    // The end of the route becomes its new home.
    EXPECT_EQ(brain->_pHomePosition(), (Vec3{100, 0, 40}));

    // The links of a node go with it, which leaves the first node none to choose from.
    route.RemoveNode(1);
    EXPECT_EQ(route.GetRandomLink(0, -1), nullptr);

    EXPECT_TRUE(route.HasHeadNode());
    route.SetHeadNode(-1);
    EXPECT_FALSE(route.HasHeadNode());
    EXPECT_TRUE(brain->DuvezConstructorScriptEnter(route)) << "then at the first node";
}

// ---- paths ----

struct Walk : BehaveMoveToDestTraversePath {
    int _pBehaviourType() const override { return FISH; }
};

struct WalkingTest : PlainBehavioursTest {
    WalkingTest() { Run(0.2f); }  // the map loads
    // To the end of a row of places along z, from 0 to 40.
    std::unique_ptr<PathFinder> Search(Vec3 from = {}) const {
        auto finder = PathFinderPool::GetPathFinder();
        finder->SetUp(from, {0, 0, 40}, &*row, true);
        return finder;
    }
    // Both ways to follow a path: the framework's, and that of those who go ashore.
    template <class Begin, class Tick, class Follower>
    void ArrivesOrIsStuck(Follower& walk, Begin begin, Tick tick) {
        // The order of a frame: the raft is placed, the game steps, then the follower is ticked by
        // hand, as the brain does not run it.
        const auto step = [&](float z) {
            raft->_pPosition({0, 0, z});
            Run(0.02f);
            tick();
        };
        step(0);
        EXPECT_TRUE(begin(Search()));
        // Half a metre a frame, up to 35.5. The point to follow has to run ahead of the raft, and
        // the walk may not end before the raft is near the last place.
        for (float z = 0; z < 36; z += 0.5f) step(z);
        EXPECT_GT(brain->_pFollowPos().z, 35);
        EXPECT_FALSE(walk._pIsFinishedPathTraversal());
        // One metre from the end is near enough.
        step(39);
        EXPECT_TRUE(walk._pIsFinishedPathTraversal());
        EXPECT_FALSE(walk._pIsFinishedInError());

        begin(Search());
        for (int i = 0; i < 10; ++i) step(10);
        // Without a finder nothing begins, and the follower has to bear the tick that comes after.
        EXPECT_FALSE(begin(nullptr));
        step(10);
        begin(Search());
        // 160 frames on one spot are 3.2 s, after which it gives up. The 10 frames of the walk
        // before were just 0.2 s.
        for (int i = 0; i < 160; ++i) step(10);
        EXPECT_TRUE(walk._pIsFinishedInError());

        // Below all places the search finds no beginning.
        brain->_pFollowPos({});
        // The follow position was set to zero just before, so a path left over from the last walk
        // would show at once as another value.
        begin(Search({0, -5, 0}));
        for (int i = 0; i < 10; ++i) step(10);
        EXPECT_FALSE(walk._pIsFinishedPathTraversal());
        EXPECT_EQ(brain->_pFollowPos(), Vec3()) << "the way from before does not come back";
    }

    // Five places 10 m apart, with links between neighbours, so there is one way from 0 to 40.
    const TestMap row{{{}, {0, 0, 10}, {0, 0, 20}, {0, 0, 30}, {0, 0, 40}}, {{0, 1}, {1, 2}, {2, 3}, {3, 4}}};
};

TEST_F(WalkingTest, FollowsAPathUntilItArrivesOrIsStuck) {
    Walk walk;
    // Built by hand and not pushed, so it has to be given its brain before InitialiseData().
    walk._pBrain(brain.Get());
    walk.InitialiseData();
    ArrivesOrIsStuck(
        walk, [&](auto finder) { return walk.MoveToDestUsingPathFinder(std::move(finder)); }, [&] { walk.Tick(); });

    walk.MoveToDestUsingPathFinder(Search());
    // First 25 m/s, then from z = 12 just 0.02 m a frame, or 1 m/s. The last 6 m take about 6 s,
    // longer than the standstill that counted as stuck above, so steady progress has to be what is
    // judged.
    for (float z = 0; z < 18; z += z < 12 ? 0.5f : 0.02f) {
        raft->_pPosition({0, 0, z});
        Run(0.02f);
        walk.Tick();
    }
    EXPECT_FALSE(walk._pIsFinishedInError()) << "slow is not stuck";
}

TEST_F(WalkingTest, ATraverserDoesSoToo) {
    // Takes its brain when it is made and needs no further set-up; from there it must pass the
    // same steps as the framework's walk.
    PathTraverser walk(*brain);
    ArrivesOrIsStuck(
        walk, [&](auto finder) { return walk.TraverseToDestUsingPathFinder(std::move(finder)); },
        [&] { walk.UpdateTraversal(); });
}

}  // namespace
