/*
 * Drives the debug menu in a running game as a developer would, with injected keys, taps and text,
 * and reads the result from the menu's pages. The fixture starts an empty scene, opens the tools
 * and runs a frame, after which the menu exists but is closed. Input takes effect only as frames
 * are stepped, so steps follow each injection. Other tests call pages directly, and one compares
 * the built programs without starting a game.
 */
#include <gmock/gmock.h>

#include <fstream>
#include <sstream>

#include "Programs.h"
#include "TestSaves.h"
#include "debug/ImmediateGui.h"
#include "debug/Tools.h"
#include "debug/menu/SceneHierarchyPage.h"
#include "debug/menu/TovakDebugMenuManager.h"
#include "debug/pages/Pages.h"
#include "engine/core/BooleanStateRequests.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/GameData.h"
#include "progression/RunningMatch.h"
#include "runtime/animation/TweenPlayer.h"
#include "runtime/interface/EventSystem.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/Input.h"
#include "runtime/picture/Overlay.h"
#include "runtime/picture/Screen.h"

namespace {

class DebugMenuTest : public testing::Test {
protected:
    DebugMenuTest() {
        Game::Start("Empty");
        Tools::Open();
        Game::Step();
    }

    // Runs two frames after the press and the release, so that the caller can check the result at
    // once.
    static void Type(Key key) {
        Input::InjectKey(key, true);
        Input::InjectKey(key, false);
        Game::Step();
        Game::Step();
    }
    static TovakDebugMenuManager& Menu() { return *TovakDebugMenuManager::_pInstance(); }
    // An empty name means that no page is on top.
    static std::string TopName() { return Menu()._pTopMenu() ? Menu()._pTopMenu()->_pName() : ""; }
    static std::vector<std::string> Texts(const TovakDebugMenu& page) {
        std::vector<std::string> texts;
        for (const auto& button : page._pButtons()) texts.push_back(button->_pText());
        return texts;
    }
    static void Press(const std::string& text) {
        const auto buttons = Menu()._pTopMenu()->_pButtons();
        const auto found = std::ranges::find(buttons, text, &TovakDebugMenuButton::_pText);
        ASSERT_NE(found, buttons.end()) << text;
        (*found)->Press();
    }

    // A member is built before the constructor's body runs, so the saves are in place when the
    // game starts.
    TestSaves _saves;
};

std::string Program(const char* name) {
    std::ostringstream bytes;
    bytes << std::ifstream(PathOf(name), std::ios::binary).rdbuf();
    return bytes.str();
}

}  // namespace

TEST(ToolsTest, TheGameForPlayersHasNone) {
    const std::string workshop = Program("workshop"), game = Program("game");
    // A program that cannot be read gives an empty string, which would contain none of the marks
    // and pass. The workshop needs no such check, as its marks have to be found.
    ASSERT_FALSE(game.empty());
    for (const char* mark : {"MAIN DEBUG MENU", "TovakDebugMenu", "ImGui", "ImmediateGui", "DebugDraw", "Gizmos",
                             "EngineLog.txt", "DefaultExposeScreen", "ScreenDevSettings.cpp", "SdkTester"}) {
        // Shows that the mark can be found in a program at all. Without this, a misspelt mark
        // would be missing from the game as well and prove nothing.
        EXPECT_NE(workshop.find(mark), std::string::npos) << mark;
        EXPECT_EQ(game.find(mark), std::string::npos) << mark;
    }
}

TEST_F(DebugMenuTest, KeysOpenItMoveInItAndCloseIt) {
    SceneObject::Create("Events").Add<EventSystem>();
    EXPECT_EQ(Overlay::Shown, nullptr) << "closed it draws nothing";
    Type(Key::F12);
    EXPECT_EQ(TopName(), "MAIN DEBUG MENU");
    EXPECT_NE(Overlay::Shown, nullptr);
    EXPECT_EQ(EventSystem::Current(), nullptr) << "the game's own buttons wait";
    Type(Key::Right);
    Type(Key::Enter);
    EXPECT_EQ(TopName(), "CORE TECH") << "the button beside the first";
    Type(Key::Escape);
    EXPECT_EQ(TopName(), "MAIN DEBUG MENU");
    Type(Key::Down);
    Type(Key::Enter);
    EXPECT_FALSE(TopName().empty());
    EXPECT_NE(TopName(), "MAIN DEBUG MENU");
    EXPECT_FALSE(Input::KeyHeld(Key::Down)) << "the game does not get the menu's keys";
    Type(Key::F12);
    EXPECT_FALSE(Menu()._pIsShowing());
    EXPECT_FALSE(Input::IsEditing());
    // The menu is closed already, but it takes another frame until the overlay is gone and the
    // game's event system is back.
    Game::Step();
    EXPECT_EQ(Overlay::Shown, nullptr);
    EXPECT_NE(EventSystem::Current(), nullptr);
}

TEST_F(DebugMenuTest, AFingerPressesItsButtons) {
    Type(Key::F12);
    const Rect button = Menu()._pTopMenu()->_pButtons()[1]->_pRect();
    // The menu measures y from the top of the screen, the pointer from the bottom, hence the
    // subtraction. The pointer rests on the button for a frame before the tap.
    Input::InjectPointer({button.Centre().x, float(Screen::Height()) - button.Centre().y});
    Game::Step();
    Input::InjectTap({button.Centre().x, float(Screen::Height()) - button.Centre().y});
    for (int frame = 0; frame < 4; ++frame) Game::Step();
    EXPECT_EQ(TopName(), "CORE TECH");
}

TEST_F(DebugMenuTest, ButtonsFillAGridInTheirArea) {
    const Rect area = Menu()._menuButtonArea(), eighth = Menu().GetButtonPosition(7);
    // Six columns with seven gaps of 5 take 35 off the width, four rows with five gaps take 25 off
    // the height. Index 7 is the second button of the second row, so one gap, one button and
    // another gap lie before it in both directions: 10 plus the button's size.
    EXPECT_FLOAT_EQ(eighth.width, (area.width - 35) / 6);
    EXPECT_FLOAT_EQ(eighth.height, (area.height - 25) / 4);
    EXPECT_FLOAT_EQ(eighth.x, 10 + eighth.width);
    EXPECT_FLOAT_EQ(eighth.y, 10 + eighth.height);
}

TEST_F(DebugMenuTest, APageAlwaysLeadsBack) {
    const auto page = std::make_shared<TovakDebugMenu>("PAGE"), other = std::make_shared<TovakDebugMenu>("OTHER");
    const auto button = page->Add(other);
    page->AddButton(button);
    // The two are the way back, which a page has from the start, and the button to the other page.
    EXPECT_EQ(page->_pElementCount(), 2) << "the same one comes once";
    const std::string firstId = page->_pButtons()[0]->_pButtonId();
    page->RemoveAllButtons();
    ASSERT_EQ(page->_pElementCount(), 1);
    // Removing all buttons leaves a way back, but as a new button with an id of its own.
    EXPECT_NE(page->_pButtons()[0]->_pButtonId(), firstId);
    page->Show(0);
    EXPECT_EQ(page->_pButtons()[0]->_pText(), "...");
    page->AddInfoTextFunction([] { return std::string("own"); }, false);
    // A text set by hand stays until the next refresh, when the function's text replaces it.
    page->_pInfoText("written");
    EXPECT_EQ(page->_pShownText(), "written");
    page->RefreshText();
    EXPECT_EQ(page->_pShownText(), "own");
}

TEST_F(DebugMenuTest, EveryPageCanBeOpened) {
    Type(Key::F12);
    // Walks through the menu with a stack of pages still to open. Pages already seen are not
    // remembered, so one with two ways to it counts twice, and the walk ends only because no chain
    // of targets leads back to an earlier page. A button that goes back must therefore not name
    // its page as a target.
    std::vector<DebugPage> waiting{Menu()._pTopMenu()};
    size_t pages = 0;
    for (; !waiting.empty(); ++pages) {
        // A copy, because the reference from back() ends with pop_back().
        const DebugPage page = waiting.back();
        waiting.pop_back();
        Menu().NavigateTo(page);
        Game::Step();
        // Read after the page has been opened and a frame has run, so that buttons it adds on
        // opening are followed too.
        for (const auto& button : page->_pButtons())
            if (button->_pNavigateToOnPress()) waiting.push_back(button->_pNavigateToOnPress());
        Menu().NavigateToPrevious();
    }
    EXPECT_GT(pages, 50u);
}

TEST_F(DebugMenuTest, ValuesOfTheRunningSceneCanBeChanged) {
    SceneObject& object = SceneObject::Create("Alpha");
    SceneObject::Create("beta", &object);
    auto& camera = object.Add<Camera>();
    TovakDebugMenu_SceneHierarchy tree("TREE", object);
    tree.Show(0);
    // The fixed order is the way back, the switch, the way up, then children, then components. The
    // press on index 2 further down relies on it.
    EXPECT_THAT(Texts(tree), testing::ElementsAre("...", "[ON]", "^", "beta", "# Transform", "# Camera"));

    TovakDebugMenu_SystemObject browser("COMPONENT");
    browser.SetTarget("/Alpha/Camera", camera);
    browser.SetTarget(DataPath("_fieldOfView"));
    EXPECT_EQ(browser.GetInfoText(), "60");
    EXPECT_TRUE(browser.Write("45.5"));
    EXPECT_FLOAT_EQ(camera.FieldOfView(), 45.5f);
    // A value of the wrong type, broken JSON and no text at all. Each must be refused and leave
    // the camera as it was.
    for (const char* wrong : {"\"wide\"", "[1", ""}) EXPECT_FALSE(browser.Write(wrong)) << wrong;
    EXPECT_FLOAT_EQ(camera.FieldOfView(), 45.5f);
    Destroy(object);
    Game::Step();
    // The browser outlives the object it looks at. It has to notice that the target is gone, show
    // "null" and refuse to write.
    browser.RefreshText();
    EXPECT_EQ(browser._pShownText(), "null");
    EXPECT_FALSE(browser.Write("30"));
    tree._pButtons()[2]->Press();
    EXPECT_THAT(Texts(tree), testing::Contains("TovakDebugMenuManager")) << "up from what is gone lie the roots";
    browser.SetTarget("/gamma/TweenPlayer", SceneObject::Create("gamma").Add<TweenPlayer>());
    browser.SetTarget(DataPath("_from"));
    EXPECT_EQ(browser.GetInfoText(), "null") << "a value that is not set";
    browser.SetTarget("GameData", *GameData::_pInstance());
    browser.SetTarget(DataPath("_arenaData"));
    EXPECT_EQ(browser.GetInfoText(), "ArenaData (ArenaData)") << "what a reference leads to";
}

TEST_F(DebugMenuTest, AValueIsTypedAnew) {
    auto& camera = SceneObject::Create("Eye").Add<Camera>();
    Type(Key::F12);
    const auto browser = std::make_shared<TovakDebugMenu_SystemObject>("COMPONENT");
    browser->SetTarget("Eye", camera);
    browser->SetTarget(DataPath("_fieldOfView"));
    Menu().NavigateTo(browser);
    Game::Step();
    const Rect area = Menu()._infoTextDisplayArea();
    const float line = 25 * ImmediateGui::Scale();  // the field is in the second one
    // One and a half lines below the top of the area is the middle of the second line. The y is
    // then turned round, since taps count from the bottom.
    Input::InjectTap({area.x + 200, float(Screen::Height()) - area.y - 1.5f * line});
    for (int frame = 0; frame < 4; ++frame) Game::Step();
    // Puts the cursor behind the old value, so that the backspaces remove it from the end. There
    // are more of them than a value such as "60" has characters.
    Type(Key::End);
    for (int letter = 0; letter < 4; ++letter) Type(Key::Backspace);
    Input::InjectText({"35", Key::None});
    Game::Step();
    Type(Key::Enter);
    EXPECT_FLOAT_EQ(camera.FieldOfView(), 35);
    // Had the menu taken Enter as well, it would have pressed a button and might have left this
    // page.
    EXPECT_EQ(Menu()._pTopMenu(), browser) << "the key was the field's";
}

TEST_F(DebugMenuTest, APageTellsWhoWantsAState) {
    bool isOn = false;
    BooleanStateRequests requests([&](bool state) { isOn = state; }, [&] { return isOn; });
    BooleanStateRequests::Context storm("Storm");
    requests.AddStateRequest(storm, 3);
    // Now the state differs from what the request asks for, and the page must show both.
    isOn = false;  // behind its back
    const DebugPage page = Pages::OfRequests("LANTERNS", requests);
    EXPECT_EQ(page->_pInfoText(), "Current State: False\nDesired State: True\nRequests:\nStorm: True (3)\n");
    // The last button withdraws the requests. With none left, the desired state falls back to
    // False.
    page->_pButtons().back()->Press();
    EXPECT_EQ(page->_pInfoText(), "Current State: False\nDesired State: False\nRequests:\n");
}

TEST_F(DebugMenuTest, WinningAShipEndsWhenThereIsNoneLeft) {
    const auto& profile = ControllerPlayerProfile::_pInstance();
    const auto chances = GameData::_pInstance()->GetBrFsRewardChancesForArena(RunningMatch::_pCurrentArena());
    const auto unlocked = [&] {
        return std::ranges::count_if(
            chances, [&](const auto& card) { return profile->HasUnlockedLoadoutObj(card._pInternalId); });
    };
    const auto before = unlocked();
    // Must unlock exactly one card, so the profile needs at least one of the arena's cards still
    // locked at this point.
    Pages::WinShip();
    EXPECT_EQ(unlocked(), before + 1);
    // Unlocks the whole list, including cards the profile already has. The call below then finds
    // nothing to win and must return without changing the count, instead of searching on for a
    // locked card.
    for (const auto& card : chances) profile->UnlockLoadOutObj(card._pInternalId);
    Pages::WinShip();
    EXPECT_EQ(unlocked(), std::ssize(chances));
}
