// Draws the captain's own screens without a window. The pictures lie in build/<preset>/pictures, for people to look at.
#include <gtest/gtest.h>

#include "Messages.h"
#include "Pictures.h"
#include "TestSaves.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/screens/ScreenFacade.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/ControllerPlayerStats.h"
#include "runtime/core/Game.h"
#include "runtime/picture/Window.h"
#include "ui/frontend/ScreenLayerGameEventInfo.h"
#include "ui/frontend/ScreenPlayerProfile.h"
#include "ui/frontend/ScreenSettings.h"
#include "ui/frontend/ScreenTitleLogin.h"
#include "ui/frontend/ScreenTrophyRoad.h"

namespace {

// Runs the game in a hidden window and saves pictures of the trophy road, the profile with its
// faces, the settings, the credits and the event popup. The constructor plays on to the login
// screen; a test then sets up progress or event data, puts a screen up, lets time run so it
// settles, and saves it in several shapes and languages. The destructor stops the game and fails
// the test if problems were gathered meanwhile.
struct ProfilePicturesTest : testing::Test, Pictures {
    ProfilePicturesTest() {
        EXPECT_TRUE(Window::OpenHidden({1280, 720}));
        Game::Start();
        while (!ScreenTitleLogin::_pInstance() || !ScreenTitleLogin::_pInstance()->_pIsShowing()) Game::Step(0.1f);
        RunFor(2);
    }
    ~ProfilePicturesTest() override {
        Game::Stop();
        EXPECT_THAT(messages.problems, testing::IsEmpty()) << "a file of a screen is broken";
    }

    // Steps in quarters of a second and rounds up: 0.75 gives three steps, 0.3 would give two, and
    // zero gives none.
    static void RunFor(float seconds) {
        for (; seconds > 0; seconds -= 0.25f) Game::Step(0.25f);
    }
    static void Save(const std::string& name) { Pictures::Save(name, {{1280, 720}}); }
    static void SaveShapes(const std::string& name) { Pictures::Save(name); }
    // The language is set first, then anew refills what the caller filled by hand, then the
    // picture is taken. English is back at the end, but anew is not called for it.
    static void SaveLanguages(const std::string& name, const std::function<void()>& anew = nullptr) {
        for (const std::string language : {"DE", "AR", "TH"}) {
            LocalisationFacade::Instance().language(language);
            if (anew) anew();
            Save(name + "_" + language);
        }
        LocalisationFacade::Instance().language("EN");
    }
    template <class T>
    static T& Show() {
        Facades<ScreenFacade>::Instance()->ShowScreen(T::_pInstance());
        RunFor(0.75f);
        return *T::_pInstance();
    }
    // The caller fills the popup beforehand, because the shapes are pictured before anew is first
    // called. EndFlow and the half second after it clear the popup away for what follows.
    template <class T>
    static void SavePopup(const std::string& name, const std::function<void()>& anew = nullptr) {
        Facades<ScreenFacade>::Instance()->ShowPopupOverlay(T::_pInstance());
        RunFor(0.75f);
        SaveShapes(name);
        SaveLanguages(name, anew);
        T::_pInstance()->EndFlow();
        RunFor(0.5f);
    }

    // Members are built before the constructor's body and destroyed after the destructor's, so
    // both outlive the game they serve.
    TestSaves saves;
    Messages messages;
};

TEST_F(ProfilePicturesTest, OfTheTrophyRoad) {
    ControllerPlayerProfile::_pInstance()->AddTrophies(268);
    ControllerPlayerProfile::_pInstance()->_pAvatarIndex(1);
    // Raised by hand once trophies and face are set, so that listeners find the new values.
    ControllerDataReloader::_pInstance()._pOnDataReloaded();
    Show<ScreenTrophyRoad>();
    SaveShapes("road");
    SaveLanguages("road");
    Facades<ScreenFacade>::Instance()->ShowNoScreen(true, false);
    RunFor(0.5f);
    ControllerPlayerProfile::_pInstance()->AddTrophies(40);
    // Show would let 0.75 s of the replay pass before the first picture, so the screen is put up
    // directly.
    Facades<ScreenFacade>::Instance()->ShowScreen(ScreenTrophyRoad::_pInstance());
    for (int picture = 0; picture < 30; ++picture) {
        // Three frames make 0.15 s a picture. The first one kept, number 07, is taken after 1.2 s
        // and the last, 29, after 4.5 s.
        for (int frame = 0; frame < 3; ++frame) Game::Step(0.05f);
        if (picture >= 7) Save(Format("road_replay_{0:00}", picture));
    }
    ScreenTrophyRoad::_pInstance()->ScrollToTile(5, 0, 0);
    // No step lies between scroll and picture, so this relies on the scroll being in place at
    // once.
    Save("road_middle");
    ScreenTrophyRoad::_pInstance()->ScrollToTile(9, 0, 0);
    Save("road_end");
}

TEST_F(ProfilePicturesTest, OfTheProfile) {
    using Stats = ControllerPlayerStats;
    ControllerPlayerProfile::_pInstance()->AddTrophies(1268);
    ControllerPlayerProfile::_pInstance()->_pPlayerName("Captain Bess");
    for (int i = 0; i < 412; ++i) Stats::RegisterShipDestroyed();
    for (int i = 0; i < 37; ++i) Stats::RegisterEventWon();
    for (int i = 0; i < 1204; ++i) Stats::RegisterAbilityUsed();
    for (int i = 0; i < 86; ++i) Stats::RegisterChestSold();
    Stats::RegisterDistanceSailed(184203);
    Stats::RegisterNumTrophiesCurrentlyOwned(12880);
    Stats::RegisterCrewMemberUsed("Crew12_CaptainPeel");
    Stats::RegisterShipUsed("Ship02_NeptunesPlague");
    ScreenPlayerProfile& profile = Show<ScreenPlayerProfile>();
    SaveShapes("profile");
    SaveLanguages("profile");
    profile.OnNameEntryStart();
    RunFor(0.5f);
    Save("profile_name");
    profile.OnNameEntryEnd();
    profile.OnAvatarClicked();
    RunFor(0.75f);
    SaveShapes("avatars");
    // Takes the last face, which has to be still locked at 1268 trophies for the picture to show
    // what its name says.
    profile.Object().GetAllBelow<ScreenPlayerProfile_AvatarTile>().back()->OnClicked();
    RunFor(0.5f);
    SaveShapes("avatars_locked");
}

TEST_F(ProfilePicturesTest, OfThePopups) {
    SavePopup<ScreenSettings>("settings");
    ScreenSettings::_pInstance()->OnBtnCredits();
    RunFor(0.75f);
    Save("settings_credits");
    Facades<ScreenFacade>::Instance()->_pCurrentScreen()->EndFlow();
    RunFor(0.5f);
    const auto setEvent = [] {
        ScreenLayerGameEventInfo::_pInstance()->SetEventData({eArena::VOLCANO_COVE, "BattleRoyale", {}});
    };
    // Needed before SavePopup, which shows the popup before it calls setEvent for the first
    // language.
    setEvent();
    SavePopup<ScreenLayerGameEventInfo>("event", setEvent);
}

}  // namespace
