// What has been won, and how it is presented.
#include "Hand.h"
#include "Messages.h"
#include "TestSaves.h"
#include "engine/core/Extensions.h"
#include "presentation/screens/ScreenFacade.h"
#include "runtime/core/Scenes.h"
#include "runtime/interface/Button.h"
#include "runtime/picture/Input.h"
#include "ui/frontend/ControllerOpenRewardChest.h"
#include "ui/frontend/ScreenLootCollected.h"
#include "ui/frontend/ScreenRewardChestOpen.h"
#include "ui/frontend/ScreenTitleLogin.h"

namespace {

using enum eRewardType;
using testing::ElementsAre;

// The title is awaited first, so that each test begins with the front end standing. The screen is
// fetched after the start, as its instance belongs to the running game.
struct LootTest : testing::Test {
    LootTest() {
        Game::Start();
        EXPECT_TRUE(Hand::WaitFor<ScreenTitleLogin>(20));
        loot = ScreenLootCollected::_pInstance();
    }
    ~LootTest() override { Game::Stop(); }

    // The rewards are set before the screen is shown, and the callback counts how often the player
    // has gone on.
    void Show(const std::vector<Reward>& rewards) {
        loot->SetUp(rewards, [this] { ++continued; });
        Facades<ScreenFacade>::Instance()->ShowScreen(loot, true, false);
    }
    // What is found is used unchecked, so the name must exist somewhere below the given component.
    static SceneObject& Find(const Component& above, const std::string& name) {
        return Extensions::FindChildDeep(above.transform(), name)->Object();
    }
    static std::vector<RewardUI*> Tiles(const Component& screen) { return screen.Object().GetAllBelow<RewardUI>(); }
    static bool IsSeen(const RewardUI& tile, const std::string& name) { return Find(tile, name).IsActive(); }

    TestSaves saves;
    Ref<ScreenLootCollected> loot;
    int continued = 0;
};

// Alike means the same type and the same name. The ship shards show it: 3 for a named ship and 6
// without a name stay two entries. Whole sailors and ships go to the end, while their shards stay
// among the rest.
TEST_F(LootTest, AddsUpWhatIsAlikeAndPutsNewcomersLast) {
    const std::vector<Reward> expected{{TROPHY, 7},
                                       {CURRENCY_SOFT_GOLD, 1001},
                                       {CREW_SHARD, 2, 1, 0, "Crew01_FinnOFish"},
                                       {CREW_SHARD, 4, 1, 0, "Crew02_Splinters"},
                                       {SHIP_SHARD, 3, 1, 0, "Ship00_DeadReconing"},
                                       {SHIP_SHARD, 6},
                                       {CREW, 1, 1, 0, "Crew03_OlMcGuffin"},
                                       {SHIP, 1, 1, 0, "Ship01_Huntmaster"}};
    EXPECT_EQ(ScreenLootCollected::GetProcessedRewardsList(ScreenLootCollected::GetTestRewardData()), expected);
}

TEST_F(LootTest, NewcomersArePresentedAndThenTakeTheirPlaces) {
    // The sailor is given first but gets the second tile, because newcomers are put last. So
    // tiles[0] is the gold and tiles[1] the sailor in all that follows.
    Show({{CREW, 0, 1, 0, "Crew03_OlMcGuffin"}, {CURRENCY_SOFT_GOLD, 1000}});
    Game::RunFor(1.2f);
    const auto tiles = Tiles(*loot);
    ASSERT_EQ(tiles.size(), 2);
    EXPECT_TRUE(IsSeen(*tiles[0], "Root"));
    EXPECT_FALSE(IsSeen(*tiles[1], "Root"));
    // The three looks fall at 1.2, 2.4 and 5.4 seconds: first the gold alone, then the newcomer
    // large in the centre, and last the newcomer in its place.
    Game::RunFor(1.2f);
    const Transform& newcomer = Find(*tiles[1], "Root").transform();
    EXPECT_TRUE(Find(*loot, "NewUnlocks").IsActive());
    // The world scale is measured here because parents may scale the tile too; at the end its
    // local scale must be 1 again.
    EXPECT_NEAR(newcomer.WorldScale().x, 2.5f, 0.01f);
    EXPECT_NEAR(newcomer.Position().x, Find(*loot, "Centre").transform().Position().x, 1);
    EXPECT_TRUE(IsSeen(*tiles[1], "Card"));
    Button& button = *Find(*loot, "Continue").Get<Button>();
    Game::RunFor(3);
    EXPECT_NEAR(newcomer.LocalScale().x, 1, 0.01f);
    EXPECT_NEAR(newcomer.LocalPosition().Length(), 0, 0.1f);
    EXPECT_FALSE(tiles[1]->Object().Get<Canvas>()) << "it lies among the others again";
    EXPECT_EQ(Find(*tiles[0], "Number").Get<Label>()->Text(), "1,000");
    EXPECT_TRUE(button.IsInteractable());
    // The second click must do nothing, or whatever follows the screen would be started twice.
    for (int tap = 0; tap < 2; ++tap) button.Click();
    EXPECT_EQ(continued, 1);
}

TEST_F(LootTest, NoneOfManyNewcomersIsCutOff) {
    Show({{CREW, 0, 1, 0, "Crew03_OlMcGuffin"},
          {CREW, 0, 1, 0, "Crew04_DocScurvy"},
          {CREW, 0, 1, 0, "Crew05_CinderKate"},
          {SHIP, 0, 1, 0, "Ship01_Huntmaster"}});
    // Late enough for all four to stand side by side, and early enough that they have not gone to
    // their places; the Canvas on each tile tells the two apart.
    Game::RunFor(3.5f);
    for (const RewardUI* tile : Tiles(*loot)) {
        ASSERT_TRUE(tile->Object().Get<Canvas>()) << "it is still presented";
        const Rect card = Extensions::GetScreenSpaceRect(*Find(*tile, "Root").Get<RectangleTransform>());
        EXPECT_GT(card.x, 0);
        EXPECT_LT(card.x + card.width, float(Screen::Width()));
    }
}

TEST_F(LootTest, ALossAloneIsNotCelebrated) {
    // Three trophies lost are no plunder, but five coins beside them are enough for the effects
    // and the usual title. The loss itself is shown as "-3" in both cases.
    const std::pair<std::vector<Reward>, bool> cases[] = {{{{TROPHY, -3}}, false},
                                                          {{{TROPHY, -3}, {CURRENCY_SOFT_GOLD, 5}}, true}};
    for (const auto& [rewards, isCelebrated] : cases) {
        Show(rewards);
        Game::RunFor(3);
        EXPECT_EQ(Find(*Tiles(*loot).at(0), "Number").Get<Label>()->Text(), "-3");
        EXPECT_EQ(Find(*loot, "FinalFx").Get<ParticleSystem>()->IsPlaying(), isCelebrated);
        EXPECT_EQ(Find(*loot, "Title").GetBelow<Label>()->Text(), isCelebrated ? "Your plunder" : "Lost at sea");
        // Leaving the screen must stop its effects, and it clears the way for the next case, which
        // uses the same screen again.
        Facades<ScreenFacade>::Instance()->ShowNoScreen(true, false);
        Game::RunFor(0.5f);
        EXPECT_FALSE(Find(*loot, "FinalFx").Get<ParticleSystem>()->IsPlaying());
    }
}

TEST_F(LootTest, ATileForNobodyShowsNoCard) {
    // Made before the screen is filled, so that complaints from the first frame on are heard.
    const Messages messages;
    Show({{CREW, 1, 1, 0, "Crew99_Nobody"}, {SHIP_SHARD, 4, 1, 0, "Ship99_Nowhere"}});
    Game::RunFor(6);
    const auto tiles = Tiles(*loot);
    ASSERT_EQ(tiles.size(), 2);
    // An unknown sailor loses his portrait but keeps the shard, whereas the tile of an unknown
    // ship hides its whole card. Each unknown name is reported once, however often the tile is
    // drawn.
    EXPECT_FALSE(IsSeen(*tiles[0], "Portraits"));
    EXPECT_TRUE(IsSeen(*tiles[0], "Shard"));
    EXPECT_FALSE(IsSeen(*tiles[1], "Card"));
    for (const char* stranger : {"Crew99_Nobody", "Ship99_Nowhere"})
        EXPECT_THAT(messages.problems, testing::Contains(testing::HasSubstr(stranger)).Times(1));
}

struct ChestTest : LootTest {
    static std::string Text(const std::string& name) {
        return Find(*ScreenRewardChestOpen::_pInstance(), name).GetBelow<Label>()->Text();
    }
    // Press and release lie 0.1 seconds apart, so that the game sees them in different frames. The
    // corner will do, as a chest opens wherever the screen is touched.
    static void Tap() {
        Input::InjectTouch(1, {5, 5}, TouchPhase::Began);
        Game::RunFor(0.1f);
        Input::InjectTouch(1, {5, 5}, TouchPhase::Ended);
        Game::RunFor(0.1f);
    }
};

TEST_F(ChestTest, ChestsOpenOneAfterAnotherAndAllLootIsListed) {
    // The chests are handed over before the scene is loaded, because its screen needs them when it
    // appears.
    ControllerOpenRewardChest::SetChestsToOpen({{eChestTiers::COMMON, {{CURRENCY_SOFT_GOLD, 1}}},
                                                {eChestTiers::RARE, {{CURRENCY_SOFT_GOLD, 20}, {TROPHY, 2}}},
                                                {eChestTiers::EPIC, {{CURRENCY_SOFT_GOLD, 300}}}});
    Scenes::Load("OpenRewardChest");
    Game::RunFor(1);
    const Ref<ScreenRewardChestOpen>& screen = ScreenRewardChestOpen::_pInstance();
    ASSERT_TRUE(screen->_pIsShowing());
    // For each chest: the number left before the tap and after it, the words on the button, and
    // the tiles of loot. With none left the button leads to the plunder instead of the next chest.
    const struct {
        const char *closed, *opened, *button;
        size_t tiles;
    } chests[] = {{"3", "2", "Next (2)", 1}, {"2", "1", "Next (1)", 2}, {"1", "0", "View Plunder", 1}};
    for (const auto& chest : chests) {
        EXPECT_EQ(Text("Count"), std::string("Remaining chests to open: ") + chest.closed);
        EXPECT_TRUE(Find(*screen, "Open").IsActive());
        EXPECT_FALSE(Find(*screen, "Next").IsActive()) << "it would lead past the chest";
        Tap();
        EXPECT_FALSE(Find(*screen, "Open").IsActive());
        EXPECT_EQ(Text("Count"), std::string("Remaining chests to open: ") + chest.opened);
        EXPECT_EQ(Text("Next"), chest.button);
        EXPECT_EQ(Tiles(*screen).size(), chest.tiles);
        // This leads to the next chest, whose closed state the loop checks at its beginning; after
        // the third it leads to the list of everything.
        Find(*screen, "Next").Get<Button>()->Click();
        Game::RunFor(0.2f);
    }
    Game::RunFor(3);
    EXPECT_TRUE(loot->_pIsShowing());
    std::vector<Reward> listed;
    for (const RewardUI* tile : Tiles(*loot)) listed.push_back(tile->_pRewardData());
    // Gold from all three chests is added up: 1 + 20 + 300 = 321. Gold stands before the trophies
    // here but after them in the first test, so the type does not fix the order.
    EXPECT_THAT(listed, ElementsAre(Reward{CURRENCY_SOFT_GOLD, 321}, Reward{TROPHY, 2}));
}

}  // namespace
