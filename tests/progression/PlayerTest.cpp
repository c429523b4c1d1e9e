// Purse, profile, statistics, trophies and rewards of a player.
#include "progression/Achievement.h"
#include "progression/ControllerRewards.h"
#include "progression/Moments.h"
#include "progression/TestPlayer.h"
#include "progression/eGameModes.h"
#include "runtime/core/Random.h"

using testing::ElementsAre;
using TovakEngine::SaveSlotFacade;

namespace {

using Inventory = ControllerInventory;
using Stats = ControllerPlayerStats;

// The amounts lie in the save slot as text, so this covers both the writing and the reading of
// text that is no number.
TEST_F(PlayerTest, ThePurseIsKeptAsText) {
    std::vector<double> told;
    // The second call sets the amount that is already there, and the listener must not hear of it:
    // one entry in `told`, not two.
    Inventory::_OnCurrentyChangeSoft.Add([&](double amount) { told.push_back(amount); });
    Inventory::_pCurrencySoft(12.5);
    Inventory::_pCurrencySoft(12.5);
    EXPECT_THAT(told, ElementsAre(12.5));
    EXPECT_EQ(SaveSlotFacade::GetString("CI_CS"), "12.5");
    // Only one of the two purses is spoilt, to show that the unreadable one counts as 0 while the
    // other is still read as 7.
    SaveSlotFacade::SetString("CI_CS", "a lot");
    SaveSlotFacade::SetString("CI_CH", "7");
    Reload();
    EXPECT_EQ(Inventory::_pCurrencySoft(), 0);
    EXPECT_EQ(Inventory::_pCurrencyHard(), 7);
    EXPECT_EQ(SaveSlotFacade::GetString("CI_CS"), "a lot");  // not lost by reading it
}

// A ship's first skin, index 0, belongs to the player without being bought and is not counted
// among the unlocked ones.
TEST_F(PlayerTest, SkinsAreOwnedOnce) {
    EXPECT_TRUE(Inventory::GetShipSkinOwned("Ship01_Huntmaster", 0));
    // Owning the same skin twice must leave a single 2 in the stored list.
    for (int i = 0; i < 2; ++i) Inventory::SetShipSkinOwned("Ship00_DeadReconing", 2, true);
    // Adds a ship this game does not know, with a doubled index and one that is no number, and an
    // entry without any indices.
    SaveSlotFacade::SetString("CI_OSS", SaveSlotFacade::GetString("CI_OSS").value() + ";Ship09:1,1,x;broken");
    Reload();
    EXPECT_EQ(Inventory::GetNumShipSkinsUnlocked(), 1);
    Inventory::SetShipSkinOwned("Ship00_DeadReconing", 1, true);
    // Indices stand in the order in which they were acquired, hence 0,2,1. The unknown ship stays
    // with its doubled 1 reduced to one and the x dropped, and the entry "broken" is gone.
    EXPECT_EQ(SaveSlotFacade::GetString("CI_OSS"),
              "Ship00_DeadReconing:0,2,1;Ship01_Huntmaster:0;"
              "Ship02_NeptunesPlague:0;Ship03_GreasyFleece:0;Ship09:1");
    // Taking all skins away still leaves index 0, or the ship would have nothing to wear.
    Inventory::_pInstance()->SetAllSkinsOwned(false);
    EXPECT_EQ(Inventory::GetNumShipSkinsUnlocked(), 0);
    EXPECT_TRUE(Inventory::GetShipSkinOwned("Ship00_DeadReconing", 0));
}

TEST_F(PlayerTest, TheProfileComesBackInItsOrder) {
    // The same reference is used after each Reload below, which works because reloading fills the
    // existing profile anew.
    const auto profile = ControllerPlayerProfile::_pInstance();
    // Zero shards are no gift: the card must not become owned by them. The three shards below do
    // unlock it, at level 1.
    profile->AddLoadoutObjectShards("Crew7", 0);
    EXPECT_FALSE(profile->HasUnlockedLoadoutObj("Crew7"));
    profile->AddLoadoutObjectShards("Crew7", 3);
    profile->UnlockLoadOutObj("Crew5");
    profile->SetLoadoutObjectLevel("Crew5", 4);
    profile->AddTrophies(30);
    // Cards are written in the order in which the player got them, not in that of the game data:
    // Crew7 came before Crew5.
    const std::string saved = R"({"Lop":[{"Iid":"Crew7","Plv":1,"Shd":3},{"Iid":"Crew5","Plv":4,"Shd":0}],"Tpy":30})";
    EXPECT_EQ(SaveSlotFacade::GetString("CPP_LOP"), saved);
    Reload();
    // Saving straight after loading has to give the same text, or each start of the game would
    // change the save a little.
    profile->SaveData();
    EXPECT_EQ(SaveSlotFacade::GetString("CPP_LOP"), saved);
    EXPECT_FALSE(profile->CanUpgrade("Crew5"));
    // With 10 shards and 50 gold per level, 4 × 10 = 40 shards and 4 × 50 = 200 gold are just
    // enough at level 4. Before, the player had neither.
    profile->AddLoadoutObjectShards("Crew5", 40);
    Inventory::_pCurrencySoft(200);
    EXPECT_TRUE(profile->CanUpgrade("Crew5"));

    // Each row holds a stored text, the level then read for Crew5 and the trophies. Text that
    // cannot be parsed gives a fresh profile, an unreadable level counts as 1, entries without an
    // id or of the wrong kind are passed over, and 2000000000 is cut to 1000. Trophies that are no
    // number read as -1, missing ones as 0.
    for (const auto& [text, level, trophies] :
         std::vector<std::tuple<std::string, int, int>>{{"{ broken", 1, 0},
                                                        {R"({"Tpy":"x"})", 1, -1},
                                                        {R"({"Lop":[{},{"Iid":"Crew5","Plv":"x"},7]})", 1, 0},
                                                        {R"({"Lop":[{"Iid":"Crew5","Plv":2000000000}]})", 1000, 0},
                                                        {R"({"Lop":[{"Iid":"Crew5","Plv":6}]})", 6, 0}}) {
        SaveSlotFacade::SetString("CPP_LOP", text);
        Reload();
        EXPECT_EQ(profile->GetLoadoutObjectLevel("Crew5"), level) << text;
        EXPECT_EQ(ControllerPlayerProfile::_pTrophyCount(), trophies) << text;
    }
}

// The first unlock gives "Crew ", the second nothing. Of the levels 4, 4 and 2 only the first is
// higher than what was reached before, so "Crew4 " follows once; becoming owned at level 1 is not
// told as a rise.
TEST_F(PlayerTest, ANewCardAndAHigherLevelAreToldOnce) {
    std::string told;
    Moments::_OnUnlocked.Add([&](const std::string& id) { told += id + " "; });
    Moments::_OnLevelUp.Add([&](const std::string& id, int level) { told += id + ToText(level) + " "; });
    const auto profile = ControllerPlayerProfile::_pInstance();
    for (int i = 0; i < 2; ++i) profile->UnlockLoadOutObj("Crew");
    for (const int level : {4, 4, 2}) profile->SetLoadoutObjectLevel("Crew", level);
    EXPECT_EQ(told, "Crew Crew4 ");
}

TEST_F(PlayerTest, TrophiesLeadThroughTheArenas) {
    const auto road = ControllerTrophyRoad::_pInstance();
    EXPECT_EQ(gameData.GetTitleSceneToLoad(), "TitleScreen3D");
    // 100 is the first number of the second level, so the lower bound of a range belongs to it.
    road->AwardTrophies(100);
    EXPECT_EQ(gameData.GetArenaForMode(eGameModes::RANKED_MODE), eArena::VOLCANO_COVE);
    // A custom game keeps the first arena whatever the trophies are.
    EXPECT_EQ(gameData.GetArenaForMode(eGameModes::CUSTOM_GAME), eArena::TROPICAL_SANDS);
    EXPECT_EQ(gameData.GetTitleSceneToLoad(), "TitleScreen3D_Volcano_Cove");
    EXPECT_TRUE(road->IsArenaUnlocked(eArena::VOLCANO_COVE));
    EXPECT_FALSE(road->IsArenaUnlocked(eArena::ARCTIC_ICE));
    // The level runs from 100 to 200, so 150.5 gives (150.5 - 100) / 100 = 0.505. Levels are
    // counted from 0.
    const auto progress = road->GetLevelIdxAndProgress(150.5f);
    EXPECT_EQ(progress.levelIdx, 1);
    EXPECT_FLOAT_EQ(progress.normProgress, 0.505f);
    // 100 + 1000 is cut to 400, the end of the last range, and the highest amount on record
    // follows the cut number.
    road->AwardTrophies(1000);
    EXPECT_EQ(ControllerPlayerProfile::_pTrophyCount(), 400);
    EXPECT_EQ(Stats::GetHighestTrophyAmount(), 400);
    EXPECT_EQ(road->TryGetTrophyDataForNumTrophies(401)->_pArenaId, eArena::ARCTIC_ICE);  // open upwards
    EXPECT_EQ(road->GetNormProgressWithinCurrentLevel(), 0);
    // The sign does not matter: -350 takes 350 away, 400 - 350 = 50. The next loss is larger than
    // what is left and stops at 0.
    road->LoseTrophies(-350);
    EXPECT_EQ(ControllerPlayerProfile::_pTrophyCount(), 50);
    road->LoseTrophies(60);
    EXPECT_EQ(ControllerPlayerProfile::_pTrophyCount(), 0);
    EXPECT_TRUE(road->ValidateLevelRanges());
}

// Two values lie beyond what this data knows: an avatar index without a face and 900 trophies
// where the road ends at 400. They may be shown differently but must not be overwritten.
TEST_F(PlayerTest, WhatANewerGameGaveIsKeptByAnOlderOne) {
    SaveSlotFacade::SetInt("CPP_SAI", 99);
    SaveSlotFacade::SetString("CPP_LOP", R"({"Tpy":900})");
    Reload();
    EXPECT_EQ(ControllerPlayerProfile::_pInstance()->_pAvatarIndex(), 0) << "here nobody has that face";
    ControllerTrophyRoad::_pInstance()->AwardTrophies(10);
    // The award neither raises the 900 nor cuts it to the 400 at which the road ends; a loss,
    // below, counts down from the true number.
    EXPECT_EQ(ControllerPlayerProfile::_pTrophyCount(), 900);
    ControllerTrophyRoad::_pInstance()->LoseTrophies(5);
    EXPECT_EQ(ControllerPlayerProfile::_pTrophyCount(), 895);
    // The index was read as 0, yet the stored 99 is untouched, so the newer game finds its face
    // again.
    EXPECT_EQ(SaveSlotFacade::GetInt("CPP_SAI"), 99);
}

TEST_F(PlayerTest, CountersAreStoredAtOnce) {
    Stats::RegisterCrewMemberUsed("Crew5");
    Stats::RegisterCrewMemberUsed("Crew3");
    Stats::RegisterEventCompleted(eGameTypes::HUNT);
    Stats::RegisterDistanceSailed(1.5f);
    // Read from the save slot without any call to save in between.
    EXPECT_EQ(SaveSlotFacade::GetInt("STAT_EVENT_COMPLETED_HUNT"), 1);
    // Both were used once. Crew3 wins because it stands earlier in the game data, although Crew5
    // was registered first.
    EXPECT_EQ(Stats::GetFavouriteCrewMember()->_pInternalId(), "Crew3");  // the earlier one of equals
    EXPECT_FALSE(Stats::GetFavouriteShip());
    // Begins here, so that only the two refused calls below are collected: a crew member's id
    // given as a ship, and a type that is no game.
    Messages messages;
    Stats::RegisterShipUsed("Crew5");
    Stats::RegisterEventCompleted(eGameTypes::NONE);
    EXPECT_THAT(messages.problems, ElementsAre("Invalid ship id: \"Crew5\"", "Invalid game type: \"NONE\""));
    Stats::ResetAll();
    // The counters are read again from the slot, which shows that the reset was stored and not
    // merely done in memory.
    Reload();
    EXPECT_EQ(Stats::GetNumEventsCompleted(eGameTypes::HUNT), 0);
    EXPECT_EQ(Stats::GetDistanceSailedMetres(), 0);
}

// Writes rewards as "type value id; " so that a whole chest can be compared with one string.
// Without an id its leading space is left out too.
std::string Text(const std::vector<Reward>& rewards) {
    std::string text;
    for (const Reward& reward : rewards)
        text += Format("{0} {1}{2}; ", reward._type, reward._pValueMultiplied(),
                       reward._subIdString.empty() ? "" : " " + reward._subIdString);
    return text;
}

TEST_F(PlayerTest, AFinishedBattleIsWorthShardsGoldTrophiesAndCards) {
    // Crew5 could be won in the first arena as well. Owning it already keeps it out of the chest,
    // as does the name "Nobody", which no card has.
    ControllerPlayerProfile::_pInstance()->UnlockLoadOutObj("Crew5");
    const RewardChest won = ControllerRewards::GetChestRewardFromBattleRoyalFinish(1);
    EXPECT_EQ(won._tier, eChestTiers::LEGENDARY);
    // Ten shards each go to the ship and the two crew members of the loadout; 50 gold and 8
    // trophies come from the first entry of the battle rewards. The cards follow last, with the
    // value 0.
    EXPECT_EQ(Text(won._rewards),
              "SHIP_SHARD 10 Ship00_DeadReconing; CREW_SHARD 10 Crew01_FinnOFish; CREW_SHARD 10 Crew02_Splinters; "
              "CURRENCY_SOFT_GOLD 50; TROPHY 8; CREW 0 Crew7; SHIP 0 Ship01_Huntmaster; ");
    ControllerRewards::GiveRewardsToPlayer(won._rewards);
    EXPECT_EQ(Inventory::_pCurrencySoft(), 50);
    EXPECT_TRUE(gameData.GetShipDataByInternalId("Ship01_Huntmaster")->GetIsObjectAvailable());
    // Only the first two places have rewards in this data, so the ninth gets an empty chest.
    EXPECT_EQ(Text(ControllerRewards::GetChestRewardFromBattleRoyalFinish(9)._rewards), "");
    // The second place's 5 gold and 2 trophies, and the card that the tutorial gives, even though
    // the player has it already.
    EXPECT_EQ(Text(ControllerRewards::GetRewardFromFTUEFinish(2)), "CURRENCY_SOFT_GOLD 5; TROPHY 2; CREW 0 Crew5; ");

    // The second place is worth 5 gold and 2 trophies in the first arena; twice that is 10 and 4.
    ControllerTrophyRoad::_pInstance()->AwardTrophies(100);  // twice as much in the second arena
    EXPECT_EQ(Text(ControllerRewards::GetRewardFromBattleRoyalFinish(2)), "CURRENCY_SOFT_GOLD 10; TROPHY 4; ");
}

// The roll goes to the first card that exists and is not yet owned. "Nobody" is passed over, Crew6
// has a chance of -1 and fails, and Crew8 with its 100 gets no try. Once Crew6 is owned the roll
// moves on to Crew8 and wins.
TEST_F(PlayerTest, AnEventHasOneRollForOneCard) {
    EXPECT_EQ(Text(ControllerRewards::GetRewardFromEvents(0, false, false)), "CURRENCY_SOFT_GOLD 9; ");  // for Crew6
    ControllerPlayerProfile::_pInstance()->UnlockLoadOutObj("Crew6");
    EXPECT_EQ(Text(ControllerRewards::GetRewardFromEvents(0, false, false)), "CURRENCY_SOFT_GOLD 9; CREW 0 Crew8; ");
}

TEST_F(PlayerTest, ChestsAreSoldOneByOneOrTogether) {
    // Three chests with one island's worth in each, against one chest holding three below. The
    // statistics count chests, so 3 + 1 = 4 are sold.
    EXPECT_EQ(ControllerRewards::GetChestsFromChestIslands(3, 1).size(), 3u);
    const auto together = ControllerRewards::GetChestsFromChestIslands(1, 3);
    // Two shards per island chest times the third multiplier, 1.5, make 3. The cut after 35
    // characters ends on the first letter of the next reward, so the rest is left open.
    EXPECT_EQ(Text(together.at(0)._rewards).substr(0, 35), "SHIP_SHARD 3 Ship00_DeadReconing; C");
    EXPECT_EQ(Stats::GetChestsSold(), 4);
    ControllerLoadout::ClearLoadoutObjectByType(eLoadOutObject::CREW_1);  // nobody there to have them
    for (const Reward& reward : ControllerRewards::GetRewardFromIslandChest(1))
        EXPECT_NE(reward._subIdString, "INVALID");
}

TEST(RewardTest, LikeIsAddedToLike) {
    using enum eRewardType;
    // Gold is 10 × 2 + 5 × 3 = 35. Crew A has 1, and 3 × 1.45 = 4.35 rounds to 4, so it gets 5. A
    // sum takes the place of the first reward of its kind.
    const std::vector<Reward> rewards = {{CURRENCY_SOFT_GOLD, 10, 2, 0, ""},
                                         {CREW_SHARD, 1, 1, 0, "A"},
                                         {SHIP_SHARD, 2, 1, 0, "B"},
                                         {CURRENCY_SOFT_GOLD, 5, 3, 0, ""},
                                         {CREW_SHARD, 3, 1.45f, 0, "A"}};  // 4: halves are for money
    EXPECT_EQ(Text(Reward::CombineRewards(rewards, false)), "CURRENCY_SOFT_GOLD 35; CREW_SHARD 5 A; SHIP_SHARD 2 B; ");
    // With the second argument set, shards are added up whosever they are: 5 for A and 2 for B
    // make 7, under the type that came first and without an id.
    EXPECT_EQ(Text(Reward::CombineRewards(rewards, true)), "CURRENCY_SOFT_GOLD 35; CREW_SHARD 7; ");
}

// Whatever players do, in whatever order, and whenever the game ends, nothing is paid twice, lost or below zero.
class LivesTest : public PlayerTest, public testing::WithParamInterface<int> {
protected:
    // An upgrade as the screens do it.
    void Upgrade(const std::string& id) {
        // Level, gold and shards are all reckoned from the level before the rise. That level is
        // kept in a variable, since `_spent` is booked after the new one is set and must use the
        // old price.
        const auto profile = ControllerPlayerProfile::_pInstance();
        if (!profile->CanUpgrade(id)) return;
        const int level = profile->GetLoadoutObjectLevel(id);
        Inventory::_pCurrencySoft(Inventory::_pCurrencySoft() - gameData.GetCostToUpgradePowerLevel(level));
        profile->SetLoadoutObjectShards(
            id, profile->GetLoadoutObjectShards(id) - gameData.GetShardsRequiredToUpgradePowerLevel(level));
        profile->SetLoadoutObjectLevel(id, level + 1);
        _spent += gameData.GetCostToUpgradePowerLevel(level);
    }
    void Buy(const Ref<Ship>& ship, int skin) {
        const double cost = ship->GetSkin(skin)->_pCost();
        // The seeds ask for skins blindly, so an owned or too dear one is simply passed over and
        // books nothing.
        if (Inventory::GetShipSkinOwned(*ship, skin) || Inventory::_pCurrencySoft() < cost) return;
        Inventory::_pCurrencySoft(Inventory::_pCurrencySoft() - cost);
        Inventory::SetShipSkinOwned(*ship, skin, true);
        ControllerLoadout::SetShipSkinIdx(*ship, skin, true, true);
        _spent += cost;
    }
    // The test's own books. They are kept outside the game, live through a Reload and start at
    // zero like the purse, so the purse must equal their difference after each step.
    double _earned = 0, _spent = 0;
};

TEST_P(LivesTest, EndConsistent) {
    // The seed comes from the parameter, so a failing life can be repeated step by step.
    Random::Seed(uint64_t(GetParam()));
    // Draws from the 16 cards of the test data, four ships and twelve crew members, owned or not;
    // Upgrade sorts out those that cannot rise.
    const auto anyObject = [&] { return gameData._pLoadoutObjects()[size_t(Random::Int(0, 16))]->_pInternalId(); };
    for (int step = 0; step < 400; ++step) {
        switch (Random::Int(0, 6)) {
            case 0: {
                const auto chest = ControllerRewards::GetChestRewardFromBattleRoyalFinish(Random::Int(1, 17));
                // Booked before the chest is given, and with the multiplied value, as that is what
                // reaches the purse.
                for (const Reward& reward : chest._rewards)
                    if (reward._type == eRewardType::CURRENCY_SOFT_GOLD) _earned += double(reward._pValueMultiplied());
                ControllerRewards::GiveRewardsToPlayer(chest._rewards);
                break;
            }
            case 1: Upgrade(anyObject()); break;
            case 2: Buy(gameData.GetShipDataByIndex(0), Random::Int(1, 3)); break;
            case 3: ControllerLoadout::LoadSavedLoadout(Random::Int(0, 3)); break;
            case 4: ControllerTrophyRoad::_pInstance()->LoseTrophies(Random::Int(0, 20)); break;
            // Whatever had not yet been stored is lost here, and the comparison below fails in
            // this very step.
            case 5: Reload(); break;  // the game has ended and begun again
        }
        // Exact comparison is right here, as the gold comes in whole numbers or halves, which a
        // double holds without rounding.
        ASSERT_EQ(Inventory::_pCurrencySoft(), _earned - _spent) << step;
        ASSERT_GE(Inventory::_pCurrencySoft(), 0);
        ASSERT_GE(ControllerPlayerProfile::_pTrophyCount(), 0);
        for (const auto& object : gameData._pLoadoutObjects())
            ASSERT_GE(ControllerPlayerProfile::_pInstance()->GetLoadoutObjectShards(object->_pInternalId()), 0);
        // "INVALID" is the id given where no card is; it must never end up among the player's
        // cards.
        ASSERT_FALSE(ControllerPlayerProfile::_pInstance()->HasUnlockedLoadoutObj("INVALID"));
    }
}
// Four lives, with the seeds 0 to 3; the end of the range is not included.
INSTANTIATE_TEST_SUITE_P(Seeds, LivesTest, testing::Range(0, 4));

}  // namespace
