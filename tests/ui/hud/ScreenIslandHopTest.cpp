// Fingers on the screen of a pirate ashore, in a real battle.
#include "ui/hud/ScreenIslandHop.h"

#include "Hand.h"
#include "Messages.h"
#include "TestSaves.h"
#include "actors/MovementSystemBase.h"
#include "engine/core/PlaneExtensions.h"
#include "islands/Ashore.h"
#include "islands/hopper/ActorVisualIslandHopper.h"
#include "islands/hopper/CharacterController_Human.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/Application.h"
#include "ships/ActorDataBoat.h"
#include "ui/frontend/ScreenLayerFrontEndCommon.h"
#include "ui/frontend/ScreenSettings.h"
#include "ui/hud/ScreenHUD.h"

namespace {

// The fixture behind these tests: the constructor starts the game and then brings the pirate
// ashore with Begin(), and each test steers him by injected touches and keys. saves and messages
// are built before the constructor's body runs, so they are in place when the game starts.
struct ScreenIslandHopTest : testing::Test, Ashore {
    ScreenIslandHopTest() {
        Game::Start();
        EXPECT_TRUE(Begin());
    }
    ~ScreenIslandHopTest() override {
        // The game stops before the check, so problems reported while it shuts down count too.
        Game::Stop();
        EXPECT_THAT(messages.problems, testing::IsEmpty());
    }
    // Gives the centre in screen space, as InjectTouch needs it. The element has to exist, since
    // the result of the search is used unchecked.
    static Vec2 Middle(const char* element) {
        return Extensions::GetScreenSpaceRect(*SceneObject::FindByName(element)->Get<RectangleTransform>()).Centre();
    }
    // Steps one frame after the injection, so that each phase is handled before the next one is
    // sent.
    static void Touch(int finger, Vec2 place, TouchPhase phase) {
        Input::InjectTouch(finger, place, phase);
        Game::Step();
    }
    Vec3 Head() const { return hopper->_pActorVisIslandHopper()->_pPositionSeen() + Vec3::Up() * 1.2f; }
    static Vec2 Stick() { return CharacterController_Human::_pInstance()->_pScreenSpaceJoystick(); }

    TestSaves saves;
    Messages messages;
};

TEST_F(ScreenIslandHopTest, OneFingerSteersWhileAnotherJumps) {
    const Vec2 start{200, 200}, jump = Middle("Jump");
    // Both are taken before he runs, because the camera may follow him and change what "ahead"
    // means.
    const Vec3 from = hopper->_pPosition(), ahead = ControllerCamera::_pTransformCamera()->Forward();
    Touch(1, start, TouchPhase::Began);
    Touch(1, start + Vec2{0, 200}, TouchPhase::Moved);
    Game::RunFor(0.3f);
    EXPECT_FLOAT_EQ(Stick().y, 1);
    const Vec3 ran = hopper->_pPosition() - from;
    // The dot product measures only the way covered along the camera's view; a run to the side
    // would add nothing.
    EXPECT_GT(Dot(ran, ahead), 0.9f) << "up is away from the camera";

    Touch(2, jump, TouchPhase::Began);
    EXPECT_TRUE(hopper->_pMovementSystem()->_pIsJumping());
    Game::RunFor(0.2f);
    // Finger 1 is still 200 pixels above its start, so the stick must stay full although finger 2
    // came down elsewhere.
    EXPECT_FLOAT_EQ(Stick().y, 1) << "the second finger does not steer";
    EXPECT_GT(hopper->_pPosition().y, 1.5f);
    // The steering finger lifts first. The stick falls to zero while finger 2 still holds the
    // jump: each release may end only its own control.
    Touch(1, start, TouchPhase::Ended);
    Game::Step();
    EXPECT_EQ(Stick(), Vec2());
    EXPECT_TRUE(hopper->_pInput()->_pJumpPressed());
    Touch(2, jump, TouchPhase::Ended);
    Game::Step();
    EXPECT_FALSE(hopper->_pInput()->_pJumpPressed());
}

TEST_F(ScreenIslandHopTest, ADragThatEndsDuringTheDanceIsOver) {
    Touch(1, {200, 200}, TouchPhase::Began);
    Touch(1, {300, 200}, TouchPhase::Moved);
    Game::RunFor(0.1f);
    hopper->_pActorVisIslandHopper()->OnWinTreasurePile(nullptr);
    Game::RunFor(0.2f);
    ASSERT_TRUE(hopper->_pIsCelebrating());
    // The finger is still 100 pixels off its start, yet no direction may reach him while he
    // celebrates.
    EXPECT_EQ(hopper->_pInput()->_pWorldSpaceJoystick(), Vec2());
    // The release comes in the middle of the dance and must still end the drag, or he would run on
    // with no finger down.
    Touch(1, {300, 200}, TouchPhase::Ended);
    Game::Step();
    EXPECT_FALSE(CharacterController_Human::_pInstance()->_pIsDragging());
    Touch(1, {200, 200}, TouchPhase::Began);
    EXPECT_FALSE(CharacterController_Human::_pInstance()->_pIsDragging()) << "he goes on dancing";
    Touch(1, {200, 200}, TouchPhase::Ended);
}

TEST_F(ScreenIslandHopTest, HeRunsAsFastWhenTheWindowHasBecomeSmaller) {
    // The size is remembered here and put back at the end, so the window is left as it was found.
    const ScreenSize before = Screen::Resolution();
    Screen::SetSize(640, 360);
    Game::Step();
    Input::InjectKey(Key::W, true);
    Game::RunFor(0.3f);
    EXPECT_FLOAT_EQ(Stick().y, 1);
    Input::InjectKey(Key::W, false);
    Screen::SetSize(before.width, before.height);
}

TEST_F(ScreenIslandHopTest, TheCameraStaysLevelBehindHimWhereverHeRuns) {
    // Places as x and z in the island's own space, turned into world positions below.
    constexpr Vec2 Tour[] = {{-14, -6}, {-11, -10}, {-12, -14}, {-5, -16}, {-4.8f, -10}, {2, -16}, {2, -11},
                             {11, -16}, {7, -12},   {13, -6},   {10, 2},   {15, 7},      {12, 15}, {7, 10},
                             {0, 14},   {-4, 9},    {-9, 15},   {-13, 9},  {-16, 2},     {-10, 2}, {-6, 6}};
    // This holds for each place. After 240 frames he gives up and heads for the next one.
    constexpr int Patience = 4 * 60;                  // frames
    Destroy(*SceneObject::FindByName("RideVolume"));  // there another camera takes over
    Touch(1, {200, 200}, TouchPhase::Began);
    const Transform& eye = *ControllerCamera::_pTransformCamera();
    Vec3 before = eye.Position();
    int jumps = 0, reached = 0;
    for (const Vec2 next : Tour)
        for (int frame = 0; frame < Patience; ++frame) {
            const Vec3 way = island->transform().PointToWorld({next.x, 0, next.y}) - hopper->_pPosition();
            // Height is left out, so a place counts as reached when he is above it in a jump.
            if (Vec2{way.x, way.z}.Length() < 1) {
                ++reached;
                break;
            }
            // Splits the way into a part to the camera's right and a part level ahead of it, as
            // the stick expects. It is worked out anew each frame because the camera turns. A
            // place exactly to the right gives (d, 0), which puts the finger at {400, 200}.
            const Vec2 onScreen{Dot(way, eye.Right()), Dot(way, Cross(eye.Right(), Vec3::Up()))};
            Input::InjectTouch(1, Vec2{200, 200} + onScreen.Normalised() * 200, TouchPhase::Moved);
            // Jump is held in frames 46 to 89 of each 90 and let go in between, so that he can
            // take off again.
            hopper->_pInput()->_pJumpPressed(frame % 90 > 45);
            Game::Step();
            const Vec3 back = eye.Position() - Head();
            // A right axis without height means that the camera does not roll.
            ASSERT_LT(std::abs(eye.Right().y), 0.001f);
            ASSERT_LT(back.Length(), 11);
            ASSERT_GT(back.Length(), 5);
            ASSERT_GT(back.y, 1) << "it sees no floor from below";
            // Adds one for each frame in which the camera moved more than 0.4 units; fewer than
            // ten such leaps are allowed on the whole tour.
            jumps += Distance(eye.Position(), before) > 0.4f;
            before = eye.Position();
        }
    // There are 21 places, so at least 18 must be reached.
    EXPECT_GT(reached, int(std::size(Tour)) - 4);
    EXPECT_LT(jumps, 10);
}

TEST_F(ScreenIslandHopTest, AThumbThatDragsBesideTheButtonsTurnsTheCameraRoundHim) {
    const Vec2 start{float(Screen::Width()) * 0.55f, float(Screen::Height()) * 0.6f};
    const Transform& eye = *ControllerCamera::_pTransformCamera();
    // Drags sideways by a share of the screen's width and returns the turn in degrees. At a width
    // of 1280 a share of 0.25 is 320 pixels, sent as 20 moves of 16. The camera gets 1.5 seconds
    // to come to rest. DeltaAngle takes the short way round, so from 350 to 20 counts as 30.
    const auto turnsBy = [&](float shareOfScreen) {
        const float before = eye.Yaw();
        const Vec2 way{float(Screen::Width()) * shareOfScreen, 0};
        Touch(1, start, TouchPhase::Began);
        for (int i = 1; i <= 20; ++i) Touch(1, start + way * (float(i) / 20), TouchPhase::Moved);
        Touch(1, start + way, TouchPhase::Ended);
        Game::RunFor(1.5f);
        return DeltaAngle(before, eye.Yaw());
    };
    EXPECT_GT(turnsBy(0.25f), 30);
    EXPECT_LT(turnsBy(-0.25f), -30);
    const float before = eye.Yaw();
    Game::RunFor(1);
    EXPECT_NEAR(DeltaAngle(before, eye.Yaw()), 0, 1) << "it stays where he left it";
}

TEST_F(ScreenIslandHopTest, TheBackKeyOpensTheSettingsAndTheShipButtonLeadsHome) {
    Input::InjectKey(Key::Escape, true);
    Game::Step();
    Input::InjectKey(Key::Escape, false);
    ASSERT_TRUE(Hand::WaitFor<ScreenSettings>());
    ScreenSettings::_pInstance()->GoBack();
    // The settings must be gone before the tap, which is meant for a button of the screen below.
    ASSERT_TRUE(Hand::Wait(3, [] { return !ScreenSettings::_pInstance()->_pIsShowing(); }));

    ASSERT_TRUE(Hand::Tap("BackToShip"));
    ASSERT_TRUE(Hand::WaitFor<ScreenHUD>());
    Game::RunFor(0.5f);
    EXPECT_FALSE(hopper->Object().IsActive());
    EXPECT_EQ(ControllerCamera::_pCurrentModType(), eCameraMods::SHIP_FOLLOW);
    EXPECT_TRUE(SceneObject::FindByName("Afloat")) << "what the battle is about shows again";
    // The same key that moved the pirate must now drive the ship.
    Input::InjectKey(Key::W, true);
    Game::RunFor(1);
    EXPECT_GT(ship->_pSpeed(), 0.5f);
    Input::InjectKey(Key::W, false);
}

TEST_F(ScreenIslandHopTest, AKeyLetGoWhileTheWindowIsAwayIsNoLongerHeld) {
    Hand::GoBack();
    ASSERT_TRUE(Hand::WaitFor<ScreenSettings>());
    Input::InjectKey(Key::Space, true);
    Game::RunFor(0.1f);
    ASSERT_TRUE(hopper->_pInput()->_pJumpPressed());
    // The pause begins while the key is down, so its release falls into the pause. Jump must still
    // be off once the game goes on.
    Application::SetPaused(true);
    Game::RunFor(0.1f);
    Input::InjectKey(Key::Space, false);
    Game::RunFor(0.1f);
    Application::SetPaused(false);
    Game::RunFor(0.1f);
    EXPECT_FALSE(hopper->_pInput()->_pJumpPressed()) << "he would hop for ever";
}

TEST_F(ScreenIslandHopTest, WhoFallsIntoTheSeaAsHeLeavesIsNotCalledBack) {
    // Leaving comes first and the loss second. Five seconds give a delayed return to the ship time
    // to show itself.
    ScreenLayerFrontEndCommon::LeaveGame();
    hopper->OnLost();
    Game::RunFor(5);
    EXPECT_FALSE(Hand::IsUp<ScreenHUD>());
}

}  // namespace
