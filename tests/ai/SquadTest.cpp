// How the members of a squad share out their targets.
#include "ai/SquadBase.h"

#include <gtest/gtest.h>

#include "TestMinds.h"
#include "runtime/core/Game.h"

namespace {

// Turns nobody away, as member or as target, so each result rests on how SquadBase itself shares
// out.
class TrialSquad : public SquadBase {
    DESCRIBED(TrialSquad)
protected:
    bool CanMemberBeAddedToThisSquad(const ActorLogicBase&) const override { return true; }
    bool CanTargetBeAddedToThisSquad(const ActorLogicBase&) const override { return true; }
    bool IsValidTarget(int) const override { return true; }
};
DESCRIBE(TrialSquad, SquadBase)

struct SquadTest : testing::Test {
    SquadTest() {
        WriteMinds(assets);
        Game::Start();
        squad = SceneObject::Create("Squad").Add<TrialSquad>();
        for (int& member : members) {
            ActorLogicBase* const actor = ActorDataBase::CreateActor("ThinkingRaft", {500, 0, 0});
            actor->_pBrain()->ShutDown();  // the test chooses
            squad->AddMember(actor);
            member = actor->_pIdActor();
        }
        for (int& target : targets) target = ActorDataBase::CreateActor("ThinkingRaft", {-500, 0, 0})->_pIdActor();
    }
    ~SquadTest() override { Game::Stop(); }

    // What the member goes for when it knows of the first target and, less dangerous, of the second.
    int Choose(int member, float threat = 20) {
        // The second threat lies one below the first: by default they are 20 and 19, so a member
        // with a free choice goes for the first.
        std::vector<Knowledge> known(2);
        for (size_t i = 0; i < 2; ++i) {
            known[i]._idActorTarget = targets[i];
            known[i]._threatValue = threat - float(i);
        }
        return squad->IssueBestTargetFromCollection(known, member);
    }
    static void Run(float seconds) {
        // Adding a half before the cut to int rounds to the nearest step, so a product just short
        // of a whole number doesn't lose one: 0.1 seconds make 5 steps of 0.02.
        for (int i = 0; i < int(seconds * 50 + 0.5f); ++i) Game::Step(0.02f);
    }

    TestAssets assets;
    Ref<TrialSquad> squad;
    int members[2], targets[2];
};

TEST_F(SquadTest, EachTakesATargetOfItsOwnUnlessItMattersMuchMore) {
    EXPECT_EQ(Choose(members[0]), targets[0]);
    // A threat of 22 against the other member's claim of 20 is too small a lead to take the target
    // over; 40 is enough below, once two seconds have passed.
    EXPECT_EQ(Choose(members[1], 22), targets[1]) << "the first is taken";
    Run(1);
    EXPECT_EQ(Choose(members[1], 40), targets[1]) << "it stays with a fresh one";
    Run(1);
    EXPECT_EQ(Choose(members[1], 40), targets[0]);
    EXPECT_EQ(squad->IsMemberTargeting(members[0]), -1) << "the weaker claim is off";
    EXPECT_TRUE(squad->CanBeAttacked(targets[0], members[1]));
    squad->UpdateAttackStatus(members[1], true);
    EXPECT_FALSE(squad->CanBeAttacked(targets[0]));
    // No knowledge means no target: the answer is -1 and the member's own claim goes too. The
    // other member had lost its claim before, so the squad is left with no targets.
    EXPECT_EQ(squad->IssueBestTargetFromCollection({}, members[1]), -1);
    EXPECT_EQ(squad->_pNumTargets(), 0);
}

TEST_F(SquadTest, ATargetThatTheSquadHasForgottenCountsAnew) {
    // The second round would fail if RemoveTarget left a trace of the first, since AddTargeter has
    // to succeed again for the same pair.
    for (int twice = 0; twice < 2; ++twice) {
        EXPECT_TRUE(squad->AddTargeter(members[0], targets[0], 5));
        Run(0.1f);
        EXPECT_TRUE(squad->IsTargetOfSquad(targets[0]));
        squad->RemoveTarget(targets[0]);
    }
}

TEST_F(SquadTest, WhoSinksLeavesIt) {
    ActorDataBase::FindActor(members[0])->OnDeath(false, 0, -1);
    EXPECT_FALSE(squad->IsMemberOfSquad(members[0]));
    EXPECT_EQ(squad->GetNearestSquadMember({}), members[1]);
    Destroy(squad->Object());
    Run(0.1f);
    EXPECT_FALSE(ActorDataBase::FindActor(members[1])->_pIsInUse()) << "it goes with its squad";
}

}  // namespace
