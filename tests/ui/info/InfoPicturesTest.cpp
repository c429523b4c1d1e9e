// Draws the layers around ships and sailors. The pictures lie in build/<preset>/pictures, for people to look at.
#include "Pictures.h"
#include "TestShipyard.h"
#include "net/UserData.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "runtime/picture/Screen.h"
#include "runtime/picture/Window.h"
#include "ui/frontend/ScreenLayerAbilityInfo.h"
#include "ui/frontend/ScreenLayerLoadoutObjectInfo.h"
#include "ui/frontend/ScreenLayerLoadoutView.h"
#include "ui/frontend/ScreenLayerShipSkinSelect.h"
#include "ui/frontend/ScreenLayerUpgrade.h"

namespace {

// A base rather than a member, so that the window is open before the bases listed after it are
// built.
struct HiddenWindow {
    HiddenWindow() { EXPECT_TRUE(Window::OpenHidden({1280, 720})); }
};

// The order of the bases matters: first the window, then the game, then the pictures. messages is
// built after them, so it collects what is reported once the game is running, and the destructor
// checks it before ShipyardTest stops the game.
struct InfoPicturesTest : HiddenWindow, ShipyardTest, Pictures {
    ~InfoPicturesTest() override {
        EXPECT_THAT(messages.problems, testing::IsEmpty()) << "a file of a screen is broken";
    }

    template <class T>
    static void SavePopup(const std::string& name) {
        // Expects the layer to be configured already. It closes the layer again and waits half a
        // second, so that the next picture does not catch it on its way out.
        const Ref<T> popup = T::_pInstance();
        Open(popup);
        Save(name);
        popup->EndFlow();
        Game::RunFor(0.5f);
    }

    Messages messages;
};

TEST_F(InfoPicturesTest, OfEveryLayer) {
    ScreenLayerLoadoutObjectInfo& info = *ScreenLayerLoadoutObjectInfo::_pInstance();
    for (const std::string id :
         {"Ship00_DeadReconing", "Ship02_NeptunesPlague", "Crew01_FinnOFish", "Crew10_BigAnka"}) {
        // Afford sets the gold and does not add to it. The ship left out is thus drawn with the
        // gold of the one before, but is given no shards.
        if (id != "Ship02_NeptunesPlague") Afford(id, 1);
        info.SetUpForUse(id, true);
        SavePopup<ScreenLayerLoadoutObjectInfo>("info_" + id);
    }
    for (const eAbility ability : {eAbility::TELL_TALE, eAbility::SHIP_SHAPE}) {
        ScreenLayerAbilityInfo::_pInstance()->SetAbility(ability);
        SavePopup<ScreenLayerAbilityInfo>("ability_" + ToText(ability));
    }
    ControllerInventory::_pCurrencySoft(1000);
    const auto& skins = ScreenLayerShipSkinSelect::_pInstance();
    skins->SetShip(*GameData::_pInstance()->GetShipDataByInternalId("Ship00_DeadReconing"));
    // Opened and closed by hand instead of through SavePopup, because two pictures are taken of
    // the same open layer.
    Open(skins);
    Save("skins_worn");
    skins->SetSelectedSkin(1);
    Save("skins_for_sale");
    skins->EndFlow();
    Game::RunFor(0.5f);
    // Lives until the end of the test, and so longer than the layer that shows it is open.
    UserDataBot bot(-10, "Salty Pete");
    ScreenLayerLoadoutView::_pInstance()->Configure(bot);
    SavePopup<ScreenLayerLoadoutView>("loadout_of_another");
}

TEST_F(InfoPicturesTest, InOtherLanguages) {
    for (const std::string language : {"DE", "AR", "TH"}) {
        // The language changes before the card is set up and opened, so that its texts are filled
        // in the new one.
        LocalisationFacade::Instance().language(language);
        Afford("Crew05_CinderKate", 1);
        ScreenLayerLoadoutObjectInfo::_pInstance()->SetUpForUse("Crew05_CinderKate", true);
        Open(ScreenLayerLoadoutObjectInfo::_pInstance());
        Save("info_" + language, {{1280, 720}});
        ScreenLayerLoadoutObjectInfo::_pInstance()->EndFlow();
        Game::RunFor(0.5f);
    }
}

TEST_F(InfoPicturesTest, OfTheMomentsOfAnUpgrade) {
    for (const std::string id : {"Ship00_DeadReconing", "Crew01_FinnOFish"}) {
        Afford(id, 1);
        ScreenLayerLoadoutObjectInfo& info = *ScreenLayerLoadoutObjectInfo::_pInstance();
        info.SetUpForUse(id, false);
        Open(info);
        info.OnBtnUpgrade();
        // Seconds since the upgrade began, carried from one moment to the next. From 0.4 to 0.75
        // it takes about 18 steps of 0.02, which ends just past the moment; the file name carries
        // the moment itself, as in upgrade_Ship00_DeadReconing_0.40.
        float now = 0;
        for (const float moment : {0.4f, 0.75f, 1.2f, 1.6f, 2.3f, 2.7f, 2.9f, 3.2f, 3.55f, 3.7f, 4.1f, 5.f}) {
            for (; now < moment; now += 0.02f) Game::Step(0.02f);
            Save(Format("upgrade_{0}_{1:0.00}", id, moment), {{1280, 720}});
        }
        Save("upgrade_" + id);
        ScreenLayerUpgrade::_pInstance()->Close();
        // Six short steps, 0.12 seconds, catch the layer while it is closing.
        for (int frame = 0; frame < 6; ++frame) Game::Step(0.02f);
        Save(Format("upgrade_{0}_closing", id), {{1280, 720}});
        Game::RunFor(0.5f);
        // The card lies below the celebration and is closed after it, so that the next round
        // starts without either.
        info.EndFlow();
        Game::RunFor(0.5f);
    }
}

}  // namespace
