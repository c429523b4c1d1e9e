// The whole game, with a server that has changed a price, a text and a switch.
#include <gtest/gtest.h>

#include "Hand.h"
#include "TestAssets.h"
#include "TestSaves.h"
#include "TestServer.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/ControllerGameEvent.h"
#include "progression/GameData.h"
#include "progression/Ship.h"

TEST(FarSettingsTest, ThePlayerFindsTheNewPriceTextAndEvent) {
    const TestSaves saves;
    TestServer server;
    std::string start = *Files::ReadText(Files::Package() / "scenes/Start.json");
    const TestAssets assets;
    // Ends with the opening quote of the value, so an address inserted right behind it lands
    // inside the quotes. The assertion below makes sure that the packaged scene is written exactly
    // so.
    const std::string none = R"("_remoteFilesServerRoot": ")";
    ASSERT_NE(start.find(none), std::string::npos);
    assets.Write("scenes/Start.json", start.insert(start.find(none) + none.size(), server.address));
    // The packaged event is CoinDash, so the FreeSail found at the end can only come from the
    // switch on the server.
    assets.Write("texts/defaultEvents.json", R"({ "eventData": [ { "mapId": "LostLands", "rulesId": "CoinDash" } ] })");
    assets.UseOtherPackaged();
    // The last number holds the answer back, so that the event is chosen before the switch
    // arrives.
    server.Put("/balancing.json", {R"({ "ShipSkinCosts": [ { "InternalId": "Ship01_Huntmaster", "Skin2": 81 } ],
        "GlobalData": [ { "Key": "GD_IFSAO", "Value": false } ] })",
                                   "", 0, 1200});
    server.Put("/localisation.txt", R"({ "localisation": { "BTN_OK": { "EN_US": "Aye!" } } })");

    Game::Start();
    ASSERT_TRUE(Hand::GoHome());
    // Skins count from 0: GetSkin(1) is the "Skin2" of the file.
    EXPECT_EQ(GameData::_pInstance()->GetShipDataByInternalId("Ship01_Huntmaster")->GetSkin(1)->_pCost(), 81);
    EXPECT_EQ(LocalisationFacade::Instance().GetString("BTN_OK", "EN_US"), "Aye!");
    EXPECT_EQ(ControllerGameEvent::_pInstance()->_pCurrentEventData()._gameRulesId, "FreeSail")
        << "also when the switch comes after the week's event was chosen";
    Game::Stop();
}
