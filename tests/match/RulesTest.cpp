// What the ways to fight tell of themselves.
#include <gtest/gtest.h>

#include "../ships/TestSea.h"
#include "actors/MatchDisplay.h"
#include "net/UserData.h"
#include "runtime/core/Resources.h"
#include "ships/ActorMessagesBoat.h"

namespace {

struct HeardOfDuels : Referable, MatchDisplay {
    // Puts itself in the place of the display, so the rules have to be started after this object
    // is made.
    HeardOfDuels() { _display = this; }
    // The comparison adds 1 for the duel's title and 0 for other banners, so those do not disturb
    // the count.
    void ShowLocalisedBannerMessage(const std::string& title, const std::string&) override {
        count += title == "IN_GAME_MESSAGING.EVENT_BR_2.TITLE";
    }

    int count = 0;
};

// Three ships sail, so the first loss leaves two and brings the banner. Reporting the same user
// again must not bring a second one.
TEST(RulesTest, ADuelIsAnnouncedOnceThoughWhoWatchesLeaves) {
    TestSea sea{"NONE", TestSea::Ships::REAL};
    const HeardOfDuels heard;
    const std::string ship = "Ship00_DeadReconing";
    sea.LaunchPlayer({}, 0, ship);
    sea.Launch({40, 0, 0}, 0, ship);
    UserData& sunk = *sea.Launch({-40, 0, 0}, 0, ship)._pActorDataBoat()->_pUserData();
    const auto rules = Resources::Load<BaseSeaGameModeRules>("Rules/BattleRoyale");
    rules->StartGameMode();
    rules->OnShipDied(sunk, nullptr);
    EXPECT_EQ(heard.count, 1);
    rules->OnShipDied(sunk, nullptr);  // as the match tells of who leaves
    EXPECT_EQ(heard.count, 1);
}

// Four ships sail and two are sunk, which leaves two as in a duel. The player's own ship is among
// the sunk, so no banner may appear.
TEST(RulesTest, NobodyWhoHasJustBeenSunkIsOneOfTheLastTwo) {
    TestSea sea{"NONE", TestSea::Ships::REAL};
    const HeardOfDuels heard;
    const std::string ship = "Ship00_DeadReconing";
    UserData& player = *sea.LaunchPlayer({}, 0, ship)._pActorDataBoat()->_pUserData();
    UserData& next = *sea.Launch({-40, 0, 0}, 0, ship)._pActorDataBoat()->_pUserData();
    for (const float x : {40.f, 80.f}) sea.Launch({x, 0, 0}, 0, ship);
    const auto rules = Resources::Load<BaseSeaGameModeRules>("Rules/BattleRoyale");
    rules->StartGameMode();
    rules->OnShipDied(player, nullptr);
    rules->OnShipDied(next, nullptr);
    EXPECT_EQ(heard.count, 0);
}

// The values set here differ from each other, so a mode that reads the wrong one fails. Times are
// cut to whole seconds: 75.9 becomes 1:15, and 9 is filled up to 0:09. Two modes,
// ClassicDeathmatch and Curse, both show the 5 ships sunk.
TEST(RulesTest, EachPrintsItsOwnScore) {
    TestSea sea{"NONE", TestSea::Ships::REAL};
    const ActorLogicBoat& ship = sea.Launch({}, 0, "Ship00_DeadReconing");
    ActorMessagesBoat& synced = *ship._pActorMsgsBoat();
    synced._pSkullTimeSync(9);
    synced._pCoinSync(1234);
    synced._pFlagSync(2);
    UserData& user = *ship._pActorDataBoat()->_pUserData();
    user._pTimeAlive(75.9f);
    user._pNumKills(5);
    for (const auto& [game, score] : {std::pair("BattleRoyale", "1:15"),
                                      {"SkullHunt", "0:09"},
                                      {"CaptureTheFlag", "2"},
                                      {"ClassicDeathmatch", "5"},
                                      {"CoinDash", "1,234"},
                                      {"Curse", "5"}})
        EXPECT_EQ(Resources::Load<BaseSeaGameModeRules>(std::string("Rules/") + game)->ScoreText(user), score) << game;
}

}  // namespace
