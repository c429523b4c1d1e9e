#include "TestShore.h"

#include "islands/ControllerIslandHop.h"
#include "match/RisingIsland.h"
#include "runtime/core/Game.h"
#include "ships/ActorVisualBoat.h"

TestShore::TestShore(const std::string& place, Vec3 start) {
    island = Clone(Resources::Load<SceneObject>(place));
    if (auto* const rising = island->Get<RisingIsland>()) rising->SetState(RisingIsland::eIslandState::RISEN, 0);
    ship = sea.LaunchPlayer({80, 0, 0}, 0, "Ship00_DeadReconing");
    hopper = Land(*ship, start);
    hopper->_pControllerIsland(island->GetBelow<ControllerIslandHop>(true));
}

ActorLogicIslandHopper& TestShore::Land(ActorLogicBoat& ship, Vec3 place) {
    ActorLogicIslandHopper& hopper = *ship._pActorVisBoat()->_pActorHopper();
    ship._pActorDataBoat()->SetFlagBoat(eBoatFlags::HOPPER_ACTIVE | eBoatFlags::DOCKED_WITH_ISLAND, true);
    hopper.DeployHopper(nullptr, {});
    hopper._pPosition(place);
    hopper.OnLandOnIsland(place);
    Run(0.3f);
    return hopper;
}

void TestShore::Run(float seconds) {
    for (int i = 0; i < int(seconds * 60 + 0.5f); ++i) Game::Step();
}

void TestShore::PutAt(Vec3 place) {
    Steer({});
    HoldJump(false);
    hopper->Teleport(place, Quat());
    Run(1);
}
