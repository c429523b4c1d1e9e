// The ghost ship among the game's own ships.
#include <gtest/gtest.h>

#include "hazards/ActorDataGhost.h"
#include "hazards/ActorLogicGhost.h"
#include "hazards/BaseEnvironmentHazard.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Resources.h"
#include "ships/TestSea.h"
#include "ships/captains/BrainBoat.h"
#include "weather/ControllerBattleArea.h"

namespace {

using Behaviours = eBehaviourProject;

// The sea is a member, so it stands before the constructor's body clones the hazard's template
// into it. The tenth of a second lets the clone start up before a test calls for a ghost ship.
struct GhostShipTest : testing::Test {
    GhostShipTest() {
        Clone(Resources::Load<SceneObject>("Hazards/GhostShip"));
        sea.Run(0.1f);
    }

    static constexpr float LIFE = 20;  // seconds, as the template has it

    // The ghost is fetched from the list after StartHazard, as there is none before the first
    // call. front() needs the list to have one by then.
    static ActorLogicGhost& Call(int spawnPoint) {
        BaseEnvironmentHazard::_pInstance()->StartHazard(spawnPoint);
        return *ActorDataGhost::_pListGhosts().front();
    }
    // By a hand that knows no islands.
    ActorLogicGhost& CallAndSteer(Vec3 place, Vec2 course) {
        // Place and helm are set after the ghost has come up and run for a moment, so they replace
        // what its arrival gave it. The course is x and z: {1, 0} looks along +x.
        ActorLogicGhost& ghost = Call(-1);
        sea.Run(0.1f);
        ghost.Teleport(place, Quat::Look({course.x, 0, course.y}));
        ghost._pController(std::make_unique<TestHelm>(course));
        return ghost;
    }
    // A diving ghost counts as gone although its object is still active, as it coasts on for some
    // seconds before it is switched off.
    static bool IsUp(const ActorLogicGhost& ghost) {
        return ghost.Object().IsActive() && !ghost._pActorDataGhost()->CheckFlagGhost(eGhostFlags::DIVING);
    }
    // It stays where it is, and does nothing by itself.
    ActorLogicBoat& Anchor(Vec3 position) {
        ActorLogicBoat& ship = sea.HoldStill(sea.Launch(position));
        // With its brain stopped the ship neither sails nor shoots, so whatever happens to it
        // comes from the ghost.
        ship._pBrainBoat()->_pShouldUpdate(false);
        return ship;
    }

    TestSea sea{"NONE", TestSea::Ships::REAL};
};

TEST_F(GhostShipTest, ComesFightsWhomItFindsAndSleepsAgain) {
    EXPECT_TRUE(ActorDataGhost::_pListGhosts().empty()) << "it costs nothing before its first visit";
    ActorLogicBoat& ship = Anchor({0, 0, -12});  // abeam of where the ghost ship comes up
    ActorLogicGhost& ghost = Call(-1);
    EXPECT_TRUE(IsUp(ghost));
    // Ends with the first damage, or after 20 seconds without any, in which case the check below
    // fails.
    for (float time = 0; time < 20 && ship._pHealth() == ship._pHealthMax(); time += 0.1f) sea.Run(0.1f);
    const float hurt = ship._pHealth();
    EXPECT_LT(hurt, ship._pHealthMax());
    // Far more than a hit would do: the ghost must outlive it, since it goes by its time and not
    // by its health.
    ghost.TakeDamage(1000, {}, {}, ship._pIdActor(), false, 0);
    EXPECT_TRUE(ghost._pIsAlive());

    while (IsUp(ghost)) sea.Run(0.1f);
    EXPECT_GT(ghost._pSpeed(), 0) << "it coasts";
    sea.Run(3);  // the last balls have fallen
    EXPECT_LT(ghost._pSpeed(), 1);
    EXPECT_EQ(sea.BallsInTheAir(), 0);
    sea.Run(2);
    EXPECT_FALSE(ghost.Object().IsActive());
}

TEST_F(GhostShipTest, ComesWhereTheHostSaysAndStaysLongerWhenItIsCalledAgain) {
    // Both -1 and 4 are expected at the centre. North comes twice, so that a ghost already up is
    // also seen to move back.
    for (const auto& [index, place] : {std::pair(0, "North"), {-1, "Centre"}, {4, "Centre"}, {0, "North"}}) {
        const ActorLogicGhost& ghost = Call(index);
        EXPECT_EQ(ghost._pPosition(), SceneObject::FindByName(place)->transform().Position()) << index;
        // 12 of its 20 seconds, four times over. If a new call didn't start the time again, the
        // ghost would dive at 20 and be missed by the second look, at 24.
        sea.Run(LIFE * 0.6f);
        EXPECT_TRUE(IsUp(ghost)) << index;
    }
}

TEST_F(GhostShipTest, TurnsBackAtTheBorderAndHoldsStillBelow) {
    ActorLogicGhost& ghost = Call(-1);
    const auto move = [&] { return ghost._pBrain()->GetCurrentBehaviourIdFromType(eBType::MOVE); };
    sea.Run(1);
    EXPECT_EQ(move(), Behaviours::GHOST_MOVE_ROAM);
    Anchor({0, 0, -10});
    sea.Run(2);
    EXPECT_EQ(move(), Behaviours::GHOST_MOVE_ENGAGE);
    // Just outside the 0.9 of the radius that it has to be back within six seconds later. The
    // border must win over the ship that it was fighting.
    ghost.Teleport({0, 0, ControllerBattleArea::_pRadiusCurrent() * 0.91f}, Quat());
    sea.Run(0.1f);
    EXPECT_EQ(move(), Behaviours::GHOST_MOVE_ENTER_ARENA);
    sea.Run(6);
    EXPECT_LT(ghost._pPos2dNormalised().Length(), 0.9f);
}

TEST_F(GhostShipTest, SlidesRoundAnIslandAndNeverLeavesTheSea) {
    SceneObject& island = sea.RaiseIsland({30, 0, 0});
    // Half a unit off the line through the island's middle, so it runs almost straight at the
    // rock. Getting past x = 40 in 12 seconds shows that it went round and didn't stick.
    ActorLogicGhost& ghost = CallAndSteer({15, 0, 0.5f}, {1, 0});
    float nearest = 100;
    for (float time = 0; time < 12; time += 0.1f) {
        sea.Run(0.1f);
        nearest = std::min(nearest, Distance(ghost._pPosition(), island.transform().Position()));
    }
    EXPECT_GT(nearest, 4);  // where the rock ends
    EXPECT_GT(ghost._pPosition().x, 40);
    // Two units inside the limit and heading out: it has to end up held at the limit, neither
    // beyond it nor thrown back.
    ghost.Teleport({GlobalDefines::BOUNDARY_MAX_SIZE - 2, 0, 0}, Quat::Look(Vec3::Right()));
    sea.Run(3);
    EXPECT_NEAR(ghost._pPosition().Length(), GlobalDefines::BOUNDARY_MAX_SIZE, 0.1f);
}

}  // namespace
