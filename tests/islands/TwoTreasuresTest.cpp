// One chest on two machines, with a bad line to each: it is always in the same hands.
#include <gtest/gtest.h>

#include "../actors/Machine.h"
#include "../runtime/rooms/FreePort.h"
#include "Programs.h"
#include "TestShore.h"
#include "actors/ActorMessagesProject.h"
#include "net/ControllerNetworkUsers.h"
#include "progression/GameData.h"
#include "runtime/rooms/Rooms.h"
#include "ships/ActorVisualBoat.h"
#include "ships/pickups/ControllerPickupsInArea.h"

namespace {

// Seconds after the ships have met. The first player is the host, and leaves without a word.
constexpr double Lands = 1, Aboard = 4, Sinks = 6, Vanishes = 12, End = 60, Alone = 2;

// One machine's opinion about the chest in one frame. The test compares place and ship between the
// two machines; holds follows the order in which the ships were listed when play began.
struct Sight {
    double time;
    enum Place { ON_LAND, WITH_PIRATE, IN_HOLD, AFLOAT } place;
    int ship;    // that has it
    int chests;  // in the whole game
    int holds[2];
    bool isHost;
};

Sight Look(const ControllerPickupsInArea& area, const std::vector<int>& ships) {
    Sight sight{SteadyNow(), Sight::ON_LAND, -1, 0, {}, Rooms::IsHost()};
    const Ref<PickupBase>& chest = area._pChest();
    // A carrier comes first: it is a ship either way, and whether a pirate is named as owner tells
    // his hands from the hold. The water is asked about only when nobody carries the chest.
    if (chest && chest->_pCarrier()) {
        sight.ship = chest->_pCarrier()->_pIdActor();
        sight.place = area._pActorIdCurrentChestOwnerHopper() == -1 ? Sight::IN_HOLD : Sight::WITH_PIRATE;
    } else if (area._pIsChestOnWater()) sight.place = Sight::AFLOAT;
    for (const PickupBase* pickup : SceneObject::FindAll<PickupBase>(true))
        sight.chests += pickup->_pInPlay() && pickup->_pController();
    // A ship that has left the match keeps its 0 here.
    for (size_t i : {0, 1})
        if (const ActorLogicBoat* const ship = ActorDataBoat::FindActorLogicBoat(ships[i]))
            sight.holds[i] = ship->_pNumChests();
    return sight;
}

void Play(int port, bool isFirst, const std::function<void(const Sight&)>& tell) {
    TestSea sea("NONE", TestSea::Ships::REAL, [&] { TestSea::MeetAnother(port, isFirst); });
    Clone(Resources::Load<SceneObject>("Islands/Playground"));
    sea.assets.Write("templates/ChestIsle.json", R"({
        "components": [{"ControllerPickupsInArea": {"_idController": 7, "_transChestSpawn": "#chest"}}],
        "children": [{"id": "chest", "name": "Chest", "position": [3, 1, 0]}]})");
    auto& area = *Clone(Resources::Load<SceneObject>("ChestIsle"))->Get<ControllerPickupsInArea>();
    area.SetUpForUse();
    area.ResetChestPickup();
    GameData::_pInstance()->_autoSail = false;
    if (isFirst) {
        sea.LaunchPlayer({60, 0, 0}, 0, "Ship00_DeadReconing");
        // The first player launches both ships and then hands the second one over, so that both
        // machines know the same two.
        ActorLogicBoat& other =
            sea.Launch(*ControllerNetworkUsers::_pInstance()->GetUserDataFromNetworkId(2), {60, 0, 60}, 0, "Ship01");
        other._pActorMsgsProject()->TransferOwnershipAfterDelay(Rooms::FindPlayer(2));
    }
    const auto& ships = ActorDataBoat::_pListBoats();
    while (ships.size() < 2 || !ships[1]->_pActorDataBoat()->_pUserData()) TestSea::Run(0.02f);
    const std::vector<int> ids{ships[0]->_pIdActor(), ships[1]->_pIdActor()};
    // A Ref and not a reference, because the ship may go while the loop below still asks for its
    // chests.
    const Ref<ActorLogicBoat> own = ActorDataBoat::FindLocalPlayerBoat(), second = ships[1];
    int step = 0;
    const double began = SteadyNow();
    // Lets each step through once, in order: landing is 0, recall 1, sinking 2. A step that comes
    // late holds up those after it. As a yes also moves the count on, callers must ask it last in
    // their conditions.
    const auto isTime = [&](int which, double time) {
        if (step != which || SteadyNow() < began + time) return false;
        ++step;
        return true;
    };
    // On the second machine End means that it is not host yet; then it holds the time at which it
    // became so.
    double host = isFirst ? 0 : End;  // since then
    const auto hasSecond = [&] { return second && second->_pNumChests() > 0; };
    // The first player stays until 12 s, or longer if the second has no chest by then. The second
    // stops 2 s after it became host: at 15 s if that was at 13. Both give up at 60.
    while (SteadyNow() < began + (!isFirst ? std::min(host + Alone, End) : hasSecond() ? Vanishes : End)) {
        TestSea::Run(0.02f);
        if (isFirst && isTime(0, Lands)) TestShore::Land(*own, {0, 1, 0});
        // Steered anew in each frame between landing and recall, slowly along x towards the chest
        // at 3 m.
        if (isFirst && step == 1 && own->_pActorVisBoat()->_pActorHopper()->_pInput())
            own->_pActorVisBoat()->_pActorHopper()->_pInput()->_pWorldSpaceJoystick({0.6f, 0});
        const bool isWithPirate = area._pActorIdCurrentChestOwnerHopper() != -1;
        if (isFirst && isWithPirate && isTime(1, Aboard)) own->_pActorVisBoat()->RecallIslandHopper(true);
        // Waits for the chest to be in the hold, or the ship would sink without it.
        if (isFirst && own && own->_pNumChests() && isTime(2, Sinks))
            own->_pActorMsgsProject()->MessageSend_AllInstances_OnDeath(-1);
        // The other one sails to where it floats.
        if (!isFirst && area._pIsChestOnWater() && !area._pIsChestCollected() && SteadyNow() > began + Sinks + 2)
            own->Teleport(area._pTransChest()->Position(), Vec3::Forward());
        // Notes the moment once, for host differs from End afterwards.
        if (!isFirst && host == End && Rooms::IsHost()) host = SteadyNow() - began;
        tell(Look(area, ids));
    }
    // Ends the process at once, without destructors or exit handlers, so that nothing is left to
    // take leave of the room.
    if (isFirst) _exit(0);
}

TEST(TwoTreasuresTest, AChestIsInTheSameHandsOnAllMachinesAlsoWhenTheHostIsLost) {
    const int port = FreePort();
    Process server({PathOf("room_server"), "--port", ToText(port)});
    server.Hear();
    constexpr int PercentLost = 5;
    Machine<Sight> first(port, PercentLost, [](int line, const auto& tell) { Play(line, true, tell); });
    Machine<Sight> second(port, PercentLost, [](int line, const auto& tell) { Play(line, false, tell); });
    Machine<Sight>::RunBoth(first, second, server, 90);
    ASSERT_GT(first.sights.size(), 100u);
    ASSERT_GT(second.sights.size(), 100u);

    std::vector<int> seen;
    // Each record in which they differ adds the time since the record before it.
    double apart = 0;  // seconds in which they disagree
    for (size_t i = 1; i < second.sights.size(); ++i) {
        const Sight &there = second.sights[i], &before = second.sights[i - 1];
        EXPECT_LE(there.chests, 1);
        // Repeats are dropped, so this becomes the list of changes the second machine saw.
        if (seen.empty() || seen.back() != there.place) seen.push_back(there.place);
        // The second machine goes on after the first has gone; for that time there is nothing to
        // compare with.
        if (there.time < first.sights.front().time || there.time > first.sights.back().time) continue;
        const Sight& here = first.At(there.time);
        EXPECT_LE(here.chests, 1);
        if (!first.WasOnTime(there.time) || !second.WasOnTime(there.time)) continue;
        if (here.place != there.place || here.ship != there.ship) apart += there.time - before.time;
    }
    std::cout << "they disagree for " << apart << " s\n";
    EXPECT_EQ(seen,
              (std::vector<int>{Sight::ON_LAND, Sight::WITH_PIRATE, Sight::IN_HOLD, Sight::AFLOAT, Sight::IN_HOLD}));
    // Four changes with 0.6 s each make 2.4 s in all.
    EXPECT_LT(apart, 4 * 0.6) << "each change is on its way for a moment";
    // The first must leave while the chest is in the second ship's hold, or the check that it
    // outlives the host would prove nothing.
    EXPECT_EQ(first.sights.back().place, Sight::IN_HOLD);
    EXPECT_EQ(first.sights.back().ship, second.sights.back().ship);
    EXPECT_EQ(second.sights.back().holds[1], 1) << "the host has gone, the chest has not";
    EXPECT_TRUE(second.sights.back().isHost);
}

}  // namespace
