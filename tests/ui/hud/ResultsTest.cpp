// Who is shown where after a battle, and as whose winner.
#include "Hand.h"
#include "Messages.h"
#include "TestSaves.h"
#include "engine/core/Extensions.h"
#include "engine/data/ExtensionsJson.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "match/NetworkConnectionManagerProject.h"
#include "online/config/RemoteConfigFacade.h"
#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/ScreenYesNoPopup.h"
#include "progression/GameData.h"
#include "runtime/core/Resources.h"
#include "runtime/core/Scenes.h"
#include "runtime/interface/Button.h"
#include "ui/frontend/ScreenLoadingGeneric.h"
#include "ui/frontend/ScreenLootCollected.h"
#include "ui/frontend/ScreenSettings.h"
#include "ui/frontend/ScreenTitleLogin.h"
#include "ui/frontend/ScreenWallOfTextPopup.h"
#include "ui/hud/ScreenLayerTeamBoards.h"
#include "ui/hud/ScreenResultsSeaBattle.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Players = Leaderboard::Players;

// Checks the results screen in two ways. Most tests hand it invented crews through Show, which
// configures it before showing it, and then look up parts of it by name to see which are active
// and what they say. The later ones sail into an offline battle with SetSail, end it by waiting or
// by delivering the host's message themselves, and follow the screens from there. One results
// screen serves a whole test, so a second Show also proves that nothing is left of the first.
struct ResultsTest : testing::Test {
    ResultsTest() {
        Game::Start();
        EXPECT_TRUE(Hand::WaitFor<ScreenTitleLogin>(20));
        results = ScreenResultsSeaBattle::_pInstance();
    }
    ~ResultsTest() override { Game::Stop(); }

    // All have the same time alive, so the order of the rows rests on the order of the list. A
    // count of 0 gives an empty team.
    static Players Crew(int count, const std::string& name = "Mate") {
        Players players;
        for (int i = 1; i <= count; ++i)
            players.push_back({._nickName = name + ToText(i), ._timeAlive = TimeSpan::FromSeconds(100)});
        return players;
    }
    static const BaseSeaGameModeRules& RulesOf(const std::string& game) {
        return *Resources::Load<BaseSeaGameModeRules>("Rules/" + game);
    }
    // winner is the index of a list, or -1 for nobody; the tests without teams pass 7. place
    // counts from 0. The half second lets the screen arrive before anything is read from it.
    void Show(const std::string& game, const std::vector<Players>& lists, int winner, int place = 0) {
        results->Configure(RulesOf(game), lists, winner, place, eArena::TROPICAL_SANDS, [this] { ++continued; });
        Facades<ScreenFacade>::Instance()->ShowScreen(results, true, false);
        Game::RunFor(0.5f);
    }
    // Clears the screens, makes the offline room and only then loads the sea. False means that the
    // battle was not under way within the limit, so callers assert on it before they go on.
    static bool SetSail() {
        Facades<ScreenFacade>::Instance()->ShowNoScreen(true, false);
        NetworkConnectionManager::_pInstance().As<NetworkConnectionManagerProject>()->CreateOfflineRoom();
        Game::Step();
        Scenes::Load("Sea_Arena_Tropical_TropicalSands");
        return Hand::Wait(60, [] { return ControllerNetworkGame::_pGamePlayActive(); });
    }
    SceneObject& Find(const std::string& name) const { return FindBelow(*results, name); }
    // Searches at any depth and uses what it finds unchecked, so the name has to exist. Rows share
    // the names of their parts, which is why a search may start at a single row.
    static SceneObject& FindBelow(const Component& above, const std::string& name) {
        return Extensions::FindChildDeep(above.transform(), name)->Object();
    }
    static std::string TextBelow(const Component& above, const std::string& name) {
        return FindBelow(above, name).GetBelow<Label>(true)->Text();
    }
    // Inactive rows are left out: after a battle of 16 and then one of 5, this gives 5. The rows
    // of both teams come in one list.
    std::vector<LeaderboardEntry*> Rows() const { return results->Object().GetAllBelow<LeaderboardEntry>(); }
    static bool IsSeen(const Component& above, const std::string& name) { return FindBelow(above, name).IsActive(); }
    // The numbers of the rows that show an element.
    std::vector<int> RowsWith(const std::string& name) const {
        std::vector<int> found;
        const auto rows = Rows();
        // Numbers start at 1, so that they read like places: index 10 is reported as 11.
        for (size_t i = 0; i < rows.size(); ++i)
            if (IsSeen(*rows[i], name)) found.push_back(int(i) + 1);
        return found;
    }

    TestSaves saves;
    Ref<ScreenResultsSeaBattle> results;
    int continued = 0;
};

TEST_F(ResultsTest, AnEmptyTeamTakesNothingFromTheOther) {
    // The empty list keeps index 0, so winner 1 still means the crew of three, and they are rows 1
    // to 3 because the empty team has none.
    Show("CaptureTheFlag", {{}, Crew(3)}, 1);
    EXPECT_FALSE(Find("Team0").IsActive());
    const Leaderboard& board = *Find("Team1").Get<Leaderboard>();
    EXPECT_EQ(TextBelow(board, "Team"), "Blue");
    EXPECT_TRUE(IsSeen(*results, "BlueWin"));
    EXPECT_FALSE(IsSeen(*results, "RedWin"));
    EXPECT_EQ(TextBelow(*results, "Winner"), "Blue wins!");
    EXPECT_THAT(RowsWith("TrophiesWon"), ElementsAre(1, 2, 3));
}

TEST_F(ResultsTest, TheWinningTeamComesFirst) {
    // The second round reuses the screen with the other winner, so a medal or banner left from the
    // first would be found.
    for (const int winner : {0, 1}) {
        Show("CaptureTheFlag", {Crew(4), Crew(4)}, winner);
        const float red = Find("Team0").transform().Position().x, blue = Find("Team1").transform().Position().x;
        // The smaller x lies further left. Red must be there when list 0 wins and must not be when
        // list 1 does.
        EXPECT_EQ(winner == 0, red < blue);
        EXPECT_EQ(IsSeen(*results, "RedWin"), winner == 0);
        EXPECT_EQ(IsSeen(*results, "BlueWin"), winner == 1);
        EXPECT_THAT(RowsWith("First").size(), 1) << "losers get no medal, not even an old one";
    }
    Show("CaptureTheFlag", {Crew(4), Crew(4)}, -1);
    EXPECT_FALSE(IsSeen(*results, "RedWin") || IsSeen(*results, "BlueWin")) << "nobody has scored";
}

TEST_F(ResultsTest, EachOfTheLosingTeamLosesTrophies) {
    for (const char* const game : {"CaptureTheFlag", "KingOfTheHill"}) {
        // The teams differ in size, so that trophies given to the wrong side would show: 3 lose
        // and 2 win, not the other way round.
        Show(game, {Crew(3), Crew(2)}, 1);
        EXPECT_EQ(RowsWith("TrophiesLost").size(), 3) << game;
        EXPECT_EQ(RowsWith("TrophiesWon").size(), 2) << game;
    }
}

TEST_F(ResultsTest, TheCurseNamesWhomItLeaves) {
    Show("Curse", {Crew(2), Crew(3)}, 1);
    EXPECT_EQ(TextBelow(*results, "Winner"), "Pirates");
    EXPECT_FALSE(IsSeen(*results, "CurseWin"));
    // With all five in the first list nobody has escaped, and the win goes to the cursed. Above,
    // the second list wins, and it is the pirates who are named.
    Show("Curse", {Crew(5), {}}, 0);
    EXPECT_EQ(TextBelow(*results, "Winner"), "Cursed");
    EXPECT_TRUE(IsSeen(*results, "CurseWin"));
}

TEST_F(ResultsTest, AloneTheFirstGetMedalsAndTheLastLoseTrophies) {
    Show("BattleRoyale", {Crew(16)}, 7);
    EXPECT_EQ(Rows().size(), 16);
    EXPECT_THAT(RowsWith("First"), ElementsAre(1));
    EXPECT_THAT(RowsWith("Second"), ElementsAre(2));
    EXPECT_THAT(RowsWith("Third"), ElementsAre(3));
    // The line is drawn at the first row that loses trophies: 10 rows win, and 11 to 16 lose.
    EXPECT_THAT(RowsWith("Divider"), ElementsAre(11));
    EXPECT_THAT(RowsWith("TrophiesLost"), ElementsAre(11, 12, 13, 14, 15, 16));
    EXPECT_THAT(RowsWith("TrophiesWon").size(), 10);
    EXPECT_FALSE(IsSeen(*results, "TeamTrophy"));
    Show("BattleRoyale", {Crew(5)}, 7);
    EXPECT_EQ(Rows().size(), 5) << "rows of the battle before are hidden";
}

TEST_F(ResultsTest, AnEventTellsTheTrophiesThatItBrings) {
    std::string places = R"({ "Trophies": 48 })";
    // Each turn puts its comma in front, so the list stays valid JSON. It ends with twelve places:
    // 48 for the first and 5 for each of the others.
    for (int place = 2; place <= 12; ++place) places += R"(, { "Trophies": 5 })";
    TovakEngine::BaaS::RemoteConfigFacade::_pInstance()->ProcessConfigData(
        Extensions::TryParseJson(R"({ "RewardsEvents": [ )" + places + " ] }"));
    // The config has to be processed before this, for here the game data takes its values from it.
    GameData::_pInstance()->ReadRemoteConfig();
    for (const char* game : {"SkullHunt", "CoinDash", "ClassicDeathmatch"}) {
        Show(game, {Crew(12)}, 7);
        EXPECT_EQ(TextBelow(*Rows().at(0), "TrophiesWon"), "+48") << game;
        // 5 from the event less 2 makes 3. As the sum is above zero, the row counts as winning,
        // and no row may show a loss.
        EXPECT_EQ(TextBelow(*Rows().at(11), "TrophiesWon"), "+3") << "less the two that the twelfth loses";
        EXPECT_THAT(RowsWith("TrophiesLost"), IsEmpty());
    }
}

TEST_F(ResultsTest, TheScoreHasTheIconOfTheWayToFight) {
    for (const char* game : {"BattleRoyale", "SkullHunt"}) {
        // Only the score is filled in. The same screen shows two kinds of battle in turn, so the
        // icon has to follow the rules.
        Show(game, {{{._score = "1:15"}}}, 0);
        const SceneObject& shown = FindBelow(*Rows().at(0), "Score");
        EXPECT_EQ(shown.GetBelow<Label>()->Text(), "1:15");
        EXPECT_EQ(shown.transform().FindChild("Icon")->Object().Get<Image>()->GetSprite(),
                  RulesOf(game).GetGameTypeConfig()._scoreIcon);
    }
}

TEST_F(ResultsTest, OnlyTheButtonLeadsOn) {
    Show("BattleRoyale", {Crew(2)}, 7);
    bool isHandled = false;
    results->NotifyDeviceBackButtonPressed(isHandled);
    EXPECT_TRUE(isHandled);
    Game::RunFor(1);
    EXPECT_TRUE(results->_pIsShowing());
    EXPECT_EQ(continued, 0);
    // The second tap comes at once, before the screen could go, and must not call back again.
    for (int tap = 0; tap < 2; ++tap) results->_pTransContinueButton()->Object().GetBelow<Button>()->Click();
    EXPECT_EQ(continued, 1);
}

TEST_F(ResultsTest, MedalsRainOnThoseWhoEarnedThem) {
    const char* medals[] = {"GoldFx", "SilverFx", "BronzeFx"};
    // Each case holds the rules, the winner, the place from 0 and the index of the medal expected,
    // -1 for none. Place 2 gives index 2, bronze; place 3 is too late for a medal. First place
    // earns none either when nobody has won or when teams fight.
    const std::tuple<const char*, int, int, int> cases[] = {{"BattleRoyale", 7, 0, 0},
                                                            {"SkullHunt", 7, 2, 2},
                                                            {"BattleRoyale", 7, 3, -1},
                                                            {"BattleRoyale", -1, 0, -1},
                                                            {"CaptureTheFlag", 0, 0, -1}};
    for (const auto& [type, winner, place, medal] : cases) {
        Show(type, {Crew(4)}, winner, place);
        for (int i = 0; i < 3; ++i)
            EXPECT_EQ(Find(medals[i]).Get<ParticleSystem>()->IsPlaying(), i == medal) << type << place;
        // Hidden between the cases, so that each sees the screen arrive anew and not the medals of
        // the one before.
        Facades<ScreenFacade>::Instance()->ShowNoScreen(true, false);
        Game::RunFor(0.5f);
    }
}

TEST_F(ResultsTest, SomebodyWithoutAShipIsLeftOut) {
    // The fixture keeps no Messages of its own. This one must exist before the call to catch what
    // that reports.
    const Messages messages;
    EXPECT_THAT(Leaderboard::UserDatasToEntryDatas({nullptr}), IsEmpty());
    EXPECT_THAT(messages.problems, ElementsAre("userData is null!"));
}

TEST_F(ResultsTest, AWholeBattleEndsInResultsAndLoot) {
    ASSERT_TRUE(SetSail());
    // The limit is generous because the battle is left to run its course, with nobody at the helm.
    ASSERT_TRUE(Hand::WaitFor<ScreenResultsSeaBattle>(900));
    Game::RunFor(2);
    const auto rows = Rows();
    EXPECT_EQ(rows.size(), GameData::_pInstance()->_pNumberPlayersMax());
    const auto isOwn = [](const LeaderboardEntry* row) { return IsSeen(*row, "LocalPlayer"); };
    EXPECT_EQ(std::ranges::count_if(rows, isOwn), 1);
    EXPECT_NE(TextBelow(*rows[0], "Score"), "0:00");
    ASSERT_TRUE(Hand::Tap("Continue"));
    ASSERT_TRUE(Hand::WaitFor<ScreenLootCollected>());
    // The rewards need time to come in before they are looked for.
    Game::RunFor(8);
    EXPECT_FALSE(ScreenLootCollected::_pInstance()->Object().GetAllBelow<RewardUI>().empty());
    ASSERT_TRUE(Hand::Tap("Continue"));
    EXPECT_TRUE(Hand::WaitFor<ScreenLoadingGeneric>());
}

TEST_F(ResultsTest, NobodyIsCheeredWhenNoTeamHasScored) {
    // Chosen before the battle is set up, so that it is sailed under these rules.
    ControllerGameRules::_pInstance()->SetRules("CaptureTheFlag");
    ASSERT_TRUE(SetSail());
    Hand::GoBack();
    ASSERT_TRUE(Hand::WaitFor<ScreenYesNoPopup>());
    // Does the work of the host's message, with -1 for no winner, while the question is still up.
    ControllerNetworkGame::_pInstance()->MessageReceive_GameManagerHost_EndMatch(-1);
    Game::RunFor(1);
    ASSERT_TRUE(Hand::WaitFor<ScreenResultsSeaBattle>());
    Game::RunFor(1);
    EXPECT_FALSE(Hand::IsUp<ScreenYesNoPopup>()) << "whether to leave is asked no more";
    EXPECT_FALSE(IsSeen(*results, "RedWin") || IsSeen(*results, "BlueWin"));
    EXPECT_THAT(RowsWith("TrophiesWon"), IsEmpty());
}

TEST_F(ResultsTest, WhoLeavesAsTheBattleEndsGetsWhatItBroughtHim) {
    ASSERT_TRUE(SetSail());
    Game::RunFor(1);
    Hand::GoBack();
    ASSERT_TRUE(Hand::WaitFor<ScreenYesNoPopup>());
    ControllerNetworkGame::_pInstance()->MessageReceive_GameManagerHost_EndMatch(-1);
    // No time is run after the end of the match, so the question can still be answered. Yes must
    // then lead to the loot, as an end in the ordinary way would.
    ASSERT_TRUE(Hand::Tap("Yes"));
    EXPECT_TRUE(Hand::WaitFor<ScreenLootCollected>());
}

TEST_F(ResultsTest, NoSettingsLieOverThem) {
    ASSERT_TRUE(SetSail());
    Game::RunFor(1);
    ASSERT_TRUE(Hand::Tap("Settings") && Hand::WaitFor<ScreenSettings>());
    ControllerNetworkGame::_pInstance()->MessageReceive_GameManagerHost_EndMatch(-1);
    // One more popup goes up after the match has ended, so the results have to clear away both it
    // and the settings.
    ASSERT_TRUE(Hand::Tap("Credits") && Hand::WaitFor<ScreenWallOfTextPopup>());
    ASSERT_TRUE(Hand::WaitFor<ScreenResultsSeaBattle>());
    Game::RunFor(0.5f);
    EXPECT_FALSE(Facades<ScreenFacade>::Instance()->_pMoreThanOneFlowActive());
}

TEST_F(ResultsTest, NobodyIsAskedWhetherToLeaveAsTheyArrive) {
    ASSERT_TRUE(SetSail());
    Game::RunFor(1);
    const Ref<ControllerNetworkGame>& match = ControllerNetworkGame::_pInstance();
    match->MessageReceive_GameManagerHost_EndMatch(-1);
    // Catches the gap in which the match is already over but the results are not yet up. Going
    // back just then must not open a question that would lie over them.
    ASSERT_TRUE(Hand::Wait(5, [&] { return match->_pCurrentGameState() == ControllerNetworkGame::eState::RESULTS; }));
    Hand::GoBack();
    ASSERT_TRUE(Hand::WaitFor<ScreenResultsSeaBattle>());
    Game::RunFor(0.5f);
    EXPECT_FALSE(Facades<ScreenFacade>::Instance()->_pMoreThanOneFlowActive());
}

TEST_F(ResultsTest, TheTeamsGoByThemselves) {
    const Ref<ScreenLayerTeamBoards>& boards = ScreenLayerTeamBoards::_pInstance();
    boards->Configure(RulesOf("CaptureTheFlag"), {Crew(4), Crew(3)}, 3);
    Facades<ScreenFacade>::Instance()->ShowPopupOverlay(boards);
    Game::RunFor(0.1f);
    const auto rows = boards->Object().GetAllBelow<TeamEntry>();
    EXPECT_EQ(rows.size(), 7);
    for (const TeamEntry* row : rows)
        EXPECT_EQ(Extensions::FindChildDeep(row->transform(), "Offset")->LocalPosition().x, 0)
            << "on their way the second team's would cross the first's";
    // The boards are set to stay for 3 seconds: at 2.9 they still show, at 3.4 they must be gone.
    Game::RunFor(2.8f);
    EXPECT_TRUE(boards->_pIsShowing());
    Game::RunFor(0.5f);
    EXPECT_FALSE(boards->_pIsShowing()) << "whoever waits for that would wait for ever";
}

}  // namespace
