// Effects and trails without drawing.
#include <gtest/gtest.h>

#include "TestAssets.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/picture/ParticleSystem.h"
#include "runtime/picture/Trail.h"

namespace {

// The constructor starts the game before a test body runs and the destructor stops it afterwards,
// so a test can create objects at once and needs no cleaning up.
struct EffectsTest : testing::Test {
    EffectsTest() { Game::Start(); }
    ~EffectsTest() override { Game::Stop(); }
    ParticleSystem& Make(float duration, bool loops = false, SceneObject* parent = nullptr) {
        SceneObject& object = SceneObject::Create("effect", parent);
        // The object stays inactive while the system is added and set, so that activation meets
        // the test's values. On an active object the system would play with its defaults as soon
        // as it was added.
        object.SetActive(false);
        auto& system = object.Add<ParticleSystem>();
        system._duration = duration, system._lifetime = 0.5f, system._loops = loops, system._playOnActivation = false;
        object.SetActive(true);
        return system;
    }
};

TEST_F(EffectsTest, AnEffectEndsAtItsTimeWithAllBelow) {
    // With particles living 0.5 s, smoke is over after 1 + 0.5 = 1.5 s and sparks below it after
    // 1.5 + 0.5 = 2 s. Smoke therefore still plays at 1.9 s and has ended at 2.1 s.
    ParticleSystem &smoke = Make(1), &sparks = Make(1.5f, false, &smoke.Object());
    smoke._atEnd = ParticleSystem::AtEnd::Deactivate;
    smoke.Play();
    EXPECT_TRUE(smoke.IsPlaying() && sparks.IsPlaying());
    Game::RunFor(1.9f);
    EXPECT_TRUE(smoke.IsPlaying());
    // At scale 0 a further second of running adds nothing to the effect's age, which stays at 1.9
    // s.
    Time::SetScale(0);
    Game::RunFor(1);
    EXPECT_TRUE(smoke.IsPlaying());
    Time::SetScale(1);
    Game::RunFor(0.2f);
    EXPECT_FALSE(smoke.IsPlaying());
    EXPECT_FALSE(smoke.Object().IsActive());
}

TEST_F(EffectsTest, StoppingIsAtOnceAndLoopsGoOn) {
    ParticleSystem& flame = Make(1, true);
    flame.Play();
    flame.Simulate(0);
    // Five seconds are far beyond the duration of 1 s and the lifetime of 0.5 s, so particles
    // found afterwards must come from a later round of the loop.
    Game::RunFor(5);
    flame.Simulate(0.1f);
    const size_t count = flame.Particles().size();
    EXPECT_GT(count, 0u);
    flame.Play();
    flame.Simulate(0);
    EXPECT_EQ(flame.Particles().size(), count);  // did not begin anew
    flame.Stop();
    EXPECT_FALSE(flame.IsPlaying());
    EXPECT_EQ(flame.Particles().size(), count);  // they fade out
    // Unlike Stop, deactivation drops the living particles at once.
    flame.Object().SetActive(false);
    EXPECT_TRUE(flame.Particles().empty());
}

TEST_F(EffectsTest, AnEffectThatPlaysByItselfPlaysInItsFirstFrame) {
    EXPECT_TRUE(SceneObject::Create("effect").Add<ParticleSystem>().IsPlaying());
}

TEST_F(EffectsTest, AClearedTrailDoesNotJoinTheOldPlace) {
    Trail& trail = SceneObject::Create("trail").Add<Trail>();
    for (int i = 0; i < 3; ++i) {
        trail.transform().SetPosition({float(i), 0, 0});
        trail.Simulate(0.02f);
    }
    EXPECT_EQ(trail.Points().size(), 3u);
    // The move comes before Clear, and the next step adds one point at the new place. A point left
    // from x = 2 would make the count 2.
    trail.transform().SetPosition({100, 0, 0});
    trail.Clear();
    trail.Simulate(0.02f);
    ASSERT_EQ(trail.Points().size(), 1u);
    trail._emitting = false;
    trail.Simulate(0.02f);
    // The trail is moved while it emits nothing. Its point at x = 100 must then be marked as an
    // end, or a strip would run on to x = 200.
    trail.transform().SetPosition({200, 0, 0});
    trail._emitting = true;
    trail.Simulate(0.02f);
    EXPECT_TRUE(trail.Points()[0].isEnd);
}

}  // namespace
