// A ship of another machine: how it looks here, whatever the line does, and what its owner may say of it. The owner is
// written by hand.
#include <random>

#include "../islands/TestShore.h"
#include "SharedSea.h"
#include "actors/eDamageType.h"
#include "hazards/HazardTools.h"
#include "islands/ControllerIslandHopPrize.h"
#include "islands/hopper/ActorDataIslandHopper.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "islands/hopper/ActorVisualIslandHopper.h"
#include "islands/hopper/MoveHopper.h"
#include "match/RisingIsland.h"
#include "match/RulesSeaCurse.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/physics/SphereCollider.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/Trail.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/ControllerDamageIndicators.h"
#include "ships/pickups/ControllerPowerUps.h"
#include "ships/shots/ActorDataTurret.h"

namespace {

using Bytes = std::vector<uint8_t>;
using enum eSyncDataBoat;

constexpr float Step = 0.02f, Pause = 0.15f;  // seconds of a frame, and between two messages

// How the owner sails at that time: in a wide circle, and from the tenth second on he lies still.
struct Course {
    static constexpr float Speed = 8, Radius = 25, Stop = 10;

    float seconds;
    // The angle stops growing at 10 * 8 / 25 = 3.2 radians, so from then on the ship stays at
    // about (-25, 0, -1.5), almost opposite its beginning at (25, 0, 0).
    float Angle() const { return std::min(seconds, Stop) * Speed / Radius; }
    Vec3 Position() const { return Vec3{std::cos(Angle()), 0, std::sin(Angle())} * Radius; }
    Vec3 Forward() const { return {-std::sin(Angle()), 0, std::cos(Angle())}; }
    // The angle runs from x towards z and yaw from z towards x, hence the minus. At 0 both give a
    // ship that faces along z.
    float Yaw() const { return -Angle() * RadiansToDegrees; }
    bool IsStill() const { return seconds >= Stop; }
};

// Writes a message as an owner would: first a number with one bit for each kind of data that
// follows, then the data. These have no names, so the order of the writes must be the one in which
// they are read.
Bytes Told(Vec3 place, float yaw, float speed, Vec3 input) {
    MessageWriter writer;
    writer.Write(int32_t(1 << 0 | 1 << int(ROTATION) | 1 << int(SPEED) | 1 << int(POSITION) | 1 << int(INPUT)));
    writer.Write(int32_t(eFlagsActorBase::IN_USE) | int32_t(eFlagsActorBase::IS_ALIVE));
    for (const float number : {yaw, speed, place.x, place.z, input.x, input.z}) writer.Write(number);
    return writer.Take();
}
// Once he lies still, the owner tells neither speed nor input, and the ship here has no reason to
// run on.
Bytes Told(const Course& course) {
    return Told(course.Position(), course.Yaw(), course.IsStill() ? 0 : Course::Speed,
                course.IsStill() ? Vec3() : course.Forward());
}

// The ship belongs to number 2.
class RemoteShipTest : public SharedSeaTest {
protected:
    // Launches the ship for user 2 where Course begins, and gives its view to player 2. From then
    // on it is a remote ship here, moved by what the tests write.
    RemoteShipTest() : SharedSeaTest({{"SHIP", std::string("Ship00_DeadReconing")}}) {
        ship = &sea.Launch(*ControllerNetworkUsers::_pInstance()->GetUserDataFromNetworkId(2), {25, 0, 0}, 0,
                           "Ship00_DeadReconing");
        View().GiveTo(Rooms::FindPlayer(2));
        sea.Run(0.1f);
    }
    NetView& View() const { return *ship->Object().Get<NetView>(); }
    void Call(const std::string& name, std::vector<Value> arguments) {
        SharedSeaTest::Call(*ship, name, std::move(arguments));
    }
    void Sync(const Bytes& message) { SharedSeaTest::Sync(*ship, message); }
    // Without a place neither its bits nor its values are written, so the head of the message
    // always matches what follows. Then one pause goes by, so repeated calls come at the pace of a
    // real owner.
    void TellOfPirate(bool isAshore, std::optional<Vec3> place) {
        MessageWriter writer;
        writer.Write(
            int32_t(1 << 0 | 1 << int(DATA_FLAGS) | (place ? 1 << int(HOPPER_POS) | 1 << int(HOPPER_FLAGS) : 0)));
        writer.Write(int32_t(eFlagsActorBase::IN_USE) | int32_t(eFlagsActorBase::IS_ALIVE));
        writer.Write(int32_t(isAshore ? eBoatFlags::HOPPER_ACTIVE : eBoatFlags{}));
        if (place) {
            for (const float number : {place->x, place->y, place->z}) writer.Write(number);
            writer.Write(int32_t(eIslandHopperFlags::HAS_CHEST));
        }
        Sync(writer.Take());
        sea.Run(Pause);
    }

    Ref<ActorLogicBoat> ship;
};

// One kind of line and the worst it may do to the ship. The test asks for the delay as it sends
// each message and holds the other numbers against what it measured.
struct Line {
    const char* name;
    std::function<float(int)> arrives;  // the n-th message, in seconds after it was sent; below 0: never
    float jump;                         // metres within a frame, at most
    float lag;                          // metres between the ship here and where its owner has it, at most
    float way = 0;                      // metres within a frame under way, at least
};
// gtest finds this by its name and prints the name of the line when a test fails, instead of its
// bytes.
void PrintTo(const Line& line, std::ostream* out) { *out << line.name; }

class RemoteShipLineTest : public RemoteShipTest, public testing::WithParamInterface<Line> {};

// A fixed seed, so the uneven line deals out the same delays each time the program is run.
std::minstd_rand chance{7};
float Between(float least, float most) { return std::uniform_real_distribution(least, most)(chance); }

// Lossy drops messages 0, 3, 6 and so on. Bunched holds back three at a time: sent at about 0,
// 0.15 and 0.3 s, they wait 0.35, 0.2 and 0.05 s and arrive together at about 0.35 s. Only there
// may the ship go back a little, by 0.3 m a frame.
INSTANTIATE_TEST_SUITE_P(Lines, RemoteShipLineTest,
                         testing::Values(Line{"Good", [](int) { return 0.05f; }, 0.25f, 2, 0.12f},
                                         Line{"Slow", [](int) { return 0.25f; }, 0.25f, 2.5f},
                                         Line{"Uneven", [](int) { return Between(0.02f, 0.16f); }, 0.5f, 2.5f},
                                         Line{"Lossy", [](int n) { return n % 3 == 0 ? -1 : 0.05f; }, 0.4f, 3.5f},
                                         Line{"Bunched", [](int n) { return float(2 - n % 3) * Pause + 0.05f; }, 1.6f,
                                              6, -0.3f}),
                         [](const auto& info) { return std::string(info.param.name); });

TEST_P(RemoteShipLineTest, TheShipSailsSmoothlyAndStopsWithItsOwner) {
    // Sorted by the time of arrival and not of sending, so a quick message can overtake a slow
    // one.
    std::multimap<float, Bytes> underWay;
    int sent = 0;
    float jump = 0, way = 1, turn = 0, lag = 0, askew = 0;
    Vec3 was = ship->_pPosition(), resting;
    Vec3 faced = ship->_pForward();
    for (int frame = 0; frame < 700; ++frame) {
        const Course now{float(frame) * Step};
        if (now.seconds >= float(sent) * Pause) {
            // Lost messages are counted too, or the pattern of a line would stop at its first
            // loss.
            const float delay = GetParam().arrives(sent++);
            // Written when it is sent, so it tells of a place that the owner has already left when
            // it arrives.
            if (delay >= 0) underWay.emplace(now.seconds + delay, Told(now));
        }
        for (; !underWay.empty() && underWay.begin()->first <= now.seconds; underWay.erase(underWay.begin()))
            Sync(underWay.begin()->second);
        // One frame at a time, since the jumps and turns below are measured from frame to frame.
        Game::Step(Step);

        const Vec3 is = ship->_pPosition(), faces = ship->_pForward();
        ASSERT_TRUE(std::isfinite(is.x + is.z + faces.x + faces.z)) << now.seconds;
        if (now.seconds > 2) {  // it has found its pace
            // At 8 m/s an even frame covers 0.16 m. The good line must therefore stay between 0.12
            // and 0.25.
            jump = std::max(jump, Distance(is, was));
            // Rounding can bring the product of two equal directions just above 1, for which acos
            // has no answer. On the circle a frame turns the ship by about 0.4 degrees.
            turn = std::max(turn, std::acos(std::min(Dot(faces, faced), 1.f)) * RadiansToDegrees);
            lag = std::max(lag, Distance(is, now.Position()));
        }
        if (now.seconds > 2 && !now.IsStill()) way = std::min(way, Dot(is - was, now.Forward()));
        if (now.seconds > 4 && !now.IsStill())
            askew = std::max(askew, std::acos(Dot(faces, now.Forward())) * RadiansToDegrees);
        // Three seconds after the owner has stopped. From here to the last frame the ship may not
        // move at all, so the two places are compared exactly.
        if (frame == 650) resting = is;
        was = is;
        faced = faces;
    }
    EXPECT_LT(jump, GetParam().jump);
    EXPECT_GE(way, GetParam().way) << "it halts or goes back before each message";
    EXPECT_LT(lag, GetParam().lag);
    EXPECT_LT(turn, 3);
    EXPECT_LT(askew, 25) << "its guns point where its owner has them";
    EXPECT_LT(Distance(was, Course{14}.Position()), 0.1f);
    EXPECT_EQ(was, resting);
}

// The eight messages tell the same place, each with a speed of 8. Whoever sailed on for each of
// them would carry the ship off, though its owner has not moved.
TEST_F(RemoteShipTest, AfterAStallItIsWhereItsOwnerHasIt) {
    const Vec3 place = ship->_pPosition();
    // All that waited comes in one frame, of a ship that lay still.
    for (int i = 0; i < 8; ++i) Sync(Told({0}));
    sea.Run(0.5f);
    EXPECT_LT(Distance(ship->_pPosition(), place), 0.1f);

    // Far away by the time the line is back.
    for (int i = 0; i < 6; ++i) {
        Sync(Told({Course::Stop}));
        sea.Run(Pause);
    }
    EXPECT_LT(Distance(ship->_pPosition(), Course{Course::Stop}.Position()), 0.1f);
}

// The place jumps by about 50 m and death follows one frame later. The model that goes down must
// be near the ship, not where it lay before the jump.
TEST_F(RemoteShipTest, AfterAStallItGoesDownWhereItIs) {
    Sync(Told({0}));
    sea.Run(Pause);
    for (int i = 0; i < 2; ++i) Sync(Told({Course::Stop}));
    Game::Step(Step);
    Call("MessageReceive_LocalInstance_OnDeath", {-1});
    sea.Run(2);
    EXPECT_LT(Distance(SceneObject::FindByName("Model")->transform().Position(), ship->_pPosition()), 8);
}

TEST_F(RemoteShipTest, ItsWakeStaysBehindWhenItSinks) {
    Trail& wake = *ship->Object().GetBelow<Trail>();
    // Neither alive nor afloat: the flag for alive is left out and the one for sinking is set.
    const auto tellFlags = [this] {
        MessageWriter writer;
        writer.Write(int32_t(1 << 0 | 1 << int(DATA_FLAGS)));
        writer.Write(int32_t(eFlagsActorBase::IN_USE));
        writer.Write(int32_t(eBoatFlags::SINKING));
        Sync(writer.Take());
    };
    // The flags and the call of its death may come in either order, and whichever is first must
    // stop the wake. The message at the top of the loop tells that the ship is alive again for the
    // second round.
    for (const bool areFlagsFirst : {true, false}) {
        Sync(Told({0}));
        Game::Step(Step);
        // Run by hand so that the wake has points before the end comes. These must stay when it
        // gives out no more.
        wake.Simulate(Step);
        if (areFlagsFirst) tellFlags();
        else Call("MessageReceive_LocalInstance_OnDeath", {-1});
        Game::Step(Step);
        EXPECT_FALSE(wake._emitting);
        EXPECT_FALSE(wake.Points().empty()) << areFlagsFirst;
    }
}

// The owner sails ahead for a second and is then pushed back at 3 m/s, while he still tells yaw 0,
// speed 8 and a helm straight ahead. Two seconds in he is at 8 - 3 = 5. A ship that took its
// heading from its way would turn round here.
TEST_F(RemoteShipTest, RunningAgroundItIsPushedBackAndNotTurnedRound) {
    constexpr float Ahead = 1, Back = 2;  // seconds
    for (float seconds = 0; seconds < Ahead + Back; seconds += Pause) {
        const float way = Course::Speed * std::min(seconds, Ahead) - 3 * std::max(seconds - Ahead, 0.f);
        Sync(Told({25 + way / 8, 0, way}, 0, Course::Speed, Vec3::Forward()));
        // Seven frames are 0.14 s, about the pause between two messages.
        for (int frame = 0; frame < 7; ++frame) {
            Game::Step(Step);
            ASSERT_GT(ship->_pForward().z, 0.9f) << seconds;
        }
    }
}

// The view belongs to the host first, as with a ship that he has brought. When another host takes
// over, it must go to the player whose ship it is and not to the new host.
TEST_F(RemoteShipTest, IsItsPlayersAtOnceWhenTheHostIsLostWhoBroughtIt) {
    View().GiveTo(Rooms::HostPlayer());
    sea.Run(0.1f);
    ControllerNetworkUsers::_pInstance()->OnHostSwitched(Rooms::HostPlayer());
    sea.Run(0.1f);
    EXPECT_EQ(View().OwnerNumber(), 2);
}

TEST_F(RemoteShipTest, ItsPirateUnderARoofIsNotSeenOnIt) {
    const Ref<SceneObject> island = Clone(Resources::Load<SceneObject>("Islands/WhaleFloes"));
    island->Get<RisingIsland>()->SetState(RisingIsland::eIslandState::RISEN, 0);
    const ActorLogicIslandHopper& pirate = *ship->_pActorVisBoat()->_pActorHopper();
    // Places that the owner tells at a height of 1.6. If the pirate were set on top of what is
    // above him there, he would stand higher than 2.2.
    for (const Vec2 place :
         {Vec2{-3.9f, -2.7f}, {-3.9f, -3.1f}, {-3.8f, -3.4f}, {-3.7f, -3.6f}, {-3.4f, -3.8f}, {-3.1f, -4}}) {
        TellOfPirate(true, Vec3{place.x, 1.6f, place.y});
        EXPECT_LT(pirate._pPosition().y, 2.2f);
    }
}

// No message has come yet, only the launch and a tenth of a second.
TEST_F(RemoteShipTest, UntilItsOwnerTellsItLiesWhereItBegins) { EXPECT_EQ(ship->_pPosition(), (Vec3{25, 0, 0})); }

TEST_F(RemoteShipTest, WhatIsPutElsewhereIsNowhereElseMeanwhile) {
    Course course{0};
    for (; course.seconds < 1.5f; course.seconds += Pause) {
        Sync(Told(course));
        sea.Run(Pause);
    }
    const Vec3 before = ship->_pPosition(), after = Course{Course::Stop}.Position();
    // Makes sure that the jump is a long one, or the checks below would also pass for a ship that
    // glides there.
    ASSERT_GT(Distance(before, after), 30);
    for (int i = 0; i < 4; ++i) {
        Sync(Told({Course::Stop}));
        for (int frame = 0; frame < 7; ++frame) {
            Game::Step(Step);
            // Checked from the first frame after the message: the ship must be there at once, not
            // on its way, and face as its owner does.
            EXPECT_LT(Distance(ship->_pPosition(), after), 1) << i << " " << frame;
            EXPECT_GT(Dot(ship->_pForward(), Course{Course::Stop}.Forward()), 0.9f) << i << " " << frame;
        }
    }
}

TEST_F(RemoteShipTest, NothingThatItsOwnerSaysDoesHarm) {
    // Writes one kind of data with whatever values follow, whether or not they make sense
    // together.
    const auto say = [&](eSyncDataBoat type, const auto&... values) {
        MessageWriter writer;
        writer.Write(int32_t(1 << int(type)));
        (writer.Write(values), ...);
        Sync(writer.Take());
        sea.Run(0.1f);
    };
    const float health = ship->_pHealth();
    const int balls = TestSea::BallsInTheAir();
    say(HEALTH, NAN);
    // A count of over two thousand million balls with none behind it, and then a count below 0.
    // Neither may launch a ball.
    say(CANNON_BALL_BIRTH, int32_t(0x7fffffff));
    say(CANNON_BALL_BIRTH, int32_t(-1));
    // After the count come a gun and a kind for each ball. No gun has the number -5 or 1000, so
    // both balls are dropped.
    say(CANNON_BALL_BIRTH, int32_t(2), int32_t(-5), int32_t(0), int32_t(1000), int32_t(0));
    EXPECT_EQ(ship->_pHealth(), health);
    EXPECT_EQ(TestSea::BallsInTheAir(), balls);
    say(CANNON_BALL_BIRTH, int32_t(1), int32_t(0), int32_t(77));
    EXPECT_EQ(TestSea::BallsInTheAir(), balls + 1) << "a ball of a kind that nobody knows is a plain one";

    // Each number is brought into its range: two thousand million becomes 3, x and -4 become 0,
    // and 2 stays.
    say(POWERUPS, std::string("2000000000|x|-4|2"));
    ASSERT_TRUE(ship->_pPowerUps());
    EXPECT_EQ(ship->_pPowerUps()->GetDataForPowerUpLeachBeam().substr(0, 7), "3|0|0|2");
}

TEST_F(RemoteShipTest, ItsPirateIsAshoreWhenAndWhereItsOwnerSays) {
    const ActorLogicIslandHopper& pirate = *ship->_pActorVisBoat()->_pActorHopper();
    const SceneObject& model = pirate._pActorVisIslandHopper()->_pTransModel()->Object();
    EXPECT_FALSE(pirate.Object().IsActive());
    // Twice, because the second trip must begin as the first did, with nothing left over from it.
    for (int trip = 0; trip < 2; ++trip) {
        for (int i = 0; i < 8; ++i) TellOfPirate(true, std::nullopt);
        EXPECT_FALSE(model.IsActive()) << "he is still in the barrel";
        // Ends at 40 + 11 * 0.5 = 45.5. The check below leaves 0.6 for how far he may be ahead or
        // behind.
        for (int i = 0; i < 12; ++i) TellOfPirate(true, Vec3{40 + float(i) * 0.5f, 1, 0});
        EXPECT_TRUE(model.IsActive());
        EXPECT_TRUE(pirate._pHasChest());
        // Here he goes where he is told: neither physics nor an input of this machine may move
        // him.
        EXPECT_TRUE(pirate._pIsKinematic());
        EXPECT_EQ(pirate._pInput(), nullptr);
        EXPECT_NEAR(pirate._pPosition().x, 45.5f, 0.6f);
        EXPECT_GT(pirate._pActorVisIslandHopper()->_pDirOrient().x, 0.9f);
        // A place that is no number must not stay with him; after the good ones that follow he
        // stands at 45.5 again.
        TellOfPirate(true, Vec3{NAN, 1, 0});
        for (int i = 0; i < 8; ++i) TellOfPirate(true, Vec3{45.5f, 1, 0});
        EXPECT_LT(Distance(pirate._pPosition(), {45.5f, 1, 0}), 0.1f);
        TellOfPirate(false, Vec3{45.5f, 1, 0});
        EXPECT_FALSE(pirate.Object().IsActive());
        // Back aboard he hangs below the ship again, and so sails along with it.
        EXPECT_EQ(pirate.transform().Parent(), &ship->transform());
    }
    TellOfPirate(true, Vec3{40, 1, 0});
    ship->OnActorHungUpInPool();
    EXPECT_FALSE(pirate.Object().IsActive()) << "his player has left, and he is still there";
}

// Here he is seen to run on when he has stopped.
TEST_F(RemoteShipTest, ItsPirateHasWonTheTreasureOnlyWhenHeGetsThere) {
    const ActorLogicIslandHopper& pirate = *ship->_pActorVisBoat()->_pActorHopper();
    SceneObject& pile = SceneObject::Create("Pile");
    pile.transform().SetPosition({45.8f, 1, 0});
    pile.Add<SphereCollider>().SetTrigger(true);
    pile.Add<ControllerIslandHopPrize>();
    // Steps of 0.8 m in 0.15 s, over 5 m/s. At that pace he is shown past 45.3 although his owner
    // stopped him at 45.
    for (float x = 40; x < 45; x += 0.8f) TellOfPirate(true, Vec3{x, 1, 0});
    TellOfPirate(true, Vec3{45, 1, 0});
    EXPECT_GT(pirate._pPosition().x, 45.3f);
    for (int i = 0; i < 4; ++i) TellOfPirate(true, Vec3{45, 1, 0});
    EXPECT_FALSE(pirate._pIsCelebrating());
    // Now the owner himself tells a place at the pile, and only this wins the treasure.
    for (int i = 0; i < 4; ++i) TellOfPirate(true, Vec3{45.6f, 1, 0});
    EXPECT_TRUE(pirate._pIsCelebrating());
}

TEST_F(RemoteShipTest, ItsPirateTakesNoTreasureFromWhoeverGetsThereInTheSameMoment) {
    ActorLogicBoat& own = sea.LaunchPlayer({60, 0, 0}, 0, "Ship00_DeadReconing");
    const ActorLogicIslandHopper &pirate = TestShore::Land(own, {0, 1, 0}),
                                 &late = *ship->_pActorVisBoat()->_pActorHopper();
    auto& prize = SceneObject::Create("Pile").Add<ControllerIslandHopPrize>();
    // Both reach the pile before either is seen to stay there. That the remote one came must not
    // cost the pirate of this machine the prize.
    for (const ActorLogicIslandHopper* const comer : {&pirate, &late})
        prize.OnTriggerEntered(*comer->Object().Get<Collider>());
    prize.OnTriggerStayed(*pirate.Object().Get<Collider>());
    EXPECT_TRUE(pirate._pIsCelebrating());
}

TEST_F(RemoteShipTest, ABlowThatCannotHurtItShowsNoDamage) {
    SceneObject& eye = SceneObject::Create("Eye");
    eye.Add<Camera>();
    eye.Add<ControllerCamera>().OnStartInitialising();
    ship->_pPosition({4, 0, 30});
    ActorLogicBoat& enemy = sea.Launch({-4, 0, 30}, 0, "Ship00_DeadReconing");
    // The enemy may have drifted since the last broadside, so it is put back 8 m abeam before it
    // fires.
    const auto broadside = [&] {
        enemy.Teleport({-4, 0, 30}, Vec3::Forward());
        enemy.RequestFireCannons();
    };
    const auto boulder = [&] { Hazards::Strike(*ship, 20, ship->_pPosition()); };
    // Gives the ship a state by message, waits until older numbers are gone, strikes, and looks
    // for new ones a second later.
    const auto isAnyShown = [&](eBoatFlags state, const std::function<void()>& strike) {
        MessageWriter writer;
        writer.Write(int32_t(1 << 0 | 1 << int(DATA_FLAGS)));
        writer.Write(int32_t(eFlagsActorBase::IN_USE) | int32_t(eFlagsActorBase::IS_ALIVE));
        writer.Write(int32_t(state));
        Sync(writer.Take());
        sea.Run(3);  // what was shown before is gone
        strike();
        sea.Run(1);
        return !SceneObject::FindAll<DamageIndicator>().empty();
    };
    for (const std::function<void()>& strike : {std::function<void()>(broadside), std::function<void()>(boulder)}) {
        // The same blow must show damage on a ship that can be hurt, or the next check would pass
        // for a blow that misses.
        EXPECT_TRUE(isAnyShown({}, strike));
        EXPECT_FALSE(isAnyShown(eBoatFlags::DOCKED_WITH_ISLAND, strike));
    }
}

TEST_F(RemoteShipTest, OnTheFreeSeaItComesBackWhereItsOwnerSaysAndStays) {
    const auto tell = [&](int flags, eBoatFlags state, Vec3 place) {
        MessageWriter writer;
        writer.Write(int32_t(1 << 0 | 1 << int(DATA_FLAGS) | 1 << int(POSITION)));
        writer.Write(int32_t(eFlagsActorBase::IN_USE) | flags);
        writer.Write(int32_t(state));
        for (const float number : {place.x, place.z}) writer.Write(number);
        Sync(writer.Take());
    };
    const int alive = int(eFlagsActorBase::IS_ALIVE);
    sea.Rules().LastForEver();
    tell(alive, {}, {25, 0, 0});
    sea.Run(Pause);
    Call("MessageReceive_LocalInstance_OnDeath", {-1});
    // The flags without the one for alive confirm what the call has told, so the ship stays down
    // until the owner tells otherwise.
    tell(0, eBoatFlags::SINKING, {25, 0, 0});
    sea.Run(6);
    EXPECT_FALSE(ship->_pIsAlive());

    const Vec3 place{-40, 0, 10};
    tell(alive, {}, place);
    // Looks at each frame, since a ship that came back and went down again at once would pass a
    // single look at the end.
    for (int frame = 0; frame < 10; ++frame) {
        Game::Step(Step);
        EXPECT_TRUE(ship->_pIsAlive()) << frame;
    }
    EXPECT_LT(Distance(ship->_pPosition(), place), 1);
}

TEST_F(RemoteShipTest, WhoMissesWhatAShipHasGainedOrLostHearsItAgain) {
    ActorLogicBoat& own = sea.LaunchPlayer({-30, 0, 0}, 0, "Ship00_DeadReconing");
    own.PickupDummyChests(2);
    own.RegisterPowerUp(ePowerUp::SHIELD, true);
    own._pHealth(50);
    sea.Run(0.5f);
    party.Types(2);  // all lost
    // Nothing new happens to the ship in these 2.5 s, so whatever is heard now about chests and
    // power-ups has been told once more.
    for (int i = 0; i < 25; ++i) Game::Step(0.1f);
    int heard = 0;  // types of data
    // Takes the messages until there are none left and gathers the first number of each, whose
    // bits name the kinds of data in it.
    while (const auto call = party.Next<FromService::Called>(2))
        if (call->name == "MessageReceive_CustomMessage")
            heard |= MessageReader(call->arguments.back().As<Bytes>()).Read<int32_t>();
    for (const eSyncDataBoat type : {HEALTH, CHESTS, POWERUPS}) EXPECT_TRUE(heard & 1 << int(type)) << int(type);
}

TEST_F(RemoteShipTest, OnlyItsOwnerHealsIt) {
    MessageWriter writer;
    writer.Write(int32_t(1 << int(HEALTH) | 1 << int(POWERUPS)));
    writer.Write(3.f);
    writer.Write(std::string("0|2"));
    Sync(writer.Take());
    sea.Run(0.1f);
    ship->RegisterPowerUp(ePowerUp::HEALTH, false);
    // Still the 3 that its owner told: the power-up is registered here, but health comes from him
    // alone.
    EXPECT_EQ(ship->_pHealth(), 3);
}

TEST_F(RemoteShipTest, WhoeverHasItNextDoesNotInheritItsChests) {
    MessageWriter writer;
    writer.Write(int32_t(1 << int(CHESTS)));
    writer.Write(int32_t(2));
    Sync(writer.Take());
    sea.Run(0.1f);
    EXPECT_EQ(ship->_pNumChests(), 2);
    // Switched off and on, as a ship that is used again for somebody else.
    ship->Object().SetActive(false);
    ship->Object().SetActive(true);
    EXPECT_EQ(ship->_pActorMsgsBoat()->_pChestsSync(), 0);
}

TEST_F(RemoteShipTest, OnlyItsOwnerMovesItWhenItIsKnockedBack) {
    ActorLogicBoat& own = sea.LaunchPlayer({-30, 0, 0}, 0, "Ship00_DeadReconing");
    own._pPowerUps()->RegisterPowerUp(ePowerUp::PUSHBACK, true);
    Sync(Told({0}));  // until then it counts as sunk
    sea.Run(0.1f);
    ship->TakeDamage(1, ship->_pPosition(), Vec3::Up(), own._pIdActor(), false, int(eDamageTypeProject::CANNON_BALL));
    // The blow comes from a ship with the power to push, yet no push is kept here, because the
    // owner moves his own ship.
    EXPECT_EQ(ship->_pKnockbackPos(), Vec3()) << "or it would lie over for ever";
}

TEST_F(RemoteShipTest, OnlyAShipThatCanBeHurtFreezes) {
    ActorLogicBoat& own = sea.LaunchPlayer({-30, 0, 0}, 0, "Ship00_DeadReconing");
    const auto freeze = [&] {
        SharedSeaTest::Call(own, "MessageReceive_LocalInstance_ApplyFrozen", {});
        sea.Run(0.1f);
        return own._pActorDataBoat()->CheckFlagBoat(eBoatFlags::FROZEN);
    };
    own._pActorDataBoat()->SetFlagBoat(eBoatFlags::DIVING, true);
    EXPECT_FALSE(freeze());
    // The same call once more without the dive: that it freezes now shows that diving was what
    // held it off before.
    own._pActorDataBoat()->SetFlagBoat(eBoatFlags::DIVING, false);
    EXPECT_TRUE(freeze());
}

TEST_F(RemoteShipTest, WhoseLifeItStealsIsFreeInTimeThoughTheWordOfItIsLost) {
    ActorLogicBoat& own = sea.HoldStill(sea.Launch({15, 0, 0}));
    MessageWriter writer;
    writer.Write(int32_t(1 << int(LIFESTEAL_TARGET_ID)));
    writer.Write(int32_t(own._pIdActor()));
    Sync(Told({0}));
    // Told once and not taken back, as if the word of its end were lost.
    Sync(writer.Take());
    const float whole = own._pHealth();
    sea.Run(8);
    const float left = own._pHealth();
    EXPECT_LT(left, whole);
    sea.Run(5);
    // After eight seconds the theft must have ended by itself, so the next five cost nothing more.
    EXPECT_GE(own._pHealth(), left);
}

TEST_F(RemoteShipTest, ItHasNoMoreInTheSeaThanAShipCanHaveWhateverItsOwnerTells) {
    const int guns = int(ship->_pActorVisBoat()->_pCannons().size());
    Sync(Told({0}));
    for (int frame = 0; frame < 100; ++frame) {
        MessageWriter writer;
        writer.Write(int32_t(1 << int(CANNON_BALL_BIRTH) | 1 << int(SPAWN_TURRET)));
        writer.Write(int32_t(1000));
        for (int i = 0; i < 1000; ++i) {
            // The remainder keeps each number that of a real gun, so the balls aren't turned away
            // for that and the limit itself is tested.
            writer.Write(int32_t(i % guns));
            writer.Write(int32_t(0));
        }
        // This belongs to the turret and comes after all the balls. A hundred frames ask for a
        // turret each, and one may stand.
        writer.Write(true);
        Sync(writer.Take());
        sea.Run(Step);
        ASSERT_LE(TestSea::BallsInTheAir(), 3 * guns);
    }
    EXPECT_GT(TestSea::BallsInTheAir(), 0);
    EXPECT_EQ(ActorDataTurret::GetAllTurretsWithinRange({}, 1000, true).size(), 1u);
}

TEST_F(RemoteShipTest, ItsOwnerDoesNotMakeOtherPiratesDance) {
    Clone(Resources::Load<SceneObject>("Islands/Playground"));
    ActorLogicBoat& own = sea.LaunchPlayer({60, 0, 0}, 0, "Ship00_DeadReconing");
    const ActorLogicIslandHopper& pirate = TestShore::Land(own, {0, 1, 0});
    sea.Run(2);
    // Comes as a call from outside to a pirate that belongs to this machine. Had he obeyed and
    // danced, he would have gone aboard within the six seconds.
    SharedSeaTest::Call(own, "MessageReceive_ClientHost_PlayMove",
                        {int(MoveHopperCelebrate::MOVE_STATIC_HASH), true, true});
    sea.Run(6);
    EXPECT_TRUE(pirate.Object().IsActive()) << "whoever has danced goes aboard";
}

TEST_F(RemoteShipTest, WhileItDivesItTouchesNothingAsOnItsOwnMachine) {
    const Vec3 place = ship->_pPosition();
    const auto touches = [&](eBoatFlags state) {
        MessageWriter writer;
        writer.Write(int32_t(1 << 0 | 1 << int(DATA_FLAGS)));
        writer.Write(int32_t(eFlagsActorBase::IN_USE) | int32_t(eFlagsActorBase::IS_ALIVE));
        writer.Write(int32_t(state));
        Sync(writer.Take());
        sea.Run(0.1f);
        return !ActorDataBoat::GetBoatsTouching(place, 2).empty();
    };
    EXPECT_TRUE(touches({}));
    EXPECT_FALSE(touches(eBoatFlags::DIVING)) << "no coin, no power-up";
    // Begins 12 behind and must get 3 beyond the diver, which it can't if the two collide.
    ActorLogicBoat& other = sea.Launch(place - Vec3{0, 0, 12}, 0, "Ship00_DeadReconing");
    other._pController(std::make_unique<TestHelm>(Vec2(0, 1)));
    sea.Run(4);
    EXPECT_GT(other._pPosition().z, place.z + 3) << "it sails over the diver";
}

TEST_F(RemoteShipTest, OnlyItsOwnerKnowsWhenItsIceIsReadyAgain) {
    ActorLogicBoat& own = sea.LaunchPlayer({-30, 0, 0}, 0, "Ship00_DeadReconing");
    Sync(Told({0}));
    sea.Run(0.1f);
    ship->_pPowerUps()->RemoteDataSync("0|0|0|0|1");
    // The ship was told to have its ice, and the blow lands on this machine, yet this machine may
    // not freeze the striker on its own reckoning.
    ship->TakeDamage(1, ship->_pPosition(), Vec3::Up(), own._pIdActor(), false, int(eDamageTypeProject::METEOR));
    sea.Run(0.1f);
    EXPECT_FALSE(own._pActorDataBoat()->CheckFlagBoat(eBoatFlags::FROZEN));
}

// Word of its end takes longer on a bad line than word that its coins are gone.
TEST_F(RemoteShipTest, ItLeavesItsCoinsBehindThoughItsEndIsHeardOfLate) {
    const auto tell = [&](int coins) {
        MessageWriter writer;
        writer.Write(int32_t(1 << int(COINS)));
        writer.Write(int32_t(coins));
        Sync(writer.Take());
        sea.Run(0.1f);
    };
    tell(5);
    tell(0);
    // The owner's last word was 0, but the 5 before it are what the ship leaves behind. A second
    // call gives 0, so they are spilled once and not twice.
    EXPECT_EQ(ship->_pActorMsgsBoat()->SpillCoins(), 5);
    EXPECT_EQ(ship->_pActorMsgsBoat()->SpillCoins(), 0);
}

TEST_F(RemoteShipTest, WhoMissesThatAPirateHasAChestHearsItAgain) {
    ActorLogicBoat& own = sea.LaunchPlayer({-30, 0, 0}, 0, "Ship00_DeadReconing");
    ActorLogicIslandHopper& pirate = *own._pActorVisBoat()->_pActorHopper();
    own._pActorDataBoat()->SetFlagBoat(eBoatFlags::HOPPER_ACTIVE, true);
    pirate.DeployHopper(nullptr, {});
    pirate.Teleport({-30, 6, 20}, Quat());
    // So that he neither falls nor walks, and nothing but a repeat can bring his flags up again.
    pirate._pIsKinematic(true);
    sea.Run(0.5f);
    party.Types(2);  // all lost
    sea.Run(1);
    int heard = 0;  // types of data
    while (const auto call = party.Next<FromService::Called>(2))
        if (call->name == "MessageReceive_CustomMessage")
            heard |= MessageReader(call->arguments.back().As<Bytes>()).Read<int32_t>();
    EXPECT_TRUE(heard & 1 << int(HOPPER_FLAGS));
}

TEST_F(RemoteShipTest, IsCursedThoughItsFlagsAreLostOnTheWay) {
    const auto rules = Resources::Load<RulesSeaCurse>("Rules/Curse");
    rules->StartGameMode();
    rules->Curse(*ship->_pActorDataBoat()->_pUserData());
    rules->UpdateRules();
    // No message of the owner has told of the curse. The rules alone must make it so, from what
    // they keep of the player.
    EXPECT_TRUE(ship->_pActorDataBoat()->_pIsZombie());
}

}  // namespace
