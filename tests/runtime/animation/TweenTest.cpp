/*
 * Moves, fades, turns and punches a scene object in hand-sized game steps and checks the values on
 * the way, at the end and after a stop. The fixture starts the game and makes one object, title,
 * on which nearly all the tweens work. A tween reads its start on the first step after it is made,
 * and that step takes none of its time, so the expected values count from the second step.
 * Sequences follow the same rule for their parts as a whole. The easing curves are tested by
 * themselves, without a game.
 */
#include "runtime/animation/Tween.h"

#include <gtest/gtest.h>

#include "TestAssets.h"
#include "runtime/animation/TweenPlayer.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Scenes.h"

namespace {

class Panel : public Component {
    DESCRIBED(Panel)
public:
    float Alpha() const { return alpha; }
    void SetAlpha(float value) { alpha = value; }
    float alpha = 1;
};
DESCRIBE(Panel, Component, Property(_alpha, Alpha, SetAlpha))

class TweenTest : public testing::Test {
protected:
    TweenTest() {
        assets.WriteScene("Splash", R"({ "objects": [ { "name": "Logo", "components": [
          { "TweenPlayer": { "_kind": "Scale", "_value": 2, "_from": 0.2, "_seconds": 0.2 } } ] } ] })");
        Game::Start();
        title = SceneObject::Create("title").transform();
    }
    ~TweenTest() override { Game::Stop(); }

    float X() const { return title->LocalPosition().x; }

    TestAssets assets;
    Ref<Transform> title;
};

TEST_F(TweenTest, GlidesFromWhereItStandsAndStaysUsable) {
    int ends = 0;
    const Tween tween = Tweens::MoveLocalX(title, 10, 0.5f).OnEnd([&] { ++ends; });
    // Set after the tween is made, to show that the start is read on the first step and not at
    // creation.
    title->SetLocalPosition({2, 7, 0});
    Game::Step(0.1f);
    EXPECT_EQ(X(), 2);
    // Half of the time: 2 + (10 - 2) / 2 = 6. The tween owns x alone, so y stays at 7.
    Game::Step(0.25f);
    EXPECT_NEAR(X(), 6, 1e-4);
    EXPECT_EQ(title->LocalPosition().y, 7);
    Game::Step(0.3f);
    EXPECT_EQ(X(), 10);
    EXPECT_FALSE(tween.IsPlaying());
    EXPECT_EQ(ends, 1);
    // Playing again goes back to the remembered start of 2, though the title now stands at 10.
    tween.Play();
    Game::Step(0.1f);
    EXPECT_EQ(X(), 2);
    // Complete jumps to the end and calls the end handler, so the count goes to two. Rewind calls
    // nothing.
    tween.Complete();
    EXPECT_EQ(X(), 10);
    EXPECT_EQ(ends, 2);
    tween.Rewind();
    EXPECT_EQ(X(), 2);
}

TEST_F(TweenTest, SettingsShapeTheWay) {
    Panel& panel = title->Object().Add<Panel>();
    Tweens::Fade(panel, 0, 1);
    // After 0.25 seconds the third of the four runs is half done, on the way out, so x is 0.5.
    // After 0.5 all four are over, and an even number of them ends where it began.
    Tweens::MoveLocalX(title, 1, 0.1f).Relative().Loops(4, LoopMode::BackAndForth);
    const Tween late = Tweens::MoveLocalY(title, 5, 0).Delay(0.5f);
    Game::Step(0);
    Game::Step(0.25f);
    EXPECT_NEAR(panel.alpha, 0.75f, 1e-4);
    EXPECT_NEAR(X(), 0.5f, 1e-3);
    EXPECT_EQ(title->LocalPosition().y, 0);
    EXPECT_TRUE(late.IsPlaying());
    Game::Step(0.25f);
    EXPECT_EQ(title->LocalPosition().y, 5);
    EXPECT_NEAR(X(), 0, 1e-4);
    // An explicit start is written at once, without waiting for a step.
    Tweens::MoveLocalX(title, 0, 1).From(8.f);
    EXPECT_EQ(X(), 8);
    const Tween endless = Tweens::RotateLocal(title, {0, 360, 0}, 1).Loops(0);
    // Zero loops means without end, so there is no end to jump to and the tween plays on.
    endless.Complete();
    EXPECT_TRUE(endless.IsPlaying());
    for (int i = 0; i < 8; ++i) Game::Step(0.3f);
    EXPECT_NEAR(X(), 0, 1e-4);
    EXPECT_TRUE(endless.IsPlaying());
    endless.UseRealTime();
    // About eleven and a half days. A float of that size can only tell sixteenths of a second
    // apart, so an elapsed time summed up in one would swallow a short frame.
    Game::Step(1e6f);
    const Quat before = title->LocalRotation();
    Game::Step();
    EXPECT_NE(title->LocalRotation(), before) << "it still turns after days";
}

TEST_F(TweenTest, APunchEndsWhereItBegan) {
    title->SetLocalScale({2, 2, 2});
    Tweens::PunchScale(title, Vec3::One(), 0.5f);
    Game::Step(0.1f);
    Game::Step(0.07f);
    EXPECT_NE(title->LocalScale().x, 2);
    // The first punch is still under way. Its rest size has to be put back before the second reads
    // its start, or the title would keep a wrong size for good.
    Tweens::PunchScale(title, Vec3::One(), 0.5f);
    EXPECT_EQ(title->LocalScale().x, 2);
    for (int i = 0; i < 40; ++i) Game::Step();
    EXPECT_EQ(title->LocalScale(), (Vec3{2, 2, 2}));
}

TEST_F(TweenTest, ASequencePlaysItsPartsAlone) {
    std::string order;
    Transform& other = SceneObject::Create("other").transform();
    Sequence sequence;
    // The first move fills 0 to 0.2 with the other object's move beside it, the wait lasts until
    // 0.3, and the second move runs until 0.5. The start handler puts the title at 2 before the
    // first move reads where it stands.
    sequence.Append(Tweens::MoveLocalX(title, 4, 0.2f).OnEnd([&] { order += "a"; }))
        .Join(Tweens::MoveLocalX(other, 1, 0.1f))
        .Wait(0.1f)
        .Append(Tweens::MoveLocalX(title, 6, 0.2f).OnEnd([&] { order += "b"; }))
        .OnStart([&] {
            order += "s";
            title->SetLocalPosition({2, 0, 0});
        })
        .OnEnd([&] { order += "e"; });
    sequence.Pause();
    // Stops the loose tweens of the title, but not parts that belong to a sequence.
    Tweens::Stop(&title->Object());
    Game::Step(1);
    EXPECT_EQ(order, "");
    sequence.Play();
    Game::Step(0.1f);
    EXPECT_EQ(X(), 2);
    Game::Step(0.1f);
    EXPECT_NEAR(X(), 3, 1e-4);
    EXPECT_EQ(other.LocalPosition().x, 1);
    // A part whose target is gone must not hold up the others. At 0.4 seconds the second move is
    // halfway from 4 to 6.
    Destroy(other.Object());
    Game::Step(0.3f);
    EXPECT_NEAR(X(), 5, 1e-3);
    Game::Step(0.3f);
    EXPECT_EQ(order, "sabe");
    sequence.Rewind();
    EXPECT_EQ(X(), 2);
    // Done in one go from the beginning, yet all the handlers run again in their order.
    sequence.Complete();
    EXPECT_EQ(X(), 6);
    EXPECT_EQ(order, "sabesabe");
}

TEST_F(TweenTest, ASequencePlaysAgainAfterItsEnd) {
    Transform& other = SceneObject::Create("other").transform();
    Sequence sequence;
    sequence.Append(Tweens::MoveLocalX(title, 4, 0.2f)).Append(Tweens::MoveLocalX(other, 1, 0.2f));
    for (int play = 0; play < 3; ++play) {
        sequence.Play();
        Game::Step(0.1f);
        // The first step of each new play puts both objects back, the second one too, whose move
        // is not yet due.
        EXPECT_EQ(X(), 0);
        EXPECT_EQ(other.LocalPosition().x, 0);
        Game::Step(0.1f);
        EXPECT_NEAR(X(), 2, 1e-4);
        for (int i = 0; i < 4; ++i) Game::Step(0.1f);
        EXPECT_EQ(other.LocalPosition().x, 1);
        EXPECT_FALSE(sequence.IsPlaying());
    }
}

TEST_F(TweenTest, PunchesInsideAndOutsideASequenceLeaveTheSize) {
    for (const bool isSequenceFirst : {true, false}) {
        // The Sequence is a temporary and goes at the end of the statement; what it has set up
        // plays on.
        const auto inSequence = [&] { Sequence().Wait(0.05f).Append(Tweens::PunchScale(title, Vec3::One(), 0.5f)); };
        if (isSequenceFirst) inSequence();
        else Tweens::PunchScale(title, Vec3::One(), 0.5f);
        // Long enough for the first punch to be under way in either order, so the second one meets
        // a displaced size and must still find the resting one.
        for (int i = 0; i < 9; ++i) Game::Step(0.02f);
        EXPECT_NE(title->LocalScale().x, 1);
        if (isSequenceFirst) Tweens::PunchScale(title, Vec3::One(), 0.5f);
        else inSequence();
        for (int i = 0; i < 60; ++i) Game::Step(0.02f);
        EXPECT_EQ(title->LocalScale(), Vec3::One());
    }
}

TEST_F(TweenTest, StopsOnRequestOrWithItsTarget) {
    bool hasEnded = false;
    const auto end = [&] { hasEnded = true; };
    const Tween tween = Tweens::MoveLocalX(title, 10, 1).OnEnd(end);
    Game::Step(0);
    Game::Step(0.2f);
    // Leaves the title where it is, a fifth of the way, and doesn't count as an end.
    Tweens::Stop(title.Get());
    Game::Step(0.2f);
    EXPECT_NEAR(X(), 2, 1e-4);
    const Tween orphan = Tweens::MoveLocalX(title, 10, 0.1f).OnEnd(end);
    Destroy(title->Object());
    Game::Step(0.3f);
    Game::Step(0.3f);
    EXPECT_FALSE(orphan.IsPlaying());
    EXPECT_FALSE(hasEnded);
}

TEST_F(TweenTest, APlayerIsAuthoredAndRewindsWhenSwitchedOff) {
    Scenes::LoadNow("Splash");
    Game::Step(0.1f);
    SceneObject* logo = SceneObject::FindByName("Logo");
    ASSERT_NE(logo, nullptr);
    const Vec3 start = Vec3::One() * 0.2f;
    EXPECT_EQ(logo->transform().LocalScale(), start);
    Game::Step(0.1f);
    EXPECT_NEAR(logo->transform().LocalScale().y, 0.6f, 1e-3);
    logo->Get<TweenPlayer>()->SetEnabled(false);
    EXPECT_EQ(logo->transform().LocalScale(), start);
}

TEST(EaseTest, AllBeginAtZeroAndEndAtOne) {
    for (const Ease ease : Enum<Ease>::Values()) {
        EXPECT_NEAR(Eased(ease, 0), 0, 1e-5) << ToText(ease);
        EXPECT_NEAR(Eased(ease, 1), 1, 1e-5) << ToText(ease);
    }
    // The Back curves leave the range from 0 to 1 on purpose, so users of Eased can't rely on it.
    EXPECT_GT(Eased(Ease::OutBack, 0.6f), 1);
    EXPECT_LT(Eased(Ease::InBack, 0.4f), 0);
}

}  // namespace
