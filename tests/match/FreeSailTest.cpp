// Free sailing, and the treasure island of the first sea.
#include <gtest/gtest.h>

#include "../runtime/rooms/PartyLink.h"
#include "AllArenas.h"
#include "FreeSea.h"
#include "actors/ActorMessagesBase.h"
#include "islands/ControllerIslandHopPrize.h"
#include "islands/IslandData.h"
#include "islands/PickupHopper.h"
#include "islands/TestWays.h"
#include "islands/TriggerDockForHop.h"
#include "islands/cameras/CamModIslandHop.h"
#include "islands/cameras/ControllerIslandRevealCamera.h"
#include "islands/hopper/ActorVisualIslandHopper.h"
#include "islands/hopper/CharacterController.h"
#include "match/ControllerCoinTrophySeaPickups.h"
#include "net/NetworkConnectionManager.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/GameData.h"
#include "ships/TestSea.h"
#include "ships/pickups/ControllerPickupsInArea.h"
#include "ships/pickups/PickupBoat.h"

namespace {

// googletest builds a new fixture for each TEST_F, so FreeSea's constructor starts the game and
// loads the arena before the test body, and its destructor stops the game after it. Bodies use the
// inherited Ship, WaitFor, LandAt and island directly. A test that needs another arena makes its
// own FreeSea under plain TEST instead.
struct FreeSailTest : testing::Test, FreeSea {};

TEST_F(FreeSailTest, TheIslandRisesAndSinksWithItsPrizeAgainAndAgain) {
    ASSERT_EQ(ControllerNetworkUsers::_pNumberUsersInRoom(), 6);
    const Vec3 place = island->transform().Position();
    ASSERT_TRUE(island->_pIslandController()->_pIsLocked());
    GameData::_pInstance()->_noAttack = true;  // or somebody might sink the idle ship before
    WaitFor(eIslandState::RISING);
    // Only three units from the centre, so the ship lies where the island comes up. It is held
    // while the island rises and shoved clear once it is up.
    Ship().Teleport(place + Vec3{3, 0, 0}, Vec3::Forward());
    EXPECT_TRUE(Ship()._pIsLockedInPlace());
    // Teleporting takes no game time, so this counts from the first frame of RISING and measures
    // the whole rise.
    EXPECT_NEAR(WaitFor(eIslandState::RISEN), 1.5f, 0.1f);
    Game::RunFor(1);
    EXPECT_GT(Distance(Ship()._pPosition(), place), 15) << "it shoves ships off";
    EXPECT_FALSE(island->_pIslandController()->_pIsLocked());
    Game::RunFor(30);
    EXPECT_TRUE(island->_pHasRisen()) << "it waits for somebody";
    EXPECT_FALSE(Ship()._pIsLockedInPlace());

    for (int i = 0; i < 3; ++i) ControllerIslandHop::OnPrizeReached(1);  // several machines may have seen it
    // All three reports fall in the same frame. The island still stands after 1.9 s and is sinking
    // after 2.1 s, so about two seconds lie between the prize and the sinking, however many
    // machines report it.
    Game::RunFor(1.9f);
    EXPECT_TRUE(island->_pHasRisen());
    Game::RunFor(0.2f);
    EXPECT_EQ(island->_pCurrentIslandState(), eIslandState::SINKING);
    WaitFor(eIslandState::HIDDEN);
    // Counted from the first hidden frame: the next rise comes 20 s later, which shows that the
    // cycle starts over.
    EXPECT_NEAR(WaitFor(eIslandState::RISING), 20, 0.2f);
}

TEST_F(FreeSailTest, ItShovesOffWhoComesFromAnotherCoast) {
    const Vec3 place = island->transform().Position(), rock{0, 0, -150};
    // The second coast lies far from the treasure island, so the ship can touch only one of them
    // at a time.
    TestSea::RaiseIsland(rock);
    island->SetState(eIslandState::RISEN, 0);
    // Eight approaches, from 0 to 315 degrees, since the coast is not equally steep or round on
    // every side.
    for (int bearing = 0; bearing < 360; bearing += 45) {
        const Vec3 out = Quat::About(Vec3::Up(), float(bearing)) * Vec3::Forward();
        // Each round first presses the ship against the rock for 0.3 s, so that whatever is
        // remembered of that contact is fresh when it turns up at the other coast.
        Ship().Teleport(rock + Vec3{0, 0, 5}, -Vec3::Forward());
        Game::RunFor(0.3f);
        Ship().Teleport(place + out * 18, -out);
        // The smallest distance of the whole run is kept. A look at the end alone would miss a
        // ship that ran through the island and came out on the far side.
        float closest = 100;
        for (int i = 0; i < 3 * 60; ++i) {
            Game::Step();
            closest = std::min(closest, Distance(Ship()._pPosition(), place));
        }
        // It starts 18 units out with its bow to the island, so it may come at most four units
        // nearer.
        EXPECT_GT(closest, 14) << bearing;
    }
}

TEST(TreasureIslandTest, NobodyIsHeldBetweenItAndAnotherCoast) {
    FreeSea sea(&ControllerGameRules::SetFreeSailRules, "Sea_Arena_Coral_CoralLabyrinth");
    GameData::_pInstance()->_noAttack = true;
    constexpr float BroadHull = 3;  // touches both at once
    // The radius is set by member name through the type's reflection data, before the ship sails,
    // so that the hull spans the gap.
    TypeOf<ActorDataBoat>()
        .FindMember("_sphereCastRadius")
        ->Set(PlaceOf(*FreeSea::Ship()._pActorDataBoat()), BroadHull);
    sea.island->SetState(eIslandState::RISEN, 0);
    const Vec3 gap{-66, 0, 106.6f};
    // The ship takes ownership through the unique_ptr below. The reference stays usable for
    // steering as long as the ship keeps this controller.
    TestHelm& hand = *new TestHelm(Vec2());
    FreeSea::Ship()._pController(std::unique_ptr<BoatController>(&hand));
    // Courses 237, 240 and so on up to 258 degrees, eight in all, since a ship may get caught on
    // one heading and slip through on the next.
    for (int bearing = 237; bearing < 260; bearing += 3) {
        const Vec3 course = Quat::About(Vec3::Up(), float(bearing)) * Vec3::Forward();
        // It starts 20 units short of the gap on a line that leads straight through it.
        FreeSea::Ship().Teleport(gap - course * 20, course);
        for (int i = 0; i < 9 * 60; ++i) {
            // The helm is given relative to the camera, so the course is turned back by the
            // camera's yaw. With both at 240 degrees the result is Vec3::Forward(), straight
            // ahead. The camera may turn with the ship, so this is worked out again for each
            // frame.
            const Vec3 seen = Quat::About(Vec3::Up(), -ControllerCamera::_pTransformCamera()->Yaw()) * course;
            hand.course = {seen.x, seen.z};
            Game::Step();
        }
        // Either way out will do, through the gap or back from it, as long as the ship does not
        // end up stuck there.
        EXPECT_GT(Distance(FreeSea::Ship()._pPosition(), gap), 15) << bearing;
    }
}

TEST_F(FreeSailTest, WhatFloatsWhereItRisesStaysWithinReachOfShips) {
    // Six units from the centre, so the chest floats where the island is about to come up.
    const Vec3 place = island->transform().Position(), before = place + Vec3{6, 0, 0};
    ControllerNetworkGame& match = *ControllerNetworkGame::_pInstance();
    match.MessageSend_GameManagersOther_PlaceSeaChest(-1, before);
    // Relies on the chest placed last standing at the end of the list of active pickups.
    const Ref<PickupBoat> chest = PickupBoat::_pPickupsActive().back();
    island->RaiseIsland();
    WaitFor(eIslandState::RISEN);
    Game::RunFor(0.5f);
    EXPECT_GT(Distance(chest->transform().Position(), place), 18);
    // The message names the place where the chest was put, not where it is now. It has been pushed
    // from 6 to more than 18 units from the centre, so the match has to find it although the two
    // places lie over 12 units apart.
    match.MessageSend_GameManagersAll_TakeChest(-1, Ship()._pIdActor(), before);
    Game::RunFor(0.1f);
    EXPECT_TRUE(chest->_pCollected()) << "by a ship of another machine, where it has not drifted as far";
}

TEST_F(FreeSailTest, WhoIsAshoreWhenItSinksComesAboard) {
    // Sets the state at once instead of waiting 20 s for the rise. The short run after it lets the
    // scene settle before anybody lands.
    island->SetState(eIslandState::RISEN, 0);
    Game::RunFor(0.1f);
    const ActorLogicIslandHopper& pirate = LandAt(0);
    Game::RunFor(1);
    // Without this check the last expectations would also hold for a pirate who never went ashore.
    ASSERT_TRUE(pirate._pIsInUse());
    ControllerIslandHop::OnPrizeReached(-10);
    WaitFor(eIslandState::HIDDEN);
    Game::RunFor(2);
    EXPECT_FALSE(pirate._pIsInUse());
    EXPECT_FALSE(Ship()._pIsLockedInPlace());
}

TEST_F(FreeSailTest, WhoIsFiredPastTheBeachBeginsAnewOnIt) {
    GameData::_pInstance()->_autoSail = false;
    island->SetState(eIslandState::RISEN, 0);
    const Transform& dock = island->Object().GetBelow<TriggerDockForHop>()->transform();
    // Both points are in the dock's own space, so they hold wherever the island lies and however
    // it is turned. The ship waits 8 units out along the dock's axis.
    Ship().Teleport(dock.PointToWorld({0, 0, 8}), dock.Forward());
    Game::RunFor(0.3f);
    ActorLogicIslandHopper& pirate = LandAt(0);
    // The landing is reported 14 units along the axis, six beyond the ship. The return that
    // follows must not take him back to that point but to one where he can stand.
    pirate.OnLandOnIsland(dock.PointToWorld({0, 1, 14}));
    pirate.ReturnToSpawn();
    Game::RunFor(0.8f);
    EXPECT_TRUE(pirate._pIsStanding());
}

TEST_F(FreeSailTest, WhoseShipSinksWhileHeIsAshoreComesBackWithIt) {
    island->SetState(eIslandState::RISEN, 0);
    Game::RunFor(0.1f);
    const ActorLogicIslandHopper& pirate = LandAt(0);
    Ship()._pActorMessages()->MessageSend_AllInstances_OnDeath(-1);
    Game::RunFor(4);
    // The respawn is called by hand four seconds after the sinking. It has to end the pirate's
    // stay ashore as well, or the new ship would sail while he is still in use.
    Ship()._pActorVisBoat()->OnRespawn();
    Game::RunFor(1);
    EXPECT_TRUE(Ship()._pIsAlive());
    EXPECT_FALSE(pirate._pIsInUse());
}

TEST_F(FreeSailTest, WhoDancesWhenTheIslandIsSuddenlyLowerWinsOnce) {
    island->SetState(eIslandState::RISEN, 0);
    Game::RunFor(0.3f);
    const double before = ControllerInventory::_pCurrencySoft();
    const Vec3 prize = island->Object().GetBelow<ControllerIslandHopPrize>()->transform().Position();
    // Set down 0.3 units above the prize, he drops onto it and takes it without a walk.
    LandAt(0).Teleport(prize + Vec3{0, 0.3f, 0}, Vec3::Forward());
    Game::RunFor(2.2f);
    const double won = ControllerInventory::_pCurrencySoft() - before;
    EXPECT_GT(won, 0);
    // The island jumps down to a later point of its sinking while he is still on the prize.
    // Touching it again after the jump must not count as a second win.
    island->SetState(eIslandState::SINKING, 0.4f);  // as the host says
    Game::RunFor(3);
    // Compared with the amount already won, so a second payment of whatever size would show.
    EXPECT_EQ(ControllerInventory::_pCurrencySoft() - before, won);
}

TEST_F(FreeSailTest, WhoComesToATakenTreasureGetsNothing) {
    // Ships neither fire nor sail during the test, so the bot's ship and the player's do not
    // disturb the two pirates.
    GameData::_pInstance()->_noAttack = GameData::_pInstance()->_noMove = true;
    island->SetState(eIslandState::RISEN, 0);
    Game::RunFor(0.3f);
    const Vec3 prize = island->Object().GetBelow<ControllerIslandHopPrize>()->transform().Position();
    const Ref<UserData> bot = ControllerNetworkUsers::_pInstance()->_pUsersBotInRoom().front();
    // The bot's pirate goes first. LandAt takes the bot's ship here, while the player's own pirate
    // waits at another landing.
    LandAt(0, *bot->_pActorAssigned().As<ActorLogicBoat>()).Teleport(prize + Vec3{0, 0.3f, 0}, Vec3::Forward());
    ActorLogicIslandHopper& late = LandAt(1);
    Game::RunFor(2.8f);
    // The island must still be up. Otherwise the late pirate would fail to celebrate merely
    // because nothing is left to stand on.
    ASSERT_TRUE(island->_pHasRisen());
    late.Teleport(prize + Vec3{0, 0.3f, 0}, Vec3::Forward());
    Game::RunFor(0.5f);
    EXPECT_FALSE(late._pIsCelebrating());
}

// He goes round by the beach, where no crocodile lies, to the foot of the stairs.
TEST_F(FreeSailTest, ThePrizeCanBeReachedFromEveryLanding) {
    island->SetState(eIslandState::RISEN, 0);
    Game::RunFor(0.1f);
    const auto ways = Way::ReadAll();
    // The places of this way are in the island's own space, hence PointToWorld further down. The
    // result is used without a check, so the data must hold a way for AnchorIsle.
    const Way& way = *std::ranges::find(ways, "AnchorIsle", &Way::island);
    // Counts only coins that can be taken now, so the difference before and after a walk is what
    // the pirate picked up.
    const auto gold = [] {
        return std::ranges::count_if(SceneObject::FindAll<PickupHopperCoin>(), &PickupHopperCoin::_pCanBeTaken);
    };
    long taken = 0;
    for (int start = 0; start < 4; ++start) {
        Game::RunFor(1);
        const auto laidOut = gold();
        const Ref<ActorLogicIslandHopper> pirate = LandAt(start);
        std::vector<Vec3> places;
        // Beach points every 25 degrees on a circle of radius 11, going down towards 60. Start 0
        // begins at 20 and needs none; start 1 gets 110 and 85; start 2 goes from 200 to 75 in six
        // points; start 3 from 290 to 65 in ten.
        for (int angle = start * 90 + 20; angle > 60; angle -= 25)
            places.push_back(Quat::About(Vec3::Up(), float(angle)) * Vec3{0, 0.6f, 11});
        places.insert(places.end(), way.places.begin(), way.places.end());
        for (const Vec3 place : places) {
            const Vec3 goal = island->transform().PointToWorld(place);
            // Each place gets nine seconds of game time. If he does not make it he heads for the
            // next one, so a single missed point does not decide the walk. The goal is fixed, but
            // the stride is worked out anew in each frame from where he stands.
            for (const double end = Time::Now() + 9; Time::Now() < end; Game::Step()) {
                // Without input there is nobody to steer, and once he celebrates the prize is
                // reached; both also end the loops for the remaining places at once.
                if (!pirate->_pInput() || pirate->_pIsCelebrating() || Stride::IsThere(*pirate, goal)) break;
                const Stride stride = Stride::Towards(*pirate, goal);
                pirate->_pInput()->_pWorldSpaceJoystick(stride.way);
                pirate->_pInput()->_pJumpPressed(stride.jumps);
            }
        }
        // On failure the message gives the landing and his last position in island space, which
        // can be compared with the way's places.
        EXPECT_TRUE(pirate->_pIsCelebrating())
            << start << ": " << ToText(island->transform().PointToLocal(pirate->_pPosition()));
        taken += laidOut - gold();
        // The pirate goes back aboard and the island is reset, so the next landing starts with its
        // prize and gold laid out again.
        Ship()._pActorVisBoat()->RecallIslandHopper(false);
        island->_pIslandController()->ResetIslandForRepeatUse();
    }
    EXPECT_GE(taken, 16) << "gold lies by the way; what the last one took comes back later";
}

TEST_F(FreeSailTest, WhoLeavesWhileTheIslandRisesSailsFreelyNextTime) {
    WaitFor(eIslandState::RISING);
    Game::RunFor(0.5f);
    // The test depends on leaving at the very moment the ship is held, so that the hold could
    // carry over.
    ASSERT_TRUE(Ship()._pIsLockedInPlace());
    NetworkConnectionManager::_pInstance()->DisconnectFromServer();
    Game::Step();
    Scenes::Load("Empty");
    Game::RunFor(0.5f);
    // Begin makes a new offline room, loads the arena again and fetches the new island, so the old
    // Ref is not used past this point.
    Begin();
    Game::RunFor(0.5f);
    ASSERT_EQ(island->_pCurrentIslandState(), eIslandState::HIDDEN);
    EXPECT_FALSE(Ship()._pIsLockedInPlace());
}

TEST_F(FreeSailTest, TheCameraTurnsToTheIslandWithoutAShip) {
    // With the ship handed back there is no local boat to look from or return to. Playing and
    // stopping the camera must cope with that.
    Ship().ReturnActor();
    ControllerIslandRevealCamera& camera = *SceneObject::Find<ControllerIslandRevealCamera>();
    camera.PlayCamera();
    Game::RunFor(2);
    camera.StopCamera();
    Game::RunFor(4);
    EXPECT_FALSE(camera._pIsPlayingCamera());
}

TEST_F(FreeSailTest, TheCameraFindsWhoWentIntoTheCannonAsTheIslandRose) {
    const auto* const dock = IslandData::_pInstance()->_pChestIslands().front()->Object().GetBelow<TriggerDockForHop>();
    GameData::_pInstance()->_noAttack = true;
    Ship().Teleport(dock->transform().Position(), Vec3::Forward());
    Game::RunFor(0.1f);
    // Sets a known camera mode first. The pirate then leaves and the island rises in the same
    // frame, so two camera changes compete.
    ControllerCamera::SwitchToMod(eCameraMods::SHIP_FOLLOW);
    Ship()._pActorVisBoat()->SendOutIslandHopper();
    island->RaiseIsland();
    // Long enough for the rise of 1.5 s and for the reveal to give the camera back.
    Game::RunFor(8);
    EXPECT_TRUE(Ship()._pActorVisBoat()->_pActorHopper()->_pIsInUse());
    EXPECT_EQ(ControllerCamera::_pCurrentModType(), IslandCameras::Following()) << "or he can't go back aboard";
}

// As the host's word can have it.
TEST_F(FreeSailTest, TheCameraComesBackFromAnIslandThatDoesNotRiseAfterAll) {
    GameData::_pInstance()->_noAttack = true;
    ControllerCamera::SwitchToMod(eCameraMods::SHIP_FOLLOW);
    // The second round starts without a pause, while the camera may still be on its way back from
    // the first. It must then remember SHIP_FOLLOW as the mode to return to, not the reveal's own
    // mode.
    for (int i = 0; i < 2; ++i) {
        island->RaiseIsland();
        // Just short of the 1.5 s a rise takes, so the island is called off while the reveal still
        // runs.
        Game::RunFor(1.4f);
        ASSERT_EQ(ControllerCamera::_pCurrentModType(), eCameraMods::LOOK_SWOOP_PAN);
        island->SetState(eIslandState::HIDDEN, 0);
    }
    Game::RunFor(5);
    EXPECT_EQ(ControllerCamera::_pCurrentModType(), eCameraMods::SHIP_FOLLOW);
}

TEST_F(FreeSailTest, AnIslandKeepsItsGoldWhenAnotherIsLaidOutAnew) {
    const auto& islands = IslandData::_pInstance()->_pChestIslands();
    auto &first = *islands[0]->Object().GetBelow<ControllerPickupsInArea>(),
         &second = *islands[1]->Object().GetBelow<ControllerPickupsInArea>();
    const auto gold = [](const ControllerPickupsInArea& area) { return area.Object().GetAllBelow<PickupHopperCoin>(); };
    // The first island's coins are given back before the second is filled, so the second may be
    // handed the very coins the first one had.
    for (PickupHopperCoin* coin : gold(first)) coin->Return();
    second.ResetUntrackedPickups();
    const size_t before = gold(second).size();
    EXPECT_GT(before, 0u);
    // Laying out the first island again must leave alone any coin that now belongs to the second.
    first.ResetUntrackedPickups();
    EXPECT_EQ(gold(second).size(), before);
}

TEST_F(FreeSailTest, WhoComesLateIsToldOfEachChestOnce) {
    auto& game = *ControllerNetworkGame::_pInstance();
    const Vec3 place = Ship()._pPosition() + Vec3{0, 0, -30};
    game.MessageSend_GameManagersOther_PlaceSeaChest(-1, place);
    game.MessageReceive_GameManagerAny_TakeChest(-1, Ship()._pIdActor(), place);
    // Handing back the taken chest lets the next placement use the same object again, now for an
    // island and at the same spot. Nothing of its first use may remain in the list.
    Ship().ReturnChests();  // to the pool
    const auto& island = IslandData::_pInstance()->_pChestIslands().front()->_pPickupController();
    game.MessageSend_GameManagersOther_PlaceSeaChest(island->_pIdController(), place);
    // The host writes the list at intervals, and a little over a second covers the next write.
    Game::RunFor(1.1f);
    const auto* const told = Rooms::Properties().Find<std::string>("SBCH");
    ASSERT_TRUE(told);
    // Each entry reads id, '@', place, ';', so the number of '@' is the number of chests told.
    EXPECT_EQ(std::ranges::count(*told, '@'), 1) << *told;
}

TEST_F(FreeSailTest, WhoFloodsTheSeaWithChestsDoesNotMakeTheHostTellTooMuch) {
    auto& game = *ControllerNetworkGame::_pInstance();
    // Gives an empty text as long as the room has no such property yet.
    const auto told = [] {
        const auto* const chests = Rooms::Properties().Find<std::string>("SBCH");
        return chests ? *chests : "";
    };
    int changes = 0;
    std::string last;
    for (int i = 0; i < 120; ++i) {
        game.MessageReceive_GameManagerAny_PlaceSeaChest(-1, {float(i * 2), 0, 300});
        // exchange stores the new text and returns the old one; the comparison then reads the new
        // text. The sum grows by one for each frame in which the host has written something else.
        changes += std::exchange(last, told()) != last;
        Game::Step(1 / 60.f);
    }
    // 120 steps of 1/60 s make two seconds, so at most three writes means about one per second,
    // not one per chest.
    EXPECT_LE(changes, 3);
    Game::RunFor(1.1f);
    // An entry takes 15 to 17 characters, so all 120 chests would need nearly 2000. Older ones
    // have to be left out.
    EXPECT_LT(told().size(), 1000u);
    // The last chest has i = 119 and so x = 238.
    EXPECT_TRUE(told().find("-1@238.00,300.00;") != std::string::npos) << "the last one, too: " << told();
}

TEST_F(FreeSailTest, NoHostCanEndIt) {
    ControllerNetworkGame::_pInstance()->MessageReceive_GameManagerHost_EndMatch(1);
    EXPECT_TRUE(ControllerNetworkGame::_pGamePlayActive()) << "there are no results to go home from";
}

TEST_F(FreeSailTest, AShipThatSinksAllTheTimeDoesNotFillTheSea) {
    // Fifty times 20 coins are 1000 asked for; 400 is where the number afloat stops.
    for (int i = 0; i < 50; ++i)
        SceneObject::Find<ControllerCoinTrophySeaPickups>()->SpawnCoins(20, Ship()._pPosition());
    EXPECT_EQ(SceneObject::FindAll<BoatCoinDrop>().size(), 400u);
}

TEST_F(FreeSailTest, IslandsAreKnownNearestFirst) {
    const IslandData& islands = *IslandData::_pInstance();
    ASSERT_EQ(islands._pTreasureIslands().size(), 1u) << "also while it is hidden";
    ASSERT_EQ(islands._pChestIslands().size(), 2u);
    for (const Ref<ControllerIslandHop>& chest : islands._pChestIslands()) {
        Ship().Teleport(chest->transform().Position() + Vec3{20, 0, 0}, Vec3::Forward());
        // The closest islands are worked out as the game runs, so a few steps must pass after the
        // jump.
        Game::RunFor(0.1f);
        EXPECT_EQ(islands._pClosestChestToPlayer()._island, chest);
        EXPECT_LT(islands._pClosestChestToPlayer()._distance, 20);
    }
    ASSERT_EQ(islands._pShops().size(), 2u);
    Ship().Teleport(islands._pShops()[1]->transform().Position() + Vec3{20, 0, 0}, Vec3::Forward());
    Game::RunFor(0.1f);
    EXPECT_EQ(islands._pClosestShopToPlayer()._island, islands._pShops()[1]);
}

TEST_F(FreeSailTest, BotsThatComeLaterAreNobodysFriends) {
    for (int i = 0; i < 2; ++i)
        ASSERT_TRUE(ControllerNetworkUsers::_pInstance()->FabricateBotNetworkUserFromLobby(false, false));
    Game::RunFor(1);
    // A set drops duplicates, so eight entries for the six users and the two new bots mean that no
    // two share an allegiance.
    std::set<int> teams;
    for (const Ref<UserData>& user : ControllerNetworkUsers::_pUsersWithBoatAssigned())
        teams.insert(user->_pActorAssigned()->_pAllegiance());
    EXPECT_EQ(teams.size(), 8u);
    EXPECT_FALSE(teams.contains(-1)) << "the ghost ship's";
}

TEST_F(FreeSailTest, TheSeaStaysAliveThoughGuestsComeAndGo) {
    UserDataPlayer guest(2, nullptr);
    for (int visit = 0; visit < 5; ++visit) {
        ControllerNetworkGame::_pInstance()->OnPlayerJoinedGame(guest);
        ControllerNetworkGame::_pInstance()->OnPlayerLeftGame(guest);
    }
    for (int i = 0; i < 5; ++i) {
        // The bots are asked for again each time, since a sunk one may have been replaced
        // meanwhile.
        const Ref<UserData> bot = ControllerNetworkUsers::_pInstance()->_pUsersBotInRoom().front();
        bot->_pActorAssigned()->_pActorMessages()->MessageSend_AllInstances_OnDeath(-1);
        Game::RunFor(1);
    }
    // The same six as at the start: guests who leave take no bot with them, and sunk bots do not
    // thin out the room.
    EXPECT_EQ(ControllerNetworkUsers::_pNumberUsersInRoom(), 6);
}

TEST(LiftsTest, GoOnThoughAWordOfTheHostIsLate) {
    const FreeSea sea(&ControllerGameRules::SetFreeSailRules, "Sea_Arena_Tropical_ZorivedParadise");
    const Transform& lift = SceneObject::FindByName("Lift")->transform();
    // Tells the lifts a time, lets one frame pass and returns the height, so the calls below
    // differ only in what the host said.
    const auto height = [&](float time) {
        ControllerNetworkGame::_pInstance()->_pClock().MoveLifts(time);
        Game::Step();
        return lift.Position().y;
    };
    const float before = height(1.8f);
    // 1.2 s lies behind the 1.8 s already reached, so the lift must hold its height rather than
    // jump back.
    EXPECT_NEAR(height(1.2f), before, 0.1f) << "or whoever rides it would fall through";
    EXPECT_GT(height(2.4f), before + 0.7f) << "this machine stood still";
}

TEST(LiftsTest, GoEvenlyAfterHoursAtSea) {
    // Near 20000 a float moves in steps of about 0.002 s, an eighth of a frame at 60 per second. A
    // lift placed from the total time in floats would move unevenly. CatchUp is repeated below
    // because one call need not go all the way.
    constexpr float Age = 20000;  // seconds
    const FreeSea sea(&ControllerGameRules::SetFreeSailRules, "Sea_Arena_Tropical_ZorivedParadise");
    ControllerNetworkGame& game = *ControllerNetworkGame::_pInstance();
    while (game._pGameTime() < Age) game._pClock().CatchUp(Age + 1);
    Game::RunFor(6);
    const Transform& lift = SceneObject::FindByName("Lift")->transform();
    float furthest = 0, before = lift.Position().y;
    for (int i = 0; i < 30 * 60; ++i) {
        Game::Step();
        // Keeps the largest move within a single frame over half a minute, since one jump is
        // enough to lose a rider.
        furthest = std::max(furthest, std::abs(lift.Position().y - before));
        before = lift.Position().y;
    }
    EXPECT_LT(furthest, 0.1f) << "or whoever rides it would fall through";
}

// The parameter is the arena's scene name. The test builds its own FreeSea from it, because the
// default constructor would load the first sea.
struct EachSeaTest : testing::TestWithParam<const char*> {};

TEST_P(EachSeaTest, WhoIsFiredAtAnIslandStandsThere) {
    const FreeSea sea(&ControllerGameRules::SetFreeSailRules, GetParam());
    GameData::_pInstance()->_noAttack = GameData::_pInstance()->_noMove = true;
    // The treasure island's landings are tested along with those of the other islands, so it has
    // to be up first.
    sea.island->RaiseIsland();
    sea.WaitFor(eIslandState::RISEN);
    ActorVisualBoat& ship = *sea.Ship()._pActorVisBoat();
    for (ControllerIslandHop* goal : SceneObject::FindAll<ControllerIslandHop>())
        for (int start = 0; goal->GetStartAreaByIndex(start); ++start) {
            const Vec3 place = goal->GetStartTransByIndex(start)->Position();
            ActorLogicIslandHopper& pirate = sea.PutAshore(goal);
            // A real shot from the ship's cannon, unlike LandAt. He is kinematic while he flies,
            // and the loop steps once before it asks, so that the flight has begun.
            pirate.DeployHopper(ship._pTargetTrans(), place);
            do Game::Step();
            while (pirate._pIsKinematic());
            Game::RunFor(0.5f);
            // Standing alone is not enough; there must also be ground under his feet.
            EXPECT_TRUE(pirate._pIsStanding() && pirate._pActorVisIslandHopper()->_pFooting()._pGround())
                << goal->Object().Name << start;
            EXPECT_LT(Distance(pirate._pPosition(), place), 1) << goal->Object().Name << start;
            ship.RecallIslandHopper(false);
        }
}

INSTANTIATE_TEST_SUITE_P(Arenas, EachSeaTest, AllArenas());

// The same sea and helpers under battle royale rules, where the island rises and sinks by the
// match clock.
struct TreasureInBattleTest : testing::Test, FreeSea {
    TreasureInBattleTest() : FreeSea(&ControllerGameRules::SetBrRules) {}
};

TEST_F(TreasureInBattleTest, ItRisesOnceAndNobodyCanHideThereUntilTheEnd) {
    EXPECT_NEAR(WaitFor(eIslandState::RISING), 20, 0.2f);
    EXPECT_TRUE(island->_pRevealCameraIsPlaying());
    EXPECT_NEAR(WaitFor(eIslandState::RISEN), 1.5f, 0.1f);
    // 20 s until it rises, 1.5 s of rising and 43.5 s above water: it sinks 65 s into the match.
    EXPECT_NEAR(WaitFor(eIslandState::SINKING), 43.5f, 0.5f);
    WaitFor(eIslandState::HIDDEN);
    // Longer than the 20 s after which it would rise again in free sailing.
    Game::RunFor(25);
    EXPECT_EQ(island->_pCurrentIslandState(), eIslandState::HIDDEN);
    for (const Ref<ControllerIslandHop>& chest : IslandData::_pInstance()->_pChestIslands())
        EXPECT_TRUE(chest->_pIsLocked()) << "there is nothing to fetch";
    EXPECT_TRUE(SceneObject::FindAll<PickupBoatBoost>().empty()) << "boosts are for the other battles";
}

TEST_F(TreasureInBattleTest, WhoIsLateSeesItWhenTheOthersDo) {
    ControllerNetworkGame& game = *ControllerNetworkGame::_pInstance();
    game._pClock().CatchUp(12);
    // The clock was set to 12 s, so 8 s remain until the rise at 20 s.
    EXPECT_NEAR(WaitFor(eIslandState::RISING), 8, 0.2f);
    game._pClock().CatchUp(60);
    // From 60 s there are 5 s left until it sinks at 65 s, although this machine saw little of the
    // time in between.
    EXPECT_NEAR(WaitFor(eIslandState::SINKING), 5, 0.2f);
}

TEST_F(TreasureInBattleTest, WhoIsSunkAsItRisesWatchesTheOthers) {
    WaitFor(eIslandState::RISING);
    // Sunk just as the reveal camera takes over; when that ends, the camera must go to the
    // spectator's view and not back to the lost ship.
    Ship()._pActorMessages()->MessageSend_AllInstances_OnDeath(-1);
    Game::RunFor(10);
    EXPECT_EQ(ControllerCamera::_pCurrentModType(), eCameraMods::SPECTATE);
}

// At a machine that is not the host: he is written by hand.
struct GuestAtTheIslandTest : testing::Test {
    static constexpr int HostLine = 2;

    // The host joins first, so this machine enters a room that already has one. The chest's id 7
    // must match the 7 in the SBCH text.
    void Enter() {
        Rooms::SetLinkMaker([this] { return std::make_unique<PartyLink>(party, 0); });
        party.Join(HostLine);
        Rooms::Connect();
        TestSea::Run(0.1f);
        Rooms::JoinRoom("Cove");
        TestSea::Run(0.1f);
        island = Clone(Resources::Load<SceneObject>("Islands/AnchorIsle"))->Get<FreeSailTreasureIsland>();
        chest = Clone(Resources::Load<SceneObject>("Islands/LookoutRock"))->GetBelow<ControllerPickupsInArea>();
        chest->_pIdController(7);
        party.Say(HostLine, ToService::SetRoom{.changed = {{"SBCH", std::string("7@30.00,-20.00;")}}});
        Tell(eIslandState::RISING, 0.5f);
        // The reset arrives while the room property still names chest 7 at sea. The newer message
        // has to win.
        ControllerNetworkGame::_pInstance()->MessageReceive_GameManagerAny_ResetChest(7);
    }
    // Takes raw values so that tests can also send wrong types and numbers; the overload below is
    // for proper ones.
    void Tell(Value state, Value progress) {
        party.Say(HostLine, ToService::SetRoom{.changed = {{"SBIS", state}, {"SBIP", progress}}});
        TestSea::Run(0.1f);
    }
    void Tell(eIslandState state, float progress) { Tell(Value(int(state)), Value(progress)); }

    RoomParty party{RoomLimits::None()};
    Ref<FreeSailTreasureIsland> island;
    Ref<ControllerPickupsInArea> chest;
    // Must stay the last member. Enter runs while sea is being built and uses party, island and
    // chest, and members are built in the order of declaration.
    TestSea sea{"Rules/FreeSail", TestSea::Ships::REAL, [this] { Enter(); }};
};

TEST_F(GuestAtTheIslandTest, FindsAChestWhereItWasPutWhileHeCame) {
    EXPECT_TRUE(chest->HasHopperCollectableChest()) << "the room still remembers it afloat";
}

TEST_F(GuestAtTheIslandTest, SeesItWhereTheHostDoes) {
    EXPECT_EQ(island->_pCurrentIslandState(), eIslandState::RISEN) << "half of the way was left, and 4 s have gone by";
    // States outside the range, a progress that is no number, and text in place of either value.
    // Each is told four times, because four tellings are what it takes below for a contradicting
    // state to be believed.
    for (const auto& [state, progress] :
         {std::pair<Value, Value>{7, 0.5f}, {-1, 0.5f}, {0, NAN}, {0, std::string("0.5")}, {std::string("0"), 0.5f}})
        for (int i = 0; i < 4; ++i) Tell(state, progress);
    EXPECT_TRUE(island->_pHasRisen()) << "what makes no sense is not heard";
    Tell(eIslandState::HIDDEN, 0.2f);
    EXPECT_TRUE(island->_pHasRisen()) << "it may only be late";
    // With the first telling these make four, and now the island follows the host.
    for (int i = 0; i < 3; ++i) Tell(eIslandState::HIDDEN, 0.2f);
    EXPECT_EQ(island->_pCurrentIslandState(), eIslandState::HIDDEN);
    // 0.95 of the 20 s hidden leaves one second. The host then goes back to SINKING, so that
    // second no longer counts, and two seconds later the island is still hidden.
    Tell(eIslandState::HIDDEN, 0.95f);
    for (int i = 0; i < 3; ++i) Tell(eIslandState::SINKING, 0.9f);
    TestSea::Run(2);
    EXPECT_EQ(island->_pCurrentIslandState(), eIslandState::HIDDEN) << "it waits anew";
    Tell(eIslandState::HIDDEN, 0.95f);
    // With the 0.1 s inside Tell this is 1.3 s: past the one second left, but short of the end of
    // the rise.
    TestSea::Run(1.2f);
    EXPECT_EQ(island->_pCurrentIslandState(), eIslandState::RISING) << "the host's clock counts";
}

}  // namespace
