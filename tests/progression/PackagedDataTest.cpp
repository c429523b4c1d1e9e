// The data that the game is packaged with: whatever it names is there.
#include "Messages.h"
#include "TestSaves.h"
#include "match/ControllerGameRules.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/Ability.h"
#include "progression/Achievement.h"
#include "progression/Arena.h"
#include "progression/ControllerTrophyRoad.h"
#include "progression/EventData.h"
#include "progression/GameData.h"
#include "progression/PowerUp.h"
#include "progression/eTeamId.h"
#include "runtime/picture/Model.h"
#include "ships/captains/SenseVisionBoat.h"

namespace {

// A text passes when it is not empty and holds no "MISSING" at any place. The expectation does not
// end the test, so one run names all bad texts; `of` is printed with a failure to tell whose text
// it was.
void ExpectText(const std::string& text, const std::string& of) {
    EXPECT_THAT(text, testing::AllOf(testing::Ne(""), testing::Not(testing::HasSubstr("MISSING")))) << of;
}

// Walks from the cards over ships, abilities, teams, arenas, achievements and events to the
// power-ups and follows each name to the thing it stands for. `messages` has to exist before the
// first lookup, because the last line asks for the problems that were reported on the way.
TEST(PackagedDataTest, WhateverItNamesIsThere) {
    const TestSaves saves;
    const Messages messages;
    const GameData& gameData = *GameData::_pInstance();
    // A floor for the number of cards, as the loop below would pass without checking a thing if
    // the list came back empty.
    EXPECT_GE(gameData._pLoadoutObjects().size(), 18u);
    for (const auto& object : gameData._pLoadoutObjects()) {
        const std::string& id = object->_pInternalId();
        for (const std::string& text :
             {object->_pDisplayNameLocalised(), object->_pTypeLocalised(), object->_pDescriptionLocalised()})
            ExpectText(text, id);
        // The card holds only the id of its ability, so a misspelt id shows up here as a failed
        // lookup.
        EXPECT_TRUE(gameData.GetAbilityDataByInternalId(object->_pAbility())) << id;
        EXPECT_TRUE(object->_pTextureFull()) << id;
    }
    for (Ship& ship : gameData._pShipData()->_pShips()) {
        EXPECT_GE(ship._pNumSkins(), 3) << ship._pInternalId();
        for (const Ship::Skin& skin : ship._pSkins())
            for (const std::string& text : {skin._pDisplayNameLocalised(), skin._pDescriptionLocalised()})
                ExpectText(text, ship._pInternalId());
        // Sails are looked up per pair of crew and ship: a new ship needs a material with each
        // crew, and a new crew one for each ship.
        for (const Crew& crew : gameData._pCrewData()->_pCrews())
            EXPECT_TRUE(crew.GetSailMaterial(ship._pInternalId()));
    }
    // An ability added to the enum without data, or data without its enum value, makes the two
    // numbers differ.
    EXPECT_EQ(gameData._pAbilityData()->_pAbilitites().size(), size_t(eAbility::NUM_ABILITIES));
    for (const Ability& ability : gameData._pAbilityData()->_pAbilitites())
        for (const std::string& text :
             {ability._pNameLocalised(), ability._pDescLocalised(), ability._pDescShortLocalised()})
            ExpectText(text, ability._pInternalId());
    for (int team = 0; team < int(eTeamId::TEAM_COUNT); ++team)
        ExpectText(gameData.GetTeamData(eTeamId(team))._pNameLocalised(), ToText(eTeamId(team)));
    EXPECT_GT(gameData._pPlayerNames().size(), 150u);

    EXPECT_TRUE(ControllerTrophyRoad::_pInstance()->ValidateLevelRanges());
    for (int arena = 0; arena < int(eArena::NUM_ARENAS); ++arena) {
        const Ref<Arena> found = gameData._pArenaData()->GetArena(eArena(arena));
        // Asserted rather than expected, as the next line reads through the reference.
        ASSERT_TRUE(found);
        for (const std::string& text : {found->_pNameLocalised(), found->_pDescriptionLocalised()})
            ExpectText(text, ToText(eArena(arena)));
        // A negative index would mean that the trophy road has no level for this arena, so players
        // could not get there by trophies.
        EXPECT_GE(ControllerTrophyRoad::_pInstance()->GetLevelDataIndex(eArena(arena)), 0);
        // The chances name their cards by id alone; an id that no card has would otherwise stay
        // unnoticed until a reward is drawn.
        for (const auto& chance : gameData.GetBrFsRewardChancesForArena(eArena(arena)))
            EXPECT_TRUE(gameData.GetLoadoutObjectDataByInternalId(chance._pInternalId)) << chance._pInternalId;
    }
    // The achievements are set up by hand here, before the instance is asked for its list.
    ControllerAchievements::Initialise();
    for (const auto& achievement : ControllerAchievements::_pInstance()->_pAchievements())
        ExpectText(achievement->GetDescription(), achievement->Name());
    const auto events = Resources::ReadJson("texts/defaultEvents.json");
    for (const auto& event : events->Member("eventData")->Elements()) {
        const std::string id = EventDataHelper::FromJson(event)._gameRulesId;
        const auto& rules = ControllerGameRules::_pInstance()->GetRules(id);
        // The rules that come back must bear the id that was asked for; getting some other rules
        // for an unknown id counts as a failure.
        EXPECT_EQ(rules._id, id);
        EXPECT_TRUE(rules._rules && rules._icon && rules._illustration) << id;
        const GameTypeConfig& game = rules._rules->GetGameTypeConfig();
        EXPECT_TRUE(game._scoreIcon) << id;
        // The start message is the middle part of two keys: "X" leads to IN_GAME_MESSAGING.X.TITLE
        // and IN_GAME_MESSAGING.X.SUBTITLE.
        const std::string message = "IN_GAME_MESSAGING." + game._startMessage;
        for (const std::string& key : {rules._locIdName, rules._locIdDesc, message + ".TITLE", message + ".SUBTITLE"})
            ExpectText(LocalisationFacade::Instance().GetString(key), id + ": " + key);
    }
    for (int type = 0; type < int(ePowerUp::NUM_POWERUPS); ++type) {
        const PowerUp& powerUp = PowerUpCatalogue::Of(ePowerUp(type));
        EXPECT_TRUE(powerUp._icon) << ToText(ePowerUp(type));
        ExpectText(powerUp._pNameLocalised(), ToText(ePowerUp(type)));
    }
    // Catches what the lookups above reported as a problem although they still returned something
    // usable.
    EXPECT_THAT(messages.problems, testing::IsEmpty());
}

// Turrets and guns have sights of their own.
TEST(PackagedDataTest, TheCardsTellWhichTrickReachesFarther) {
    const TestSaves saves;
    using enum eAbility;
    // One number per trick, to be compared with the others: the unique data holds it, except for
    // DRAGONS_BREATH, whose reach is the front sight of the boat's vision.
    const auto reach = [](const Ability& trick) {
        return trick._pType() == DRAGONS_BREATH ? SenseVisionBoat::SIGHT_RANGE_FRONT : trick._pUniqueData();
    };
    std::vector<Ability> tricks = GameData::_pInstance()->_pAbilityData()->_pAbilitites();
    // Tricks without a range have nothing to compare, and the three named types do not keep a
    // comparable reach in their unique data.
    std::erase_if(tricks, [](const Ability& trick) {
        const eAbility type = trick._pType();
        return trick._pRange() == Ability::eRange::NA || type == TURRET || type == LET_LOOSE || type == NO_PREY_NO_PAY;
    });
    // Only pairs of different ranges are compared, so a trick is never held against itself or its
    // equals. With reaches 10 and 12 in one range and 20 in the next, 10 < 20 and 12 < 20 are
    // asked for, while 10 and 12 may lie as they like.
    for (const Ability& one : tricks)
        for (const Ability& other : tricks)
            if (one._pRange() < other._pRange())
                EXPECT_LT(reach(one), reach(other)) << one._pInternalId() << " " << other._pInternalId();
}

// For each card locked from the start, finds the first trophy level whose arena has the card among
// its chances, and compares the start of that level with the number of trophies the card itself
// gives as its unlock.
TEST(PackagedDataTest, ALockTellsOfTheFirstSeaInWhichTheCardCanBeWon) {
    const TestSaves saves;
    const GameData& gameData = *GameData::_pInstance();
    for (const auto& object : gameData._pLoadoutObjects()) {
        if (!object->_pIsLockedFromStart()) continue;
        const std::string& id = object->_pInternalId();
        const auto& seas = ControllerTrophyRoad::_pInstance()->_pTrophyLevels();
        // The search stops at the first hit, so it relies on the trophy levels being listed in
        // rising order.
        const auto first = std::ranges::find_if(seas, [&](const auto& sea) {
            const auto chances = gameData.GetBrFsRewardChancesForArena(sea._pArenaId);
            return std::ranges::find(chances, id, &LoadoutRewardChance::_pInternalId) != chances.end();
        });
        // A locked card that no arena gives could never be won. The assertion also keeps `first`
        // from being read at the end of the list.
        ASSERT_NE(first, seas.end()) << id;
        EXPECT_EQ(gameData.GetTrophyUnlockForLoadoutObj(id), first->_pStartRange) << id;
    }
}

}  // namespace
