// Actors that only this machine knows: their lives from pool to pool.
#include <gtest/gtest.h>
#include <malloc.h>

#include "Messages.h"
#include "TestActors.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

namespace {

class ActorTest : public testing::Test {
protected:
    ActorTest() {
        WriteRafts(assets);
        Game::Start();
    }
    ~ActorTest() override { Game::Stop(); }

    // The cast to a reference throws std::bad_cast if the template's logic is of another class, so
    // a wrong template ends the test here.
    static ActorLogicRaft& Launch(Vec3 position = {}) {
        return dynamic_cast<ActorLogicRaft&>(*ActorDataBase::CreateActor("Raft", position));
    }
    // The 77 is the number of the one who hits. It comes back as `killer` when a raft dies.
    static void Hit(ActorLogicBase& actor, float amount) { actor.TakeDamage(amount, {}, {}, 77, false, 0); }
    // A part of a step is cut off: Run(0.1f) makes five steps of 0.02 s, Run(0.01f) none.
    static void Run(float seconds) {
        for (int i = 0; i < int(seconds * 50); ++i) Game::Step(0.02f);
    }

    TestAssets assets;
};

TEST_F(ActorTest, EachActivationIsANewLife) {
    ActorLogicRaft& raft = Launch({3, 0, 4});
    const auto& data = *raft._pActorData();
    EXPECT_EQ(raft._pIdActor(), 1001);
    EXPECT_EQ(Launch()._pIdActor(), 1002);
    EXPECT_EQ(raft._pHealth(), 100);
    EXPECT_EQ(data._pFlagsBase(), 0) << "until the first physics step";
    Run(1);
    EXPECT_EQ(data._pFlagsBase(), 3);
    EXPECT_NEAR(raft._pTimeAlive(), 1, 0.05f);

    // The raft is damaged first, so that a full 100 after switching it off and on can only come
    // from the new life. The id outlives the change.
    Hit(raft, 30);
    raft.Object().SetActive(false);
    raft.Object().SetActive(true);
    EXPECT_EQ(raft._pHealth(), 100);
    EXPECT_EQ(raft._pTimeAlive(), 0);
    EXPECT_EQ(raft._pIdActor(), 1001);
}

TEST_F(ActorTest, ALivingActorNoticesNothingWhenItIsCopied) {
    ActorLogicRaft& raft = Launch();
    Hit(raft, 30);
    const ActorLogicBase* const copy = ActorDataBase::CreateActor(&raft.Object(), {5, 0, 0}, Quat());
    EXPECT_EQ(copy->_pHealth(), 100);
    EXPECT_EQ(raft._pHealth(), 70);
}

TEST_F(ActorTest, DamageThatTakesAllHealthKillsOnce) {
    ActorLogicRaft& raft = Launch();
    Run(0.1f);
    std::vector<float> told;
    int deaths = 0;
    raft._OnActorDamageThis.Add([&](float amount, int, int) { told.push_back(amount); });
    ActorLogicBase::_OnActorDeathAny.Add([&](int actor, int killer) { deaths += actor == 1001 && killer == 77; });
    // 40 leaves 60 of 100. NAN and INFINITY are neither told nor taken off, the next 60 kills, and
    // the last 10 meets a dead raft and is not told either.
    for (const float amount : {40.f, NAN, INFINITY, 60.f, 10.f}) Hit(raft, amount);
    EXPECT_EQ(told, (std::vector<float>{40, 60}));
    EXPECT_EQ(deaths, 1);
    EXPECT_TRUE(raft._pIsDead());
    EXPECT_EQ(static_cast<ActorVisualRaft&>(*raft._pActorVis()).deaths, 1);

    // The template's `_timeDeath` is 2: after 1.9 s the wreck is still known, after 2.1 s it is
    // gone.
    Run(1.9f);
    EXPECT_TRUE(ActorDataBase::ActorExists(1001));
    Run(0.2f);
    EXPECT_FALSE(ActorDataBase::ActorExists(1001));
    EXPECT_TRUE(ActorDataBase::_pActorIds().empty());
}

TEST_F(ActorTest, WithARespawnTimeItComesBackAndWaitsAgain) {
    ActorLogicRaft& raft = Launch();
    raft.SetRespawnTime(1);
    Run(0.1f);
    for (int life = 0; life < 2; ++life) {
        Hit(raft, 100);
        // The respawn time of 1 s comes on top of the 2 s of death, so the raft is still dead at
        // 2.9 s and alive at 3.1 s. The second round shows that the wait starts anew with each
        // death.
        Run(2.9f);
        EXPECT_TRUE(raft._pIsDead());
        Run(0.2f);
        EXPECT_TRUE(raft._pIsAlive());
        EXPECT_EQ(raft._pHealth(), 100);
    }
}

TEST_F(ActorTest, WithoutAMaximumOfHealthItIsImmune) {
    ActorLogicRaft& rock = Launch();
    rock._pDataBlueprint(DataBlueprints::BlueprintManager::GetBlueprint("Rock"));
    // The Rock blueprint has no properties, so none sets a maximum of health and it stays at -1.
    // The hit still reaches the visual part, but takes no life.
    auto* made = ActorDataBase::CreateActor("Raft", {}, DataBlueprints::BlueprintManager::GetBlueprint("Rock"));
    EXPECT_EQ(made->_pHealthMax(), -1);
    Run(0.1f);
    Hit(*made, 1000);
    EXPECT_TRUE(made->_pIsAlive());
    EXPECT_EQ(static_cast<ActorVisualRaft&>(*made->_pActorVis()).hits, 1);
}

TEST_F(ActorTest, ChildrenLiveAndGoWithTheirParent) {
    ActorLogicRaft& parent = Launch();
    // Held by a Ref, because the child is destroyed within the test: the Ref then tests as false,
    // where a plain reference would dangle.
    const Ref<ActorLogicBase> child = Launch();
    child->Object().SetActive(false);
    // Registering the same child twice must do no harm.
    for (int twice = 0; twice < 2; ++twice) parent.RegisterChildActor(child.Get());
    parent.Object().SetActive(false);
    parent.Object().SetActive(true);
    EXPECT_TRUE(child->Object().IsActive());
    parent.ReturnActor();
    Run(0.1f);
    EXPECT_FALSE(child);
}

TEST_F(ActorTest, MotionIsMeasuredAndStandsStillWithTheClock) {
    ActorLogicRaft& raft = Launch({50, 0, 0});
    raft.drift = {0, 0, 5};
    Run(0.2f);
    EXPECT_NEAR(raft._pSpeed(), 5, 0.01f);
    // The blueprint's top speed is 10, so a drift of 5 is half of it.
    EXPECT_NEAR(raft._pActorVis()->_pSpeedNormalised(), 0.5f, 0.01f);
    // With a scale of 0 a step takes no time and covers no distance. The speed measured before has
    // to stay, as there is nothing to divide by.
    Time::SetScale(0);
    Game::Step(0.02f);
    EXPECT_NEAR(raft._pSpeed(), 5, 0.01f);
    Time::SetScale(1);

    raft.Teleport(Vec3{9, 0, 9}, Vec3::Right());
    Run(0.1f);
    EXPECT_EQ(static_cast<ActorVisualRaft&>(*raft._pActorVis()).teleports, 1);
    EXPECT_FALSE(raft._pActorData()->CheckFlag(eFlagsActorBase::HAS_TELEPORTED));
}

// Half of them are made anew for each match, the others wait in a pool.
TEST_F(ActorTest, MatchAfterMatchTakesNoMoreMemory) {
    std::vector<Ref<ActorLogicBase>> pooled;
    for (int i = 0; i < 8; ++i) pooled.emplace_back(Launch());
    const auto playMatches = [&](int count) {
        while (count-- > 0) {
            for (const auto& actor : pooled) actor->Object().SetActive(true);
            for (int i = 0; i < 8; ++i) Launch().drift = {1, 0, 0};
            Run(0.2f);
            // The ids are copied, so that the loop does not depend on whether a death changes the
            // list while it runs.
            for (const int id : std::vector(ActorDataBase::_pActorIds())) Hit(*ActorDataBase::FindActor(id), 100);
            Run(1);
            // The pooled rafts are switched off 1 s after their death, before the 2 s are over,
            // and so live on for the next match. The new ones get 2.2 s in all and are gone by
            // then.
            for (const auto& actor : pooled) actor->Object().SetActive(false);
            Run(1.2f);
        }
        return mallinfo2().uordblks;
    };
    // The first twenty matches let containers and caches grow to their size. The thousand after
    // them make 8000 new rafts, so 10000 bytes more allow hardly more than one byte for each.
    const size_t before = playMatches(20);
    EXPECT_LE(playMatches(1000), before + 10000);
    EXPECT_EQ(ActorDataBase::_pActorDict().size(), 8);
}

TEST_F(ActorTest, WhatIsNoActorIsNotMade) {
    // A template that exists but has no components, and so no actor. The count of transforms shows
    // that nothing is left over from the attempt.
    assets.Write("templates/Barrel.json", R"({"name": "Barrel"})");
    const size_t before = SceneObject::FindAll<Transform>(true).size();
    for (const char* name : {"", "Nothing", "Barrel"}) EXPECT_EQ(ActorDataBase::CreateActor(name, {}), nullptr) << name;
    EXPECT_EQ(SceneObject::FindAll<Transform>(true).size(), before);
}

TEST_F(ActorTest, ANewerActorKeepsItsIdWhenTheOlderOneGoes) {
    // As with network views, whose numbers are given again.
    ActorLogicRaft& older = Launch();
    SceneObject& source = *Resources::Load<SceneObject>("Raft");
    // The source is switched off before it is cloned, so that the clone does not start its life
    // until its id has been set to the one already taken.
    source.SetActive(false);
    SceneObject& newer = *Clone(&source);
    TypeOf<ActorDataProject>().FindMember("_idActor")->Set(PlaceOf(*newer.Get<ActorDataProject>()), 1001);
    Messages messages;
    newer.SetActive(true);
    EXPECT_EQ(messages.problems.size(), 1);
    // When the older one goes, it must not take away the entry for 1001, which belongs to the
    // newer one by now.
    Destroy(older.Object());
    Run(0.1f);
    EXPECT_EQ(ActorDataBase::FindActor(1001), newer.Get<ActorLogicBase>());
}

}  // namespace
