// A machine whose countdown still runs when the host plays already.
#include <gtest/gtest.h>

#include "../net/SeaAssets.h"
#include "../runtime/rooms/PartyLink.h"
#include "TestSaves.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "net/NetworkConnectionManager.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/pickups/PowerUpLook.h"
#include "weather/ControllerWindDirection.h"

namespace {

using eState = ControllerNetworkGame::eState;

// Plays the guest's side by hand: room properties and messages are fed in as a host would send
// them. First the machine is pulled out of its countdown into a running match, then its clock is
// tested against late, missing and absurd word from changing hosts.
TEST(LateStartTest, BeginsWithTheHostAndMissesNothing) {
    const SeaAssets assets;
    const TestSaves saves;
    RoomParty party;
    Rooms::SetLinkMaker([&] { return std::make_unique<PartyLink>(party, 0); });
    Game::Start();
    Game::RunFor(0.5f);
    ControllerGameRules::_pInstance()->SetEventRules("KingOfTheHill");
    NetworkConnectionManager::_pInstance()->RequestConnectToServer();
    Game::RunFor(0.5f);
    NetworkConnectionManager::_pInstance()->LoadLevelOverNetwork("Sea_Arena_Tropical_TropicalSands");
    Game::RunFor(3);
    ControllerNetworkGame& game = *ControllerNetworkGame::_pInstance();
    game.HostRequestedStartGame();
    Game::RunFor(1);
    ASSERT_EQ(game._pCurrentGameState(), eState::COUNTDOWN);
    ActorDataBoat& ship = *ActorDataBoat::FindLocalPlayerBoat()->_pActorDataBoat();
    // Set by hand so that the end of the countdown has something to clear.
    ship.SetFlagBoat(eBoatFlags::DOCKED_WITH_ISLAND, true);

    Rooms::SetProperties({{"SBGS", int(eState::PLAYING)}, {"SBGT", 20.f}, {"WDDN", 90.f}, {"WDTN", 25.f}});
    // Two entries, heard while the countdown still runs. They must be kept until play begins, when
    // two pickups appear.
    game.MessageReceive_GameManagerMaster_PowerUpDataChange("0:5|3:1");
    EXPECT_TRUE(SceneObject::FindAll<PickupBoatPowerUp>().empty());
    Game::RunFor(0.1f);
    EXPECT_EQ(game._pCurrentGameState(), eState::PLAYING);
    EXPECT_NEAR(game._pGameTime(), 20, 0.3f) << "also whoever has become the host meanwhile goes on from there";
    EXPECT_EQ(SceneObject::FindAll<PickupBoatPowerUp>().size(), 2u);
    EXPECT_EQ(ControllerWindDirection::_pAngleOfWindDegrees(), 90) << "as for all, though who chose it may have left";
    EXPECT_FALSE(ship.CheckFlagBoat(eBoatFlags::DOCKED_WITH_ISLAND)) << "the end of the countdown sets ships free";

    const float remaining = 60 - game._pGameTime();
    // Half a second ahead is within what a message's delay explains, so the clock does not move.
    game._pClock().CatchUp(game._pGameTime() + 0.5f);
    EXPECT_GT(60 - game._pGameTime(), remaining - 0.2f) << "messages take their time";
    game._pClock().CatchUp(60);
    EXPECT_NEAR(game._pGameTime(), 60, 0.2f);
    // One single step of eight seconds, as if this machine had stood still: 60 becomes 68.
    Game::Step(8);
    EXPECT_NEAR(game._pGameTime(), 68, 0.4f) << "the others play on while their host stands still";
    const auto hear = [&](const auto& message) { party.inboxes[PartyLink::OwnLine].push_back(Pack(message)); };
    // Another player's leaving names the new host; that is the only part of the message used here.
    const auto makeHost = [&](int player) {
        hear(FromService::PlayerLeft{99, player});
        Game::Step();
    };
    makeHost(2);
    // While another is host the eight seconds are held back, and the clock stays at 68.
    Game::Step(8);
    EXPECT_NEAR(game._pGameTime(), 68, 0.5f) << "its host will tell";
    // Now this machine is host itself and nobody else will tell, so the missing seconds are added:
    // 68 + 8 = 76.
    makeHost(1);
    EXPECT_NEAR(game._pGameTime(), 76, 0.5f) << "he has gone without a word";
    makeHost(2);
    for (const float told : {80.f, 85.f}) hear(FromService::RoomChanged{.player = 2, .changed = {{"SBGT", told}}});
    Game::Step(12);
    // 76 + 12 = 88. The 85 already told is part of those twelve seconds and must not be added on
    // top.
    makeHost(1);
    EXPECT_NEAR(game._pGameTime(), 88, 0.7f) << "he has told some of it";
    game._pClock().CatchUp(std::numeric_limits<float>::infinity());
    EXPECT_LT(game._pGameTime(), 110) << "a host may tell anything, and so often that the clock stands still";
    Game::Stop();
}

}  // namespace
