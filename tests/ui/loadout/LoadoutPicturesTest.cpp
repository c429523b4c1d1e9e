// Draws the choice of ship and crew without a window. The pictures lie in build/<preset>/pictures, to be looked at.
#include <gtest/gtest.h>

#include "Messages.h"
#include "Pictures.h"
#include "TestSaves.h"
#include "engine/core/ViewExtensions.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/screens/ScreenFacade.h"
#include "progression/ControllerInventory.h"
#include "progression/ControllerLoadout.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/GameData.h"
#include "runtime/core/Game.h"
#include "runtime/picture/Input.h"
#include "runtime/picture/Window.h"
#include "ui/frontend/ScreenLoadoutSelect.h"
#include "ui/frontend/ScreenTitleLogin.h"

namespace {

// Drives the choice of ship and crew through one long scenario in a hidden window, and each Save
// on the way leaves a picture for people to look at. The test body checks nothing itself: the
// fixture checks that the window opens and that no problem was gathered once the game has stopped.
// The steps build on one another, so levels, shards and gold are set before the screen opens, and
// a later picture shows the tab, set and sort order that earlier steps left.
struct LoadoutPicturesTest : testing::Test, Pictures {
    LoadoutPicturesTest() {
        EXPECT_TRUE(Window::OpenHidden({1280, 720}));
        Game::Start();
        while (!ScreenTitleLogin::_pInstance() || !ScreenTitleLogin::_pInstance()->_pIsShowing()) Game::Step(0.1f);
        RunFor(1);
    }
    // The game stops before the messages are looked at, so a problem reported while it shuts down
    // counts too.
    ~LoadoutPicturesTest() override {
        Game::Stop();
        EXPECT_THAT(messages.problems, testing::IsEmpty()) << "a file of a screen is broken";
    }

    static void RunFor(float seconds) {
        for (; seconds > 0; seconds -= 0.1f) Game::Step(0.1f);
    }
    static void Show() {
        Facades<ScreenFacade>::Instance()->ShowScreen("ScreenLoadoutSelect");
        RunFor(2);
    }

    // Members are built before the constructor's body and destroyed after the destructor's, so
    // both outlive the running game.
    TestSaves saves;
    Messages messages;
};

TEST_F(LoadoutPicturesTest, OfCardsAndTabs) {
    auto& profile = *ControllerPlayerProfile::_pInstance();
    profile.SetLoadoutObjectLevel("Crew08_Sparky", 12);
    profile.SetLoadoutObjectLevel("Crew12_CaptainPeel", 3);
    profile.SetLoadoutObjectLevel("Crew05_CinderKate", 2);
    profile.AddLoadoutObjectShards("Crew05_CinderKate", 7);
    profile.SetLoadoutObjectLevel("Ship03_GreasyFleece", 4);
    profile.AddLoadoutObjectShards("Crew12_CaptainPeel", 1000);
    profile.AddLoadoutObjectShards("Crew08_Sparky", 130);  // gold is missing
    profile.AddLoadoutObjectShards("Crew01_FinnOFish", 12);
    ControllerInventory::_pCurrencySoft(250);
    Show();
    auto& screen = *ScreenLoadoutSelect::_pInstance();
    Save("loadout_crew");
    screen._pCarousel()->Sort(ScreenLoadoutSelect_CardCarousel::eSortMode::LEVEL, false);
    Save("loadout_crew_by_level", {{1280, 720}});
    screen.OnLoadoutTabClicked_Ship();
    RunFor(1.5f);
    Save("loadout_ships", {{2000, 900}, {1280, 720}});
    // Index 1 is the second set, which is still empty; the first one comes back before the
    // assigning begins.
    screen.OnPresetButtonClicked(1);
    RunFor(0.5f);
    Save("loadout_empty_set", {{1280, 720}});
    screen.OnPresetButtonClicked(0);
    screen.StartAssigning(GameData::_pInstance()->GetLoadoutObjectDataByInternalId("Crew08_Sparky"));
    RunFor(1);
    Save("loadout_assigning");
    const auto placeOf = [](const char* name) {
        return Extensions::GetScreenSpacePos(SceneObject::FindByName(name)->transform());
    };
    // Kept from before the drag, because the card follows the finger and its place is needed again
    // to put it back.
    const Vec2 from = placeOf("AssignableCard");
    Input::InjectTouch(1, from, TouchPhase::Began);
    Game::Step(0.1f);
    Input::InjectTouch(1, Lerp(from, placeOf("Crew2"), 0.9f), TouchPhase::Moved);
    RunFor(0.4f);
    Save("loadout_dragging", {{1280, 720}});
    // The finger returns and a frame passes before it lifts, so the card is not dropped near
    // Crew2. The assignment is still open then, hence EndAssigning.
    Input::InjectTouch(1, from, TouchPhase::Moved);
    Game::Step(0.1f);
    Input::InjectTouch(1, from, TouchPhase::Ended);
    RunFor(0.5f);
    screen.EndAssigning();
    screen.OnLoadoutTabClicked_Crew1();
    // Five steps of 0.1, so the cards are caught on their way in; the other pictures of a tab wait
    // 1.5 seconds.
    RunFor(0.45f);
    Save("loadout_arriving", {{1280, 720}});
    for (const std::string language : {"DE", "AR", "TH", "RU"}) {
        LocalisationFacade::Instance().language(language);
        screen.OnLoadoutTabClicked_Crew1();
        RunFor(1.5f);
        // The sort mode moves on with each language, so these pictures differ in the order of the
        // cards as well.
        screen.OnBtnSortMode();
        RunFor(1);
        Save("loadout_" + language, {{1280, 720}});
    }
}

}  // namespace
