/*
 * Checks the tables of ships, crew, rewards and settings that are read through gameData, and the
 * helpers that shorten numbers and parse enums. Changes come in through setters, through the
 * player's profile or as JSON handed to a RemoteConfigFacade, and are read back through the
 * getters that the game data offers. The expected numbers depend on the data the fixture starts
 * with, so a change to those tables shows up in several tests at once.
 */
#include "online/config/RemoteConfigFacade.h"
#include "persistence/PlayerPrefsFacade.h"
#include "progression/Ability.h"
#include "progression/GlobalDefines.h"
#include "progression/TestPlayer.h"
#include "progression/ePowerUp.h"
#include "progression/eTeamId.h"

using testing::ElementsAre;

namespace {

struct GameDataTest : PlayerTest {};

TEST_F(GameDataTest, ShipsComeBeforeCrewInTheOrderOfTheirCatalogues) {
    const auto& objects = gameData._pLoadoutObjects();
    // Four ships at 0 to 3, then twelve crew at 4 to 15. Crew have their own index from 0 as well,
    // so 12 is just past their end.
    ASSERT_EQ(objects.size(), 16u);
    EXPECT_EQ(objects[3]->_pInternalId(), "Ship03_GreasyFleece");
    EXPECT_EQ(objects[4], gameData.GetCrewDataByInternalId("Crew01_FinnOFish"));
    EXPECT_EQ(objects[4]->_pCrewOrShip(), eCrewOrShip::CREW);
    // Lookups keep to their kind: a crew id finds no ship, although both stand in the same list.
    EXPECT_FALSE(gameData.GetShipDataByInternalId("Crew01_FinnOFish"));
    EXPECT_FALSE(gameData.GetCrewDataByIndex(12));
    EXPECT_TRUE(gameData.GetAbilityDataByInternalId(eAbility::SHIP_SHAPE));
}

TEST_F(GameDataTest, NamesOfBotsReturnOnlyWhenAllWereUsed) {
    const std::vector<std::string> all{"Anne", "Bess", "Calico", "Drake"};
    for (int round = 0; round < 2; ++round) {
        std::vector<std::string> names;
        for (int i = 0; i < 4; ++i) names.push_back(gameData.GetNextBotPlayerNickName());
        // The order is left open. What counts is that four calls give four different names, and
        // that the second round can use them all again.
        EXPECT_THAT(names, testing::UnorderedElementsAreArray(all));
    }
    gameData.RemovePlayerAiNameFromList("Bess");
    EXPECT_THAT(gameData._pPlayerNames(), testing::UnorderedElementsAre("Anne", "Calico", "Drake"));
    // "Bess" is already gone, and removing her again must do no harm. This empties the list, so
    // the next call has to fill it again before it can answer.
    for (const std::string& name : all) gameData.RemovePlayerAiNameFromList(name);  // those of another host's bots
    EXPECT_THAT(all, testing::Contains(gameData.GetNextBotPlayerNickName()));
}

TEST_F(GameDataTest, TablesAnswerBeyondTheirEnds) {
    using enum eArena;
    EXPECT_EQ(gameData.GetBRRewardsForPosition(1)._pCoins, 5);
    // Position 2 is past the last row and earns an empty reward instead of failing.
    EXPECT_EQ(gameData.GetBRRewardsForPosition(2), RewardBaseValues());
    EXPECT_EQ(gameData.GetEventsRewardsForPosition(0, true, false), RewardBaseValues());  // one row of two
    EXPECT_EQ(gameData.GetRewardsForKOTH(0), RewardBaseValues());
    EXPECT_EQ(gameData.GetRunnerRewards(LOST_LANDS), RewardBaseValues());
    EXPECT_EQ(gameData.TrophiesWonInArenaAtPosition(9, VOLCANO_COVE), 4);
    EXPECT_EQ(gameData.TrophiesLostOnDeathInArenaAtPosition(9, ARCTIC_ICE), 9);
    EXPECT_EQ(gameData.TrophiesLostOnDeathInArenaAtPosition(0, ARCTIC_ICE, true), 0);
    EXPECT_EQ(gameData.KOTHTrophiesWonLost(-1, true), 0);
    // Unlike the tables above, this one still pays outside its range: a count of -3 gets 3 coins,
    // and 50 gets 4.
    EXPECT_EQ(gameData.GetZombieRewards(-3)._pCoins, 3);
    EXPECT_EQ(gameData.GetZombieRewards(50)._pCoins, 4);
    EXPECT_EQ(gameData.GetSurvivorRewards(59.9f)._pCoins, 1);
    // A limit belongs to the higher step: 59.9 seconds still earn 1 coin, exactly 60 earn 2.
    EXPECT_EQ(gameData.GetSurvivorRewards(60)._pCoins, 2);
    EXPECT_EQ(gameData.GetMultiplierForChests(0), 1);
    EXPECT_EQ(gameData.GetMultiplierForChests(5), 1.5f);
    // Values outside the arenas, below the first as well as NUM_ARENAS, give 1, which leaves a
    // multiplied reward as it is.
    for (const auto& [arena, multiplier] :
         {std::pair{eArena(-1), 1}, {TROPICAL_SANDS, 1}, {LOST_LANDS, 10}, {NUM_ARENAS, 1}})
        EXPECT_EQ(GameData::ArenaMultiplier(arena), multiplier);
    EXPECT_EQ(gameData.GetTrophyUnlockForLoadoutObj("Crew7"), 0);
    EXPECT_EQ(gameData.GetTrophyUnlockForLoadoutObj("Crew9"), 0);
    EXPECT_EQ(gameData.GetNextLockedEventLoadoutObjForArena(TROPICAL_SANDS), "Crew6")
        << "a card that is gone is no prize";
}

TEST_F(GameDataTest, WhatIsNotThereIsNamedInTheLog) {
    Messages messages;
    EXPECT_EQ(gameData.GetTeamData(eTeamId::NONE)._color, Colour(0, 0, 0, 0));
    EXPECT_FALSE(gameData.GetAvatar(0)._sprite);
    EXPECT_EQ(gameData.GetRarityColor(eLoadoutObjectRarity::NUM_RARITIES), Colour(0, 0, 0, 0));
    // The list is compared in order, so it must match the order of the three calls above. No
    // avatars are loaded, which is why the range reads from 0 to -1.
    EXPECT_THAT(messages.problems, ElementsAre("Couldn't get team data for team ID \"NONE\"",
                                               "GameData.GetAvatar() - index 0 is out of range [0, -1]",
                                               "GameData.GetRarityData() - unsupported rarity: NUM_RARITIES"));
    EXPECT_EQ(gameData.GetRandomSkinTone(), Colour(255, 0, 255, 1));
    EXPECT_EQ(GameData::GetPowerUpColourFromType(ePowerUp::NUM_POWERUPS), Colour());
}

TEST_F(GameDataTest, SettingsAreKept) {
    gameData._pShipsWheelSteering(true);
    gameData._pSensitivity(0.95f);
    gameData._pNumberPlayersMax(20);
    EXPECT_EQ(TovakEngine::SaveSlotFacade::GetBool("gdss"), true);
    EXPECT_FALSE(gameData._pShipsWheelSteering());
    // The 20 asked for is cut to 16 before it is stored. It is kept in PlayerPrefsFacade and not
    // in the save slot.
    EXPECT_EQ(TovakEngine::PlayerPrefsFacade::GetInt("gdnp"), 16);
    EXPECT_FLOAT_EQ(gameData.GetAppliedSensitivity(), 0.1f);
    TovakEngine::SaveSlotFacade::SetCurrentSlot(1, true);
    Game::RunFor(0.1f);
    // The sensitivity belongs to the slot: the 0.95 set in the first one does not follow into slot
    // 1.
    EXPECT_EQ(gameData._pSensitivity(), 0);
}

TEST_F(GameDataTest, AServerChangesOnlyWhatFits) {
    // The message goes straight into ProcessConfigData, so no server is needed. It mixes usable
    // values with repeated keys, unknown or absent ids and values of the wrong type.
    SceneObject::Create("RemoteConfig")
        .Add<TovakEngine::BaaS::RemoteConfigFacade>()
        .ProcessConfigData(JsonNode::Parse(R"({
        "APIVersion": 0,
        "GlobalData": [ { "Key": "GD_ZDGM", "Value": 3 }, { "Key": "GD_ZDGM", "Value": 4 }, { "Key": "GD_IFSAO", "Value": 0 } ],
        "RewardsBattleRoyale": [ { "Coins": 7.9 }, { "Shards": "many" }, { "Coins": 1 } ],
        "LoadoutObjects": [ { "InternalId": "Nobody", "Speed": 1 }, { "Speed": 2 },
                            { "InternalId": "Crew02_Splinters", "Speed": 450 }, { "InternalId": "Crew02_Splinters", "Speed": 5 } ],
        "AbilityData": [ { "TimeCoolDown": 8, "Data02": 1.5 } ],
        "ShipSkinCosts": [ { "InternalId": "Ship00_DeadReconing", "Skin2": 250.9, "Skin3": "dear" },
                           { "InternalId": "Ship01_Huntmaster", "Skin2": 9 } ] })"));
    // The key came twice, with 3 and then 4, and the first one counts. The same goes for the two
    // speeds of Crew02_Splinters below.
    EXPECT_EQ(gameData._zombieDamageGiveModifier, 3);
    EXPECT_EQ(gameData._zombieDamageTakeModifier, 0.2f);
    EXPECT_TRUE(gameData._isFreeSailAlwaysOn);
    // Rows are matched by their place in the list. The 7.9 coins lose their fraction and become 7,
    // and the values that were not sent stay as they were.
    EXPECT_EQ(gameData.GetBRRewardsForPosition(0), RewardBaseValues(10, 7, 8));
    EXPECT_EQ(gameData.GetBRRewardsForPosition(1), RewardBaseValues(0, 5, 2));
    EXPECT_EQ(gameData.GetCrewDataByInternalId("Crew02_Splinters")->GetStat(eStat::SPEED, 1), 450);
    // The entry carries no id and so reaches this ability by its place, the first in the section.
    const Ref<Ability> ability = gameData.GetAbilityDataByInternalId(eAbility::SHIP_SHAPE);
    EXPECT_EQ(ability->_pTimeCoolDown(), 8);
    EXPECT_EQ(ability->_pUniqueData2(), 1.5f);
    const Ref<Ship> ship = gameData.GetShipDataByIndex(0);
    // "Skin2" is the skin at index 1, and its 250.9 is cut to 250. "Skin3" came as text, so index
    // 2 keeps its 200.
    EXPECT_EQ(ship->GetSkin(1)->_pCost(), 250);
    EXPECT_EQ(ship->GetSkin(2)->_pCost(), 200);
}

TEST_F(GameDataTest, AServerSpoilsNoBattle) {
    auto& facade = SceneObject::Create("RemoteConfig").Add<TovakEngine::BaaS::RemoteConfigFacade>();
    // Wraps one entry in a section of its own. Format fills only the numbered places, so the
    // braces of the JSON stay.
    const auto send = [&](const std::string& section, const std::string& content) {
        facade.ProcessConfigData(
            JsonNode::Parse(Format(R"({ "APIVersion": 0, "{0}": [ { {1} } ] })", section, content)));
    };
    const std::string ship = R"("InternalId": "Ship00_DeadReconing", )";
    const Messages messages;
    // Each row holds one value outside its limits and the tail of the message expected for it,
    // starting at the name inside the quotes. The common beginning is added in the loop.
    for (const auto& [section, content, problem] : std::vector<std::array<std::string, 3>>{
             {"AbilityData", R"("TimeCoolDown": -0.5)", "AbilityData.[0]._timeCoolDown', min=0, new=-0.5"},
             {"AbilityData", R"("TimeActive": 4000)", "AbilityData.[0]._timeActive', max=600, new=4000"},
             {"LoadoutObjects", ship + R"("Speed": -300)", "LoadoutObjects.[0]._statSpeed', min=0, new=-300"},
             {"LoadoutObjects", ship + R"("Health": 2147483647)",
              "LoadoutObjects.[0]._statHealth', max=1000, new=2147483647"},
             {"GlobalData", R"("Key": "GD_DPSOOB", "Value": -5)",
              "GameData._damagePerSecondOutOfBounds', min=0, new=-5"}}) {
        send(section, content);
        // back() on an empty vector is undefined, so the test has to stop here if nothing was
        // logged.
        ASSERT_FALSE(messages.problems.empty()) << content;
        EXPECT_EQ(messages.problems.back(), "[RemoteConfigFacade] Invalid value: var='" + problem);
    }
    // Exactly one message for each refused value. This is counted before the last send below,
    // which holds another bad one.
    EXPECT_EQ(messages.problems.size(), 5u);
    const Ref<Ship> spared = gameData.GetShipDataByIndex(0);
    EXPECT_EQ(spared->GetStat(eStat::SPEED, 1), 300);
    EXPECT_EQ(spared->GetStat(eStat::HEALTH, 1), 200);
    EXPECT_EQ(gameData._damagePerSecondOutOfBounds, 5);
    send("LoadoutObjects", ship + R"("Speed": 1000, "Health": -1)");  // the rest counts
    // `spared` was fetched before this send and still shows the new speed, so the ship is changed
    // in place and not replaced. The bad health in the same entry is refused on its own.
    EXPECT_EQ(spared->GetStat(eStat::SPEED, 1), 1000);
    EXPECT_EQ(spared->GetStat(eStat::HEALTH, 1), 200);
}

TEST_F(GameDataTest, StatsGrowWithTheLevel) {
    const Ref<Ship> ship = gameData.GetShipDataByIndex(0);
    const auto profile = ControllerPlayerProfile::_pInstance();
    EXPECT_EQ(ship->GetStatCurrent(eStat::SPEED), 300);
    profile->SetLoadoutObjectLevel(ship->_pInternalId(), 2);
    EXPECT_FLOAT_EQ(ship->GetStatCurrent(eStat::SPEED), 330);
    // Each level adds a tenth of the level before it, not of the base: 300, then 330, and a tenth
    // of 330 is the 33 still to come.
    EXPECT_FLOAT_EQ(ship->GetStatDeltaAfterNextUpgrade(eStat::SPEED), 33);
    EXPECT_FALSE(gameData.GetShipDataByIndex(1)->GetIsObjectAvailable());
    profile->UnlockLoadOutObj("Ship01_Huntmaster");
    profile->UnlockLoadOutObj("Ship03_GreasyFleece");
    EXPECT_TRUE(gameData.GetShipDataByIndex(1)->GetIsObjectAvailable());
    EXPECT_FALSE(gameData.GetShipDataByIndex(3)->GetIsObjectAvailable());  // not in the game
}

TEST(GlobalDefinesTest, LargeNumbersAreShortened) {
    using GlobalDefines::DoubleToFormattedString;
    // The unit is chosen before rounding: 999,999 is below a million, so it stays in K and rounds
    // up to 1,000.0. Numbers under a thousand get no decimal, and one too large for the known
    // units gives a word.
    for (const auto& [value, text] : std::vector<std::pair<double, std::string>>{{-5, "-5"},
                                                                                 {0, "0"},
                                                                                 {999, "999"},
                                                                                 {1500, "1.5K"},
                                                                                 {999'999, "1,000.0K"},
                                                                                 {2e6, "2.0M"},
                                                                                 {1e73, "MAXIMUM"}})
        EXPECT_EQ(DoubleToFormattedString(value), text);
    // The second argument goes between the number and its unit, so that the unit can be styled
    // apart.
    EXPECT_EQ(DoubleToFormattedString(1500, "<b>"), "1.5<b>K");
    // Case does not matter here, unlike in EventDataHelper::MapIdToArenaId.
    EXPECT_EQ(GlobalDefines::ParseEnum<eArena>("lava_falls"), eArena::LAVA_FALLS);
    EXPECT_EQ(GlobalDefines::LAYERMASK_SHIP_COLLISION, 0x800401);
    EXPECT_EQ(GlobalDefines::LAYERMASK_GROUND_CHECK, 0xC000);
}

}  // namespace
