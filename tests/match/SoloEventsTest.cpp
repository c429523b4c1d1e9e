// Events in which every ship gathers something for itself.
#include <gtest/gtest.h>

#include "../ships/TestSea.h"
#include "actors/MatchDisplay.h"
#include "match/ControllerCoinGameMode.h"
#include "match/RulesSeaClassicDM.h"
#include "match/RulesSeaCoinDash.h"
#include "match/SeaCoinObj.h"
#include "net/ControllerNetworkUsers.h"
#include "ships/ActorMessagesBoat.h"

namespace {

// What the rules report in place of a user or team when the match ends in a draw.
constexpr int Nobody = -1;

// Takes the place of the display and keeps the last position it was told.
struct ShownPlace : Referable, MatchDisplay {
    ShownPlace() { _display = this; }
    void SetPlayerPosition(int position) override { place = position; }

    int place = 0;
};

struct DeathmatchTest : testing::Test {
    // After a match of half a second.
    RulesSeaClassicDM& Rules(bool isTeamGame) {
        // Writes an asset that sets only the length and the kind of game, so each test can choose
        // whether teams play. It must be written before it is loaded by its name on the next line.
        sea.assets.Write("data/Short.json",
                         std::string(R"({"RulesSeaClassicDM": {"_ruleData": {"_pGameTimer": 0.5, "_pIsTeamGame": )") +
                             (isTeamGame ? "true" : "false") + "}}}");
        const Ref<RulesSeaClassicDM> rules = Resources::Load<RulesSeaClassicDM>("Short");
        // The reported number is a user's id, or the number of a team in a team game.
        rules->_OnMatchEnded = [this](int user) { winner = user; };
        return *rules;
    }
    static UserData& Captain(const ActorLogicBoat& ship) { return *ship._pActorDataBoat()->_pUserData(); }

    TestSea sea;
    // These are launched while the fixture is built, so sea has to be declared before them.
    UserData &bot = Captain(sea.Launch({40, 0, 0})), &other = Captain(sea.Launch({-40, 0, 0})),
             &player = Captain(sea.LaunchPlayer({0, 0, 40}));
    // Differs from Nobody, so a match that never ended can be told from a draw.
    int winner = -2;
};

TEST_F(DeathmatchTest, MostShipsSunkWinsAndAmongEqualsThePlayer) {
    RulesSeaClassicDM& rules = Rules(false);
    EXPECT_EQ(rules.GetPlayersPosition(-1), 3) << "behind everybody, without a ship sunk";
    bot._pNumKills(3);
    other._pNumKills(2);
    player._pNumKills(2);
    // Places count from 0 here: only bot with its 3 is ahead, and other with the same 2 as the
    // player is not counted.
    EXPECT_EQ(rules.GetPlayersPosition(-1), 1);
    EXPECT_TRUE(rules.CheckEndCondition());
    EXPECT_EQ(winner, bot._pUserId());
    player._pNumKills(3);
    rules.CheckEndCondition();
    // Both have 3 now, and the tie goes to the player, though bot had them first.
    EXPECT_EQ(winner, player._pUserId());
}

TEST_F(DeathmatchTest, WhoeverHasSunkNobodyIsShownAsTheLast) {
    const ShownPlace shown;
    RulesSeaClassicDM& rules = Rules(false);
    // A sunk ship makes the rules send the player's place to the display, even when the player had
    // no part in it.
    rules.OnShipDied(bot, &other);
    EXPECT_EQ(shown.place, 3);
    player._pNumKills(1);
    rules.OnShipDied(bot, &player);
    EXPECT_EQ(shown.place, 1);
}

TEST_F(DeathmatchTest, ATeamWinsTogether) {
    RulesSeaClassicDM& rules = Rules(true);
    player.SetTeam(0);
    for (UserData* user : {&bot, &other}) user->SetTeam(1);
    rules.CheckEndCondition();
    // Neither team has sunk a ship, and unlike among single captains the tie does not go to the
    // player.
    EXPECT_EQ(winner, Nobody);
    player._pNumKills(3);
    // The team's ships are added up: 2 + 2 = 4 beats the player's 3, though nobody has sunk more
    // alone. The winner is then the team's number, 1.
    for (UserData* user : {&bot, &other}) user->_pNumKills(2);
    rules.CheckEndCondition();
    EXPECT_EQ(winner, 1);
}

struct CoinDashTest : testing::Test {
    // Runs after sea and rules are made, since members are initialised before the body of the
    // constructor.
    CoinDashTest() { SceneObject::Create("Coins").Add<ControllerCoinGameMode>(); }

    // Held still, the ships come to the coins only when a test moves them.
    ActorLogicBoat& Launch(Vec3 place) { return sea.HoldStill(sea.Launch(place)); }
    // The ship is told of its death first and the rules after that, as both have a part in it. The
    // short run lets the coins appear before a test counts them.
    void Sink(const ActorLogicBoat& ship) {
        ship._pActorMessages()->MessageSend_AllInstances_OnDeath(-1);
        rules->OnShipDied(*ship._pActorDataBoat()->_pUserData(), nullptr);
        sea.Run(0.1f);
    }
    static int Coins(const ActorLogicBoat& ship) { return ship._pActorMsgsBoat()->_pCoinSync(); }

    TestSea sea{"NONE", TestSea::Ships::REAL};
    Ref<RulesSeaCoinDash> rules = Resources::Load<RulesSeaCoinDash>("Rules/CoinDash");
};

TEST_F(CoinDashTest, WhoSinksSpillsAllCoinsAndWhoComesTakesThem) {
    constexpr Vec3 Wreck{0, 0, 60}, FarAway{0, 0, -60};
    // The other two wait at z = -60 and z = -90, far from the wreck at z = 60, so neither takes a
    // coin before it is moved there.
    ActorLogicBoat &rich = Launch(Wreck), &poor = Launch(FarAway), &late = Launch(FarAway * 1.5f);
    rich._pActorMsgsBoat()->_pCoinSync(5);
    Sink(rich);
    EXPECT_EQ(Coins(rich), 0);
    EXPECT_EQ(SeaCoinObj::_pCoinsActive().size(), 5u);
    poor.Teleport(Wreck, Quat());
    sea.Run(1);
    EXPECT_EQ(Coins(poor), 5);
    // Comes to the same place after poor has taken all 5, so it shows that no coin is paid out a
    // second time.
    late.Teleport(Wreck, Quat());
    sea.Run(1);
    EXPECT_EQ(Coins(late), 0);
    EXPECT_TRUE(SeaCoinObj::_pCoinsActive().empty());
    EXPECT_EQ(rules->GetResultsOrder(-1).front(), poor._pActorDataBoat()->_pUserData());
}

TEST_F(CoinDashTest, ShipsThatComeTogetherShareACoin) {
    constexpr Vec3 Wreck{0, 0, 60};
    ActorLogicBoat &wreck = Launch(Wreck), &left = Launch({20, 0, 0}), &right = Launch({-20, 0, 0});
    Sink(wreck);  // even a poor ship leaves one
    for (ActorLogicBoat* ship : {&left, &right}) ship->Teleport(Wreck, Quat());
    sea.Run(1);
    // The wreck left a single coin, yet both ships get 1: a coin reached by two at once counts for
    // each of them.
    EXPECT_EQ(Coins(left), 1);
    EXPECT_EQ(Coins(right), 1);
}

TEST_F(CoinDashTest, AShipThatSinksAllTheTimeDoesNotFillTheSea) {
    const ActorLogicBoat& ship = Launch({0, 0, 60});
    // Ten deaths with 300 coins each would make 3000. No time passes in between, so nothing is
    // collected and the 360 are what the rules allow to lie about.
    for (int i = 0; i < 10; ++i) {
        ship._pActorMsgsBoat()->_pCoinSync(300);
        rules->OnShipDied(*ship._pActorDataBoat()->_pUserData(), nullptr);
    }
    EXPECT_EQ(SeaCoinObj::_pCoinsActive().size(), 360u);
}

}  // namespace
