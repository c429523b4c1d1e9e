// The captain's own screens, by simulated touches: trophy road, profile, settings and the weekly event.
#include "Hand.h"
#include "Messages.h"
#include "TestSaves.h"
#include "engine/core/ViewExtensions.h"
#include "match/ControllerGameRules.h"
#include "persistence/SaveSlotFacade.h"
#include "presentation/audio/HapticManager.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/screens/ScreenFacade.h"
#include "progression/Achievement.h"
#include "progression/ControllerGameEvent.h"
#include "progression/ControllerInventory.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/ControllerPlayerStats.h"
#include "runtime/core/Game.h"
#include "runtime/core/Time.h"
#include "runtime/interface/TextField.h"
#include "runtime/picture/Input.h"
#include "runtime/picture/Screen.h"
#include "ui/frontend/ScreenLayerFrontEndCommon.h"
#include "ui/frontend/ScreenLayerGameEventInfo.h"
#include "ui/frontend/ScreenLoadingGeneric.h"
#include "ui/frontend/ScreenMpFrontEnd.h"
#include "ui/frontend/ScreenPlayerProfile.h"
#include "ui/frontend/ScreenSettings.h"
#include "ui/frontend/ScreenTitleLogin.h"
#include "ui/frontend/ScreenTrophyRoad.h"
#include "ui/frontend/ScreenWallOfTextPopup.h"

namespace {

// Plays the captain's screens in the running game and checks what a player would read and what is
// kept. The fixture starts the game and waits for the login screen; Show and Open put a screen up
// and let half a second pass. Tap finds its place from an element on the screen and sends a touch
// there, and the results are read back from labels, tiles and controllers. Reload loads the data
// again, so that a test can tell a saved value from one merely held in memory. TrophyRoadTest adds
// helpers that read the road's tiles, count and marker.
struct ProfileScreensTest : testing::Test {
    ProfileScreensTest() {
        Game::Start();
        while (!ScreenTitleLogin::_pInstance() || !ScreenTitleLogin::_pInstance()->_pIsShowing()) Game::Step();
        Game::RunFor(2);
    }
    ~ProfileScreensTest() override { Game::Stop(); }

    // What a later run finds.
    static void Reload() { ControllerDataReloader::_pInstance().ReloadAllObjs(); }
    static ScreenFacade& Screens() { return *Facades<ScreenFacade>::Instance(); }
    static ControllerPlayerProfile& Player() { return *ControllerPlayerProfile::_pInstance(); }

    // Half a second is already part of the timing: tests that measure a replay count it in, and
    // tests that need the first moment call the facade themselves.
    template <class T>
    static T& Show() {
        Screens().ShowScreen(T::_pInstance());
        Game::RunFor(0.5f);
        EXPECT_TRUE(T::_pInstance()->_pIsShowing());
        return *T::_pInstance();
    }
    template <class T>
    static T& Open() {
        Screens().ShowPopupOverlay(T::_pInstance());
        Game::RunFor(0.5f);
        EXPECT_TRUE(T::_pInstance()->_pIsShowing());
        return *T::_pInstance();
    }
    // Takes the first element of that name, so a name used more than once needs a narrower parent.
    // A missing name throws and fails the test instead of handing back nothing.
    static RectangleTransform& Element(const Component& within, const std::string& name) {
        for (auto* element : within.Object().GetAllBelow<RectangleTransform>())
            if (element->Object().Name == name) return *element;
        throw std::logic_error("there is no " + name);
    }
    // The share runs from 0 at the left edge to 1 at the right, at half the height. On an element
    // that starts at 100 and is 200 wide, 0.25 touches 150, which is how a slider is set to a
    // quarter.
    static void Tap(const RectangleTransform& element, float share = 0.5f) {
        const Rect rect = Extensions::GetScreenSpaceRect(element);
        Input::InjectTap({rect.x + rect.width * share, rect.Centre().y});
        Game::RunFor(0.5f);
    }
    static std::string TextIn(const Component& within, const std::string& name) {
        return Element(within, name).Object().GetBelow<Label>()->Text();
    }

    // As a member it is there before the game starts in the constructor's body and goes only after
    // the game has stopped.
    TestSaves saves;
};

// ---- the trophy road ----

struct TrophyRoadTest : ProfileScreensTest {
    static std::vector<ScreenTrophyRoad_ArenaTile*> Tiles() {
        return ScreenTrophyRoad::_pInstance()->Object().GetAllBelow<ScreenTrophyRoad_ArenaTile>();
    }
    // One sign a tile in road order, x for locked and a dot for open: \".xxxxxxxxx\" means that
    // only the first of ten is open.
    static std::string Locks() {
        std::string locks;
        for (const auto* tile : Tiles()) locks += tile->_pIsLocked() ? 'x' : '.';
        return locks;
    }
    static std::string Count() { return TextIn(*ScreenTrophyRoad::_pInstance(), "Count"); }
    static float MarkerX() { return Element(*ScreenTrophyRoad::_pInstance(), "ProgressMarker").AnchoredPosition().x; }
    // Marker and tile places are compared as they are, which relies on both being measured from
    // the same origin.
    static float TileX(size_t level) {
        return static_cast<RectangleTransform&>(Tiles().at(level)->transform()).AnchoredPosition().x;
    }
    // The replay belongs to the showing of the road, so a test leaves before it shows the road
    // again with other trophies.
    static void Leave() {
        Screens().ShowNoScreen(true, false);
        Game::RunFor(0.5f);
    }
};

// The first trophy count that belongs to the second level. The border test needs it above 40 and
// no higher than 140, since it expects the first gain to stay below it and the second to cross it.
static int SecondSea() { return ControllerTrophyRoad::_pInstance()->_pTrophyLevels()[1]._pStartRange; }

TEST_F(TrophyRoadTest, PlaysWhatWasWonAndLostAcrossABorder) {
    const int border = SecondSea();
    Player().AddTrophies(40);
    Show<ScreenTrophyRoad>();  // for 0.5 s
    // The new total counts as seen as soon as the road is up, while the label still shows the old
    // one. Leaving in the middle of a replay therefore does not bring it back.
    EXPECT_EQ(ScreenTrophyRoad::_pPrevSeenTrophies(), 40);
    EXPECT_EQ(Count(), "0");
    EXPECT_EQ(Locks(), ".xxxxxxxxx");
    Game::RunFor(0.7f);
    EXPECT_EQ(TextIn(*ScreenTrophyRoad::_pInstance(), "TrophyDelta"), "+40");
    Game::RunFor(1.2f);
    EXPECT_EQ(Count(), "40");
    // The first sea ends one trophy before the border, so that is the whole way between the two
    // tiles. With a border of 81, 40 trophies would put the marker exactly half way.
    EXPECT_NEAR(MarkerX(), Lerp(TileX(0), TileX(1), 40.f / float(border - 1)), 1);
    Leave();

    Player().AddTrophies(100);
    Show<ScreenTrophyRoad>();
    EXPECT_EQ(Count(), "40");
    // The climb takes a second for 100 trophies, on top of the half second in Show. A border of 90
    // would give 1.25 + 0.5 + 0.3 = 2.05 s.
    Game::RunFor(1.25f + float(border - 40) / 100 + 0.3f);  // up to the border, where it waits for the view
    EXPECT_EQ(Count(), std::to_string(border));
    EXPECT_EQ(MarkerX(), TileX(1));
    // Reaching the number does not open the sea yet; the lock falls only after the wait, which the
    // next 0.4 s cover.
    EXPECT_EQ(Locks(), ".xxxxxxxxx");
    Game::RunFor(0.4f);
    EXPECT_EQ(Locks(), "..xxxxxxxx");
    Game::RunFor(2.5f);
    EXPECT_EQ(Count(), "140");
    Leave();

    Player().AddTrophies(-100);
    Show<ScreenTrophyRoad>();
    Game::RunFor(0.7f);
    EXPECT_EQ(TextIn(*ScreenTrophyRoad::_pInstance(), "TrophyDelta"), "-100");
    Game::RunFor(4.5f);
    EXPECT_EQ(Count(), "40");
    EXPECT_EQ(Locks(), "..xxxxxxxx");  // what was reached stays open for the eye
    Leave();
    // Nothing was won or lost since the last visit, so the locks follow the real total of 40 and
    // the marker has to stay where it is.
    Show<ScreenTrophyRoad>();
    EXPECT_EQ(Locks(), ".xxxxxxxxx");
    const float before = MarkerX();
    Game::RunFor(3);
    EXPECT_EQ(MarkerX(), before);

    // Ends a single trophy past the border, so hardly any climb is left after the wait there. The
    // count must still arrive at its last value.
    ScreenTrophyRoad::_pInstance()->AnimateTrophies(20, border + 1, 100, 0.5f, 300);
    Game::RunFor(5);
    EXPECT_EQ(Count(), std::to_string(border + 1)) << "also when the border is crossed in the last moment";
}

TEST_F(TrophyRoadTest, NothingIsSeenBetweenLoadingAndTheMapNorItsButtonOverThePort) {
    Show<ScreenLoadingGeneric>();
    ScreenTrophyRoad& road = *ScreenTrophyRoad::_pInstance();
    Player().AddTrophies(40);
    // Called without letting time pass, so that the checks see the very moment in which both
    // screens are up. Show would run on until the loading screen is gone.
    Screens().ShowScreen(road);
    EXPECT_TRUE(ScreenLoadingGeneric::_pInstance()->_pIsShowing());
    EXPECT_TRUE(road._pIsShowing());
    Game::RunFor(0.5f);
    EXPECT_FALSE(ScreenLoadingGeneric::_pInstance()->_pIsShowing());
    const SceneObject& button = ScreenLayerFrontEndCommon::_pInstance()->_pTransButtonBack()->Object();
    EXPECT_TRUE(button.IsActive());
    road.GoBack();
    // Checked without a step in between: the button has to go in the same call, not with the next
    // frame.
    EXPECT_FALSE(button.IsActive());
}

TEST_F(TrophyRoadTest, IsNotSilentOnceTheMusicOfTheLootIsOver) {
    // Another piece is playing when the road opens, and the road has to replace it with its own
    // within the half second of Show.
    SoundFacade::PlayMusic("MUSIC_PIRATE_THEME_8S", 0, false, false);
    Show<ScreenTrophyRoad>();
    EXPECT_EQ(SoundFacade::_pInstance()->_pMusicInfo()->_pMusicGroupName(), "MUSIC_BUCCANEERS_SONG_2MIN_LOOP");
}

TEST_F(TrophyRoadTest, TakesTheNearestLevelOffTheRoad) {
    ScreenTrophyRoad& road = Show<ScreenTrophyRoad>();
    const struct {
        // Totals below the first level and beyond the last, which starts at 20,000. Only the level
        // is held to the ends of the road: the count still reads -5 or 90,000, with one tile open
        // or all ten. The last case climbs from outside onto the road.
        int from, to;
        const char *count, *locks;
    } cases[] = {{-5, -5, "-5", ".xxxxxxxxx"}, {90000, 90000, "90,000", ".........."}, {-20, 3, "3", ".xxxxxxxxx"}};
    for (const auto& [from, to, count, locks] : cases) {
        road.AnimateTrophies(from, to, 100, 0.5f, 300);
        Game::RunFor(3);
        EXPECT_EQ(Count(), count);
        EXPECT_EQ(Locks(), locks);
    }
}

TEST_F(TrophyRoadTest, NeverScrollsPastItsEnds) {
    ScreenTrophyRoad& road = Show<ScreenTrophyRoad>();
    const ScrollView& view = *road.Object().GetBelow<ScrollView>();
    // The first and the last of ten tiles must rest exactly at the ends of the view, 0 and 1, and
    // not be pulled further towards its middle.
    for (const auto& [tile, place] : {std::pair{0, 0.f}, {9, 1.f}}) {
        road.ScrollToTile(tile, 0, 0.5f);
        Game::RunFor(0.7f);
        EXPECT_NEAR(view.Normalised().x, place, 0.001f);
    }
}

TEST_F(TrophyRoadTest, SpeaksTheLanguageOfWhoeverPlays) {
    // Set before the road is shown, so its texts are made in German, where a dot parts the
    // thousands.
    LocalisationFacade::Instance().ForceLanguage("DE");
    Show<ScreenTrophyRoad>();
    EXPECT_EQ(TextIn(*Tiles().back(), "Trophies"), "20.000");
}

// ---- the profile ----

TEST_F(ProfileScreensTest, NameAndFaceAreKept) {
    ScreenPlayerProfile& profile = Show<ScreenPlayerProfile>();
    // A new captain has used no mate and no ship, and a dash stands for that.
    for (const char* statistic : {"FavouriteMate", "FavouriteShip"})
        EXPECT_EQ(Element(profile, statistic).FindChild("Number")->Object().Get<Label>()->Text(), "-");
    Tap(Element(profile, "Edit"));
    TextField& field = *profile.Object().GetBelow<TextField>();
    ASSERT_TRUE(field.IsEditing());
    // The tag is typed on purpose: it has to be kept and shown letter by letter, not taken as
    // markup.
    Input::InjectText({"<b>B"});  // takes the place of the old one
    Input::InjectText({"ess"});
    Input::InjectText({"", Key::Enter});
    Game::RunFor(0.5f);
    EXPECT_EQ(Player()._pPlayerName(), "<b>Bess");
    EXPECT_EQ(TextIn(profile, "NameField"), "<b>Bess");

    Tap(Element(profile, "Face"));
    const auto tiles = profile.Object().GetAllBelow<ScreenPlayerProfile_AvatarTile>();
    Tap(static_cast<RectangleTransform&>(tiles[2]->transform()));
    EXPECT_TRUE(tiles[2]->_pIsSelected());
    EXPECT_FALSE(tiles[0]->_pIsSelected());
    // Going back from the faces closes only them; the profile itself must still be showing.
    profile.GoBack();
    Game::RunFor(0.5f);
    EXPECT_TRUE(profile._pIsShowing());
    // Without loading again, the checks below would also pass for a name and face that were never
    // saved.
    Reload();
    EXPECT_EQ(Player()._pPlayerName(), "<b>Bess");
    EXPECT_EQ(Player()._pAvatarIndex(), 2);
}

TEST_F(ProfileScreensTest, SignsOfPiratesAreNoBoxesInNames) {
    // The sign's number is printed on failure, as a font that lacks it could hardly show it.
    for (const char32_t sign : {U'☠', U'⚓', U'⚔'}) EXPECT_TRUE(Font::Usual().Holds(sign)) << int(sign);
}

TEST_F(ProfileScreensTest, ACaptainWithoutANameKeepsTheOldOne) {
    Player()._pPlayerName("Bess");
    ScreenPlayerProfile& profile = Show<ScreenPlayerProfile>();
    Tap(Element(profile, "NameField"), 0.3f);
    // As many strokes as Bess has letters. The two spaces that follow make the entry blank rather
    // than empty, and a blank one must be refused as well.
    for (int letter = 0; letter < 4; ++letter) Input::InjectText({"", Key::Backspace});
    Input::InjectText({"  "});
    Input::InjectText({"", Key::Enter});
    Game::RunFor(0.5f);
    EXPECT_EQ(Player()._pPlayerName(), "Bess");
    EXPECT_EQ(TextIn(profile, "NameField"), "Bess");
}

TEST_F(ProfileScreensTest, WhoeverTakesOverDoesNotGetTheNameThatWasBeingWritten) {
    ScreenPlayerProfile& profile = Show<ScreenPlayerProfile>();
    Tap(Element(profile, "NameField"), 0.3f);
    Input::InjectText({"Bess"});
    // Lets the letters arrive in the field but sends no Enter, so the entry is still open when the
    // data changes.
    Game::RunFor(0.1f);
    // Puts another captain's name into the save and loads it under the open entry. Leaving the
    // screen then ends the entry, which must not write Bess over Anne.
    TovakEngine::SaveSlotFacade::SetString("CPP_PN", "Anne");
    Reload();
    Screens().ShowNoScreen(true, false);
    Game::RunFor(0.5f);
    EXPECT_EQ(Player()._pPlayerName(), "Anne");
}

TEST_F(ProfileScreensTest, NewFacesAreAnnouncedOnce) {
    ScreenPlayerProfile& profile = Show<ScreenPlayerProfile>();
    EXPECT_FALSE(profile._pHasUnseenUnlockedAvatars());
    Screens().ShowNoScreen(true, false);
    Game::RunFor(0.5f);
    Player().AddTrophies(90);  // the second sea has a face of its own
    EXPECT_TRUE(profile._pHasUnseenUnlockedAvatars());
    Show<ScreenPlayerProfile>();
    // Adds up the tiles that show a pip, asking them afresh at each call.
    const auto pips = [&] {
        int count = 0;
        for (const auto* tile : profile.Object().GetAllBelow<ScreenPlayerProfile_AvatarTile>())
            count += tile->_pShowNotificationPip();
        return count;
    };
    EXPECT_EQ(pips(), 1);
    Tap(Element(profile, "Face"));
    // Opening the faces already counts as having seen them, yet the pip stays so the player can
    // find the new one. It goes once the faces are closed.
    EXPECT_FALSE(profile._pHasUnseenUnlockedAvatars());
    EXPECT_EQ(pips(), 1);
    profile.GoBack();
    Game::RunFor(0.5f);
    EXPECT_EQ(pips(), 0);
}

TEST_F(ProfileScreensTest, AfterARestartNoFaceIsNew) {
    // Owning all skins unlocks faces without any having been looked at, so they count as unseen
    // until the data is loaded again.
    ControllerInventory::_pInstance()->SetAllSkinsOwned(true);
    EXPECT_TRUE(ScreenPlayerProfile::_pInstance()->_pHasUnseenUnlockedAvatars());
    Reload();  // his progress may come later than the screens
    EXPECT_FALSE(ScreenPlayerProfile::_pInstance()->_pHasUnseenUnlockedAvatars());
    // Writes the skins out first, so that the restarted game finds them and could announce their
    // faces if it went wrong.
    TovakEngine::SaveSlotFacade::SaveCurrentSlot();
    ASSERT_TRUE(Hand::Restart());
    EXPECT_FALSE(ScreenPlayerProfile::_pInstance()->_pHasUnseenUnlockedAvatars());
}

TEST_F(ProfileScreensTest, ALockedFaceTellsHowToWinIt) {
    ScreenPlayerProfile& profile = Show<ScreenPlayerProfile>();
    Tap(Element(profile, "Face"));
    const auto tiles = profile.Object().GetAllBelow<ScreenPlayerProfile_AvatarTile>();
    auto& locked = *tiles[5];
    // Stops here if the face is open, since a tap would then choose it and the rest would mean
    // nothing.
    ASSERT_TRUE(locked._pIsLocked());
    // The second tap comes 3 s after the first and has to start the time anew. Each round looks 3
    // s after its own tap, 0.5 in Tap and 2.5 here, and finds the message in full; a second later
    // it is gone.
    for (int again = 0; again < 2; ++again) {
        Tap(static_cast<RectangleTransform&>(locked.transform()));
        const auto& message = *Element(profile, "LockedMessage").Object().Get<CanvasGroup>();
        EXPECT_EQ(TextIn(message, "Reason"), locked._pAvatar()._unlockedByAchievement->GetDescription());
        Game::RunFor(2.5f);
        EXPECT_EQ(message.Alpha(), 1);
        if (again) Game::RunFor(1);
        if (again) EXPECT_EQ(message.Alpha(), 0);
    }
    // Tapping a locked face explains it but must not choose it.
    EXPECT_EQ(Player()._pAvatarIndex(), 0);
}

// ---- the settings ----

TEST_F(ProfileScreensTest, SettingsApplyAtOnceAndAreKept) {
    ScreenSettings& settings = Open<ScreenSettings>();
    // Looks for the row first and then within it, because several rows have a control of the same
    // name.
    const auto inRow = [&](const std::string& row, const std::string& control) -> const RectangleTransform& {
        return Element(*Element(settings, row).Object().Get<RectangleTransform>(), control);
    };
    // The same values are checked three times, and the text tells which time failed. The vibration
    // check needs it to be on for a new player, as a single tap is to turn it off.
    const auto expect = [](const char* when) {
        EXPECT_NEAR(SoundFacade::_pInstance()->GetVolumeLevel(SoundFacade::eGroup::MUSIC_MASTER), 0.25f, 0.01f) << when;
        EXPECT_NEAR(SoundFacade::_pInstance()->GetVolumeLevel(SoundFacade::eGroup::SFX_MASTER), 0, 0.002f) << when;
        EXPECT_NEAR(GameData::_pInstance()->_pSensitivity(), 0.75f, 0.01f) << when;
        EXPECT_FALSE(HapticManager::IsActive()) << when;
    };
    // The joystick is compared with what it was, so the test does not depend on its default.
    const bool wasAnchored = GameData::_pInstance()->_pAnchoredJoystick();
    Tap(inRow("Music", "Slider"), 0.25f);
    // Just inside the left edge, so the touch still lands on the slider; the check allows 0.002
    // for what remains.
    Tap(inRow("Sounds", "Slider"), 0.001f);
    Tap(inRow("Steering", "Slider"), 0.75f);
    Tap(inRow("Vibration", "Toggle"));
    Tap(inRow("Joystick", "Toggle"));
    expect("at once");
    EXPECT_NE(GameData::_pInstance()->_pAnchoredJoystick(), wasAnchored);
    Tap(Element(settings, "Close"));
    EXPECT_FALSE(settings._pIsShowing());
    Reload();
    expect("in a later run");
    EXPECT_NE(GameData::_pInstance()->_pAnchoredJoystick(), wasAnchored);
    // Opening fills sliders and toggles from the settings, and that must not write changed values
    // back.
    Open<ScreenSettings>();
    expect("after a look at them");
    EXPECT_NE(GameData::_pInstance()->_pAnchoredJoystick(), wasAnchored);
}

TEST_F(ProfileScreensTest, TheCreditsOpenOverTheSettings) {
    ScreenSettings& settings = Open<ScreenSettings>();
    Tap(Element(settings, "Credits"));
    EXPECT_TRUE(ScreenWallOfTextPopup::_pInstance()->_pIsShowing());
    // The settings stay up beneath the credits, so closing those can lead back to them.
    EXPECT_TRUE(settings._pIsShowing());
}

// ---- the event of the week ----

TEST_F(ProfileScreensTest, AnEventWithoutRulesClosesItsPopup) {
    ScreenLayerGameEventInfo& info = *ScreenLayerGameEventInfo::_pInstance();
    info.SetEventData({eArena::VOLCANO_COVE, "BattleRoyale", {}});
    Open<ScreenLayerGameEventInfo>();
    EXPECT_EQ(TextIn(info, "Arena"), "Volcano Cove");
    EXPECT_EQ(TextIn(info, "Plate"), "Sparky");
    const std::string before = TextIn(info, "Left");
    Game::RunFor(1.2f);
    EXPECT_FALSE(before.empty());
    // Made only now, so that the list holds just what emptying the event causes.
    Messages messages;
    // Data without an event has to close the open popup by itself and leave exactly one message.
    info.SetEventData({});
    Game::RunFor(0.5f);
    EXPECT_THAT(messages.problems, testing::ElementsAre("ScreenLayerEventInfo - no event data..."));
    EXPECT_FALSE(info._pIsShowing());
}

TEST_F(ProfileScreensTest, TheEventIsPlayedByItsRulesOnce) {
    ControllerGameEvent& event = *ControllerGameEvent::_pInstance();
    event._pCurrentEventData({eArena::VOLCANO_COVE, "BattleRoyale", {}});
    ScreenLayerGameEventInfo& info = *ScreenLayerGameEventInfo::_pInstance();
    info.SetEventData(event._pCurrentEventData());
    // Open would let half a second pass, and the popup would have finished moving in. The next
    // lines need it still in motion, when Play has to be ignored.
    Screens().ShowPopupOverlay(info);
    ASSERT_TRUE(info._pIsTweening());
    info.OnBtnPlay();  // too early
    EXPECT_EQ(ControllerGameRules::_pInstance()->_pCurrentGameMode(), eGameModes::RANKED_MODE);
    Game::RunFor(0.5f);
    // The event changes while its popup is open. Once the update is raised, the popup must show
    // the new arena without a step in between.
    event._pCurrentEventData({eArena::ARCTIC_ICE, "CoinDash", {}});
    event._pOnEventUpdated();
    EXPECT_EQ(TextIn(info, "Arena"), "Arctic Ice") << "the week has ended meanwhile";
    // The same button works now that the popup is at rest. It sets the event's mode, closes the
    // popup and leads to the match screen.
    Tap(Element(info, "Play"));
    EXPECT_EQ(ControllerGameRules::_pInstance()->_pCurrentGameMode(), eGameModes::EVENTS) << "in any week";
    Game::RunFor(0.1f);
    EXPECT_TRUE(ScreenMpFrontEnd::_pInstance()->_pIsShowing());
    EXPECT_FALSE(info._pIsShowing());
}

}  // namespace
