// The developers' menu over a match that runs: it leads into any of them, and none of its buttons breaks anything.
#include "Hand.h"
#include "Messages.h"
#include "TestSaves.h"
#include "debug/Tools.h"
#include "debug/draw/DebugDraw.h"
#include "debug/draw/Gizmos.h"
#include "debug/draw/Treasures.h"
#include "debug/menu/TovakDebugMenuManager.h"
#include "debug/pages/Pages.h"
#include "hazards/ActorLogicStorm.h"
#include "islands/IslandData.h"
#include "islands/LandingArea.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/Arena.h"
#include "progression/GameData.h"
#include "race/ControllerNetworkGameIsland.h"
#include "runtime/core/Scenes.h"
#include "runtime/picture/Input.h"
#include "runtime/rooms/Rooms.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/pickups/ControllerPickupsInArea.h"
#include "ui/race/ScreenLobbyDev.h"

namespace {

// Each test begins at the title with the tools open. The way into a match is left to the test,
// because some go through the menu itself.
struct MenuInMatchTest : testing::Test {
    MenuInMatchTest() {
        Game::Start();
        Tools::Open();
        Game::RunFor(10);  // to the title
    }
    // This body runs before the members are destroyed, so the game stops while its saves and the
    // list of messages still exist.
    ~MenuInMatchTest() override { Game::Stop(); }

    static TovakDebugMenuManager& Menu() { return *TovakDebugMenuManager::_pInstance(); }
    // Steps the game for at most 2400 frames, 40 seconds at 60 a second, and gives false if no
    // match is running by then.
    static bool Enter(const std::string& scene, const std::string& rules) {
        Pages::EnterMatch(scene, rules);
        for (int frame = 0; frame < 60 * 40; ++frame) {
            Game::Step();
            // The first frames do not count: when one match leads into the next, the old one may
            // still report that it is active.
            if (frame > 60 && ControllerNetworkGame::_pGamePlayActive()) return true;
        }
        return false;
    }

    // Walks from the top page down: each caption is looked for on the page that the press before
    // has opened. A missing caption ends only this function and not the test that called it, as an
    // ASSERT in a helper does.
    static void Press(const std::vector<std::string>& way) {
        Menu().OnShow();
        for (const std::string& text : way) {
            const auto buttons = Menu()._pTopMenu()->_pButtons();
            const auto found = std::ranges::find(buttons, text, &TovakDebugMenuButton::_pText);
            ASSERT_NE(found, buttons.end()) << text;
            (*found)->Press();
        }
    }

    TestSaves saves;
    Messages messages;
};

TEST_F(MenuInMatchTest, LeadsFromAnyMatchIntoTheNext) {
    // Only the first match is entered from the title. The second and the third are entered while
    // another one runs, each with other rules.
    for (const auto& [scene, rules] : {std::pair("Sea_Arena_Tropical_TropicalSands", "BattleRoyale"),
                                       std::pair("Sea_Arena_Arctic_ArcticIce", "FreeSail"),
                                       std::pair("Sea_Arena_Ruins_LostLands", "CaptureTheFlag")}) {
        ASSERT_TRUE(Enter(scene, rules)) << scene;
        EXPECT_EQ(Rooms::RoomScene(), scene);
        EXPECT_TRUE(Rooms::IsOffline());
        EXPECT_EQ(ControllerGameRules::_pInstance()->_pCurrentRulesId(), rules);
        Game::RunFor(5);
        // Bots join after the start, hence the five seconds. More than three are wanted in each of
        // the matches.
        EXPECT_GT(ControllerNetworkUsers::_pInstance()->_pUsersBotInRoom().size(), 3u) << scene;
    }
    EXPECT_THAT(messages.problems, testing::IsEmpty());
}

TEST_F(MenuInMatchTest, KeysLoadAndSinkShipsAndBringTheStorm) {
    ASSERT_TRUE(Enter("Sea_Arena_Tropical_TropicalSands", "BattleRoyale"));
    // The key is held for two steps and then released for one, so that the next press counts as a
    // new one.
    const auto press = [](Key key) {
        Input::InjectKey(key, true);
        Game::Step();
        Game::Step();
        Input::InjectKey(key, false);
        Game::Step();
    };
    const Ref<ActorLogicBoat> ship = ActorDataBoat::FindLocalPlayerBoat();
    press(Key::Y);
    EXPECT_EQ(ship->_pNumChests(), 1);
    // A ship may be immune for a while after the start, and the key would not sink it then. The
    // wait ends after 20 seconds at the latest.
    for (int i = 0; i < 20 && ship->_pIsImmuneToDamage(); ++i) Game::RunFor(1);
    press(Key::P);
    EXPECT_TRUE(ship->_pIsDead());

    // Without this check a storm that was already there would make the key look as if it worked.
    ASSERT_FALSE(SceneObject::Find<ActorLogicStorm>());
    press(Key::H);
    Game::RunFor(1);
    EXPECT_TRUE(SceneObject::Find<ActorLogicStorm>());
    // This key comes last because it ends the match that the others need.
    press(Key::G);
    Game::RunFor(1);
    EXPECT_TRUE(ControllerNetworkGame::_pIsOver());
}

TEST_F(MenuInMatchTest, AKeyShowsTheMatchByAllItsCameras) {
    ASSERT_TRUE(Enter("Sea_Arena_Tropical_TropicalSands", "FreeSail"));
    std::set<eCameraMods> shown;
    for (int i = 0; i < 10; ++i) {
        Input::InjectKey(Key::C, true);
        // Pressed and released with no step between, and the game must still notice it. The set
        // keeps each kind of camera once, so at least five different ones have to turn up in ten
        // presses.
        Input::InjectKey(Key::C, false);
        Game::RunFor(0.2f);
        shown.insert(ControllerCamera::_pCurrentModType());
    }
    EXPECT_GT(shown.size(), 4u);
    EXPECT_THAT(messages.problems, testing::IsEmpty());
}

TEST_F(MenuInMatchTest, GizmosShowWherePiratesLand) {
    ASSERT_TRUE(Enter("Sea_Arena_Tropical_TropicalSands", "FreeSail"));
    // The caption contains the present state. The button is found only while gizmos are off, so
    // the press is sure to turn them on.
    Press({"MATCH", "Gizmos: \nFalse"});
    Menu().ExitAllMenus();
    Gizmos().EachFrame();
    const Vec3 landing = SceneObject::Find<LandingArea>()->GetSpawnLocation({0.5f, 0.5f});
    EXPECT_TRUE(std::ranges::any_of(DebugDraw::OfFrame(),
                                    [&](const auto& shape) { return Distance(shape.corners[0], landing) < 0.5f; }));
}

TEST_F(MenuInMatchTest, ShowsWhatThereIsToFetchAndWhereItIsSold) {
    ASSERT_TRUE(Enter("Sea_Arena_Tropical_TropicalSands", "FreeSail"));
    const ActorLogicBoat& ship = *ActorDataBoat::FindLocalPlayerBoat();
    // Looks for a line of two corners that begins near one place and ends near the other, within 1
    // unit. The direction counts: the same line drawn backwards is not found.
    const auto leadsTo = [](Vec3 from, Vec3 to) {
        return std::ranges::any_of(DebugDraw::OfFrame(), [&](const DebugDraw::Shape& shape) {
            return shape.count == 2 && Distance(shape.corners[0], from) < 1 && Distance(shape.corners[1], to) < 1;
        });
    };
    const IslandData& islands = *IslandData::_pInstance();
    ControllerIslandShop& shop = *islands._pShops().front();
    // Sets up the sale of one chest by hand, so that there is a sale to point at without sailing
    // to the shop.
    shop.SetUpSalesProcedureWithBoat(*ship._pActorVisBoat(), 1);
    const Vec3 beak = shop._pSales().front().to;
    Treasures::Switch();
    // Called directly and not through a step, so the ship is still where it was when the positions
    // are compared.
    Treasures::_pInstance()->EachFrame();
    for (const auto& dock : islands._pIslandDataChests()) EXPECT_TRUE(leadsTo(ship._pPosition(), dock._place));
    EXPECT_TRUE(leadsTo(ship._pPosition(), shop.transform().Position()));
    EXPECT_TRUE(leadsTo(ship._pTargetPos(), beak)) << "a chest that is being sold";
    const ControllerPickupsInArea& pickups = *islands._pChestIslands().front()->_pPickupController();
    EXPECT_TRUE(leadsTo(pickups.transform().Position(), pickups._pTransChestSpawn()->Position()));
    // The second switch takes the object away again, which shows after the next step.
    Treasures::Switch();
    Game::Step();
    EXPECT_FALSE(Treasures::_pExists());
}

TEST_F(MenuInMatchTest, EndsABattleAndLeadsIntoTheRaceAndToItsEnd) {
    ASSERT_TRUE(Enter("Sea_Arena_Tropical_TropicalSands", "BattleRoyale"));
    for (int i = 0; i < 10 && ControllerNetworkGame::_pGamePlayActive(); ++i) {  // a shield holds off one blow
        Press({"MATCH", "Simulate Ending"});
        Game::RunFor(1);
    }
    EXPECT_FALSE(ControllerNetworkGame::_pGamePlayActive());
    Press({"LAND", "Quick Start"});
    // The battle has to close and the race to load, so this waits up to 30 seconds and leaves the
    // judgement to the next line.
    for (int i = 0; i < 30 && !ControllerNetworkGameIsland::_pGamePlayActive(); ++i) Game::RunFor(1);
    ASSERT_TRUE(ControllerNetworkGameIsland::_pGamePlayActive());
    Game::RunFor(2);
    Press({"LAND", "Win Race"});
    Game::RunFor(1);
    ASSERT_TRUE(ControllerNetworkGameIsland::_pInstance()->_pWinner());
    EXPECT_TRUE(ControllerNetworkGameIsland::_pInstance()->_pWinner()->_pIsUserLocalPlayer());
    EXPECT_THAT(messages.problems, testing::IsEmpty());
}

TEST_F(MenuInMatchTest, TheDevelopersScreenLeadsFromARaceToItsLobby) {
    Press({"LAND", "Quick Start"});
    ASSERT_TRUE(Hand::Wait(30, &ControllerNetworkGameIsland::_pGamePlayActive));
    Press({"UI", "Dev Front End"});
    // The menu is closed so that the tap goes to the screen that it has opened.
    Menu().ExitAllMenus();
    Game::RunFor(2);
    ASSERT_TRUE(Hand::Tap("Island"));
    EXPECT_TRUE(Hand::WaitFor<ScreenLobbyDev>(30));
}

// What ends the game or complains on purpose, and what other tests press.
bool IsLeftOut(const std::string& text) {
    for (const char* left :
         {"ForceUpdate", "TEST", "Quick Start", "Simulate Ending", "SCENE HIERARCHY", "SCENE LOADER"})
        if (text == left) return true;
    // Buttons that lead into an arena carry its name in the current language, so they are compared
    // at run time and not listed above.
    return std::ranges::any_of(GameData::_pInstance()->_pArenaData()->_pArenas(),
                               [&](const Arena& arena) { return text == arena._pNameLocalised(); });
}

TEST_F(MenuInMatchTest, EveryButtonDoesItsWork) {
    ASSERT_TRUE(Enter("Sea_Arena_Tropical_TropicalSands", "BattleRoyale"));
    Menu().OnShow();
    // The pages still to be visited. A page is put here when a button leads to it and is taken
    // from the end, so the walk goes deep first. Visited pages are not remembered: a button other
    // than the first that led back up would keep the loop going for ever.
    std::vector<DebugPage> waiting{Menu()._pTopMenu()};
    Menu().ExitAllMenus();
    size_t presses = 0;
    while (!waiting.empty()) {
        const DebugPage page = waiting.back();
        waiting.pop_back();
        // Index 0 is the way back, which would only lead to the page above.
        for (size_t i = 1;; ++i) {
            // A press may close the menu or change the page, so the page is opened and its buttons
            // are fetched anew for each index. The end is tested after that, because their number
            // can change too.
            Menu().NavigateTo(page);
            const auto buttons = page->_pButtons();
            if (i >= buttons.size()) break;
            const std::string text = buttons[i]->_pText();
            if (IsLeftOut(text)) continue;
            // A button with a page behind it is not pressed; the page is kept for later, and only
            // the others count as presses.
            if (const DebugPage& next = buttons[i]->_pNavigateToOnPress()) waiting.push_back(next);
            else buttons[i]->Press(), ++presses;
            Game::Step();
            // Taking the messages out empties the list, so a complaint is blamed on the button
            // just pressed and not on those after it.
            EXPECT_THAT(std::exchange(messages.problems, {}), testing::IsEmpty()) << page->_pName() << ": " << text;
            Menu().ExitAllMenus();
        }
        Menu().ExitAllMenus();
    }
    // Guards against a walk that finds empty pages and passes without having pressed much.
    EXPECT_GT(presses, 300u);
}

// From the page "SCENE LOADER".
TEST_F(MenuInMatchTest, EverySceneLoads) {
    for (const std::string& path : Scenes::Built()) {
        if (path.ends_with("Start.json") || path.ends_with("DataBlueprintsTest.json")) continue;  // these complain
        // Each scene is loaded over the one before, so leaving a scene is tried along with
        // entering the next.
        Scenes::LoadNow(Scenes::NameOf(path));
        Game::RunFor(0.5f);
        EXPECT_THAT(std::exchange(messages.problems, {}), testing::IsEmpty()) << path;
    }
}

}  // namespace
