// A pirate goes ashore in a real battle, runs and comes back, for people to look at: build/<preset>/pictures.
#include "Hand.h"
#include "Pictures.h"
#include "TestSaves.h"
#include "islands/ControllerIslandHop.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "islands/hopper/ActorVisualIslandHopper.h"
#include "match/ControllerNetworkGame.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/picture/Window.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ui/hud/ScreenIslandHop.h"

namespace {

TEST(AshorePicturesTest, Film) {
    ASSERT_TRUE(Window::OpenHidden({640, 360}));
    TestSaves saves;
    Game::Start();
    ASSERT_TRUE(Hand::GoHome() && Hand::Tap("Battle"));
    ASSERT_TRUE(Hand::Wait(60, [] { return ControllerNetworkGame::_pGamePlayActive(); }));
    Game::RunFor(0.5f);
    ActorLogicBoat& ship = *ActorDataBoat::FindLocalPlayerBoat();
    ActorVisualBoat& visual = *ship._pActorVisBoat();
    SceneObject& island = *Clone(Resources::Load<SceneObject>("Islands/Playground"));
    const Vec3 place = {0, 0, 160};
    island.transform().SetPosition(place);
    ship.Teleport(place + Vec3{-24, 0, -24}, Vec3::Forward());
    Game::RunFor(1);
    ActorLogicIslandHopper& hopper = *visual._pActorHopper();
    hopper._pControllerIsland(island.Get<ControllerIslandHop>());
    ScreenIslandHop::_pInstance()->_pActorLocal(hopper);
    int n = 0;
    const float step = 0.25f;
    const auto film = [&](float seconds) {
        for (float t = 0; t < seconds; t += step, ++n) {
            Game::RunFor(step);
            Screen::SavePicture(Format("/tmp/hopper/f{0}.png", std::to_string(1000 + n)));
        }
    };
    hopper.DeployHopper(visual._pTargetTrans(), place + Vec3{0, 1, 0});
    ship._pActorDataBoat()->SetFlagBoat(eBoatFlags::HOPPER_ACTIVE | eBoatFlags::DOCKED_WITH_ISLAND, true);
    film(9);
    Input::InjectKey(Key::D, true);
    film(1.5f);
    Input::InjectKey(Key::Space, true);
    film(0.5f);
    Input::InjectKey(Key::Space, false);
    Input::InjectKey(Key::D, false);
    Input::InjectKey(Key::W, true);
    film(3);
    Input::InjectKey(Key::W, false);
    Input::InjectKey(Key::S, true);
    film(2);
    Input::InjectKey(Key::S, false);
    film(1);
    ScreenIslandHop::_pInstance()->OnBtnReturnToShip();
    film(4);
    Game::Stop();
}

}  // namespace
