/*
 * Writes a small game's data as JSON into the test's assets and starts the game on it. Authored
 * gives the content of one data file by its name, and Begin writes those files, the player names
 * and a single start scene before the game starts. The files refer to each other by name, so a
 * file has to be written under the name that the GameData text uses for it. The numbers are small
 * and round because the tests reckon with them: a changed price or range here changes what they
 * expect.
 */
#include "progression/TestPlayer.h"

namespace {

// Picks the text by name; any name not asked for above the last return gets the GameData text.
std::string Authored(const std::string& data) {
    if (data == "ShipData")
        return R"({ "ShipData": { "_ships": [
            { "_internalId": "Ship00_DeadReconing", "_statSpeed": 300, "_statHealth": 200, "_statDamage": 100,
              "_abilityGranted": "SHIP_SHAPE", "_skins": [ {}, { "_cost": 100 }, { "_cost": 200 } ] },
            { "_internalId": "Ship01_Huntmaster", "_isLockedFromStart": true, "_skins": [ {} ] },
            { "_internalId": "Ship02_NeptunesPlague", "_isLockedFromStart": true },
            { "_internalId": "Ship03_GreasyFleece", "_isContentAvailable": false } ] } })";
    if (data == "CrewData") {
        // Two members that are free from the start, then Crew2 to Crew11 added by the loop and
        // locked: twelve in all.
        std::string crew = R"({ "_internalId": "Crew01_FinnOFish", "_statSpeed": 100 },
                              { "_internalId": "Crew02_Splinters", "_statSpeed": 200 })";
        for (int i = 2; i < 12; ++i)
            crew += ", {\"_internalId\": \"Crew" + ToText(i) + "\", \"_isLockedFromStart\": true}";
        return R"({ "CrewData": { "_crews": [ )" + crew + " ] } }";
    }
    if (data == "AbilityData")
        return R"({ "AbilityData": { "_abilitites": [ { "_typeId": "SHIP_SHAPE", "_timeCoolDown": 3 } ] } })";
    if (data == "ArenaData")
        return R"({ "ArenaData": { "_arenas": [ { "_id": "TROPICAL_SANDS", "_sceneName": "Smuggler's Cove" },
            { "_id": "VOLCANO_COVE", "_location": "VOLCANO" }, { "_id": "ARCTIC_ICE", "_location": "ARTIC" } ] } })";
    if (data == "ControllerTrophyRoad")
        return R"({ "ControllerTrophyRoad": { "_trophyLevels": [ { "_pStartRange": 0, "_pEndRange": 99 },
            { "_pStartRange": 100, "_pEndRange": 200, "_pArenaId": "VOLCANO_COVE" },
            { "_pStartRange": 201, "_pEndRange": 400, "_pArenaId": "ARCTIC_ICE" } ] } })";
    // "Nobody" is an id that no ship or crew member has, to show that such rewards are passed
    // over. Chances of 100 and -1 make rolls certain to win or to fail, so results need no seed.
    return R"({ "GameData": { "_shipData": "ShipData", "_crewData": "CrewData", "_arenaData": "ArenaData",
        "_abilityData": "AbilityData", "_namesTextAsset": "Names", "_shardsPerLevel": 10, "_goldCostPerLevel": 50,
        "_statImprovementPercentPerLevel": 10, "_shopChestMultipliers": [1, 1.2, 1.5],
        "_islandChestGold": 7, "_islandChestShards": 2, "_trophiesLostAtPosition": [0, 3],
        "_brRewards": [ { "_pShards": 10, "_pCoins": 50, "_pTrophies": 8 }, { "_pCoins": 5, "_pTrophies": 2 } ],
        "_eventRewards": [ { "_pCoins": 9 } ], "_teamRewards": [ { "_pCoins": 20, "_pTrophies": 4 } ],
        "_survivorRewards": [ {}, { "_pCoins": 1 }, { "_pCoins": 2 } ], "_zombieRewards": [ { "_pCoins": 3 }, { "_pCoins": 4 } ],
        "_ftueRewards": ["Crew5"],
        "_arenaFsBrRewards": [ { "_pArena": "VOLCANO_COVE", "_rewardChances": [ { "_pInternalId": "Crew7" } ] },
            { "_pArena": "TROPICAL_SANDS", "_rewardChances": [
                { "_pInternalId": "Nobody", "_pPercentageChance": 100 },
                { "_pInternalId": "Crew5", "_pPercentageChance": 100 }, { "_pInternalId": "Crew7", "_pPercentageChance": 100 },
                { "_pInternalId": "Ship01_Huntmaster", "_pPercentageChance": 100 } ] } ],
        "_arenaEventRewards": [ { "_pArena": "TROPICAL_SANDS", "_rewardChances": [
            { "_pInternalId": "Nobody" }, { "_pInternalId": "Crew6", "_pPercentageChance": -1 }, { "_pInternalId": "Crew8", "_pPercentageChance": 100 } ] } ] } })";
}

}  // namespace

// Runs while the fixture is still being built, to give `gameData` its value. It may use the assets
// because they are declared before that reference.
GameData& PlayerTest::Begin(const std::string& scene) const {
    for (const char* data : {"ShipData", "CrewData", "GameData", "ControllerTrophyRoad", "ArenaData", "AbilityData"})
        assets.Write(std::string("data/") + data + ".json", Authored(data));
    // Mixed line ends and an empty line, as a text file may have them.
    assets.Write("texts/Names.txt", "Anne\r\nBess\nCalico\n\nDrake");
    assets.Write("scenes/order.json", R"(["scenes/Start.json"])");
    assets.Write("scenes/Start.json", scene);
    Game::Start();
    // A slot is chosen only once the game runs, and before the scene gets its 0.2 seconds to bring
    // up its objects.
    TovakEngine::SaveSlotFacade::SetCurrentSlot(0, false);
    Game::RunFor(0.2f);
    return *GameData::_pInstance();
}
