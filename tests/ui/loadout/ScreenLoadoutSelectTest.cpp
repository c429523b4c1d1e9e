// Ship and crew, chosen with a finger.
#include "ui/frontend/ScreenLoadoutSelect.h"

#include "Messages.h"
#include "TestSaves.h"
#include "engine/core/ViewExtensions.h"
#include "persistence/SaveSlotFacade.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/screens/ScreenFacade.h"
#include "progression/ControllerLoadout.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/GameData.h"
#include "runtime/core/Game.h"
#include "runtime/core/Random.h"
#include "runtime/picture/Input.h"
#include "runtime/picture/Screen.h"
#include "ui/frontend/ScreenLayerLoadoutObjectInfo.h"
#include "ui/frontend/ScreenTitleLogin.h"

using enum eLoadOutObject;
using TovakEngine::SaveSlotFacade;

namespace {

// Starts a whole game for each test, opens the choice of ship and crew and works it mostly as a
// player would, with injected taps, drags and the back key. Game time runs on after an input so
// that animations can end before anything is checked. Results are read from ControllerLoadout,
// from the cards in the carousel and from the state of the screen. The tests count on the set that
// fresh saves begin with, Crew01 and Crew02 on Ship00, and on twelve crew cards or six ship cards
// in the row.
struct ScreenLoadoutSelectTest : testing::Test {
    using eSortMode = ScreenLoadoutSelect_CardCarousel::eSortMode;

    ScreenLoadoutSelectTest() {
        Game::Start();
        while (!ScreenTitleLogin::_pInstance() || !ScreenTitleLogin::_pInstance()->_pIsShowing()) Game::Step();
        // Crew12 is left locked on purpose: the tests of locked cards tap him.
        for (const char* id : {"Crew05_CinderKate", "Crew08_Sparky", "Ship01_Huntmaster"})
            ControllerPlayerProfile::_pInstance()->UnlockLoadOutObj(id);
        Game::RunFor(0.5f);
        Show();
    }
    ~ScreenLoadoutSelectTest() override {
        Game::Stop();
        EXPECT_THAT(messages.problems, testing::IsEmpty());
    }

    // Looked up at each call, not kept, since a test may stop and start the game in between.
    static ScreenLoadoutSelect& TheScreen() { return *ScreenLoadoutSelect::_pInstance(); }
    static ScreenLoadoutSelect_CardCarousel& Carousel() { return *TheScreen()._pCarousel(); }
    static void Show() {
        Facades<ScreenFacade>::Instance()->ShowScreen("ScreenLoadoutSelect");
        Game::RunFor(1.5f);
    }
    // Looks below the screen first, so an object of the same name elsewhere does not win. Only
    // then is the whole scene searched, and there the name has to exist.
    static Vec2 PlaceOf(const std::string& name) {
        for (const auto* element : TheScreen().Object().GetAllBelow<RectangleTransform>())
            if (element->Object().Name == name) return Extensions::GetScreenSpacePos(*element);
        return Extensions::GetScreenSpacePos(SceneObject::FindByName(name)->transform());
    }
    static void Tap(Vec2 place) {
        Input::InjectTap(place);
        Game::RunFor(1);
    }
    static void Tap(const std::string& name) { Tap(PlaceOf(name)); }
    // The finger goes down, moves to 30, 60 and 100 percent of the way with a frame for each,
    // rests for secondsHeld and lifts. The rest decides how a scroll ends: after half a second the
    // row stays put, while with 0 it is let go in full motion and runs on.
    static void Drag(Vec2 from, Vec2 to, float secondsHeld = 0.5f) {
        Input::InjectTouch(1, from, TouchPhase::Began);
        Game::Step();
        for (const float share : {0.3f, 0.6f, 1.f}) {
            Input::InjectTouch(1, Lerp(from, to, share), TouchPhase::Moved);
            Game::Step();
        }
        Game::RunFor(secondsHeld);
        Input::InjectTouch(1, to, TouchPhase::Ended);
        Game::RunFor(1);
    }
    // Skips the card and its info and asks the screen directly. The second that follows lets the
    // assignable card arrive, so it can be touched.
    static void StartAssigning(const std::string& id) {
        TheScreen().StartAssigning(GameData::_pInstance()->GetLoadoutObjectDataByInternalId(id));
        Game::RunFor(1);
    }
    static void PressBack() {
        Input::InjectKey(Key::Escape, true);
        Input::InjectKey(Key::Escape, false);
        Game::RunFor(1);
    }
    // Six characters of each id are enough to tell the crew apart: "Crew08_Sparky" becomes
    // "Crew08". A place without anybody reads "INVALI".
    static std::string Crew() {
        return ControllerLoadout::_pCrew1InternalId().substr(0, 6) + " " +
               ControllerLoadout::_pCrew2InternalId().substr(0, 6);
    }
    // Gives the short ids from left to right: the pairs sort by their x first, and by id only
    // where two cards share a place.
    static std::vector<std::string> Cards() {
        std::vector<std::pair<float, std::string>> cards;
        for (const auto* card : Carousel().Object().GetAllBelow<ScreenLoadoutSelect_Card>())
            cards.emplace_back(card->transform().LocalPosition().x,
                               card->_pLoadoutObject()->_pInternalId().substr(0, 6));
        std::ranges::sort(cards);
        std::vector<std::string> ids;
        for (const auto& [x, id] : cards) ids.push_back(id);
        return ids;
    }

    TestSaves saves;
    Messages messages;
};

TEST_F(ScreenLoadoutSelectTest, TabsBringTheirCards) {
    int taps = 0;
    TheScreen()._pOnShipTabClicked.Add([&] { ++taps; });
    EXPECT_EQ(Cards().size(), 12);
    EXPECT_EQ(Cards().front(), "Crew12");
    Tap("Ship");
    EXPECT_EQ(taps, 1);
    EXPECT_THAT(Cards(), testing::ElementsAre("Ship05", "Ship04", "Ship02", "Ship03", "Ship01", "Ship00"));
    // Selected means part of the current set, not merely owned: Ship01 was unlocked by the fixture
    // and still is not selected.
    EXPECT_TRUE(TheScreen().FindLoadoutCard("Ship00_DeadReconing")->_pIsSelected());
    EXPECT_FALSE(TheScreen().FindLoadoutCard("Ship01_Huntmaster")->_pIsSelected());
    // Two taps in a row: the last one counts.
    Input::InjectTap(PlaceOf("Crew1"));
    // Too short for the crew cards to settle, so the second tap falls into the change of tabs.
    Game::RunFor(0.1f);
    Tap("Ship");
    EXPECT_EQ(Cards().size(), 6);
    Tap("Crew2");
    EXPECT_EQ(Cards().size(), 12);
    EXPECT_EQ(taps, 2);
}

TEST_F(ScreenLoadoutSelectTest, ALockedCardThatIsShakenStandsInItsPlaceAgain) {
    // The tab changes 0.05 or 0.1 seconds after the tap, while the locked card is still shaking. A
    // shake cut off there must not leave the card's Offsetter aside.
    for (const float seconds : {0.05f, 0.1f}) {
        Input::InjectTap(Extensions::GetScreenSpacePos(TheScreen().FindLoadoutCard("Crew12_CaptainPeel")->transform()));
        Game::RunFor(seconds);
        Tap("Ship");
        Tap("Crew1");
    }
    for (const auto* card : Carousel().Object().GetAllBelow<ScreenLoadoutSelect_Card>(true))
        EXPECT_NEAR(card->transform().FindChild("Offsetter")->LocalPosition().x, 0, 0.1f);

    // The crew cards are collected before the tab changes, so that they can be shaken while they
    // are leaving. The ship cards must arrive all the same.
    const auto cards = Carousel().Object().GetAllBelow<ScreenLoadoutSelect_Card>();
    TheScreen().OnLoadoutTabClicked_Ship();
    for (ScreenLoadoutSelect_Card* const each : cards) each->DoDeclineAnim();
    Game::RunFor(1.5f);
    EXPECT_EQ(Cards().front().substr(0, 4), "Ship") << "nobody holds the next cards up";
}

TEST_F(ScreenLoadoutSelectTest, TheRowScrollsUnderTheFinger) {
    Carousel().Populate(eCrewOrShip::CREW);
    const Ref<ScreenLoadoutSelect_Card> card = TheScreen().FindLoadoutCard("Crew12_CaptainPeel");
    const Vec2 before = Extensions::GetScreenSpacePos(card->transform());
    // The first card's left edge stands at 90, so its centre is half a width further right.
    EXPECT_NEAR(card->transform().LocalPosition().x, 90 + card->_pWidth() / 2, 0.1f);
    // Held before it is let go, so the row moves just as far as the finger, 150.
    Drag(before, before - Vec2{150, 0});
    EXPECT_NEAR(Extensions::GetScreenSpacePos(card->transform()).x, before.x - 150, 1);
    // The row is only 150 away from its start, and a pull of 600 takes it no further back than
    // that.
    Drag(before, before + Vec2{600, 0});
    EXPECT_NEAR(Extensions::GetScreenSpacePos(card->transform()).x, before.x, 1);
    // Let go without a rest: the finger moves 150, but the row has to travel more than 300.
    Drag(before, before - Vec2{150, 0}, 0);
    EXPECT_LT(Extensions::GetScreenSpacePos(card->transform()).x, before.x - 300) << "it runs on";
    // Pulls the row back to its start, so the drag on the disabled carousel can be measured
    // against the same place.
    Drag(before, before + Vec2{1000, 0});
    Carousel().DisableCarousel();
    Drag(before, before - Vec2{150, 0});
    EXPECT_NEAR(Extensions::GetScreenSpacePos(card->transform()).x, before.x, 1);
}

TEST_F(ScreenLoadoutSelectTest, ACardFindsItsPlace) {
    // The cases run in this order on one set, and each starts from the crew the case before it
    // left. After "Crew08 Crew05", Crew05 goes to the first place: he pushes out Crew08 and leaves
    // his own place empty, which gives "Crew05 INVALI".
    const struct {
        std::string id, way, to, crew;
    } cases[] = {
        {"Crew08_Sparky", "tap", "Crew1", "Crew08 Crew02"},     {"Crew05_CinderKate", "tap", "Crew2", "Crew08 Crew05"},
        {"Crew05_CinderKate", "tap", "Crew1", "Crew05 INVALI"},  // he moves
        {"Crew08_Sparky", "drag", "Crew2", "Crew05 Crew08"},    {"Crew08_Sparky", "drag", "Crew1", "Crew08 INVALI"},
        {"Crew02_Splinters", "drag", "Crew2", "Crew08 Crew02"}};
    for (const auto& [id, way, to, crew] : cases) {
        StartAssigning(id);
        EXPECT_TRUE(TheScreen()._pIsAssigning());
        if (way == "tap") Tap(to);
        else Drag(PlaceOf("AssignableCard"), PlaceOf(to));
        EXPECT_EQ(Crew(), crew) << id << " to " << to << " by " << way;
        EXPECT_FALSE(TheScreen()._pIsAssigning());
        EXPECT_EQ(Cards().size(), 12);
    }
    // Reads the stored set again, to see that the last assignment was saved and not only shown.
    ControllerLoadout::LoadSavedLoadout(0);
    EXPECT_EQ(Crew(), "Crew08 Crew02");
}

TEST_F(ScreenLoadoutSelectTest, FromTheCardToItsPlace) {
    const auto& info = ScreenLayerLoadoutObjectInfo::_pInstance();
    Tap(Extensions::GetScreenSpacePos(TheScreen().FindLoadoutCard("Crew12_CaptainPeel")->transform()));
    EXPECT_FALSE(info->_pIsShowing()) << "he is not there yet";
    ControllerPlayerProfile::_pInstance()->UnlockLoadOutObj("Crew12_CaptainPeel");
    const Vec2 card = Extensions::GetScreenSpacePos(TheScreen().FindLoadoutCard("Crew12_CaptainPeel")->transform());
    Tap(card);
    // A tap on the content itself must not close the info; the one at the left edge further down
    // does.
    Tap(Extensions::GetScreenSpacePos(*info->transform().FindChild("Content")));
    EXPECT_TRUE(info->_pIsShowing());
    Tap(Vec2{30, 400});
    EXPECT_FALSE(info->_pIsShowing()) << "a tap beside it";
    Tap(card);
    ASSERT_TRUE(info->_pIsShowing());
    // Use closes the info and begins the assignment, so the drag can follow without
    // StartAssigning.
    Tap("Use");
    EXPECT_FALSE(info->_pIsShowing());
    Drag(PlaceOf("AssignableCard"), PlaceOf("Crew2"));
    EXPECT_EQ(Crew(), "Crew01 Crew12");
    EXPECT_TRUE(TheScreen().FindLoadoutCard("Crew12_CaptainPeel")->_pIsSelected());
    EXPECT_FALSE(TheScreen().FindLoadoutCard("Crew02_Splinters")->_pIsSelected());
}

TEST_F(ScreenLoadoutSelectTest, ACardDroppedElsewhereFliesBack) {
    StartAssigning("Crew08_Sparky");
    const Vec2 rest = PlaceOf("AssignableCard");
    // One place belongs to a ship and takes no crew, the other is no place at all. Both times the
    // card returns and the assignment stays open.
    for (const Vec2 place : {PlaceOf("Ship"), Vec2{30, 200}}) {
        Drag(rest, place);
        EXPECT_LT(Distance(PlaceOf("AssignableCard"), rest), 1);
        EXPECT_TRUE(TheScreen()._pIsAssigning());
    }
    Tap("Ship");
    EXPECT_EQ(ControllerLoadout::_pShipInternalId(), "Ship00_DeadReconing");
    // While something is being assigned, the back key ends only that; the screen stays.
    PressBack();
    EXPECT_FALSE(TheScreen()._pIsAssigning());
    EXPECT_TRUE(TheScreen()._pIsShowing());
    EXPECT_EQ(Crew(), "Crew01 Crew02");
}

TEST_F(ScreenLoadoutSelectTest, ADragCalledOffIsForgotten) {
    StartAssigning("Crew08_Sparky");
    Input::InjectTouch(1, PlaceOf("AssignableCard"), TouchPhase::Began);
    Game::Step();
    Input::InjectTouch(1, PlaceOf("Crew1"), TouchPhase::Moved);
    Game::Step();
    // The back key ends the assignment with the finger still down above Crew1. Lifting it there
    // afterwards must not assign Crew08, nor may the old drag touch the next card.
    PressBack();
    Input::InjectTouch(1, PlaceOf("Crew1"), TouchPhase::Ended);
    StartAssigning("Crew05_CinderKate");
    Tap("AssignableCard");
    EXPECT_TRUE(TheScreen()._pIsAssigning());
    EXPECT_EQ(Crew(), "Crew01 Crew02");
}

TEST_F(ScreenLoadoutSelectTest, ATapBeforeTheCardIsSeenMeansTheNewOne) {
    StartAssigning("Crew08_Sparky");
    PressBack();
    // Called directly, because the helper would run a second and the tap would come after the card
    // has appeared.
    TheScreen().StartAssigning(GameData::_pInstance()->GetLoadoutObjectDataByInternalId("Crew05_CinderKate"));
    Tap("Crew1");
    EXPECT_EQ(Crew(), "Crew05 Crew02");
}

TEST_F(ScreenLoadoutSelectTest, NobodyLeavesWithAnEmptyPlace) {
    Tap("Preset2");
    EXPECT_FALSE(ControllerLoadout::_pHasFullLoadout());
    PressBack();
    EXPECT_FALSE(TheScreen()._pIsShowing());
    // Leaving with the empty second set falls back to the first, which is full.
    EXPECT_EQ(ControllerLoadout::_pLastAssignedSetIndex(), 0);
    EXPECT_EQ(Crew(), "Crew01 Crew02");

    // The only full set loses somebody.
    Show();
    // Crew01 moves to the second place and replaces Crew02, so the first place is empty. Leaving
    // then restores the crew from before, in the stored set too.
    StartAssigning("Crew01_FinnOFish");
    Tap("Crew2");
    EXPECT_EQ(Crew(), "INVALI Crew01");
    PressBack();
    EXPECT_EQ(Crew(), "Crew01 Crew02");
    ControllerLoadout::LoadSavedLoadout(0);
    EXPECT_EQ(Crew(), "Crew01 Crew02");

    // Nor does whoever closes the game.
    Show();
    Tap("Preset2");
    EXPECT_FALSE(ControllerLoadout::_pHasFullLoadout());
    // Stopped with the empty set still chosen. The saves belong to the fixture and outlast the
    // restart, so the new game reads what this one left.
    Game::Stop();
    Game::Start();
    Game::RunFor(2);
    EXPECT_EQ(Crew(), "Crew01 Crew02");
}

// Who comes back to a set without anybody, after another one has played.
TEST_F(ScreenLoadoutSelectTest, NobodyLeavesWithTheCrewOfThePlayerBefore) {
    Tap("Preset2");
    for (const auto& [slot, id] :
         {std::pair{SHIP, "Ship01_Huntmaster"}, {CREW_1, "Crew05_CinderKate"}, {CREW_2, "Crew08_Sparky"}})
        ScreenLoadoutSelect::AssignToSlot(slot, id);
    // Leaves with a full second set, so that Crew05 and Crew08 are the last valid crew before the
    // saves change beneath the running game.
    PressBack();
    Show();
    PressBack();
    for (const char* key : {"CLO_SI_1", "CLO_CI1_1", "CLO_CI2_1"}) SaveSlotFacade::DeleteKey(key);
    // The third set is now the last one used, as the check for index 2 below shows. Loading the
    // slot makes the game take up the changed saves.
    SaveSlotFacade::SetInt("CLO_SLT", 2);
    SaveSlotFacade::_OnCurrentSlotLoaded();

    Facades<ScreenFacade>::Instance()->ShowScreen("ScreenLoadoutSelect");
    // Show would wait until the screen has arrived, but GoBack has to come before that and be
    // ignored.
    Game::RunFor(0.1f);
    TheScreen().GoBack();  // too early
    Game::RunFor(1);
    EXPECT_TRUE(TheScreen()._pIsShowing());
    EXPECT_EQ(ControllerLoadout::_pLastAssignedSetIndex(), 2);
    PressBack();
    // The fallback must be this player's first set, not the Crew05 and Crew08 remembered from
    // before.
    EXPECT_EQ(Crew(), "Crew01 Crew02");
    EXPECT_TRUE(ControllerLoadout::_pHasFullLoadout());
}

TEST_F(ScreenLoadoutSelectTest, LeavingEndsTheAssignment) {
    StartAssigning("Crew08_Sparky");
    Facades<ScreenFacade>::Instance()->ShowScreen("ScreenTitleLogin");
    Game::RunFor(1);
    Show();
    EXPECT_FALSE(TheScreen()._pIsAssigning());
    // With the assignment gone, Ship is a plain tab again and brings its six cards.
    Tap("Ship");
    EXPECT_EQ(Cards().size(), 6);
}

TEST_F(ScreenLoadoutSelectTest, WhateverFingersDo) {
    const auto anywhere = [] {
        return Vec2{Random::Float(0, float(Screen::Width())), Random::Float(0, float(Screen::Height()))};
    };
    // Random input at random moments, with two rules: the screen never closes on an incomplete
    // set, and afterwards the row can still be laid out properly.
    for (int i = 0; i < 1500; ++i) {
        const int choice = Random::Int(0, 10);
        if (choice == 0 && !TheScreen()._pIsAssigning())
            TheScreen().StartAssigning(
                GameData::_pInstance()->GetLoadoutObjectDataByInternalId(i % 2 ? "Crew08_Sparky" : "Crew02_Splinters"));
        // An even choice ends in Moved and leaves the finger down, so touches overlap with what
        // comes next. Choices 6 and 7 use finger 0, those from 8 on finger 1.
        const auto finger = TouchPhase(choice % 2 ? TouchPhase::Ended : TouchPhase::Moved);
        if (choice == 1) Input::InjectKey(Key::Escape, i % 2);
        else if (choice < 6) Input::InjectTap(anywhere());
        else {
            Input::InjectTouch(choice / 8, anywhere(), TouchPhase::Began);
            Input::InjectTouch(choice / 8, anywhere(), finger);
        }
        Game::RunFor(Random::Float(0, 0.4f));
        if (!TheScreen()._pIsShowing()) {
            EXPECT_TRUE(ControllerLoadout::_pHasFullLoadout());
            Show();
        }
    }
    // Either finger may still be down after the loop and would disturb the taps below.
    for (int id = 0; id < 2; ++id) Input::InjectTouch(id, {}, TouchPhase::Canceled);
    Game::RunFor(1);
    // Closes whatever still lies above the screen, with a limit so that a layer that stays cannot
    // hang the test.
    for (int i = 0; i < 4 && Facades<ScreenFacade>::Instance()->_pMoreThanOneFlowActive(); ++i) PressBack();
    if (TheScreen()._pIsAssigning()) PressBack();
    // Going to the crew first makes the tap on Ship a real change of tabs, even if the ships were
    // showing already.
    Tap("Crew1");
    Tap("Ship");
    EXPECT_EQ(Cards().size(), 6);
    std::set<int> places, expected;
    // Two cards on the same place fall together in the set, which then has fewer than six entries
    // and no longer equals the expected one. Rounding hides tiny leftovers of the animation.
    for (const auto* card : Carousel().Object().GetAllBelow<ScreenLoadoutSelect_Card>())
        places.insert(int(std::round(card->transform().LocalPosition().x)));
    for (int i = 0; i < 6; ++i) expected.insert(int(std::round(Carousel().CalculateLocalCardXPos(i))));
    EXPECT_EQ(places, expected);
}

TEST_F(ScreenLoadoutSelectTest, TheOrderOfTheCards) {
    // The modes continue from one language to the next: English ends at LEVEL, and in Korean the
    // next tap gives RARITY, because ALPHABETICAL is left out there.
    const struct {
        std::string language;
        std::vector<std::string> modes;
    } cases[] = {{"EN", {"LEVEL", "ALPHABETICAL", "RARITY", "LEVEL"}}, {"KO", {"RARITY", "LEVEL", "RARITY"}}};
    // Puts Crew08 in front when sorted by level.
    ControllerPlayerProfile::_pInstance()->SetLoadoutObjectLevel("Crew08_Sparky", 3);
    const std::map<std::string, std::string> first = {
        {"LEVEL", "Crew08"}, {"ALPHABETICAL", "Crew11"}, {"RARITY", "Crew12"}};
    for (const auto& [language, modes] : cases) {
        LocalisationFacade::Instance().language(language);
        for (const std::string& mode : modes) {
            Tap("SortButton");
            EXPECT_EQ(ToText(Carousel()._pCurrSortMode()), mode) << language;
            EXPECT_EQ(Cards().front(), first.at(mode)) << language;
        }
    }
    LocalisationFacade::Instance().language("EN");
    // Chosen while the language still allows it; after the change to Japanese, opening the screen
    // again has to drop it.
    Carousel().Sort(eSortMode::ALPHABETICAL, false);
    LocalisationFacade::Instance().language("JP");
    PressBack();
    Show();
    EXPECT_NE(Carousel()._pCurrSortMode(), eSortMode::ALPHABETICAL);
}

}  // namespace
