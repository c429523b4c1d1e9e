// What single pages tell and change.
#include "Messages.h"
#include "TestSaves.h"
#include "debug/assets/AssetLogger.h"
#include "debug/expose/DefaultExposeScreen.h"
#include "debug/expose/ExposeDebugMenu.h"
#include "debug/expose/ExposeScreenEntryUI.h"
#include "debug/menu/TovakDebugMenuManager.h"
#include "debug/pages/Pages.h"
#include "debug/trials/DataBlueprintsTestRig.h"
#include "debug/trials/SoftChainTest.h"
#include "online/config/RemoteConfigFacade.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "runtime/core/Scenes.h"
#include "runtime/picture/Texture.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// The tests share no scene content of their own: the game starts in the scene "Empty", and a test
// adds the objects and registers the pages it needs.
struct DebugPagesTest : testing::Test {
    DebugPagesTest() { Game::Start("Empty"); }

    // Gives the captions in the order of the buttons. Tests press buttons by index, so an expected
    // list of captions also tells which index belongs to which button.
    static std::vector<std::string> Texts(const TovakDebugMenu& page) {
        std::vector<std::string> texts;
        for (const auto& button : page._pButtons()) texts.push_back(button->_pText());
        return texts;
    }
    // Gives null when no root page has exactly this name. The callers use the result unchecked, so
    // the matching Pages::Register call has to come first.
    static DebugPage RootPage(const std::string& name) {
        const auto& pages = TovakDebugMenuManager::_pRootMenus();
        const auto found = std::ranges::find(pages, name, &TovakDebugMenu::_pName);
        return found == pages.end() ? nullptr : *found;
    }

    // Members are built before the constructor's body runs, so the saves are in place when the
    // game starts.
    TestSaves saves;
};

TEST_F(DebugPagesTest, AssetsThatAreAlikeAreOneGroup) {
    Game::Step();
    // Slot 2 is filled while 0 and 1 stay empty. An empty slot gives null as a snapshot and no
    // value as a difference; it does not count as a snapshot of nothing.
    AssetLogger::SaveSnapshot(2);
    EXPECT_EQ(AssetLogger::GetSavedSnapshot(0), nullptr);
    EXPECT_FALSE(AssetLogger::GetDiffWithSavedSnapshot(1));
    // Nothing was made since the snapshot, yet the line for textures is there and shows zero.
    EXPECT_THAT(AssetLogger::GetDiffWithSavedSnapshot(2)->ToString(true),
                testing::StartsWith("Texture:     <color=#7F7F7F>    ±0</color> (<color=#7F7F7F>  ±0.0 B </color>)\n"));
    // With 4 bytes a pixel the two alike textures take 2400 bytes each and 4800 together, while
    // the single one takes 14400 and so comes first. The text below gives the size of one piece:
    // 2400 / 1024 is 2.3 KB.
    Texture& first = Resources::Make<Texture>(30, 20);
    Resources::Make<Texture>(30, 20);
    Resources::Make<Texture>(60, 60);
    SceneObject::Create("Keg");
    const auto difference = AssetLogger::GetDiffWithSavedSnapshot(2);
    EXPECT_EQ(difference->_pTotalSceneObjects, 1);
    const auto& textures = difference->_infos[size_t(AssetLogger::Kind::TEXTURES)];
    ASSERT_EQ(textures.size(), 2u);
    EXPECT_EQ(textures[0]._memSize, 60 * 60 * 4) << "the heaviest group first";
    EXPECT_EQ(textures[1]._count, 2);
    EXPECT_THAT(difference->ToString(true),
                HasSubstr("<color=#FF0000>  +2 x</color>    2.3 KB Texture          30*20   "
                          "format: COLOURS        name: [no name]\n"));
    // This overwrites slot 2, so from here on both alike textures belong to the base. Destroying
    // one must show as -1, which means that a group can also shrink.
    AssetLogger::SaveSnapshot(2);
    Destroy(first);
    EXPECT_EQ(AssetLogger::GetDiffWithSavedSnapshot(2)->_infos[0][0]._count, -1);
}

struct Tuning {
    DESCRIBED(Tuning)
    float speed = 3;
    bool isOn = false;
    int hidden = 1;
};
// The order here is the order in which pages and rows meet the fields. The field hidden is
// described too but has no attribute, so pages for marked fields must leave it alone.
DESCRIBE(Tuning, void, Marked(speed, ExposePrefs::Attribute()), Marked(isOn, ExposePrefs::Attribute()), hidden)

TEST_F(DebugPagesTest, ValuesAreKeptInSlots) {
    Tuning tuning;
    // The page gets a function that returns the place of the object, so it works on this very
    // tuning, which has to outlive it. The last argument gives the number of slots, hence "Slot 1"
    // and "Slot 2" below.
    const auto make = [&] {
        return std::make_shared<ExposeDebugMenu<ExposeAttribute>>(
            "Tuning",
            [&] {
                return Place{&TypeOf<Tuning>(), &tuning};
            },
            "TUNE", 2);
    };
    const auto page = make();
    page->Show(0);
    EXPECT_THAT(Texts(*page), ElementsAre("...", "Restore", "Slot 1", "Slot 2"));
    tuning = {8, true, 5};
    // Slot 2 now holds 8 and true. "Restore", the button at index 1, then takes speed from 8 back
    // to 3 but leaves hidden at 5.
    page->SaveObjectData("2", true);
    page->_pButtons()[1]->Press();
    EXPECT_EQ(tuning.speed, 3);
    EXPECT_EQ(tuning.hidden, 5) << "not marked";
    page->LoadObjectData("2", true);
    // Back to 3, false and 1, so that the 8 found below can come only from the page made next.
    // That page is dropped at once: making it is enough to load the slot.
    tuning = {};
    make();
    EXPECT_EQ(tuning.speed, 8) << "a new page begins with the slot that was used last";
    EXPECT_TRUE(tuning.isOn);
}

TEST_F(DebugPagesTest, BalancingSurvivesTheGame) {
    Pages::RegisterProgression();
    // Follows a button by its caption without pressing it. The caption must exist on the page, for
    // the search result is used unchecked.
    const auto below = [](const DebugPage& page, const std::string& name) {
        const auto& buttons = page->_pButtons();
        return (*std::ranges::find(buttons, name, &TovakDebugMenuButton::_pText))->_pNavigateToOnPress();
    };
    const DebugPage slot = below(below(RootPage("BALANCING"), "GameData"), "Slot 2");
    // The key carries the page, the object and the slot number, so the same value in another slot
    // has another key. It is absent until something is changed.
    EXPECT_FALSE(Preferences::Has("BALANCING_GameData_2_GD_IFSAO"));
    slot->_pButtons().back()->Press();
    EXPECT_EQ(Preferences::GetText("BALANCING_GameData_2_GD_IFSAO"), "True");
    // The slot in use is stored as well, under a key of its own, so that a later start can return
    // to it.
    EXPECT_EQ(Preferences::GetText("EXDM_BALANCING_GameData_SLOT"), "2");
}

TEST_F(DebugPagesTest, ARowWritesOnlyWhatFits) {
    Tuning tuning;
    SceneObject& object = *Clone(Resources::Load<SceneObject>("Debug/ExposeRow"));
    auto& row = *object.Get<ExposeScreenEntryUI>();
    auto& field = *object.GetBelow<TextField>(true);
    auto& toggle = *object.GetBelow<Toggle>(true);
    // The builder makes no rows here. It only reports the marked fields, in the order of their
    // description: members[0] is speed and members[1] is isOn.
    std::vector<ExposeUI::ObjectData> members;
    ExposeUI::BuilderEvents collect;
    collect._pOnValueField = [&](const std::string&, const ExposeUI::ObjectData& data) { members.push_back(data); };
    ExposeUI::BuildObjectUI<ExposeAttribute>("", {&TypeOf<Tuning>(), &tuning}, collect);

    row.Initialise("Ship", members[0]);
    EXPECT_EQ(object.GetBelow<Label>()->Text(), "Ship.speed");
    EXPECT_TRUE(field.Object().IsActive() && !toggle.Object().IsActive());
    // Text that is no number must leave the value at 3 and not turn it into 0.
    field._onEditEnd("fast");
    EXPECT_EQ(tuning.speed, 3);
    field._onEditEnd("4.5");
    EXPECT_EQ(tuning.speed, 4.5f);
    // The same row is used again for another field. If it kept its tie to the first one, the
    // toggle could write into speed, which is why the 4.5 is checked once more at the end.
    row.Uninitialise();
    row.Initialise("Ship", members[1]);
    EXPECT_TRUE(!field.Object().IsActive() && toggle.Object().IsActive());
    toggle._onChanged(true);
    EXPECT_TRUE(tuning.isOn);
    EXPECT_EQ(tuning.speed, 4.5f);
}

TEST_F(DebugPagesTest, WhatComesFromAServerCanBeChosen) {
    using TovakEngine::BaaS::RemoteConfigFacade;
    Pages::RegisterServices();
    auto& facade = SceneObject::Create("Config").Add<RemoteConfigFacade>();
    // The segment is set while segmentation is off. The page therefore shows the chosen segment
    // 'B' and, in brackets, the one in force, 'DEFAULT'.
    facade.SetCurrentSegmentId("B");
    TovakDebugMenu& page = *RootPage("REMOTE CONFIG");
    page.Show(0);
    EXPECT_EQ(page._pShownText(),
              "Current stream ID: 'LIVE'\r\nCurrent version ID: -1 (0)\r\nCurrent segment ID: 'B' ('DEFAULT')");
    EXPECT_THAT(Texts(page), ElementsAre("...", "Refresh Info", "ForceUpdate", "Enable config download",
                                         "Enable text download", "Enable segmentation", "Forget segment"));
    // Index 5 is "Enable segmentation"; its caption turns over with the press. The text above the
    // buttons is read again after "Refresh Info", index 1, and then has 'B' in both places.
    page._pButtons()[5]->Press();
    EXPECT_TRUE(facade._pUsesSegmentation());
    EXPECT_EQ(page._pButtons()[5]->_pText(), "Disable segmentation");
    page._pButtons()[1]->Press();
    EXPECT_THAT(page._pShownText(), HasSubstr("'B' ('B')"));
}

TEST_F(DebugPagesTest, PreferencesAreWrittenWhateverBecameOfTheirFolder) {
    Pages::RegisterServices();
    // The folder goes after the game has started, so writing the file has to make the folder anew.
    std::filesystem::remove_all(saves.folder);
    RootPage("PLAYER PREFS FACADE")->_pButtons()[3]->Press();
    EXPECT_TRUE(std::filesystem::exists(saves.folder / "PlayerPrefsOutput.txt"));
}

TEST_F(DebugPagesTest, TheModeOfTextsOnlyGoesRound) {
    Pages::RegisterServices();
    const auto button = RootPage("LOCALISATION FACADE")->_pButtons()[1];
    button->OnShow();
    // The caption is checked before each press, so the fourth round proves that three presses lead
    // back to "NORMAL". The text itself must stay "OK" in every mode.
    for (const char* mode : {"NORMAL", "NODE", "CONST", "NORMAL"}) {
        EXPECT_EQ(button->_pText(), mode);
        EXPECT_EQ(LocalisationFacade::Instance().GetString("BTN_OK"), "OK");
        button->Press();
    }
}

TEST_F(DebugPagesTest, TheDevelopersScenesRun) {
    Messages messages;
    Scenes::LoadNow("DataBlueprintsTest");
    Game::RunFor(0.1f);
    EXPECT_THAT(messages.problems, testing::Contains("INVALID")) << "it tells what it reads, wrong types included";
    // The number is exact: 80 messages within the tenth of a second, and one more of another kind
    // would fail the test.
    EXPECT_EQ(messages.problems.size(), 8u * 10) << "and nothing else";
    auto& rig = *SceneObject::Find<DataBlueprintsTestRig>();
    EXPECT_GE(rig.RunTest(1), 0);
    EXPECT_EQ(rig.Object().GetBelow<TestDataBlueprintBehaviour>()->_pFloat1(), 1.5f);
    // RunTest has already left an object below the rig. Exactly three after the next step means
    // that new objects replace the old ones and do not add to them.
    rig.CreateObjects(3);
    Game::Step();
    EXPECT_EQ(rig.Object().GetAllBelow<TestDataBlueprintBehaviour>().size(), 3u);

    // The scene before this one complains on purpose, and the check at the end wants no messages.
    messages.problems.clear();
    Scenes::LoadNow("SoftChainTest");
    Game::Step();
    Game::Step();
    const auto& chain = SceneObject::Find<SoftChainTest>()->_pChain();
    // Measures straight from the first to the tenth node and not along the chain, so it grows as
    // the bends go out.
    const auto length = [&] { return Distance(chain.GetNodePosition(0), chain.GetNodePosition(9)); };
    const float bent = length();
    Game::RunFor(5);
    EXPECT_GT(length(), bent + 0.5f) << "it straightens";
    EXPECT_LT(length(), 9);
    EXPECT_THAT(messages.problems, testing::IsEmpty());
}

}  // namespace
