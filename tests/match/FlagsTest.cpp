// Flags and the skull among ships of one machine.
#include <gtest/gtest.h>

#include "../ships/TestSea.h"
#include "actors/ActorMessagesBase.h"
#include "match/ControllerCTF.h"
#include "match/ControllerSkullHunt.h"
#include "match/SeaCtfFlagObj.h"
#include "match/SeaSkullObjVisual.h"
#include "net/UserData.h"
#include "ships/ActorMessagesBoat.h"

namespace {

// Moves ships by teleport between bases and open water to see who takes a flag or the skull, who
// loses it and what is counted. EventThings holds the sea and the steps that both fixtures share;
// each fixture clones the objects of its own mode, enables it and lets a second pass. Sail and
// Sink both run the sea for a moment, so that pick-ups and drops have happened before a test
// looks.
constexpr Vec3 RedBase{50, 0, 0}, BlueBase{-50, 0, 0}, FarAway{0, 0, 60};

struct EventThings {
    explicit EventThings(const std::string& objective) : sea(objective) {
        for (const char* path : {"templates/Match/CaptureTheFlag.json", "templates/Match/FlagBase.json",
                                 "templates/Match/SkullHunt.json", "templates/Effects", "models", "data/animations"})
            sea.assets.UsePackaged(path);
    }
    ActorLogicBoat& Launch(int team, Vec3 place) {
        ActorLogicBoat& ship = sea.HoldStill(sea.Launch(place));
        ship._pActorDataBoat()->_pUserData()->SetTeam(team);
        return ship;
    }
    void Sail(ActorLogicBoat& ship, Vec3 place) {
        ship.Teleport(place, Vec3::Forward());
        sea.Run(0.1f);
    }
    // As the rules do it.
    void Sink(ActorLogicBoat& ship) {
        ship._pActorMessages()->MessageSend_AllInstances_OnDeath(-1);
        // Each fixture sets up one mode, so the controller that exists tells whether a flag or the
        // skull has to fall.
        if (ControllerCTF::_pExists()) ControllerCTF::_pInstance()->DropFlag(ship);
        else ControllerSkullHunt::_pInstance()->DropSkull(ship);
        sea.Run(0.1f);
    }

    TestSea sea;
};

struct FlagsTest : testing::Test, EventThings {
    FlagsTest() : EventThings("FLAGS") {
        const Transform& bases = Clone(Resources::Load<SceneObject>("Match/CaptureTheFlag"))->transform();
        bases.FindChild("RedBase")->SetPosition(RedBase);
        bases.FindChild("BlueBase")->SetPosition(BlueBase);
        Flags().EnableCTF();
        sea.Run(1);
    }
    static ControllerCTF& Flags() { return *ControllerCTF::_pInstance(); }
    static int Captures(const ActorLogicBoat& ship) { return ship._pActorMsgsBoat()->_pFlagSync(); }
    static bool IsAtHome(int team) { return !Flags().OurFlagIsNotAtHomePos(team); }

    // The base with the sea is built before these, and the constructor's body runs after them, so
    // both ships are there when the flags are enabled.
    ActorLogicBoat &red = Launch(0, FarAway), &blue = Launch(1, -FarAway);
};

TEST_F(FlagsTest, CountWhereTheOwnOneStands) {
    Sail(red, RedBase);
    EXPECT_FALSE(red._pHasFlag()) << "it is their own";
    Sail(red, BlueBase);
    EXPECT_TRUE(red._pHasFlag());
    EXPECT_FALSE(IsAtHome(1));
    // While a flag is carried, its position is the transform of the ship itself, hence the
    // comparison of pointers.
    EXPECT_EQ(Flags().GetFlagPosition(1).Get(), &red.transform());
    Sail(red, RedBase);
    EXPECT_FALSE(red._pHasFlag());
    EXPECT_TRUE(IsAtHome(1));
    sea.Run(2);
    // An enemy close to the base after the capture must neither change the count nor get one
    // himself.
    Sail(blue, RedBase + Vec3{9, 0, 0});
    EXPECT_EQ(Captures(red), 1);
    EXPECT_EQ(Captures(blue), 0);
}

TEST_F(FlagsTest, CountOnceTheOwnOneIsBack) {
    // Blue takes the red flag away first, so red comes home with the other flag and still can't
    // score.
    Sail(blue, RedBase);
    Sail(blue, FarAway);
    Sail(red, BlueBase);
    Sail(red, RedBase);
    EXPECT_TRUE(red._pHasFlag());
    EXPECT_EQ(Captures(red), 0);

    Sink(blue);
    EXPECT_FALSE(IsAtHome(0));
    EXPECT_LT(Distance(Flags().GetFlagPosition(0)->Position(), FarAway), 0.1f);
    // Launched right where the flag drifts: a ship of its own team sends it home by touching it.
    ActorLogicBoat& friendly = Launch(0, FarAway);
    sea.Run(1);
    EXPECT_TRUE(IsAtHome(0));
    // Red has been waiting at the base with the blue flag, so the capture is his and not that of
    // the ship which freed the own one.
    Sail(friendly, RedBase);
    EXPECT_EQ(Captures(red), 1);
    EXPECT_EQ(Captures(friendly), 0);
}

TEST_F(FlagsTest, AdriftCanBeTakenAgainOrGoHomeInTime) {
    Sail(red, BlueBase);
    Sail(red, FarAway);
    Sink(red);
    // Starts on top of the flag, but gets it only after a short pause, which is over within the
    // second below.
    ActorLogicBoat& next = Launch(0, FarAway);
    EXPECT_FALSE(next._pHasFlag()) << "not in the same moment";
    sea.Run(1);
    EXPECT_TRUE(next._pHasFlag());
    Sink(next);
    // Nobody is near now. The flag is still adrift about 15 seconds after the drop and home by
    // about 25.
    sea.Run(15);
    EXPECT_FALSE(IsAtHome(1));
    sea.Run(10);
    EXPECT_TRUE(IsAtHome(1));
}

struct SkullTest : testing::Test, EventThings {
    SkullTest() : EventThings("SKULL") {
        Clone(Resources::Load<SceneObject>("Match/SkullHunt"));
        ControllerSkullHunt::_pInstance()->EnableSkullHunt();
        sea.Run(1);
    }
};

TEST_F(SkullTest, OneShipHasItUntilItSinks) {
    const Vec3 place = ControllerSkullHunt::_pInstance()->GetSkullPosition();
    // Each ship has a team of its own and begins on the opposite side of the middle from the
    // skull.
    ActorLogicBoat &first = Launch(4, -place), &second = Launch(5, -place);
    EXPECT_EQ(SeaSkullObjVisual::_pSkullsActive().size(), 1u);
    Sail(first, place);
    Sail(second, place);
    sea.Run(2);
    EXPECT_TRUE(first._pHasFlag());
    EXPECT_FALSE(second._pHasFlag());
    EXPECT_TRUE(SeaSkullObjVisual::_pSkullsActive().empty());
    // The first ship arrived 0.1 + 0.1 + 2 = 2.2 seconds ago, and the tolerance covers the moment
    // until it picked the skull up.
    EXPECT_NEAR(first._pActorMsgsBoat()->_pSkullTimeSync(), 2.1f, 0.2f);

    Sail(first, FarAway);
    Sink(first);
    // The skull stays where its holder sank, while the second ship is still at the old place and
    // can't take it yet.
    EXPECT_LT(Distance(ControllerSkullHunt::_pInstance()->GetSkullPosition(), FarAway), 0.1f);
    sea.Run(1);
    Sail(second, FarAway);
    EXPECT_TRUE(second._pHasFlag());
}

}  // namespace
