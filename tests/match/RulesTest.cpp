// What the ways to fight tell of themselves.
#include <gtest/gtest.h>

#include "../ships/TestSea.h"
#include "net/UserData.h"
#include "runtime/core/Resources.h"
#include "ships/ActorMessagesBoat.h"

namespace {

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
