// The whole game, with a server that has changed a price and a text.
#include <gtest/gtest.h>

#include "Hand.h"
#include "TestAssets.h"
#include "TestSaves.h"
#include "TestServer.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/GameData.h"
#include "progression/Ship.h"

TEST(FarSettingsTest, ThePlayerFindsTheNewPriceAndText) {
    const TestSaves saves;
    TestServer server;
    std::string start = *Files::ReadText(Files::Package() / "scenes/Start.json");
    const TestAssets assets;
    const std::string none = R"("_remoteFilesServerRoot": ")";
    ASSERT_NE(start.find(none), std::string::npos);
    assets.Write("scenes/Start.json", start.insert(start.find(none) + none.size(), server.address));
    assets.UseOtherPackaged();
    server.Put("/balancing.json", R"({ "ShipSkinCosts": [ { "InternalId": "Ship01_Huntmaster", "Skin2": 81 } ] })");
    server.Put("/localisation.txt", R"({ "localisation": { "BTN_OK": { "EN_US": "Aye!" } } })");

    Game::Start();
    ASSERT_TRUE(Hand::GoHome());
    EXPECT_EQ(GameData::_pInstance()->GetShipDataByInternalId("Ship01_Huntmaster")->GetSkin(1)->_pCost(), 81);
    EXPECT_EQ(LocalisationFacade::Instance().GetString("BTN_OK", "EN_US"), "Aye!");
    Game::Stop();
}
