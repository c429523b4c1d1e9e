// The curse among ships of one machine.
#include <gtest/gtest.h>

#include "../ships/TestSea.h"
#include "actors/ActorMessagesBase.h"
#include "actors/MatchDisplay.h"
#include "match/RulesSeaCurse.h"
#include "net/ControllerNetworkUsers.h"

namespace {

// Plays the curse with four ships and checks who turns zombie, how the results are ordered and
// which team wins. The fixture launches the ships before it sets the teams and starts the mode.
// Run then moves time on while it keeps the ships apart and afloat, and Sink sends a death with or
// without a killer. HeardOfCurses counts announcements made in either of two ways; it registers
// itself as the display when it is made, so it has to exist before the messages that it should
// count.
struct HeardOfCurses : Referable, MatchDisplay {
    HeardOfCurses() { _display = this; }
    void ShowCurseMessage(const std::string&) override { ++count; }
    void ShowLocalisedBannerMessage(const std::string& title, const std::string&) override {
        count += title == "IN_GAME_MESSAGING.EVENT_CURSE_2.TITLE";
    }

    int count = 0;
};

struct CurseTest : testing::Test {
    CurseTest() {
        const std::string ship = "Ship00_DeadReconing";
        sea.LaunchPlayer({0, 0, 90}, 0, ship).SetRespawnTime(2);
        for (const float place : {0.f, 30.f, 60.f}) sea.Launch({0, 0, place}, 0, ship).SetRespawnTime(2);
        rules->_OnMatchEnded = [this](int team) { winner = team; };
        rules->SetTeams();
        rules->StartGameMode();  // now with all ships
    }
    // None comes near another, and the storm out there sinks none.
    void Run(float seconds) {
        for (; seconds > 0; seconds -= 0.02f) {
            // The place starts anew in each round, so the four ships are put back to 300, 600, 900
            // and 1200 along z, however far they have drifted.
            for (float place = 0; const auto& ship : ActorDataBoat::_pListBoats()) {
                ship->Teleport({0, 0, place += 300}, Vec3::Forward());
                ship->_pHealth(ship->_pHealthMax());
            }
            sea.Run(0.02f);
        }
    }
    using Users = std::vector<Ref<UserData>>;
    // Best first, as the results list them, and without users who have no ship assigned.
    Users Zombies() const { return rules->GetResultsOrder(RulesSeaCurse::ZOMBIE_TEAM); }
    Users Pirates() const { return rules->GetResultsOrder(RulesSeaCurse::PLAYER_TEAM); }
    void Sink(UserData& user, UserData* killer) {
        // The user needs a ship at this moment. An id of -1 means that nobody sank it.
        user._pActorAssigned()->_pActorMessages()->MessageSend_AllInstances_OnDeath(killer ? killer->_pAssignedActorId()
                                                                                           : -1);
        Run(0.1f);
    }

    TestSea sea{"Rules/Curse", TestSea::Ships::REAL};
    Ref<RulesSeaCurse> rules = Resources::Load<RulesSeaCurse>("Rules/Curse");
    int winner = -2;
};

TEST_F(CurseTest, StrikesOneAndNobodyElseByItself) {
    // The first curse falls about ten seconds after the start: 9.5 is just before it, 10.5 just
    // after.
    Run(9.5f);
    EXPECT_TRUE(Zombies().empty());
    Run(1);
    ASSERT_EQ(Zombies().size(), 1u);
    Run(25);
    ASSERT_EQ(Zombies().size(), 1u);
    Zombies().front()->_pAssignedActorId(-1);  // as if the ship were away
    EXPECT_TRUE(Zombies().empty());
    // The only zombie is gone, yet no pirate is struck in its stead.
    Run(25);
    EXPECT_TRUE(Zombies().empty());
    EXPECT_EQ(Pirates().size(), 3u);
}

TEST_F(CurseTest, CatchesWhomAZombieSinksUntilNobodyIsLeft) {
    const HeardOfCurses heard;
    Run(10.5f);
    const Ref<UserData> zombie = Zombies().front();
    // Kept from the beginning, so that the indexes still mean the same three users once some of
    // them have turned and Pirates() leaves them out.
    const Users pirates = Pirates();
    Sink(*pirates[0], pirates[1].Get());
    Sink(*pirates[1], nullptr);
    EXPECT_EQ(Pirates().size(), 3u) << "it comes from zombies only";
    Run(90);
    EXPECT_EQ(heard.count, 0) << "the first one is not told of";
    Sink(*pirates[0], zombie.Get());
    EXPECT_EQ(heard.count, 1);
    Run(5);
    Sink(*pirates[1], zombie.Get());
    EXPECT_EQ(Pirates(), Users{pirates[2]});
    EXPECT_FALSE(rules->CheckEndCondition());
    EXPECT_EQ(Zombies().back(), zombie) << "two ships are worth less than three half minutes afloat";
    rules->CompleteResults();
    EXPECT_EQ(zombie->_pNumKills(), 2);
    // He was sunk by the zombie after 10.5 + 0.1 + 0.1 + 90 seconds, which is within 5 of 100.
    EXPECT_NEAR(pirates[0]->_pTimeAlive(), 100, 5);
    EXPECT_GT(rules->Score(*pirates[2]), rules->Score(*pirates[0]));

    // The killer was a pirate himself at first; since he turned, he passes the curse on as well.
    Sink(*pirates[2], pirates[0].Get());
    EXPECT_TRUE(rules->CheckEndCondition());
    EXPECT_EQ(winner, RulesSeaCurse::ZOMBIE_TEAM);
}

TEST_F(CurseTest, LeavesNoPirateInTheResultsWhoseShipTurnsLater) {
    Run(10.5f);
    // The rules hear of these deaths directly and no ship gets a message, so all three still count
    // as pirates until CompleteResults.
    for (const Ref<UserData>& pirate : Pirates()) rules->OnShipDied(*pirate, Zombies().front().Get());
    EXPECT_EQ(Pirates().size(), 3u);
    rules->CompleteResults();
    EXPECT_TRUE(Pirates().empty());
}

TEST_F(CurseTest, IsOvercomeByOnePirateWhoHoldsOut) {
    Run(10.5f);
    EXPECT_FALSE(rules->CheckEndCondition());
    // Nobody sinks in these 210.5 seconds, and pirates who are still there at the end win.
    Run(200);
    EXPECT_TRUE(rules->CheckEndCondition());
    EXPECT_EQ(winner, RulesSeaCurse::PLAYER_TEAM);
}

}  // namespace
