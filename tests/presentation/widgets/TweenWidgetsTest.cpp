// Objects that move, turn, rock and grow by themselves.
#include <gtest/gtest.h>

#include "TestAssets.h"
#include "TestSaves.h"
#include "presentation/screens/ScalePopper.h"
#include "presentation/screens/TweenMoveTo.h"
#include "presentation/screens/TweenRotate.h"
#include "presentation/screens/TweenRotateAndWobble.h"
#include "presentation/screens/TweenScale.h"
#include "presentation/screens/UIAnim_Scale.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

namespace {

struct TweenWidgetsTest : testing::Test {
    // The body runs before the members are destroyed, so the game stops while its saves and assets
    // still exist.
    ~TweenWidgetsTest() override { Game::Stop(); }
    // The scene's object "A", with these components.
    Transform& Start(const std::string& components, const std::string& more = "") {
        // `components` may be empty or hold one JSON object, and `more` follows the array
        // directly, so it must begin with a comma. "From" has no position and stands at the
        // origin, while "To" is eight units along x.
        assets.WriteScene("Bay",
                          R"({"objects": [{"name": "A", "components": [)" + components + "]" + more + "}, " +
                              R"({"id": "from", "name": "From"}, {"id": "to", "name": "To", "position": [8, 0, 0]}]})");
        Game::Start();
        return SceneObject::FindByName("A")->transform();
    }
    // Frames that add up without rounding.
    static void Run(float seconds) {
        // An eighth is a power of two, so the countdown meets zero exactly: Run(1) takes eight
        // steps. A time that is no multiple of 0.125 is rounded up to a whole step.
        for (; seconds > 0; seconds -= 0.125f) Game::Step(0.125f);
    }

    TestSaves saves;
    TestAssets assets;
};

TEST_F(TweenWidgetsTest, AMoveCanBePausedAndRunBack) {
    Transform& a = Start(R"({"TweenMoveTo": {"_transStart": "#from", "_transEnd": "#to", "_LengthTime": 2}})");
    TweenMoveTo& move = *a.Object().Get<TweenMoveTo>();
    int ends = 0;
    move._OnFinished.Add([&] { ++ends; });
    move.Play();
    Run(1);
    move.Pause();
    // This second must not count. The move covers 8 units in 2 seconds, so x stays at 4 until Play
    // goes on from there.
    Run(1);
    EXPECT_EQ(a.Position().x, 4);
    move.Play();
    Run(1);
    EXPECT_EQ(a.Position().x, 8);
    // The move is already over, and a further second must not report the end again.
    Run(1);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(move._pProgress(), 1);

    move.SwapTransforms();
    // After the swap the way leads from 8 to 0. Progress 0.25 is x = 6, and half a second of the
    // two adds another 0.25, which gives x = 4.
    move.SetProgress(0.25f);
    move.Play();
    Run(0.5f);
    EXPECT_EQ(a.Position().x, 4);
    SceneObject::FindByName("From")->transform().SetPosition({-100, 0, 0});  // ends may move
    Run(1);
    EXPECT_EQ(a.Position().x, -100);
    EXPECT_EQ(ends, 2);
}

TEST_F(TweenWidgetsTest, TurnsAboutItsOwnAxes) {
    Transform& a =
        Start(R"({"TweenRotate": {"_speed": 2, "_rotationVec": [0, 45, 0]}})", R"(, "rotation": [90, 0, 0])");
    Run(1);
    // The speed of 2 times 45 degrees is a quarter turn in this second. The pitch of 90 degrees
    // points the object's up along the world's forward, and a turn about its own y axis leaves it
    // there. A turn about the world's y axis would carry it to the right instead.
    EXPECT_NEAR(Angle(a.Up(), Vec3::Forward()), 0, 0.1f);
    EXPECT_NEAR(Angle(a.Forward(), Vec3::Right()), 0, 2);
}

struct RockingTest : TweenWidgetsTest {
    // Still by default, and nearly still at another height while it rocks out.
    RockingTest() {
        assets.Write("data/BoatWobbleNoise.json", R"({"NoiseProfile": {}})");
        // The wave is so slow that it hardly moves during a test, so the height shows how much of
        // this profile is mixed in.
        assets.Write("data/High.json", R"({"NoiseProfile": {"_waves": [{"_perSecond": 0.0001, "_move": [0, 9, 0]}]}})");
        model = &Start(R"({"TweenRotateAndWobble": {"_noiseSettingsRockOut": "High"}})", R"(, "position": [5, 1, 0])");
        ship = model->Object().Get<TweenRotateAndWobble>();
        Run(0.125f);
        // Only EXPECT works here, since the ASSERT macros return from the function and cannot be
        // used in a constructor.
        EXPECT_EQ(Height(), 0);
    }
    // Takes off the y of 1 at which the constructor places the model.
    float Height() const { return model->LocalPosition().y - 1; }

    Transform* model;
    TweenRotateAndWobble* ship;
};

TEST_F(RockingTest, GoesOverToAnotherProfileInASecond) {
    ship->TurnOnRockOutWobble(true);
    Run(2);
    // Measured and not computed, so that the later checks can compare with it whatever height the
    // wave gives.
    const float high = Height();
    EXPECT_GT(high, 0.5f);
    ship->TurnOnRockOutWobble(false);
    Run(2);
    EXPECT_EQ(Height(), 0);

    ship->TurnOnRockOutWobble(true);
    Run(0.625f);
    EXPECT_NEAR(Height(), high / 2, 0.05f);
    ship->TurnOnRockOutWobble(false);  // from where that profile is by now
    Run(0.125f);
    // One step after turning back, the height is near the full one and not near the half just
    // reached. The way back starts from the whole of the other profile, not from the mixture.
    EXPECT_NEAR(Height(), high, 0.05f);
}

TEST_F(RockingTest, AHitShakesTheShipForTwoSeconds) {
    ship->CannonHitJolt();
    // The hit itself moves nothing yet; the shaking comes with the frames that follow.
    EXPECT_EQ(Height(), 0);
    float highest = 0;
    for (int i = 0; i < 60; ++i) {
        Game::Step();
        // The shake can go either way and pass through zero, so the largest distance over many
        // frames is kept instead of one sample.
        highest = std::max(highest, std::abs(Height()));
    }
    EXPECT_GT(highest, 0.1f);
    EXPECT_LE(highest, 0.36f);
    Run(1.25f);
    EXPECT_EQ(Height(), 0);

    // A model that does not rock stays where it is.
    ship->CannonHitJolt();
    Game::RunFor(0.1f);
    ship->SetEnabled(false);
    const Vec3 place = model->LocalPosition();
    ship->CannonHitJolt();
    Run(1);
    EXPECT_EQ(model->LocalPosition(), place);
}

TEST_F(TweenWidgetsTest, GrowsAlongItsCurveOnce) {
    // The curve is a factor on the object's own scale of 2: from 1 to 3 in a second, hence from 2
    // to 6. With flat ends its middle is 2, which gives the 4 expected halfway.
    Transform& a = Start(R"({"TweenScale": {"_delay": 0.5, "_curve": {"keys": [[0, 1, 0, 0], [1, 3, 0, 0]]}}})",
                         R"(, "scale": 2)");
    TweenScale& tween = *a.Object().Get<TweenScale>();
    Time::SetScale(0);  // also while the game is paused
    const auto scaleAfter = [&](float seconds) {
        Run(seconds);
        return a.LocalScale().x;
    };
    EXPECT_EQ(scaleAfter(1), 2);
    tween.Play();
    // The delay of 0.5 seconds uses up this half second, so the scale has not moved yet.
    EXPECT_EQ(scaleAfter(0.5f), 2);
    EXPECT_EQ(scaleAfter(0.5f), 4);
    EXPECT_EQ(scaleAfter(1), 6);
    tween.ResetScale();
    tween.Play();  // not again before it was switched off
    EXPECT_EQ(scaleAfter(1), 2);
    a.Object().SetActive(false);
    a.Object().SetActive(true);
    tween.Play();
    // Half a second of delay and half of the curve, as in the first run: switching the object off
    // and on made Play work again.
    EXPECT_EQ(scaleAfter(1), 4);
    Time::SetScale(1);
}

TEST_F(TweenWidgetsTest, APulseGoesOn) {
    Transform& a = Start("", R"(, "scale": 2)");
    UIAnim_Scale::Pulse(a.Object());
    // Half a second up to 1.2 times the object's own size and half a second back, so a whole beat
    // takes one second.
    for (const float scale : {2.4f, 2.f, 2.4f, 2.f}) {
        Run(0.5f);
        EXPECT_FLOAT_EQ(a.LocalScale().x, scale);
    }
}

TEST_F(TweenWidgetsTest, APopEndsAtTheObjectsOwnSize) {
    Transform& a = Start("", R"(, "scale": 2)");
    int ends = 0;
    const auto pop = [&](float popTime, float unpopTime) {
        ScalePopper::Pop(a.Object(), 1.5f, popTime, unpopTime, Easing::EaseType::Linear, Easing::EaseType::EaseInCircle,
                         [&] { ++ends; });
    };
    pop(0.25f, 0.25f);
    Run(0.25f);
    EXPECT_EQ(a.LocalScale().x, 3);
    // This one begins at the top, at scale 3. Were that taken for the object's own size, it would
    // end at 3 and not at 2. The first pop's callback must still be called.
    pop(0.25f, 0.25f);  // a second one meanwhile
    Run(1);
    EXPECT_EQ(a.LocalScale(), Vec3::One() * 2);
    EXPECT_EQ(ends, 2);
    EXPECT_EQ(a.Object().Get<ScalePopper>(), nullptr);

    // Without any duration the pop must still finish within one step, at the right size and with
    // its callback.
    pop(0, 0);
    Run(0.125f);
    EXPECT_EQ(a.LocalScale(), Vec3::One() * 2);
    EXPECT_EQ(ends, 3);
}

TEST_F(TweenWidgetsTest, APopThatBeginsAgainEndsOnce) {
    Transform& a = Start(R"({"ScalePopper": {"_unpopTime": 0.5}})");
    ScalePopper& popper = *a.Object().Get<ScalePopper>();
    std::string ends;
    popper.TriggerPop([&] { ends += "a"; });
    Run(0.375f);
    popper.TriggerPop([&] { ends += "b"; });
    Run(0.375f);
    // 0.75 seconds have gone by since the first pop, but the second began anew, so neither
    // callback has run. Both wait for the common end and then run in the order in which they were
    // given.
    EXPECT_EQ(ends, "");
    EXPECT_GT(a.LocalScale().x, 1);
    Run(0.5f);
    EXPECT_EQ(ends, "ab");
    EXPECT_EQ(a.LocalScale().x, 1);
}

}  // namespace
