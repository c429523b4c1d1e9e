// Fingers on the screen of a pirate ashore, in a real battle.
#include "ui/hud/ScreenIslandHop.h"

#include <random>

#include "Hand.h"
#include "Messages.h"
#include "TestSaves.h"
#include "actors/MovementSystemBase.h"
#include "islands/Ashore.h"
#include "islands/hopper/ActorVisualIslandHopper.h"
#include "islands/hopper/CharacterController_Human.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/GlobalDefines.h"
#include "runtime/physics/Physics.h"
#include "ships/ActorDataBoat.h"
#include "ui/frontend/ScreenSettings.h"
#include "ui/hud/ScreenHUD.h"

namespace {

struct ScreenIslandHopTest : testing::Test, Ashore {
    ScreenIslandHopTest() {
        Game::Start();
        EXPECT_TRUE(Begin());
    }
    ~ScreenIslandHopTest() override {
        Game::Stop();
        EXPECT_THAT(messages.problems, testing::IsEmpty());
    }
    static Vec2 Middle(const char* element) {
        return Extensions::GetScreenSpaceRect(*SceneObject::FindByName(element)->Get<RectangleTransform>()).Centre();
    }
    static void Touch(int finger, Vec2 place, TouchPhase phase) {
        Input::InjectTouch(finger, place, phase);
        Game::Step();
    }
    static Vec2 Stick() { return CharacterController_Human::_pInstance()->_pScreenSpaceJoystick(); }

    TestSaves saves;
    Messages messages;
};

TEST_F(ScreenIslandHopTest, OneFingerSteersWhileAnotherJumps) {
    const Vec2 start{200, 200}, jump = Middle("Jump");
    const Vec3 from = hopper->_pPosition(), ahead = ControllerCamera::_pTransformCamera()->Forward();
    Touch(1, start, TouchPhase::Began);
    Touch(1, start + Vec2{0, 200}, TouchPhase::Moved);
    Game::RunFor(0.3f);
    EXPECT_FLOAT_EQ(Stick().y, 1);
    const Vec3 ran = hopper->_pPosition() - from;
    EXPECT_GT(Dot(ran, ahead), 0.9f) << "up is away from the camera";

    Touch(2, jump, TouchPhase::Began);
    EXPECT_TRUE(hopper->_pMovementSystem()->_pIsJumping());
    Game::RunFor(0.2f);
    EXPECT_FLOAT_EQ(Stick().y, 1) << "the second finger does not steer";
    EXPECT_GT(hopper->_pPosition().y, 1.5f);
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
    EXPECT_EQ(hopper->_pInput()->_pWorldSpaceJoystick(), Vec2());
    Touch(1, {300, 200}, TouchPhase::Ended);
    Game::Step();
    EXPECT_FALSE(CharacterController_Human::_pInstance()->_pIsDragging());
    Touch(1, {200, 200}, TouchPhase::Began);
    EXPECT_FALSE(CharacterController_Human::_pInstance()->_pIsDragging()) << "he goes on dancing";
    Touch(1, {200, 200}, TouchPhase::Ended);
}

TEST_F(ScreenIslandHopTest, TheCameraStaysLevelBehindHimAndSwingsRoundRocks) {
    std::mt19937 luck(3);  // not that of the battle around the island
    const auto ground = uint32_t(GlobalDefines::LAYERMASK_GROUND_CHECK);
    Touch(1, {200, 200}, TouchPhase::Began);
    Vec3 before = ControllerCamera::_pTransformCamera()->Position();
    int hidden = 0, jumps = 0;  // of the camera
    for (int frame = 0; frame < 60 * 60 && hopper->_pIsInUse(); ++frame) {
        if (frame % 40 == 0) {
            const float angle = std::uniform_real_distribution<float>(0, 2 * float(M_PI))(luck);
            Input::InjectTouch(1, Vec2{200, 200} + Vec2{std::cos(angle), std::sin(angle)} * 200, TouchPhase::Moved);
        }
        if (frame % 90 == 0) hopper->_pInput()->_pJumpPressed(frame % 180 == 0);
        // Not over the edge.
        const Vec3 place = island->transform().PointToLocal(hopper->_pPosition());
        const bool isLost = std::max(std::abs(place.x), std::abs(place.z)) > 17;
        if (isLost) hopper->Teleport(island->transform().Position() + Vec3::Up(), Quat());
        Game::Step();
        if (isLost) ControllerCamera::_pInstance()->SnapCamera();
        const Transform& eye = *ControllerCamera::_pTransformCamera();
        const Vec3 head = hopper->_pActorVisIslandHopper()->_pPositionSeen() + Vec3::Up() * 1.2f,
                   way = eye.Position() - head;
        ASSERT_LT(std::abs(eye.Right().y), 0.001f);
        ASSERT_LT(way.Length(), 11);
        ASSERT_GT(way.Length(), 5);
        ASSERT_GT(way.y, 1) << "it sees no floor from below";
        hidden += bool(Physics::Ray(head, way, way.Length() - 0.1f, ground, Triggers::Ignore));
        jumps += !isLost && Distance(eye.Position(), before) > 0.4f;
        before = eye.Position();
    }
    EXPECT_TRUE(hopper->_pIsInUse());
    EXPECT_LT(hidden, 60) << "for a second in all, until it has swung round";
    EXPECT_LT(jumps, 30);
}

TEST_F(ScreenIslandHopTest, TheBackKeyOpensTheSettingsAndTheShipButtonLeadsHome) {
    Input::InjectKey(Key::Escape, true);
    Game::Step();
    Input::InjectKey(Key::Escape, false);
    ASSERT_TRUE(Hand::WaitFor<ScreenSettings>());
    ScreenSettings::_pInstance()->GoBack();
    ASSERT_TRUE(Hand::Wait(3, [] { return !ScreenSettings::_pInstance()->_pIsShowing(); }));

    ASSERT_TRUE(Hand::Tap("BackToShip"));
    ASSERT_TRUE(Hand::WaitFor<ScreenHUD>());
    Game::RunFor(0.5f);
    EXPECT_FALSE(hopper->Object().IsActive());
    EXPECT_EQ(ControllerCamera::_pCurrentModType(), eCameraMods::SHIP_FOLLOW);
    EXPECT_TRUE(SceneObject::FindByName("Afloat")) << "what the battle is about shows again";
    Input::InjectKey(Key::W, true);
    Game::RunFor(1);
    EXPECT_GT(ship->_pSpeed(), 0.5f);
    Input::InjectKey(Key::W, false);
}

}  // namespace
