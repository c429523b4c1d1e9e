// Draws what comes after a battle, without a window. The pictures lie in build/<preset>/pictures, for people to look at.
#include <functional>

#include "Messages.h"
#include "Pictures.h"
#include "TestSaves.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/screens/ScreenFacade.h"
#include "progression/eArena.h"
#include "runtime/core/Random.h"
#include "runtime/core/Resources.h"
#include "runtime/core/Scenes.h"
#include "runtime/picture/Window.h"
#include "ui/frontend/ControllerOpenRewardChest.h"
#include "ui/frontend/ScreenLootCollected.h"
#include "ui/frontend/ScreenRewardChestOpen.h"
#include "ui/frontend/ScreenTitleLogin.h"
#include "ui/hud/ScreenLayerTeamBoards.h"
#include "ui/hud/ScreenResultsSeaBattle.h"

namespace {

// Shows the screens that follow a battle, filled with made-up data, and saves how they look. The
// window has to open before the game starts, and the login screen must be up before a test takes
// over. Each test then configures a screen, shows it, lets the game run for a set time and saves a
// picture. Nothing here compares the pictures; what is checked is that the window opens and that
// no problem was reported.
struct ResultsPicturesTest : testing::Test, Pictures {
    ResultsPicturesTest() {
        EXPECT_TRUE(Window::OpenHidden({1280, 720}));
        Game::Start();
        while (!ScreenTitleLogin::_pInstance() || !ScreenTitleLogin::_pInstance()->_pIsShowing()) Game::Step(0.1f);
        RunFor(1);
        // Seeded once the login screen is up, so that each run starts from the same numbers
        // however many the start drew.
        LooksRandom::Seed(5);
    }
    ~ResultsPicturesTest() override {
        // Stopped first, so that problems reported while the game shuts down count too.
        Game::Stop();
        EXPECT_THAT(messages.problems, testing::IsEmpty()) << "a file of a screen is broken";
    }

    // Steps last 0.05 seconds, so 1 second takes about 20; a remainder shorter than a step still
    // costs a whole one.
    static void RunFor(float seconds) {
        for (; seconds > 0; seconds -= 0.05f) Game::Step(0.05f);
    }
    static void SaveOne(const std::string& name) { Save(name, {{Screen::Width(), Screen::Height()}}); }
    static const BaseSeaGameModeRules& RulesOf(const std::string& game) {
        return *Resources::Load<BaseSeaGameModeRules>("Rules/" + game);
    }
    static ScreenFacade& Screens() { return *Facades<ScreenFacade>::Instance(); }
    // setUp runs after each change of language, for a screen that must be configured again to take
    // on the new words. English comes back at the end because Loot goes on to save more pictures.
    static void InOtherLanguages(const std::string& name, const std::function<void()>& setUp) {
        for (const std::string language : {"DE", "AR", "TH"}) {
            LocalisationFacade::Instance().language(language);
            setUp();
            SaveOne(name + "_" + language);
        }
        LocalisationFacade::Instance().language("EN");
    }

    TestSaves saves;
    Messages messages;
};

TEST_F(ResultsPicturesTest, Results) {
    const Ref<ScreenResultsSeaBattle>& results = ScreenResultsSeaBattle::_pInstance();
    // Catches the screen 0.6 seconds after it is shown and again at 2.1. Hiding it afterwards lets
    // the next call begin without it.
    const auto show = [&](const std::string& name, const std::string& game, std::vector<Leaderboard::Players> lists,
                          int winner, int place) {
        results->Configure(RulesOf(game), lists, winner, place, eArena::VOLCANO_COVE, nullptr);
        Screens().ShowScreen(results, true, false);
        RunFor(0.6f);
        SaveOne(name + "_arrives");
        RunFor(1.5f);
        Save(name);
        Screens().ShowNoScreen(true, false);
        RunFor(0.5f);
    };
    auto all = Leaderboard::GetTestPlayerList(16);
    std::ranges::sort(all, [](const auto& a, const auto& b) { return a._timeAlive > b._timeAlive; });
    const auto own = std::ranges::find_if(all, &LeaderboardEntryUserData::_isLocalPlayer);
    // Brings the local player to index 1: from index 5, say, he goes to 1, while 1 to 4 become 2
    // to 5. He must be in the list and not first in it.
    std::rotate(all.begin() + 1, own, own + 1);
    show("results", "BattleRoyale", {all}, 0, 1);
    // The better half is the second list, which wins, so the local player at index 1 is among the
    // winners.
    show("results_teams", "KingOfTheHill", {{all.begin() + 8, all.end()}, {all.begin(), all.begin() + 8}}, 1, 0);
    show("results_curse", "Curse", {all, {}}, 0, 0);

    const std::vector<Leaderboard::Players> uneven{{all.begin(), all.begin() + 12}, {all.begin() + 12, all.end()}};
    const auto setUp = [&] {
        results->Configure(RulesOf("CaptureTheFlag"), uneven, 0, 0, eArena::TROPICAL_SANDS, nullptr);
    };
    setUp();
    Screens().ShowScreen(results, true, false);
    RunFor(2);
    Save("results_uneven");
    InOtherLanguages("results", setUp);
}

TEST_F(ResultsPicturesTest, Loot) {
    const Ref<ScreenLootCollected>& loot = ScreenLootCollected::_pInstance();
    loot->SetUp(ScreenLootCollected::GetTestRewardData(), nullptr);
    Screens().ShowScreen(loot, true, false);
    RunFor(1.5f);
    SaveOne("loot_arrives");
    RunFor(2.7f);
    Save("loot_unlocks");
    RunFor(4);
    Save("loot");
    InOtherLanguages("loot", [] {});

    using enum eRewardType;
    const Reward gold{CURRENCY_SOFT_GOLD, 1110}, shards{CREW_SHARD, 6, 1, 0, "Crew01_FinnOFish"};
    const std::pair<const char*, std::vector<Reward>> usual[] = {
        {"loot_usual", {{TROPHY, 22}, gold, shards}},
        {"loot_defeat", {gold, shards, {TROPHY, -4}}},
        {"loot_unlock", {{TROPHY, 22}, {CREW, 0, 1, 0, "Crew11_AstroNautical"}}},
        {"loot_loss", {{TROPHY, -3}}}};
    for (const auto& [name, rewards] : usual) {
        Screens().ShowNoScreen(true, false);
        RunFor(0.5f);
        loot->SetUp(rewards, nullptr);
        Screens().ShowScreen(loot, true, false);
        RunFor(0.8f);
        SaveOne(std::string(name) + "_arrives");
        RunFor(1.7f);
        // Taken at 2.5 seconds, between the other two. The name is a bare pointer and becomes a
        // string so that letters are compared, not addresses.
        if (std::string(name) == "loot_unlock") Save("loot_unlock_presented");
        RunFor(3);
        Save(name);
    }
}

TEST_F(ResultsPicturesTest, Chests) {
    const std::vector<Reward> rewards{{eRewardType::CURRENCY_SOFT_GOLD, 1200},
                                      {eRewardType::SHIP_SHARD, 8, 1, 0, "Ship01_Huntmaster"},
                                      {eRewardType::CREW, 0, 1, 0, "Crew12_CaptainPeel"}};
    // Handed over before the load, since the scene is asked for by its name alone.
    ControllerOpenRewardChest::SetChestsToOpen({{eChestTiers::COMMON, rewards}, {eChestTiers::EPIC, rewards}});
    Scenes::Load("OpenRewardChest");
    RunFor(2);
    Save("chest");
    ScreenRewardChestOpen::_pInstance()->ShowOpenText(false);
    ScreenRewardChestOpen::_pInstance()->ShowRewards(rewards);
    RunFor(1);
    Save("chest_opened");
}

TEST_F(ResultsPicturesTest, Teams) {
    const Ref<ScreenLayerTeamBoards>& boards = ScreenLayerTeamBoards::_pInstance();
    auto red = TeamBoard::GetTestPlayerList(8), blue = TeamBoard::GetTestPlayerList(7);
    // Both lists come from the same maker, so the mark is taken off here, lest a local player show
    // up in both teams.
    for (auto& player : blue) player._isLocalPlayer = false;
    boards->Configure(RulesOf("CaptureTheFlag"), std::vector{red, blue}, 30);
    Screens().ShowPopupOverlay(boards);
    RunFor(1);
    Save("teams");
}

}  // namespace
