// One pirate ashore on two machines, with a bad line to each.
#include <gtest/gtest.h>

#include "../actors/Machine.h"
#include "../runtime/rooms/FreePort.h"
#include "Programs.h"
#include "TestShore.h"
#include "actors/MovementSystemBase.h"
#include "ships/ActorVisualBoat.h"

namespace {

// Counted from the moment the ship is known on the machine in question. Each phase must be long
// enough for the news to cross a bad line.
constexpr double Ashore = 1, Runs = 2, Stands = 7, Leaves = 11, End = 13.5;  // seconds
// Until he is seen where he stands, though three messages in a row, one every 0.3 s, are lost.
constexpr double Arrives = 2;

// What one machine sees in one frame. The time is SteadyNow's and not game time, so that records
// of both machines can be laid side by side.
struct Sight {
    double time;
    Vec3 position;
    bool isAshore, isMine, isJumping;
};

// The first player's pirate runs to and fro, jumps, stands and goes aboard.
void Play(int port, bool isFirst, const std::function<void(const Sight&)>& tell) {
    TestSea sea("NONE", TestSea::Ships::REAL, [&] { TestSea::MeetAnother(port, isFirst); });
    Clone(Resources::Load<SceneObject>("Islands/Playground"));
    if (isFirst) sea.LaunchPlayer({60, 0, 0}, 0, "Ship00_DeadReconing");
    const auto& ships = ActorDataBoat::_pListBoats();
    while (ships.empty() || !ships[0]->_pActorDataBoat()->_pUserData()) TestSea::Run(0.02f);
    ActorLogicBoat& ship = *ships[0];
    ActorLogicIslandHopper& hopper = *ship._pActorVisBoat()->_pActorHopper();
    bool wasSent = false, isBack = false;
    // Runs by the real clock, since the messages take real time. A slow frame makes fewer records,
    // not a longer run.
    for (const double began = SteadyNow(); SteadyNow() < began + End; TestSea::Run(0.02f)) {
        const double time = SteadyNow() - began;
        if (isFirst && !wasSent && time > Ashore) {
            wasSent = true;
            TestShore::Land(ship, {-12, 1, 0});
        }
        if (isFirst && !isBack && time > Leaves) {
            isBack = true;
            ship._pActorVisBoat()->RecallIslandHopper(true);
        }
        if (CharacterController* const input = hopper._pInput()) {
            const bool runs = time > Runs && time < Stands;
            // Between 2 and 7 s he goes back until 3, forth until 5, back until 6 and forth again.
            // Jumps are pressed for 0.2 s at 3, 4.5 and 6 s.
            input->_pWorldSpaceJoystick(runs ? Vec2{std::fmod(time, 3) < 2 ? 1.f : -1.f, 0.2f} : Vec2());
            input->_pJumpPressed(runs && std::fmod(time, 1.5) < 0.2);
        }
        tell({SteadyNow(), hopper._pPosition(), hopper.Object().IsActive(), hopper._pIsLocalActor(),
              hopper._pMovementSystem()->_pIsJumping()});
    }
}

TEST(TwoPiratesTest, APirateOfAnotherMachineIsSeenWhereHeIs) {
    const int port = FreePort();
    Process server({PathOf("room_server"), "--port", ToText(port)});
    // The server has to be heard from before the machines try to connect to its port.
    server.Hear();
    constexpr int PercentLost = 5;
    Machine<Sight> owner(port, PercentLost, [](int line, const auto& tell) { Play(line, true, tell); });
    Machine<Sight> other(port, PercentLost, [](int line, const auto& tell) { Play(line, false, tell); });
    Machine<Sight>::RunBoth(owner, other, server, 90);
    ASSERT_GT(owner.sights.size(), 100u);
    ASSERT_GT(other.sights.size(), 100u);

    std::vector<float> off;
    float standing = 0, drift = 0, lowest = 1;
    int ashore = 0, jumping = 0;
    // The owner's first record is made as its schedule begins, so the constants above fit the
    // times below.
    const double began = owner.sights.front().time;
    for (size_t i = 1; i < other.sights.size(); ++i) {
        const Sight &seen = other.sights[i], &is = owner.At(seen.time);
        if (seen.time > owner.sights.back().time) break;  // the ship goes on with this machine
        ASSERT_FALSE(seen.isMine);
        ASSERT_TRUE(seen.position.IsFinite());
        const double time = seen.time - began;
        // Moments when just one of them sees him ashore are left out, as his coming and going
        // takes time to arrive.
        if (!seen.isAshore || !is.isAshore || time < Runs) continue;
        ++ashore;
        jumping += seen.isJumping;
        lowest = std::min(lowest, seen.position.y);
        // Distances count only where both machines kept their pace: a late frame would look like a
        // lag of the network.
        if (!owner.WasOnTime(seen.time) || !other.WasOnTime(seen.time)) continue;
        if (time < Stands) off.push_back(Distance(seen.position, is.position));
        // Measured from 9 s on: he stops at 7 and gets two seconds to arrive where he stands.
        if (time < Stands + Arrives) continue;
        standing = std::max(standing, Distance(seen.position, is.position));
        // Adds up the moves from record to record, so trembling to and fro shows even if he ends
        // where he began.
        drift += Distance(seen.position, other.sights[i - 1].position);
    }
    const Spread behind(off);
    std::cout << "behind " << behind << "; " << standing << " m when he stands, where he drifts " << drift << " m\n";
    EXPECT_GT(ashore, 200);
    EXPECT_GT(jumping, 20);
    EXPECT_GT(lowest, 0.7f) << "he falls into the ground";
    // Half the distances must be below 3.12 m, and nearly all below 4.68 m.
    EXPECT_LT(behind.half, 5.2f * 0.6f);
    EXPECT_LT(behind.nearlyAll, 5.2f * 0.9f);
    EXPECT_LT(standing, 0.5f);
    EXPECT_LT(drift, 0.5f);
    // The recall came at 11 s, so the other machine has had about 2.5 s to learn of it.
    EXPECT_FALSE(other.sights.back().isAshore);
}

}  // namespace
