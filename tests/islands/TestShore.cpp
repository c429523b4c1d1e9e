#include "TestShore.h"

#include "islands/hopper/ActorVisualIslandHopper.h"
#include "runtime/core/Game.h"
#include "runtime/rooms/Rooms.h"
#include "ships/ActorVisualBoat.h"

DESCRIBE(TestStick, CharacterController)

TestShore::TestShore(const std::function<void()>& enterRoom)
    : sea("BATTLE_ROYALE", TestSea::Ships::REAL, enterRoom ? enterRoom : [] {
          Rooms::SetOffline(true);
          Rooms::CreateRoom();
          TestSea::Run(0.1f);
      }) {
    Clone(Resources::Load<SceneObject>("Islands/Playground"));
    _hopper = Land(sea.LaunchPlayer({80, 0, 0}, 0, "Ship00_DeadReconing"), {0, 1, 0});
}

ActorLogicIslandHopper& TestShore::Land(ActorLogicBoat& ship, Vec3 place) {
    ActorVisualBoat& visual = *ship._pActorVisBoat();
    ActorLogicIslandHopper& hopper = *visual._pActorHopper();
    ship._pActorDataBoat()->SetFlagBoat(eBoatFlags::HOPPER_ACTIVE | eBoatFlags::DOCKED_WITH_ISLAND, true);
    hopper.DeployHopper(nullptr, {});
    hopper._pPosition(place);
    hopper.OnLandOnIsland(place);
    Run(0.3f);
    return hopper;
}

void TestShore::PutAt(Vec3 place) {
    _hopper->StopAllMovement();
    stick()._pWorldSpaceJoystick({});
    stick()._pJumpPressed(false);
    _hopper->_pPosition(place);
    Run(0.5f);
}

void TestShore::Run(float seconds) {
    for (int i = 0; i < int(seconds * 60 + 0.5f); ++i) Game::Step();
}
