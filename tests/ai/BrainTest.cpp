// Brains: their stacks of behaviours, and how they come to their targets.
#include "ai/BrainActorBase.h"

#include <gtest/gtest.h>

#include "Messages.h"
#include "TestMinds.h"
#include "ai/BehavePool.h"
#include "runtime/core/Game.h"

namespace {

// One thinking raft at the origin of a running game. The blueprints are written before the start,
// and the destructor stops the game while the assets still exist.
class BrainTest : public testing::Test {
protected:
    BrainTest() {
        WriteMinds(assets);
        Game::Start();
        raft = Launch({});
        brain = static_cast<BrainRaft*>(raft->_pBrain());
    }
    ~BrainTest() override { Game::Stop(); }

    static Ref<ActorLogicTarget> Launch(Vec3 position) {
        return dynamic_cast<ActorLogicTarget*>(ActorDataBase::CreateActor("ThinkingRaft", position));
    }
    // Fifty frames a second; adding 0.5 rounds to the nearest whole, so 0.1 s gives 5 frames and
    // 0.04 s gives 2.
    static void Run(float seconds) {
        for (int i = 0; i < int(seconds * 50 + 0.5f); ++i) Game::Step(0.02f);
    }
    // Lists the ids from the top down by popping them, so the stack is empty afterwards.
    std::vector<int> Stack(eBType type) {
        std::vector<int> ids;
        while (brain->HasBehaviourOfType(type)) {
            ids.push_back(brain->GetCurrentBehaviourIdFromType(type));
            brain->PopBehaviour(ids.back(), type);
        }
        return ids;
    }

    TestAssets assets;
    Ref<ActorLogicTarget> raft;
    Ref<BrainRaft> brain;
};

TEST_F(BrainTest, BehavioursCoverAndReplaceEachOther) {
    using enum eBType;
    EXPECT_EQ(brain->GetCurrentBehaviourIdFromType(MOVE), DRIFT) << "the blueprint's default";
    auto* first = static_cast<BehaveCounting*>(brain->PushBehaviour(ROW, MOVE));
    // A behaviour can run once in a brain, whatever the type it is asked for; the second push
    // gives null.
    EXPECT_EQ(brain->PushBehaviour(ROW, ATTACK), nullptr) << "it runs already";
    auto* second = static_cast<BehaveCounting*>(brain->PushBehaviour(FISH, MOVE));
    Run(0.1f);
    // Only the top of a stack is updated: FISH gets the 5 frames, while ROW waits below it.
    EXPECT_EQ(first->updates, 0);
    EXPECT_EQ(second->updates, 5);
    second->Finish();
    EXPECT_EQ(second->shutdowns, 1);
    // Finish() takes effect without another step: it is shut down once and has let go of its
    // brain, which leaves it free for the next push.
    EXPECT_EQ(second->_pBrain(), nullptr);
    Run(0.1f);
    EXPECT_EQ(first->updates, 5);
    // With true the new behaviour takes the place of the top one, so ROW is gone and FISH lies
    // right on DRIFT. The same object comes back, not a new one.
    EXPECT_EQ(brain->PushBehaviour(FISH, MOVE, true), second) << "used again";
    EXPECT_EQ(Stack(MOVE), (std::vector{int(FISH), int(DRIFT)}));
    // Stack() has just emptied the moves, so the default is put there afresh.
    brain->PushBehaviour(eBehaviourCore::USE_DEFAULT, MOVE);
    EXPECT_EQ(Stack(MOVE), std::vector{int(DRIFT)});
}

TEST_F(BrainTest, UnknownBehavioursAreToldAndLeftOut) {
    Messages messages;
    EXPECT_EQ(brain->PushBehaviour(99, eBType::MISC1), nullptr);
    EXPECT_EQ(brain->PushBehaviour(ROW, eBType::NUM_BTYPE), nullptr);
    EXPECT_EQ(brain->GetBehaviourEnumFromNameString("USE_DEFAULT"), 0);
    // The name has to match the enum letter by letter, with its odd spelling.
    EXPECT_EQ(brain->GetBehaviourEnumFromNameString("MOVE_TO_POSIITON"), 7);
    EXPECT_EQ(messages.problems.size(), 4);
}

TEST_F(BrainTest, ThePoolDoesNotGrowFromLifeToLife) {
    // One life: switched off and on again, then a behaviour is pushed over what the brain begins
    // with.
    const auto live = [&] {
        raft->Object().SetActive(false);
        raft->Object().SetActive(true);
        brain->PushBehaviour(ROW, eBType::MOVE);
        Run(0.1f);
    };
    live();
    // Counted after a first life, which may still have to fill the pool; the next 20 must do with
    // what is there.
    const int count = BehavePool::_pInstance()._pCount();
    for (int i = 0; i < 20; ++i) live();
    EXPECT_EQ(BehavePool::_pInstance()._pCount(), count);
    raft->OnDeath(false, 0, -1);
    // A death clears the stack down to the default.
    EXPECT_FALSE(brain->HasBehaviourOfType(eBType::MOVE));
}

TEST_F(BrainTest, TheNearestThreatIsTheTargetUntilItDies) {
    // The farther one is launched first, so being known first cannot be what makes the nearer one
    // the target.
    const auto far = Launch({0, 0, 30}), near = Launch({0, 0, 10}), beyond = Launch({0, 0, 200});
    Run(1);
    EXPECT_EQ(brain->_pIdActorBestTarget(), near->_pIdActor());
    EXPECT_NEAR(brain->_pTargetInfo()._distToTarget, 10, 0.01f);
    EXPECT_EQ(brain->_pKnowledgeSys()->_pKnowledgeList().size(), 2) << "the third is out of sight";
    near->OnDeath(false, 0, -1);
    Run(0.04f);
    EXPECT_EQ(brain->_pIdActorBestTarget(), far->_pIdActor());
    // The time starts anew with the new target; two frames are 0.04 s.
    EXPECT_LT(brain->_pTimeSinceTargetAssigned(), 0.05f);
    far->isTargetable = false;
    Run(0.04f);
    EXPECT_EQ(brain->_pIdActorBestTarget(), -1);
    EXPECT_FALSE(brain->_pHasTarget());
}

TEST_F(BrainTest, NothingIsLeftOfATargetThatIsGoneNorOfTheLastLife) {
    const auto first = Launch({0, 0, 10}), second = Launch({0, 0, 30});
    Run(1);
    // Destroyed without dying first, so the brain cannot count on a death to tell it.
    Destroy(first->Object());
    Run(0.04f);
    EXPECT_EQ(brain->_pIdActorBestTarget(), second->_pIdActor());
    EXPECT_LT(brain->_pTimeSinceTargetAssigned(), 0.05f);
    raft->Object().SetActive(false);
    // Moved away while the raft is switched off; a target after that could come only from the life
    // before.
    second->_pPosition({0, 0, 500});
    raft->Object().SetActive(true);
    Run(0.1f);
    EXPECT_FALSE(brain->_pHasTarget());
    EXPECT_EQ(brain->_pTargetInfo()._distToTarget, 0);
}

TEST_F(BrainTest, WhatIsNoLongerSensedIsForgottenAfterAWhile) {
    const auto other = Launch({0, 0, 10});
    Run(1);
    other->_pPosition({0, 0, 500});
    Run(1.5f);
    // After 1.5 s it is still remembered, after 3.5 s no longer.
    EXPECT_TRUE(brain->_pHasTarget());
    Run(2);
    EXPECT_FALSE(brain->_pHasTarget());
}

TEST_F(BrainTest, ArrivesWithinItsRange) {
    // The range is 1 m, so standing at 39 is enough for 40.
    EXPECT_TRUE(brain->IssueMoveOrder({0, 0, 40}, 1));
    EXPECT_FALSE(brain->_pIsAtCurrentDestination());
    raft->_pPosition({0, 0, 39});
    Run(0.1f);
    EXPECT_TRUE(brain->_pIsAtCurrentDestination());
}

TEST(KnowledgeTest, WhatMattersMoreComesFirst) {
    const auto known = [](int id, float threat, eSense sense, float distance) {
        Knowledge knowledge;
        knowledge._idKnowledge = id;
        knowledge._threatValue = threat;
        knowledge._senseType = sense;
        knowledge._distanceSqrd = distance;
        return knowledge;
    };
    // The ids are the expected places. Threat goes first, so 10 wins even with an INVALID sense;
    // then VISION comes before RADAR although it is farther (5 against 1); then the nearer one;
    // and between equals the lower id.
    std::vector<Knowledge> list{known(6, 1, eSense::VISION, 9), known(5, 9, eSense::RADAR, 4),
                                known(4, 9, eSense::RADAR, 4),  known(3, 9, eSense::RADAR, 1),
                                known(2, 9, eSense::VISION, 5), known(1, 10, eSense::INVALID, 99)};
    std::sort(list.begin(), list.end());
    for (int i = 0; i < 6; ++i) EXPECT_EQ(list[size_t(i)]._idKnowledge, i + 1);
}

}  // namespace
