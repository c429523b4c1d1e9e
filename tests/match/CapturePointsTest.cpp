// Two teams and the points that they fight for, on one machine.
#include <gtest/gtest.h>

#include "../ships/TestSea.h"
#include "actors/ActorMessagesBase.h"
#include "match/ControllerCapturePoints.h"
#include "match/RulesSeaKOTH.h"
#include "net/UserData.h"
#include "ships/ActorMessagesBoat.h"

namespace {

// Brings ships of two teams to a capture point by teleport, then reads who holds it, what teams
// and ships earn, and when the match ends. The fixture clones the match objects before it starts
// the mode, and takes the first point from the controller's list afterwards. Tests place their
// ships and then call After, which moves both the sea and the rules on and returns the holder.
constexpr int Nobody = -1;
constexpr Vec3 FarAway{0, 0, -60};

struct CapturePointsTest : testing::Test {
    CapturePointsTest() {
        Clone(Resources::Load<SceneObject>("Match/KingOfTheHill"));
        rules->_OnMatchEnded = [this](int team) { winner = team; };
        rules->StartGameMode();
        point = Points()._pCapturePoints().front();
    }
    static ControllerCapturePoints& Points() { return *ControllerCapturePoints::_pInstance(); }

    ActorLogicBoat& Launch(int team) {
        ActorLogicBoat& ship = sea.HoldStill(sea.Launch(FarAway));
        ship._pActorDataBoat()->_pUserData()->SetTeam(team);
        return ship;
    }
    // The holder after that time.
    int After(float seconds) {
        // Sea and rules advance in turn by 0.02 seconds, so After(0.1f) makes about five rounds.
        // UpdateRules has to be called here, or the rules would stand still while the ships sail.
        for (; seconds > 0; seconds -= 0.02f) {
            sea.Run(0.02f);
            rules->UpdateRules();
        }
        return point->_pOccupyingTeam();
    }
    void Enter(ActorLogicBoat& ship) const { ship.Teleport(point->transform().Position(), Quat()); }
    static void Leave(ActorLogicBoat& ship) { ship.Teleport(FarAway, Quat()); }

    TestSea sea{"CAPTURE_ZONES", TestSea::Ships::REAL};
    Ref<RulesSeaKOTH> rules = Resources::Load<RulesSeaKOTH>("Rules/KingOfTheHill");
    Ref<SeaCapturePoint> point;
    // Neither a team nor Nobody, so it shows that _OnMatchEnded hasn't been called yet.
    int winner = -2;
    // Initialisers run in the order of declaration: sea has to stand above these two, and both
    // ships exist before the constructor's body starts the mode.
    ActorLogicBoat &red = Launch(0), &blue = Launch(1);
};

TEST_F(CapturePointsTest, BelongToWhoeverHasMoreShipsThere) {
    EXPECT_EQ(After(0.1f), Nobody);
    Enter(red);
    EXPECT_EQ(After(0.1f), 0) << "at once, when it is empty";
    Enter(blue);
    EXPECT_EQ(After(0.1f), Nobody) << "a draw takes it away at once";
    Enter(Launch(1));
    // Two ships of team 1 now face one of team 0, yet the point stays with nobody for 2.5 seconds
    // and changes hands before 3.5.
    EXPECT_EQ(After(2.5f), Nobody);
    EXPECT_EQ(After(1), 1) << "the stronger team has to wait";
    // The third ship stays behind and keeps the point for team 1 until the deaths below empty it.
    for (ActorLogicBoat* ship : {&red, &blue}) Leave(*ship);
    EXPECT_EQ(After(5), 1);
    for (const auto& ship : ActorDataBoat::_pListBoats()) ship->_pActorMessages()->MessageSend_AllInstances_OnDeath(-1);
    EXPECT_EQ(After(2.5f), 1) << "for a while it remembers its holder";
    EXPECT_EQ(After(1), Nobody);
}

TEST_F(CapturePointsTest, BringPointsEachSecondAndShipsAShareOfTheirOwn) {
    rules->CheckEndCondition();
    EXPECT_EQ(winner, -2) << "there is time left";
    Enter(blue);
    After(20);
    // Two points a second for 20 seconds make 40. The ship's own share further down is 10 + 20 / 5
    // * 2 = 18.
    EXPECT_NEAR(rules->GetTeamScore(1), 40, 2);
    EXPECT_EQ(rules->GetTeamScore(0), 0);
    // 10 for the capture, 2 for every five seconds.
    EXPECT_NEAR(blue._pActorMsgsBoat()->_pCaptureSync(), 18, 2);
    EXPECT_EQ(red._pActorMsgsBoat()->_pCaptureSync(), 0);
    Leave(blue);
    After(195);
    rules->CheckEndCondition();
    EXPECT_EQ(winner, 1);
    // Three more seconds at the point would bring about 6 points if the score were still running.
    const float inTheEnd = rules->GetTeamScore(1);
    Enter(blue);
    After(3);
    EXPECT_EQ(rules->GetTeamScore(1), inTheEnd) << "the others have heard of the end already";
}

TEST_F(CapturePointsTest, CanBeFoughtForOneByOne) {
    const auto awake = [] {
        // A copy, so that erasing the sleeping points leaves the controller's own list whole.
        std::vector<Ref<SeaCapturePoint>> points = Points()._pCapturePoints();
        std::erase_if(points, [](const auto& point) { return !point->Object().IsActive(); });
        return points;
    };
    EXPECT_GT(awake().size(), 1u);
    Points().SetCapturePoint(1);
    EXPECT_EQ(awake(), std::vector{Points()._pCapturePoints()[1]});
    for (int i = 0; i < 10; ++i) {
        const auto before = Points()._pCurrentCapturePoint();
        Points().FindNewCapturePoint();
        EXPECT_NE(Points()._pCurrentCapturePoint(), before);
        EXPECT_EQ(awake(), std::vector{Points()._pCurrentCapturePoint()});
    }
}

}  // namespace
