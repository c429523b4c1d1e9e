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

constexpr int Nobody = -1;

struct DeathmatchTest : testing::Test {
    // By default after a match of half a second.
    RulesSeaClassicDM& Rules(bool isTeamGame, const std::string& seconds = "0.5") {
        sea.assets.Write("data/Short.json", std::string(R"({"RulesSeaClassicDM": {"_ruleData": {"_pGameTimer": )") +
                                                seconds + R"(, "_pIsTeamGame": )" + (isTeamGame ? "true" : "false") +
                                                "}}}");
        const Ref<RulesSeaClassicDM> rules = Resources::Load<RulesSeaClassicDM>("Short");
        rules->_OnMatchEnded = [this](int user) { winner = user; };
        return *rules;
    }
    static UserData& Captain(const ActorLogicBoat& ship) { return *ship._pActorDataBoat()->_pUserData(); }

    TestSea sea;
    UserData &bot = Captain(sea.Launch({40, 0, 0})), &other = Captain(sea.Launch({-40, 0, 0})),
             &player = Captain(sea.LaunchPlayer({0, 0, 40}));
    int winner = -2;
};

TEST_F(DeathmatchTest, MostShipsSunkWinsAndAmongEqualsThePlayer) {
    RulesSeaClassicDM& rules = Rules(false);
    EXPECT_EQ(rules.GetPlayersPosition(-1), 3) << "behind everybody, without a ship sunk";
    bot._pNumKills(3);
    other._pNumKills(2);
    player._pNumKills(2);
    EXPECT_EQ(rules.GetPlayersPosition(-1), 1);
    EXPECT_TRUE(rules.CheckEndCondition());
    EXPECT_EQ(winner, bot._pUserId());
    player._pNumKills(3);
    rules.CheckEndCondition();
    EXPECT_EQ(winner, player._pUserId());
}

TEST_F(DeathmatchTest, ATeamWinsTogether) {
    RulesSeaClassicDM& rules = Rules(true);
    player.SetTeam(0);
    for (UserData* user : {&bot, &other}) user->SetTeam(1);
    rules.CheckEndCondition();
    EXPECT_EQ(winner, Nobody);
    player._pNumKills(3);
    for (UserData* user : {&bot, &other}) user->_pNumKills(2);
    rules.CheckEndCondition();
    EXPECT_EQ(winner, 1);
}

struct TurnsHeard : Referable, MatchDisplay {
    TurnsHeard() { _display = this; }
    ~TurnsHeard() override { _display = nullptr; }
    void ShowTurn(const std::string& title, const std::string&, bool) override { turns.push_back(title); }

    std::vector<std::string> turns;
};

TEST_F(DeathmatchTest, ThePlayerHearsWhenTheLeadIsHisAndWhenItIsLost) {
    constexpr const char *Won = "IN_GAME_MESSAGING.EVENT_LEAD.TITLE", *Lost = "IN_GAME_MESSAGING.EVENT_LEAD_LOST.TITLE";
    RulesSeaClassicDM& rules = Rules(false, "600");
    TurnsHeard heard;
    rules.StartGameMode();
    const auto play = [&](float seconds) {
        for (; seconds > 0; seconds -= 0.1f) {
            sea.Run(0.1f);
            rules.UpdateRules();
        }
    };
    bot._pNumKills(1);
    play(12);
    EXPECT_TRUE(heard.turns.empty()) << "others lead";
    player._pNumKills(1);
    play(12);
    EXPECT_TRUE(heard.turns.empty()) << "level with another";
    player._pNumKills(2);
    play(12);
    EXPECT_EQ(heard.turns, std::vector<std::string>{Won});
    bot._pNumKills(3);
    play(12);
    EXPECT_EQ(heard.turns, (std::vector<std::string>{Won, Lost}));
}

struct RivalSeen : Referable, MatchDisplay {
    RivalSeen() { _display = this; }
    ~RivalSeen() override { _display = nullptr; }
    void ShowRival(const std::string& name, const std::string& ahead, const Ref<Sprite>&) override {
        rival = name + " " + ahead;
    }

    std::string rival;
};

TEST_F(DeathmatchTest, ThePlayerSeesWhomHeCanOvertakeNext) {
    RulesSeaClassicDM& rules = Rules(false, "600");
    RivalSeen seen;
    bot._pNumKills(9);
    other._pNumKills(3);
    player._pNumKills(1);
    rules.StartGameMode();
    EXPECT_EQ(seen.rival, "#2 " + other._pNickName() + " +2");
    player._pNumKills(4);
    rules.StartGameMode();
    EXPECT_EQ(seen.rival, " ") << "before him is only the first, whom he sees anyway";
}

struct CoinDashTest : testing::Test {
    CoinDashTest() { SceneObject::Create("Coins").Add<ControllerCoinGameMode>(); }

    ActorLogicBoat& Launch(Vec3 place) {
        ActorLogicBoat& ship = sea.Launch(place, 0, "Ship00_DeadReconing");
        ship._pController(std::make_unique<TestHelm>(Vec2()));
        return ship;
    }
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
    ActorLogicBoat &rich = Launch(Wreck), &poor = Launch(FarAway), &late = Launch(FarAway * 1.5f);
    rich._pActorMsgsBoat()->_pCoinSync(5);
    Sink(rich);
    EXPECT_EQ(Coins(rich), 0);
    EXPECT_EQ(SeaCoinObj::_pCoinsActive().size(), 5u);
    poor.Teleport(Wreck, Quat());
    sea.Run(1);
    EXPECT_EQ(Coins(poor), 5);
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
    EXPECT_EQ(Coins(left), 1);
    EXPECT_EQ(Coins(right), 1);
}

// Whoever only ever steers at it would else go round it for ever.
TEST_F(CoinDashTest, NobodyCirclesACoin) {
    constexpr Vec3 FarAway{0, 0, 150};
    ActorLogicBoat& loser = Launch(FarAway);
    for (const char* const name : {"Ship00_DeadReconing", "Ship01_Huntmaster", "Ship02_NeptunesPlague",
                                   "Ship03_GreasyFleece", "Ship04_TurtleShip", "Ship05_JaggedSpear"}) {
        ActorLogicBoat& ship = sea.Launch({0, 0, -100}, 0, name);
        const auto steer = [&](Vec3 way) { ship._pController(std::make_unique<TestHelm>(Vec2{way.x, way.z})); };
        for (const float beside : {6.f, 9.f, 12.f, 15.f}) {
            ship.Teleport({0, 0, -30}, Quat());
            steer(Vec3::Forward());
            while (ship._pPosition().z < 0) sea.Run(0.1f);  // at full speed
            const Vec3 coin{beside, 0, 0};
            const int before = Coins(ship);
            loser.Teleport(coin, Quat());
            ControllerCoinGameMode::_pInstance()->DropShipCoins(loser);
            loser.Teleport(FarAway, Quat());
            for (float time = 0; time < 12 && Coins(ship) == before; time += 0.1f) {
                steer((coin - ship._pPosition()).Normalised());
                sea.Run(0.1f);
            }
            EXPECT_EQ(Coins(ship), before + 1) << name << ", " << beside << " m beside it";
            ControllerCoinGameMode::_pInstance()->ReturnAllCoins();
        }
        ship.Teleport({100, 0, 100}, Quat());
        steer({});
    }
}

}  // namespace
