// Draws the way from the home port into a battle, for people to look at: build/<preset>/pictures.
#include "Hand.h"
#include "Pictures.h"
#include "TestSaves.h"
#include "actors/ActorMessagesBase.h"
#include "islands/ControllerIslandHop.h"
#include "islands/TestWays.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "islands/hopper/CharacterController.h"
#include "match/ControllerNetworkGame.h"
#include "match/FreeSailTreasureIsland.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/ControllerInventory.h"
#include "progression/ControllerLoadout.h"
#include "progression/ControllerPlayerProfile.h"
#include "runtime/picture/Window.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ui/frontend/ScreenLobbySeaBattle.h"
#include "ui/hud/ScreenHUD.h"

#include <gtest/gtest.h>

namespace {

// Plays the real game in a hidden window and takes pictures of what a player meets: the home port,
// the lobby, a battle and its end, and a treasure island in free sail. Each test starts its own
// game, gets past the title and reaches its scene with injected taps. Where chance would take too
// long, the test steps in: it sinks ships by sending their death message, teleports the boat or
// steers the pirate itself. What is asserted is mostly that the needed screens and ships are
// there; the pictures are judged by eye.
struct JourneyPicturesTest : testing::Test, Pictures {
    JourneyPicturesTest() {
        EXPECT_TRUE(Window::OpenHidden({1280, 720}));
        Game::Start();
    }
    ~JourneyPicturesTest() override { Game::Stop(); }

    static void Run(float seconds) {
        for (; seconds > 0; seconds -= 0.2f) Game::Step(0.2f);
    }
    // At most 200 steps of 0.2, which is 40 seconds of game time.
    template <class T>
    static bool WaitFor() {
        for (int i = 0; i < 200 && !Hand::IsUp<T>(); ++i) Game::Step(0.2f);
        return Hand::IsUp<T>();
    }

    TestSaves saves;
};

TEST_F(JourneyPicturesTest, FromTheHomePortIntoTheBattle) {
    ASSERT_TRUE(WaitFor<ScreenTitleLogin>());
    for (int i = 0; i < 60 && !Hand::IsUp<ScreenPlayerHome>(); ++i) {
        Input::InjectTap({300, 300});
        Run(0.4f);
    }
    ASSERT_TRUE(Hand::IsUp<ScreenPlayerHome>());
    Run(2.5f);
    Save("home");
    ASSERT_TRUE(Hand::Tap("Battle"));
    ASSERT_TRUE(WaitFor<ScreenLobbySeaBattle>());
    Run(1.5f);
    Save("lobby");
    ASSERT_TRUE(WaitFor<ScreenHUD>());
    Run(1);
    Save("hud_countdown");
    Run(9);
    // The finger goes down and is pulled 40 across and 30 along the other axis, then stays down to
    // steer through the next two pictures until it is lifted below.
    Input::InjectTouch(1, {150, 150}, TouchPhase::Began);
    Run(0.2f);
    Input::InjectTouch(1, {190, 180}, TouchPhase::Moved);
    Run(3);
    Save("hud_battle");
    Run(30);
    Save("hud_later");
    Input::InjectTouch(1, {190, 180}, TouchPhase::Ended);
    // Unless somebody else has done it.
    if (auto* const ship = ActorDataBoat::FindLocalPlayerBoat())
        ship->_pActorMessages()->MessageSend_AllInstances_OnDeath(-1);
    Run(1.4f);
    Save("hud_sinking");
    Run(8);
    Save("hud_watching");
}

// Shards for all three cards, and gold for one, then for none.
TEST_F(JourneyPicturesTest, TheHomePort) {
    ASSERT_TRUE(Hand::GoHome());
    const auto& profile = ControllerPlayerProfile::_pInstance();
    // Twelve shards for whatever the current set holds, so the three cards differ only in what the
    // gold allows.
    for (const eLoadOutObject slot : {eLoadOutObject::SHIP, eLoadOutObject::CREW_1, eLoadOutObject::CREW_2})
        profile->SetLoadoutObjectShards(ControllerLoadout::GetLoadoutObjectData(slot)->_pInternalId(), 12);
    for (const std::string language : {"EN", "DE", "RU", "AR", "TH"}) {
        LocalisationFacade::Instance().language(language);
        // Set again for each language, so every one of these pictures starts from the same gold.
        ControllerInventory::_pCurrencySoft(160);
        Run(1);
        Save("port_" + language, {{1280, 720}});
    }
    ControllerInventory::_pCurrencySoft(70);
    Run(1);
    Save("port_without_gold");
}

// Four a second of what a player should remember.
TEST_F(JourneyPicturesTest, SinkingOneAndWinning) {
    ASSERT_TRUE(WaitFor<ScreenTitleLogin>());
    for (int i = 0; i < 60 && !Hand::IsUp<ScreenPlayerHome>(); ++i) {
        Input::InjectTap({300, 300});
        Run(0.4f);
    }
    ASSERT_TRUE(Hand::Tap("Battle"));
    ASSERT_TRUE(WaitFor<ScreenHUD>());
    Run(9);
    // Four frames of 0.0575 put 0.23 seconds between two pictures, in small steps so that effects
    // move smoothly.
    const auto watch = [](const std::string& name, int pictures) {
        for (int i = 0; i < pictures; ++i) {
            Save(Format("{0}_{1:00}", name, i), {{1280, 720}});
            for (int frame = 0; frame < 4; ++frame) Game::Step(0.0575f);
        }
    };
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    ASSERT_TRUE(own);
    // Sinks up to the given number of living rivals in the player's name. Those already sunk are
    // passed over before counting: with 1, the first living one goes down, left is then 0, and the
    // next living one ends the loop.
    const auto sink = [&](size_t left) {
        for (const ActorBoatInRange& other :
             ActorDataBoat::GetAllBoatsWithinRange(own->_pPosition(), 1000, true, {own->_pIdActor()})) {
            if (!other._actorLogicBoat->_pIsAlive()) continue;
            if (left-- == 0) break;
            other._actorLogicBoat->_pActorMessages()->MessageSend_AllInstances_OnDeath(own->_pIdActor());
        }
    };
    sink(1);
    watch("moment_sunk", 8);
    // With the one before, 14 rivals are gone by the player's hand; the last sink then brings the
    // victory.
    sink(13);
    Run(3);
    watch("moment_two_left", 2);
    sink(1);
    watch("moment_victory", 16);
}

// He hears of his second place first; then who has won is named at his ship.
TEST_F(JourneyPicturesTest, LosingTheLastDuel) {
    ASSERT_TRUE(Hand::GoHome() && Hand::Tap("Battle"));
    ASSERT_TRUE(WaitFor<ScreenHUD>());
    Run(9);
    // A Ref, since the ship is still needed for its own sinking at the end.
    const Ref<ActorLogicBoat> own = ActorDataBoat::FindLocalPlayerBoat();
    ASSERT_TRUE(own && own->_pIsAlive());
    int rival = -1, sunk = 0;
    for (const ActorBoatInRange& other :
         ActorDataBoat::GetAllBoatsWithinRange(own->_pPosition(), 1000, true, {own->_pIdActor()})) {
        if (!other._actorLogicBoat->_pIsAlive()) continue;
        // The first living ship found is spared as the rival. Of the others, the first two are
        // credited to the player and the rest to the rival, so both have sunk somebody before the
        // duel.
        if (rival == -1) rival = other._idActor;
        else
            other._actorLogicBoat->_pActorMessages()->MessageSend_AllInstances_OnDeath(++sunk > 2 ? rival
                                                                                                  : own->_pIdActor());
    }
    Run(3);
    // Only now does the player fall, to the rival, who is left as the winner.
    own->_pActorMessages()->MessageSend_AllInstances_OnDeath(rival);
    for (int i = 0; i < 8; ++i) {
        Run(1);
        Save(Format("duel_lost_{0}", i), {{1280, 720}});
    }
}

// Two a second of the island that rises, as a player sees it who sails by, and the way to it.
TEST_F(JourneyPicturesTest, ATreasureIslandRises) {
    ASSERT_TRUE(WaitFor<ScreenTitleLogin>());
    for (int i = 0; i < 60 && !Hand::IsUp<ScreenPlayerHome>(); ++i) {
        Input::InjectTap({300, 300});
        Run(0.4f);
    }
    ASSERT_TRUE(Hand::Tap("FreeSail"));
    ASSERT_TRUE(WaitFor<ScreenHUD>());
    const Ref<FreeSailTreasureIsland> island = ControllerNetworkGame::_pInstance()->_pTreasureIsland();
    Run(1);
    Save("free_sail_begin", {{1280, 720}});
    Run(3.5f);
    // Beside the island and in front of it, so that it rises within view.
    ActorDataBoat::FindLocalPlayerBoat()->Teleport(island->transform().Position() + Vec3{-20, 0, -55}, Vec3::Forward());
    // Waits up to 30 seconds for the island to leave HIDDEN, so the series starts with its first
    // movement.
    for (int i = 0; i < 300 && island->_pCurrentIslandState() == RisingIsland::eIslandState::HIDDEN; ++i)
        Game::Step(0.1f);
    for (int i = 0; i < 24; ++i) {
        Save(Format("island_{0:00}", i), {{1280, 720}});
        Game::RunFor(0.48f);
    }
    // Seven units out from the landing, measured in the landing's own space, so it fits however
    // the island is turned.
    ActorDataBoat::FindLocalPlayerBoat()->Teleport(
        SceneObject::FindByName("Landing0")->transform().PointToWorld({0, 0, 7}), Vec3::Right());
    Run(2);
    Save("free_sail_dock");

    ActorVisualBoat& ship = *ActorDataBoat::FindLocalPlayerBoat()->_pActorVisBoat();
    ActorLogicIslandHopper& pirate = *ship._pActorHopper();
    // The pirate gets his island before he is deployed onto it, and the boat is marked as docked
    // with its hopper out.
    pirate._pControllerIsland(island->_pIslandController());
    pirate.DeployHopper(ship._pTargetTrans(), island->_pIslandController()->GetStartTransByIndex(0)->Position());
    ship._pActorDataBoat()->SetFlagBoat(eBoatFlags::HOPPER_ACTIVE | eBoatFlags::DOCKED_WITH_ISLAND, true);
    // Up to ten seconds for him to land; steering starts once he stands.
    for (int i = 0; i < 200 && !pirate._pIsStanding(); ++i) Game::Step(0.05f);
    int picture = 0, step = 0;
    const auto ways = Way::ReadAll();
    for (const Vec3 place : std::ranges::find(ways, "AnchorIsle", &Way::island)->places) {
        // The places of the way are relative to the island and have to be moved to where it has
        // risen.
        const Vec3 goal = island->transform().PointToWorld(place);
        // Each place gets at most 90 steps of 1/30, three seconds. The loop also ends when the
        // pirate has no input any more, so nothing is steered through a missing one.
        for (int i = 0; i < 90 && pirate._pInput() && !Stride::IsThere(pirate, goal); ++i) {
            const Stride stride = Stride::Towards(pirate, goal);
            pirate._pInput()->_pWorldSpaceJoystick(stride.way);
            pirate._pInput()->_pJumpPressed(stride.jumps);
            Game::Step(1 / 30.f);
            // The step counter moves only for places that take more than ten frames, and of those
            // the first, fourth, seventh and so on get a picture.
            if (i == 10 && step++ % 3 == 0) Save(Format("isle_{0:00}", picture++), {{1280, 720}});
        }
    }
}

}  // namespace
