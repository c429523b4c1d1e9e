// Markers over ships: whose they are, what they tell, and who gets one.
#include <gtest/gtest.h>

#include "Messages.h"
#include "TestHud.h"
#include "actors/eDamageType.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/screens/ScreenHelper.h"
#include "progression/Ability.h"
#include "progression/GameData.h"
#include "progression/eTeamId.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Outline.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/TestSea.h"
#include "ships/shots/NetworkCannonBallSeeker.h"

namespace {

// Checks the markers over ships against a sea with two real ships held still, the player's and an
// enemy's. Tests change a ship's health, flags or place, or raise its events directly, let time
// run with TestSea::Run, and then read the parts of its marker by their path in the scene. Others
// take markers from the manager's pool and hand them back, to see that none is doubled, lost or
// left listening to its old ship. The team tests repeat the set-up under several kinds of game.
constexpr const char* Ship = "Ship00_DeadReconing";

// Both ships are afloat before the HUD is made, so it has to find them by itself; no test needs to
// assign their first markers. The HUD is declared last and so is destroyed first, while the ships
// and the sea still exist.
struct MarkersTest : testing::Test {
    explicit MarkersTest(const std::string& objective = "NONE") : sea(objective, TestSea::Ships::REAL) {
        own = sea.HoldStill(sea.LaunchPlayer({0, 0, 0}, 0, Ship));
        enemy = sea.HoldStill(sea.Launch({8, 0, 20}, 0, Ship));
        hud.emplace();
    }

    // The ship must have an active marker at the time of the call. To look at a marker after its
    // return, take the reference beforehand.
    HUDEntrantMarker& MarkerOf(const Ref<ActorLogicBoat>& ship) {
        return *hud->markers->GetActiveMarker(ship->_pIdActor());
    }
    static SceneObject& Part(const HUDEntrantMarker& marker, const char* path) {
        return marker.transform().FindChild(path)->Object();
    }
    static float Alpha(const HUDEntrantMarker& marker) { return marker.Object().Get<CanvasGroup>()->Alpha(); }
    // A marker counts if it has a target; those waiting in the pool have none.
    size_t Active() const {
        size_t count = 0;
        for (const auto* marker : SceneObject::FindAll<HUDEntrantMarker>()) count += marker->_pTarget() != nullptr;
        return count;
    }

    TestSea sea;
    Ref<ActorLogicBoat> own, enemy;
    std::optional<TestHud> hud;
};

TEST_F(MarkersTest, StandOverTheirShipsTheFartherTheSmaller) {
    TestSea::Run(0.02f);
    const auto place = [&](const Ref<ActorLogicBoat>& ship) {
        // The expected place is the ship's position projected into the space of the markers'
        // parent, the space in which their local positions are given.
        return ScreenHelper::WorldToUISpace(*ControllerCamera::_pCamera(), ship->_pPosition(),
                                            hud->markers->transform());
    };
    for (const auto& ship : {own, enemy}) {
        const Vec3 at = MarkerOf(ship).transform().LocalPosition();
        EXPECT_NEAR(at.x, place(ship).x, 0.5f);
        EXPECT_NEAR(at.y, place(ship).y, 0.5f);
        const std::string name = ship->_pActorDataBoat()->_pUserData()->_pNickName();
        EXPECT_EQ(Part(MarkerOf(ship), "Name").Get<Label>()->Text(), name);
    }
    EXPECT_NEAR(MarkerOf(own).transform().LocalScale().x, 1, 0.01f);
    const float near = MarkerOf(enemy).transform().LocalScale().x;
    // From 20 to 40 metres ahead: the marker must lose more than a fifth of its former size.
    enemy->Teleport({8, 0, 40}, Quat());
    TestSea::Run(0.04f);
    EXPECT_LT(MarkerOf(enemy).transform().LocalScale().x, near * 0.8f);
    enemy->Teleport({0, 0, -60}, Quat());  // behind the camera
    TestSea::Run(0.04f);
    // Exactly zero: a point behind the camera can still be projected onto the screen, so the
    // marker must vanish rather than merely shrink.
    EXPECT_EQ(MarkerOf(enemy).transform().LocalScale().x, 0);
}

TEST_F(MarkersTest, HealthRunsToItsValueAndTurnsRed) {
    TestSea::Run(1);
    HUDEntrantMarker& marker = MarkerOf(enemy);
    const auto bar = [&] { return Part(marker, "Health").Get<Slider>()->Value(); };
    const auto isRed = [&] { return Part(marker, "Health/Room/Fill/Ill").IsActive(); };
    EXPECT_EQ(bar(), 1);
    // The health drops at once, the bar runs after it: about 0.55 after 0.3 s, and 0.2 after 0.6
    // s.
    enemy->_pHealth(enemy->_pHealthMax() * 0.2f);
    TestSea::Run(0.3f);
    EXPECT_NEAR(bar(), 0.55f, 0.05f);
    // The health is already at a fifth, but the bar still shows about half, so the red must wait.
    EXPECT_FALSE(isRed());
    TestSea::Run(0.3f);
    EXPECT_NEAR(bar(), 0.2f, 0.02f);
    EXPECT_TRUE(isRed());
    EXPECT_FALSE(Part(marker, "Health/Room/Fill/Well").IsActive());
}

TEST_F(MarkersTest, TellWhatTheirShipCarriesUntilTheyAreReturned) {
    HUDEntrantMarker& marker = MarkerOf(enemy);
    ActorVisualBoat& ship = *enemy->_pActorVisBoat();
    const auto shows = [&](const char* prize) {
        // Asks for the part's own switch and not its parents', so the answer also holds once the
        // marker has been returned.
        return Part(marker, (std::string("Prizes/") + prize).c_str()).IsActiveSelf();
    };
    EXPECT_FALSE(shows("Chests") || shows("Coins") || shows("Crown") || shows("Skull") || shows("Flag"));
    // The events are raised by hand, so no chest or coin has to be picked up at sea.
    ship._OnBoatChestNumberChange(3);
    ship._pActorMsgsBoat()->_pCoinSync(12);
    ship._OnHasSkullChanged(true);
    ship._OnHasFlagChanged(true);
    ship.SetCrownVisibility(true);
    // No part of the marker is checked for the curse here, but its listener has to be gone at the
    // end like the others.
    ship._OnHasCurseChanged(true);
    EXPECT_TRUE(shows("Chests") && shows("Coins") && shows("Crown") && shows("Skull") && shows("Flag"));
    EXPECT_EQ(Part(marker, "Prizes/Chests/Number").Get<Label>()->Text(), "3");
    EXPECT_EQ(Part(marker, "Prizes/Coins/Number").Get<Label>()->Text(), "12");
    ship._OnBoatChestNumberChange(0);
    EXPECT_FALSE(shows("Chests"));

    hud->markers->ReturnMarker(enemy->_pIdActor());
    EXPECT_FALSE(shows("Coins") || shows("Crown") || shows("Skull") || shows("Flag"));
    // Empty events mean that nobody listens any more. A listener left behind would let the old
    // ship change the marker after it had gone to another one.
    EXPECT_TRUE(ship._OnBoatChestNumberChange.IsEmpty() && ship._OnHasFlagChanged.IsEmpty() &&
                ship._OnHasSkullChanged.IsEmpty() && ship._OnHasCurseChanged.IsEmpty() &&
                ship._OnSetCrownVisibilityChanged.IsEmpty() && ship._pActorMsgsBoat()->_pOnCoinSyncChanged.IsEmpty());
}

TEST_F(MarkersTest, ChestsFromBeforeTheHudAppearsAreShown) {
    hud->canvas->SetActive(false);
    const Ref<ActorLogicBoat> rich = sea.Launch({-8, 0, 20}, 0, Ship);
    hud->markers->AssignMarker(rich->_pActorVisBoat());
    // Raised while the canvas is off. The marker must keep the number, as the event is not raised
    // again after the canvas comes on.
    rich->_pActorVisBoat()->_OnBoatChestNumberChange(3);
    hud->canvas->SetActive(true);
    EXPECT_TRUE(Part(MarkerOf(rich), "Prizes/Chests").IsActive());
}

TEST_F(MarkersTest, ADivingShipIsSeenByItsPlayerOnly) {
    for (const auto& ship : {own, enemy}) {
        ship->SetEnabled(false);  // it would come up at once
        ship->_pActorDataBoat()->SetFlagBoat(eBoatFlags::DIVING, true);
    }
    // The goal is set at once, and the visible alpha follows at about 2 a second: half gone after
    // 0.25 s, all gone after 0.55 s.
    EXPECT_EQ(MarkerOf(enemy)._pTargetAlpha(), 0);
    TestSea::Run(0.25f);
    EXPECT_NEAR(Alpha(MarkerOf(enemy)), 0.5f, 0.05f);
    TestSea::Run(0.3f);
    EXPECT_EQ(Alpha(MarkerOf(enemy)), 0);
    EXPECT_EQ(Alpha(MarkerOf(own)), 1);
}

TEST_F(MarkersTest, EachShipAfloatHasOne) {
    EXPECT_EQ(Active(), 2u);
    // A ship that already has a marker, and no ship at all, must both leave the count as it is.
    hud->markers->AssignMarker(enemy->_pActorVisBoat());
    hud->markers->AssignMarker(nullptr);
    EXPECT_EQ(Active(), 2u);
    // Nobody told the manager.
    hud->markers->ReturnMarker(own->_pIdActor());
    enemy->_pHealth(0);
    enemy->OnDeath(true, 0, -1);
    // The manager has to notice by itself, within 1.1 s, that the player's ship lacks a marker and
    // that the enemy has sunk. The count then goes from one wrong marker to one right one, which
    // is why the target is checked as well.
    TestSea::Run(1.1f);
    EXPECT_EQ(Active(), 1u);
    EXPECT_EQ(MarkerOf(own)._pTarget(), own->_pActorVisBoat());
    hud->markers->ReturnAllMarkers();
    EXPECT_EQ(Active(), 0u);
}

TEST_F(MarkersTest, MoreShipsThanSeats) {
    Messages messages;
    // The two ships hold a marker each, so these 14 bring the number in use to 16 without a word
    // from the pool.
    for (int i = 0; i < 14; ++i) EXPECT_TRUE(hud->markers->GetMarkerFromPool());
    EXPECT_THAT(messages.problems, testing::IsEmpty());
    // The seventeenth is still delivered, newly made, and announced by exactly one message.
    EXPECT_TRUE(hud->markers->GetMarkerFromPool());
    EXPECT_THAT(messages.problems,
                testing::ElementsAre("EntrantMarkerManager.GetMarkerFromPool() - Pool is empty - instantiating one "
                                     "new marker..."));
}

TEST_F(MarkersTest, ThoseOfAMatchThatWasLeftServeTheNext) {
    Messages messages;
    hud->markers->ReturnAllMarkers();
    // Takes all 16 out of the pool without giving them a target.
    for (int i = 0; i < 16; ++i) hud->markers->GetMarkerFromPool();  // their ships are gone
    hud->markers->AssignMarker(own->_pActorVisBoat());
    EXPECT_EQ(MarkerOf(own)._pTarget(), own->_pActorVisBoat());
    // A message would mean that a new marker was made instead of one without a ship being used
    // again.
    EXPECT_THAT(messages.problems, testing::IsEmpty());
}

// ---- teams ----

struct TeamMarkersTest : MarkersTest, testing::WithParamInterface<const char*> {
    // The name of the game goes to the base, so the sea has its rules before the ships and the HUD
    // are made.
    TeamMarkersTest() : MarkersTest(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(Games, TeamMarkersTest, testing::Values("Rules/Curse", "FLAGS", "NONE"));

TEST_P(TeamMarkersTest, NamesHaveTheColourOfTheirTeam) {
    const std::string game = GetParam();
    // For this game the team switch is set by hand, and before the markers are assigned anew
    // below.
    if (game == "FLAGS") sea.Rules().Data()._pIsTeamGame = true;
    const GameData& data = *GameData::_pInstance();
    for (const int team : {0, 1}) {
        enemy->_pActorDataBoat()->_pUserData()->SetTeam(team);
        // Returning and assigning again sets the marker up afresh, now with the new team.
        hud->markers->ReturnMarker(enemy->_pIdActor());
        hud->markers->AssignMarker(enemy->_pActorVisBoat());
        const HUDEntrantMarker& marker = MarkerOf(enemy);
        const Colour colour = Part(marker, "Name").Get<Label>()->GetColour();
        const bool hasIcon = Part(marker, "Team/Red").IsActive() || Part(marker, "Team/Blue").IsActive();
        if (game == "Rules/Curse") {
            const auto& cursed = team ? data._pTeamDataCurseMode_Zorived() : data._pTeamDataCurseMode_Zombies();
            EXPECT_EQ(colour, cursed._color);
            EXPECT_FALSE(hasIcon);
        } else if (game == "FLAGS") {
            EXPECT_EQ(colour, data.GetTeamData(eTeamId(team))._color);
            // The line above compares the marker with the game's data alone. This one also catches
            // the two colours being swapped in that data.
            EXPECT_EQ(colour.r > colour.b, team == 0) << "red and blue as the icons have them";
            EXPECT_EQ(Part(marker, "Team/Red").IsActive(), team == 0);
            EXPECT_EQ(Part(marker, "Team/Blue").IsActive(), team == 1);
            enemy->_pActorVisBoat()->_OnHasFlagChanged(true);
            // Team 0 is red, so the flag it carries is the blue one; with team 1 the blue flag
            // must stay hidden.
            EXPECT_EQ(Part(marker, "Prizes/Flag/Blue").IsActive(), team == 0) << "that of the others";
        } else EXPECT_FALSE(hasIcon);
    }
}

}  // namespace
