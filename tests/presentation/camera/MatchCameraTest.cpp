// The camera of the match: what it shows of the player's ship, how it travels, and who may lead it.
#include <gtest/gtest.h>

#include "../../ships/TestSea.h"
#include "Messages.h"
#include "match/cameras/CamModPan.h"
#include "match/cameras/CamModSpectate.h"
#include "match/cameras/GameCamera.h"
#include "net/UserData.h"
#include "presentation/camera/CamModReveal.h"
#include "presentation/camera/CameraBlend.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/Random.h"
#include "runtime/core/Resources.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/Input.h"
#include "runtime/picture/Screen.h"
#include "ships/BoatController_Human.h"
#include "ui/hud/ScreenHUD.h"
#include "weather/ControllerBattleArea.h"

namespace {

// Builds a sea and one object that carries both the camera and its controller, after making the
// packaged camera data available. The controller is started by hand here, and the tests then read
// its state through static calls.
struct MatchCameraTest : testing::Test {
    MatchCameraTest() {
        sea.assets.UsePackaged("data/ControllerCameraMods.json");
        sea.assets.UsePackaged("data/Cameras");
        SceneObject& rig = SceneObject::Create("Rig");
        eye = rig.Add<Camera>();
        camera = rig.Add<ControllerCamera>();
        camera->OnStartInitialising();
    }

    // Degrees a second, and metres a second: the most that the view changes from one frame to the next.
    struct Motion {
        // It starts above any height the tests expect, so the first frame replaces it.
        float turn = 0, way = 0, lowest = 1000;
    };
    // Runs the game in steps of 0.02 s and keeps the greatest change between two frames, times 50
    // to make it a rate per second: a turn of 0.1 degrees in one frame counts as 5. The pose is
    // taken before the callback, so whatever the callback does to the camera is measured as well.
    Motion Watch(
        float seconds, const std::function<void()>& inEachFrame = [] {}) {
        Motion most;
        for (int frame = 0; frame < int(seconds * 50); ++frame) {
            const Vec3 place = eye->transform().Position();
            const Quat turn = eye->transform().Rotation();
            inEachFrame();
            sea.Run(0.02f);
            most.turn = std::max(most.turn, Angle(turn, eye->transform().Rotation()) * 50);
            most.way = std::max(most.way, Distance(place, eye->transform().Position()) * 50);
            most.lowest = std::min(most.lowest, eye->transform().Position().y);
        }
        return most;
    }

    TestSea sea;
    Ref<Camera> eye;
    Ref<ControllerCamera> camera;
};

}  // namespace

// Without a player the camera waits, and it follows within 0.1 s of the launch. The next 1.5 s let
// it arrive before the view is judged.
TEST_F(MatchCameraTest, FindsThePlayersShipAndShowsTheReachOfItsGuns) {
    EXPECT_EQ(ControllerCamera::_pCurrentModType(), eCameraMods::WAITING_TO_START);
    ActorLogicBoat& ship = sea.LaunchPlayer({20, 0, 10});
    sea.Run(0.1f);
    EXPECT_EQ(ControllerCamera::_pCurrentModType(), eCameraMods::SHIP_FOLLOW);
    sea.Run(1.5f);
    EXPECT_LT(Distance(ControllerCamera::_pPosLookAt(), ship._pPosition()), 2);
    // From 4:3 to 20:9, the points 24 m to either side, 24 m ahead, 18 m behind and 5 m above the
    // ship must all be in the picture.
    for (const auto& [width, height] : {std::pair{1024, 768}, {1280, 720}, {2400, 1080}}) {
        Screen::SetResolution(width, height);
        for (const Vec3 seen : {Vec3{-24, 0, 0}, {24, 0, 0}, {0, 0, 24}, {0, 5, 0}, {0, 0, -18}})
            EXPECT_TRUE(ControllerCamera::IsInView(ship._pPosition() + seen))
                << width << ": " << seen.x << ", " << seen.z;
    }
}

TEST_F(MatchCameraTest, FollowsAnyCourseWithoutTurning) {
    ActorLogicBoat& ship = sea.LaunchPlayer({});
    sea.Run(0.2f);
    auto helm = std::make_unique<TestHelm>(Vec2{0, 1});
    // The reference stays valid after the move below, because moving the pointer leaves the helm
    // itself where it is.
    TestHelm& hand = *helm;
    ship._pController(std::move(helm));
    // 40 s are 2000 frames, and a chance of 2% in each gives about 40 sudden changes of course.
    const Motion motion = Watch(40, [&] {
        if (Random::Float() < 0.02f) hand.course = Random::OnCircle();
    });
    EXPECT_LT(motion.turn, 5) << "degrees a second";
    EXPECT_LT(motion.way, 20) << "metres a second";
    EXPECT_GT(motion.lowest, 15);

    // To a far place it flies within a second, and still looks the same way.
    ship.Teleport({60, 0, 60}, Vec3::Forward());
    // Only the height is checked, as the jump itself may well exceed the speed limits above.
    EXPECT_GT(Watch(2).lowest, 15);
    EXPECT_LT(Distance(ControllerCamera::_pPosLookAt(), ship._pPosition()), 4);
}

// And then with the ship again, wherever it comes back.
TEST_F(MatchCameraTest, StaysWithTheWreck) {
    ActorLogicBoat &ship = sea.LaunchPlayer({-40, 0, 20}), &victor = sea.Launch({-32, 0, 20}, 90);
    victor._pController(std::make_unique<TestHelm>(Vec2{1, 0}));
    sea.Run(1);
    ship.SetRespawnTime(6);
    ship._pSpawnPointIndexAssigned(0);
    ship.TakeDamage(10000, {}, Vec3::Up(), victor._pIdActor(), false, 0);
    ASSERT_TRUE(ship._pIsDead());
    // The larger distance from the middle of the picture along either axis. Below 0.25, the ship
    // lies within the central half of both width and height.
    const auto awayFromMiddle = [&] {
        const Vec3 place = eye->WorldToViewport(ship._pPosition());
        return std::max(std::abs(place.x - 0.5f), std::abs(place.y - 0.5f));
    };
    // Fifty steps of 0.1 s make 5 s, which ends before the respawn time of 6 s. The 4 s that
    // follow reach past it.
    for (int i = 0; i < 50; ++i, sea.Run(0.1f)) ASSERT_LT(awayFromMiddle(), 0.25f) << i / 10.f << " s";
    EXPECT_TRUE(ship._pIsDead());
    EXPECT_EQ(ControllerCamera::_pCurrentModType(), eCameraMods::SHIP_FOLLOW);
    sea.Run(4);
    EXPECT_TRUE(ship._pIsAlive());
    EXPECT_LT(awayFromMiddle(), 0.25f);
}

// The death is only reported to the rules; the ship itself takes no damage. Two other ships are
// launched so that there is somebody left to watch. The rules are updated by hand in each frame,
// and the camera still follows the ship after 0.3 s but watches the others by 0.5 s.
TEST_F(MatchCameraTest, WhoeverHasOneLifeOnlyWatchesTheOthersAsSoonAsHeIsSunk) {
    sea.assets.UsePackaged("data/Rules");
    UserData& player = *sea.LaunchPlayer({})._pActorDataBoat()->_pUserData();
    for (const Vec3 place : {Vec3{40, 0, 0}, Vec3{-40, 0, 0}}) sea.Launch(place);
    const Ref<BaseSeaGameModeRules> rules = Resources::Load<BaseSeaGameModeRules>("Rules/BattleRoyale");
    rules->StartGameMode();
    rules->OnShipDied(player, nullptr);
    Watch(0.3f, [&] { rules->UpdateRules(); });
    EXPECT_EQ(ControllerCamera::_pCurrentModType(), eCameraMods::SHIP_FOLLOW);
    Watch(0.2f, [&] { rules->UpdateRules(); });
    EXPECT_EQ(ControllerCamera::_pCurrentModType(), eCameraMods::SPECTATE);
}

TEST_F(MatchCameraTest, GoesRoundAShipSlowly) {
    const Ref<ActorLogicBoat> ship = sea.LaunchPlayer({10, 0, 0});
    sea.Run(0.2f);
    ControllerCamera::SwitchToMod(eCameraMods::PAN, true);
    const Motion motion = Watch(10);
    // The lower limit shows that the camera does circle, the upper one that it does so calmly.
    EXPECT_GT(motion.turn, 2);
    EXPECT_LT(motion.turn, 20);
    EXPECT_GT(motion.lowest, 2);
    EXPECT_TRUE(ControllerCamera::IsInView(ship->_pTargetPos()));

    // The ships are 100 m apart, so a look-at point within 5 m of one cannot also be near the
    // other.
    ActorLogicBoat& other = sea.Launch({-90, 0, 0});
    const auto isBy = [](const ActorLogicBoat& one) {
        return Distance(ControllerCamera::_pPosLookAt(), one._pTargetPos()) < 5;
    };
    ControllerCamera::_pCurrentMod().As<CamModPan>()->_pTargetOverride(other);
    Watch(4);
    EXPECT_TRUE(isBy(other));
    other._pIsInUse(false);  // its owner has left the lobby
    Watch(4);
    EXPECT_TRUE(isBy(*ship));
    // The mode before the panning was the following of the ship, so that is where falling back
    // leads.
    ControllerCamera::FallBackToPrevGamePlayMod(false);
    EXPECT_EQ(ControllerCamera::_pCurrentModType(), eCameraMods::SHIP_FOLLOW);
}

// Without a key the position stays exactly the same. W and D together move it equally along z and
// x and leave its height alone.
TEST_F(MatchCameraTest, KeysMoveTheFreeCameraAtOnce) {
    ControllerCamera::SwitchToMod(eCameraMods::FREE_MOVE, true);
    const Vec3 before = ControllerCamera::_pPosCamera();
    sea.Run(0.2f);
    EXPECT_EQ(ControllerCamera::_pPosCamera(), before);
    Input::InjectKey(Key::W, true);
    Input::InjectKey(Key::D, true);
    sea.Run(1);
    const Vec3 way = ControllerCamera::_pPosCamera() - before;
    EXPECT_GT(way.z, 15);
    EXPECT_NEAR(way.x, way.z, 0.1f);
    EXPECT_NEAR(way.y, 0, 0.1f);
}

// The same drag turns as far in a second, however many frames that has.
TEST_F(MatchCameraTest, AWatcherTurnsByTheSecond) {
    sea.LaunchPlayer({});
    sea.Run(0.2f);
    // Settles for two seconds, drags for one second in frames of the given length, then settles
    // again so that any turning that runs on is included in the angle. The drag is set anew before
    // each frame.
    const auto turned = [&](float frame) {
        ControllerCamera::SwitchToMod(eCameraMods::SPECTATE, true);
        sea.Run(2);
        const Vec3 before = eye->transform().Forward();
        for (float time = 0; time < 1; time += frame) {
            ScreenHUD::_deltaX = 0.25f;
            Game::Step(frame);
        }
        ScreenHUD::_deltaX = 0;
        sea.Run(2);
        return Angle(before, eye->transform().Forward());
    };
    const float coarse = turned(1 / 20.f), fine = turned(1 / 80.f);
    // Rules out that both angles agree only because nothing turned. The coarse frames may differ
    // from the fine ones by 15%.
    EXPECT_GT(fine, 5);
    EXPECT_NEAR(coarse, fine, fine * 0.15f);
}

TEST_F(MatchCameraTest, AWatcherZoomsWithinHisRange) {
    sea.LaunchPlayer({});
    sea.Run(0.2f);
    ControllerCamera::SwitchToMod(eCameraMods::SPECTATE, true);
    const Messages messages;
    // The last message shows the zoom distance and then the drag. Eight seconds of dragging reach
    // the end of the range, 30 one way and 14 the other, and it goes no further.
    for (const auto& [drag, zoomed] : {std::pair{0.5f, "30 - 0.5"}, {-0.5f, "14 - -0.5"}}) {
        ScreenHUD::_deltaY = drag;
        sea.Run(8);
        EXPECT_EQ(messages.texts.back(), zoomed);
    }
    ScreenHUD::_deltaY = 0;
}

TEST_F(MatchCameraTest, AWatcherFliesWhereHeSteersAndStaysThereInsideTheBattleArea) {
    sea.LaunchPlayer({});
    sea.Run(0.2f);
    ControllerCamera::SwitchToMod(eCameraMods::SPECTATE);
    sea.Run(2);
    const Vec3 before = ControllerCamera::_pPosLookAt();
    Input::InjectTouch(7, {200, 200}, TouchPhase::Began);
    sea.Run(0.1f);
    // The drag needs the id that Input gives the touch, so it is read from there after a step
    // instead of reusing the injected 7.
    ControllerCamera::_pCurrentMod().As<CamModSpectateBase>()->_pControllerSpectate()->StartDrag(Input::GetTouch(0).id);
    Input::InjectTouch(7, {400, 200}, TouchPhase::Moved);
    sea.Run(2);
    Input::InjectTouch(7, {400, 200}, TouchPhase::Ended);
    sea.Run(2);
    const Vec3 there = ControllerCamera::_pPosLookAt();
    // The finger is held 200 pixels to the right for two seconds, which carries the view about 20
    // m along x. After its release the view must not drift.
    EXPECT_NEAR(there.x - before.x, 20, 4);
    sea.Run(5);
    EXPECT_LT(Distance(ControllerCamera::_pPosLookAt(), there), 0.1f);
    ControllerBattleArea& area = SceneObject::Create("area").Add<ControllerBattleArea>();
    // The view rests about 20 m out, beyond the radius of 10, so the area has to pull it back in.
    area.SetUp(10, 5, 30, 0.5f);
    sea.Run(5);
    EXPECT_LE(ControllerCamera::_pPosLookAt().Length(), 10.01f);
}

TEST_F(MatchCameraTest, ChangesLeaveOneModifierActive) {
    sea.LaunchPlayer({});
    sea.Run(0.2f);
    for (const eCameraMods mod : {eCameraMods::PAN, eCameraMods::SPECTATE, eCameraMods::SHIP_FOLLOW}) {
        ControllerCamera::SwitchToMod(mod);
        sea.Run(0.1f);
        EXPECT_EQ(ControllerCamera::_pCurrentModType(), mod);
    }
    // NUM_MODS is a count and no modifier, so the request is ignored and the last one from the
    // loop stays active.
    ControllerCamera::SwitchToMod(eCameraMods::NUM_MODS);
    EXPECT_EQ(ControllerCamera::_pCurrentModType(), eCameraMods::SHIP_FOLLOW) << "none: nothing changes";
}

// The player's ship, the way to the island, the island.
TEST_F(MatchCameraTest, AFilmLeadsFromTheShipToAPlace) {
    sea.LaunchPlayer({});
    sea.Run(0.2f);
    Transform& island = SceneObject::Create("Island").transform();
    island.SetPosition({70, 0, 60});
    ControllerCamera::SwitchToMod(eCameraMods::LOOK_SWOOP_PAN);
    const Ref<CamModLookSwoopPan> film = ControllerCamera::_pCurrentMod().As<CamModLookSwoopPan>();
    film->_pTarget(island);
    std::vector<CamModLookSwoopPan::eLookSwoopPanState> states;
    // A state is noted only when it differs from the one before, so the list shows the order of
    // the stages and would reveal a return to an earlier one.
    const Motion motion = Watch(20, [&] {
        if (states.empty() || states.back() != film->_pCurrentState()) states.push_back(film->_pCurrentState());
    });
    using enum CamModLookSwoopPan::eLookSwoopPanState;
    EXPECT_EQ(states, (std::vector{SHIP, SWOOPING, PANNING}));
    EXPECT_LT(motion.turn, 300) << "degrees a second";
    EXPECT_GT(motion.lowest, 3);
    EXPECT_TRUE(ControllerCamera::IsInView(island.Position())) << "until another view is chosen";
}

// This camera hides its view until there is a player's ship. The spectating controller exists only
// while that mode is on and is gone after the change to panning.
TEST_F(MatchCameraTest, ACameraOfItsOwnFindsTheShipToo) {
    SceneObject& object = SceneObject::Create("GameCamera");
    object.Add<Camera>();
    GameCamera& other = object.Add<GameCamera>();
    other.OnStartInitialising();
    EXPECT_EQ(other._pMode(), GameCamera::eMode::HIDE_VIEW);
    sea.LaunchPlayer({});
    sea.Run(0.1f);
    EXPECT_EQ(other._pMode(), GameCamera::eMode::GAMEPLAY);
    other.SetMode(GameCamera::eMode::SPECTATE, false);
    EXPECT_TRUE(other._pControllerSpectate());
    other.SetMode(GameCamera::eMode::PANNING, false);
    EXPECT_FALSE(other._pControllerSpectate());
}

TEST(CameraBlendTest, ARayFindsThePlaneOnlyAhead) {
    Game::Start("Empty");
    Camera& camera = SceneObject::Create("camera").Add<Camera>();
    // From 10 m up and tilted 45 degrees down, the middle of the view meets the ground 10 m ahead,
    // at (0, 0, 10). Tilted upwards the plane lies behind the ray, and the result is empty, as it
    // is for a null camera.
    camera.transform().SetPose({0, 10, 0}, Quat::FromEuler({45, 0, 0}));
    const auto seen = CameraUtils::ViewToWorldPositionOnPlane(&camera, {0.5f, 0.5f}, Plane());
    ASSERT_TRUE(seen);
    EXPECT_LT(Distance(*seen, {0, 0, 10}), 0.01f);
    camera.transform().SetRotation(Quat::FromEuler({-45, 0, 0}));
    EXPECT_FALSE(CameraUtils::ViewToWorldPositionOnPlane(&camera, {0.5f, 0.5f}, Plane()));
    EXPECT_FALSE(CameraUtils::ViewToWorldPositionOnPlane(nullptr, {0.5f, 0.5f}, Plane()));
    Game::Stop();
}

TEST(CameraBlendTest, ABlendWithoutADurationIsThereAtOnce) {
    Game::Start("Empty");
    Camera& camera = SceneObject::Create("camera").Add<Camera>();
    CameraState from(camera), to(camera);
    to._position = {3, 4, 5};
    int ends = 0;
    CameraBlend blend(camera, from, to, 0, Easing::EaseType::Linear, [&] { ++ends; });
    // The first update already lands on the goal, whatever its time step, and reports the end
    // once.
    blend.Update(0.1f);
    EXPECT_EQ(camera.transform().Position(), (Vec3{3, 4, 5}));
    EXPECT_EQ(ends, 1);
    Game::Stop();
}
