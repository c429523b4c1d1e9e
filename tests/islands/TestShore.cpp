/*
 * Puts the player's pirate on a cloned island and drives him there for tests. The constructor
 * launches the ship 80 away and lands him without a flight; after that, game time passes through
 * fixed steps, in Run or frame by frame in RunAbout. Land, PutAt and RunAbout all act on the same
 * world.
 */
#include "TestShore.h"

#include "islands/ControllerIslandHop.h"
#include "match/RisingIsland.h"
#include "runtime/core/Game.h"
#include "runtime/core/Random.h"
#include "ships/ActorVisualBoat.h"

TestShore::TestShore(const std::string& place, Vec3 start) {
    island = Clone(Resources::Load<SceneObject>(place));
    // An island that rises is set to its end state at once, so that there is ground when he lands.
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
    // The added half rounds to the nearest frame: 0.01 seconds give one step, and less than 1/120
    // gives none.
    for (int i = 0; i < int(seconds * 60 + 0.5f); ++i) Game::Step();
}

void TestShore::PutAt(Vec3 place) {
    // Stick and button are let go first, or he would walk away during the second in which he
    // settles.
    Steer({});
    HoldJump(false);
    hopper->Teleport(place, Quat());
    Run(1);
}

TestShore::Rest TestShore::RunAbout(float minutes, float radius, float height) {
    Rest longest;
    Vec3 last = Place();
    Vec2 way;
    float still = 0;
    for (int frame = 0, turn = 0, release = 0; frame < int(minutes * 3600); ++frame) {
        if (!hopper->_pIsInUse()) {
            ++longest.falls;
            Land(*ship, {Random::Float(-radius, radius), height, Random::Float(-radius, radius)});
            turn = 0;
        }
        if (frame >= turn) {
            turn = frame + Random::Int(20, 70);
            way = Random::OnCircle();
        }
        if (Random::Int(0, 40) == 0) release = frame + Random::Int(1, 30);
        if (hopper->_pInput()) {
            HoldJump(frame < release);
            Steer(way);
        }
        Game::Step();
        still += 1 / 60.f;
        // Time counts as still until he is 0.4 away from the last noted place, so trembling on one
        // spot does not pass for moving.
        if (Distance(Place(), last) > 0.4f || !Place().IsFinite() || hopper->_pIsCelebrating()) {
            last = Place();
            still = 0;
        }
        if (still > longest.seconds) longest.seconds = still, longest.place = Place();
    }
    return longest;
}
