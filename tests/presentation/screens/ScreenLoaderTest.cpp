/*
 * Starts small games from templates and scenes written on the spot, and checks how screens are
 * found, registered and first shown, how points are converted between screen, canvas and world,
 * and how scenes change behind a loading screen. ScreenLoaderTest runs the real interface
 * template: StartScene writes the scenes, starts the game and lets it settle, and the destructor
 * stops it. SceneChangeTest uses the lighter set-up of ScreensTest with a loading screen that
 * takes six frames to arrive. The templates have to be written before StartScene, because screens
 * are collected while the game starts.
 */
#include "Messages.h"
#include "TestAssets.h"
#include "TestScreens.h"
#include "presentation/screens/ScreenFlowInit.h"
#include "presentation/screens/ScreenHelper.h"
#include "presentation/screens/SimulateButtonPress.h"
#include "runtime/core/Scenes.h"
#include "runtime/interface/Button.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/RectangleTransform.h"
#include "runtime/picture/Screen.h"

using testing::ElementsAre;

namespace {

class ScreenHarbour : public ScreenBaseProject<ScreenHarbour> {
    DESCRIBED(ScreenHarbour)
};
DESCRIBE(ScreenHarbour, ScreenBaseProject<ScreenHarbour>)

class ScreenShop : public ScreenBaseProject<ScreenShop> {
    DESCRIBED(ScreenShop)
public:
    // Counts the calls of the hook below, not the screens that were registered.
    int registeredAtOnce = 0;

protected:
    void OnNewScreensRegistered() override { ++registeredAtOnce; }
};
DESCRIBE(ScreenShop, ScreenBaseProject<ScreenShop>)

class ScreenCoins : public ScreenBaseProject<ScreenCoins> {
    DESCRIBED(ScreenCoins)
};
DESCRIBE(ScreenCoins, ScreenBaseProject<ScreenCoins>)

struct ScreenLoaderTest : testing::Test {
    ScreenLoaderTest() {
        // The game's real interface is copied among the test's assets, so these tests depend on
        // its names and sizes, such as the object called Canvas.
        assets.Write("templates/Interface.json", *Resources::ReadBytes("assets/templates/Interface.json"));
        // The layer is named by its path in the templates, without the ending. The depth of 5
        // turns up again as the canvas's sorting order.
        assets.Write("templates/Screens/ScreenHarbour.json",
                     R"({ "components": [ { "ScreenHarbour": { 
                "_layers": ["Screens/layers/ScreenCoins"], "_uiScreenDepth": 5 } } ] })");
        assets.Write("templates/Screens/ScreenShop.json", R"({ "components": [ { "ScreenShop": {} } ] })");
        assets.Write("templates/Screens/layers/ScreenCoins.json",
                     R"({ "components": [ { "ScreenCoins": { "_isLayer": true } } ] })");
        // Lies in the same folder as the layers but holds no screen; the loader has to pass over
        // it without a message.
        assets.Write("templates/Screens/layers/Coin.json", "{}");  // no screen
    }
    ~ScreenLoaderTest() override { Game::Stop(); }

    // Takes the objects of the first scene as JSON, ready to stand between the brackets of a list.
    // The second scene holds nothing but the choice of its first screen, the shop.
    void StartScene(const std::string& objects) {
        assets.WriteScene("Start", R"({ "objects": [)" + objects + "]}");
        assets.WriteScene(
            "Sea", R"({ "objects": [ { "components": [ { "ScreenFlowInit": { "_screenName": "ScreenShop" } } ] } ] })");
        Game::Start();
        // Half a second for loading, registering and showing the first screen, which do not all
        // happen within the start.
        Game::RunFor(0.5f);
    }

    TestAssets assets;
};

TEST_F(ScreenLoaderTest, ATemplateInTheFolderIsAllThatAScreenNeeds) {
    // Listens from before the start, so that a complaint during loading would be caught as well.
    Messages messages;
    StartScene(R"({ "id": "interface", "template": "Interface" }, { "components": [ { "ScreenFlowInit": {
        "_screenName": "ScreenHarbour", "_initDepends": ["#interface"] } } ] })");
    EXPECT_THAT(messages.texts, ElementsAre());
    const auto harbour = ScreenHarbour::_pInstance();
    // Nobody listed these three screens: lying in the folder was enough to have them created and
    // registered.
    ASSERT_TRUE(harbour && ScreenShop::_pInstance() && ScreenCoins::_pInstance());
    EXPECT_TRUE(harbour->_pIsShowing());
    EXPECT_EQ(harbour->_pCanvas()->SortingOrder(), 5);
    EXPECT_EQ(harbour->Object().Parent()->Name, "Canvas");
    // The layer that its file names is the living screen.
    EXPECT_TRUE(ScreenCoins::_pInstance()->_pIsShowing());
    EXPECT_FALSE(ScreenShop::_pInstance()->Object().IsActive());
    // Three screens were registered, but the shop hears of them in one call for the whole batch.
    EXPECT_EQ(ScreenShop::_pInstance()->registeredAtOnce, 1);
    // Each scene has its first screen, unless somebody wants none.
    BooleanStateRequests::Context source;
    // The same source has to be given when switching on again, since the request to disable
    // belongs to it.
    ScreenFlowInit::DisableAll(source);
    Scenes::Load("Sea");
    Game::RunFor(0.2f);
    // The new scene names the shop as its first screen, but while that is disabled the harbour
    // stays through the scene change.
    EXPECT_TRUE(harbour->_pIsShowing());
    ScreenFlowInit::ReenableAll(source);
    Scenes::Load("Sea");
    Game::RunFor(0.2f);
    EXPECT_TRUE(ScreenShop::_pInstance()->_pIsShowing());
    // The scene with the interface may come again.
    Scenes::Load("Start");
    Game::RunFor(0.2f);
    EXPECT_TRUE(harbour->_pIsShowing());
    // The first scene brings the interface template along a second time. Still one facade may
    // remain, or screens would be registered with the wrong one.
    EXPECT_EQ(SceneObject::FindAll<ScreenFacade>(true).size(), 1u);
    EXPECT_THAT(messages.texts, ElementsAre());
}

TEST_F(ScreenLoaderTest, AListedScreenMayShowAtOnce) {
    // Lies outside the folder of screens, so it exists as a template but is not registered as a
    // screen.
    assets.Write("templates/Elsewhere.json", R"({ "components": [ { "ScreenCoins": {} } ] })");
    assets.Write("templates/Screens/ScreenLost.json",
                 R"({ "components": [ { "TestScreen": { "_layers": ["Elsewhere"] } } ] })");
    StartScene(R"({ "template": "Interface", "components": [ { "ScreenLoader": { "screensToLoad": [
        { "screenBase": "Screens/ScreenShop", "immediatelyShowOnLoad": true },
        { "screenBase": "Screens/ScreenHarbour", "immediatelyShowOnLoad": true } ] } } ] })");
    // Both entries want to show at once, and one flow can show one screen: it is the first of the
    // list that stands there.
    EXPECT_TRUE(ScreenShop::_pInstance()->_pIsShowing());
    EXPECT_FALSE(ScreenHarbour::_pInstance()->_pIsShowing());
    Messages messages;
    Facades<ScreenFacade>::Instance()->ShowScreen("ScreenLost");
    // The unknown layer is reported when the screen is shown, and the screen appears without it.
    EXPECT_THAT(messages.texts, ElementsAre("The layer \"Elsewhere\" is not among the game's screens"));
    EXPECT_TRUE(TestScreen::_pInstance()->_pIsShowing());
}

TEST_F(ScreenLoaderTest, PlacesOfTheInterface) {
    StartScene(R"({ "template": "Interface" })");
    Screen::SetSize(1000, 500);
    Game::Step();
    const auto& facade = Facades<ScreenFacade>::Instance();
    SceneObject& parent = SceneObject::Create("Parent", &facade->_pMainCanvas()->Object());
    parent.UseTransform<RectangleTransform>().SetAnchoredPosition({100, 0});
    SceneObject& button = SceneObject::Create("Button", &parent);
    button.UseTransform<RectangleTransform>().SetSize({50, 50});
    button.Add<Image>();
    button.Add<Button>();
    const Transform& element = parent.transform();
    // On a screen 500 pixels high one pixel makes 2.16 units, so the canvas measures 1000 * 2.16 =
    // 2160 by 500 * 2.16 = 1080.
    EXPECT_NEAR(ScreenHelper::_pScreenSpace2UISpace(), 2.16f, 1e-4f);
    // The middle of the screen, seen from an element that lies 100 units to the right of it, is at
    // -100.
    const Vec2 middle = ScreenHelper::ScreenSpace2UIElementSpace({500, 250}, element);
    EXPECT_NEAR(middle.x, -100, 0.01f);
    EXPECT_NEAR(middle.y, 0, 0.01f);
    const Vec2 back = ScreenHelper::UIElementSpace2ScreenSpace(middle, element);
    EXPECT_NEAR(back.x, 500, 0.01f);
    EXPECT_NEAR(back.y, 250, 0.01f);
    // Sent to the canvas and back through its camera, the point must return to the same pixel; its
    // depth of 0 in canvas space shows that it lies on the canvas's plane.
    const Vec3 onCanvas = *facade->ScreenToCanvasWorldPoint({750, 100});
    const Vec3 onScreen = facade->_pMainUICamera()->WorldToScreen(onCanvas);
    EXPECT_NEAR(onScreen.x, 750, 0.01f);
    EXPECT_NEAR(onScreen.y, 100, 0.01f);
    EXPECT_NEAR(facade->_pMainCanvas()->transform().PointToLocal(onCanvas).z, 0, 0.01f);
    // The button is 50 units wide around its parent's middle and so reaches 25 to each side: 20,
    // 20 is still on it. The middle of the screen, 100 units to the left, is not.
    const Vec2 onButton = ScreenHelper::UIElementSpace2ScreenSpace({20, 20}, element);
    EXPECT_TRUE(ScreenHelper::GetUIComponentUnderPoint<Button>(onButton) == button.Get<Button>());
    EXPECT_FALSE(ScreenHelper::GetUIComponentUnderPoint<Button>({500, 250}));
    int clicks = 0;
    button.Get<Button>()->_onClick.Add([&] { ++clicks; });
    SimulateButtonPress::SimulateButtonPressAttempt(*button.Get<Button>());
    Game::RunFor(0.1f);
    EXPECT_EQ(clicks, 1) << "the game can press its buttons by itself";
    // A marker for a ship: behind the camera it points the other way.
    Camera& camera = SceneObject::Create("Eye").Add<Camera>();
    // The camera stands at the origin, so a point straight ahead falls on the middle of the
    // screen, which is -100 for this element.
    const Vec2 ahead = ScreenHelper::WorldToUISpace(camera, {0, 0, 10}, element);
    EXPECT_NEAR(ahead.x, -100, 0.01f);
    const Vec2 behind = ScreenHelper::WorldToUISpace(camera, {0, 0, -10}, element);
    // The point behind would fall on the middle as well. It is pushed one whole canvas width of
    // 2160 units aside, so that a marker ends up beyond the edge.
    EXPECT_NEAR(behind.x, -100 - 2160, 0.1f);
}

// ---- scene changes behind the loading screen ----

struct SceneChangeTest : ScreensTest {
    SceneChangeTest() {
        Make("ScreenLoadingGeneric", {6, 0});
        Make("Map");
    }
    // The ship is an object of the sea scene, so finding it tells which scene is loaded.
    static bool IsAtSea() { return SceneObject::FindByName("Ship") != nullptr; }
};

TEST_F(SceneChangeTest, TheSceneLoadsBehindTheLoadingScreen) {
    bool isCovered = false;
    ScreenHelper::ShowLoadingScreenAndLoadScene("Sea", [&] { isCovered = true; });
    // The loading screen needs six frames. After five neither the callback nor the load may have
    // come, or the change would be seen.
    Step(5);
    EXPECT_FALSE(isCovered || IsAtSea());
    Step(10);
    EXPECT_TRUE(isCovered && IsAtSea());
}

TEST_F(SceneChangeTest, AHeldLoadWaitsForItsReleaseOrTheTimeOut) {
    const auto helper = ScreenHelper::_pInstance();
    // No load is held yet. If this release were remembered, the load below would not wait.
    helper->ReadyToLoad();  // too early: forgotten
    // The third argument holds the load until ReadyToLoad, and the last one switches off the
    // time-out, so even six seconds change nothing.
    ScreenHelper::ShowLoadingScreenAndLoadScene("Sea", nullptr, true, false);
    Game::RunFor(6);
    EXPECT_FALSE(IsAtSea());
    helper->ReadyToLoad();
    Step(10);
    EXPECT_TRUE(IsAtSea());
    // Held again, but now with the time-out. It lets go somewhere between 3.9 and 4.4 seconds,
    // without any release.
    ScreenHelper::ShowLoadingScreenAndLoadScene("Start", nullptr, true);
    Game::RunFor(3.9f);
    EXPECT_TRUE(IsAtSea());
    Game::RunFor(0.5f);
    EXPECT_FALSE(IsAtSea());
}

TEST_F(SceneChangeTest, AnotherLoadReplacesAHeldOne) {
    ScreenHelper::ShowLoadingScreenAndLoadScene("Sea", nullptr, true);
    Game::RunFor(1);
    ScreenHelper::ShowLoadingScreenAndLoadScene("Start");
    // Long enough for the time-out of the first, held load to have passed. It must not bring the
    // sea scene after all.
    Game::RunFor(5);
    EXPECT_FALSE(IsAtSea());
}

TEST_F(SceneChangeTest, WhatCannotLoadIsRefused) {
    Messages messages;
    for (const std::string scene : {"", "Moon"}) ScreenHelper::ShowLoadingScreenAndLoadScene(scene);
    // The scene is a good one, but the screen to follow is unknown. This is checked before
    // anything starts, so the scene is not loaded either.
    ScreenHelper::ShowLoadingScreenLoadSceneAndShowScreen("Sea", "Nothing");
    EXPECT_THAT(messages.texts,
                testing::IsSupersetOf(
                    {"ScreenManager - scene name invalid, Scene load request ignored",
                     "ScreenManager - scene name invalid, Scene load request ignored",
                     "ScreenManager - screen on complete not known by screen facade, Scene load request ignored"}));
    // A refused request does not even bring up the loading screen.
    EXPECT_FALSE(facade->_pMainScreenFlow()->_pCurrentScreen());
}

TEST_F(SceneChangeTest, AnotherScreenMayFollow) {
    TestScreen& harbour = Make("Harbour");
    bool isShown = false;
    // The callback here belongs to the whole change, and the last argument names the loading
    // screen to use.
    ScreenHelper::ShowLoadingScreenLoadSceneAndShowScreen(
        "Sea", "Harbour", [&] { isShown = true; }, "ScreenLoadingGeneric");
    Step(20);
    EXPECT_TRUE(IsAtSea() && isShown && harbour._pIsShowing());
}

}  // namespace
