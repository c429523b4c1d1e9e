#include "Messages.h"
#include "TestAssets.h"
#include "TestScreens.h"
#include "presentation/screens/ScreenFlowInit.h"
#include "runtime/core/Scenes.h"

using testing::ElementsAre;

namespace {

class ScreenHarbour : public ScreenBaseProject<ScreenHarbour> {
    DESCRIBED(ScreenHarbour)
};
DESCRIBE(ScreenHarbour, ScreenBaseProject<ScreenHarbour>)

class ScreenShop : public ScreenBaseProject<ScreenShop> {
    DESCRIBED(ScreenShop)
public:
    int registeredAtOnce = 0;

protected:
    void OnNewScreensRegistered() override { ++registeredAtOnce; }
};
DESCRIBE(ScreenShop, ScreenBaseProject<ScreenShop>)

class ScreenCoins : public ScreenBaseProject<ScreenCoins> {
    DESCRIBED(ScreenCoins)
};
DESCRIBE(ScreenCoins, ScreenBaseProject<ScreenCoins>)

constexpr const char* interface =
    R"({ "id": "interface", "components": [ { "ScreenFacade": { "_uiMainCanvas": "#canvas" } },
    { "ScreenLoader": { "screenFolder": "Screens" } } ],
    "children": [ { "id": "canvas", "name": "Canvas", "rect": {}, "components": [ { "Canvas": {} } ] } ] })";

struct ScreenLoaderTest : testing::Test {
    ScreenLoaderTest() {
        assets.Write(
            "templates/Screens/ScreenHarbour.json",
            R"({ "components": [ { "ScreenHarbour": { "_layers": ["Screens/layers/ScreenCoins"], "_uiScreenDepth": 5 } } ] })");
        assets.Write("templates/Screens/ScreenShop.json", R"({ "components": [ { "ScreenShop": {} } ] })");
        assets.Write("templates/Screens/layers/ScreenCoins.json",
                     R"({ "components": [ { "ScreenCoins": { "_isLayer": true } } ] })");
        assets.Write("templates/Screens/layers/Coin.json", "{}");  // no screen
    }
    ~ScreenLoaderTest() override { Game::Stop(); }

    void StartScene(const std::string& objects) {
        assets.WriteScene("Start", R"({ "objects": [)" + objects + "]}");
        assets.WriteScene(
            "Sea", R"({ "objects": [ { "components": [ { "ScreenFlowInit": { "_screenName": "ScreenShop" } } ] } ] })");
        Game::Start();
        Game::RunFor(0.5f);
    }

    TestAssets assets;
};

TEST_F(ScreenLoaderTest, ATemplateInTheFolderIsAllThatAScreenNeeds) {
    Messages messages;
    StartScene(std::string(interface) + R"(, { "components": [ { "ScreenFlowInit": {
        "_screenName": "ScreenHarbour", "_initDepends": ["#interface"] } } ] })");
    EXPECT_THAT(messages.texts, ElementsAre());
    const auto harbour = ScreenHarbour::_pInstance();
    ASSERT_TRUE(harbour && ScreenShop::_pInstance() && ScreenCoins::_pInstance());
    EXPECT_TRUE(harbour->_pIsShowing());
    EXPECT_EQ(harbour->_pCanvas()->SortingOrder(), 5);
    EXPECT_EQ(harbour->Object().Parent()->Name, "Canvas");
    // The layer that its file names is the living screen.
    EXPECT_TRUE(ScreenCoins::_pInstance()->_pIsShowing());
    EXPECT_FALSE(ScreenShop::_pInstance()->Object().IsActive());
    EXPECT_EQ(ScreenShop::_pInstance()->registeredAtOnce, 1);
    // Each scene has its first screen, unless somebody wants none.
    BooleanStateRequests::Context source;
    ScreenFlowInit::DisableAll(source);
    Scenes::Load("Sea");
    Game::RunFor(0.2f);
    EXPECT_TRUE(harbour->_pIsShowing());
    ScreenFlowInit::ReenableAll(source);
    Scenes::Load("Sea");
    Game::RunFor(0.2f);
    EXPECT_TRUE(ScreenShop::_pInstance()->_pIsShowing());
}

}  // namespace
