/*
 * Tells whether a goal is reached and words it for the player. No progress is stored here: each
 * IsComplete asks the trophy road, the statistics or the inventory afresh. The descriptions build
 * a localisation key from a tag, a count or both, and those with a count fill it into the text
 * found. The list of goals is an asset that Initialise loads through RUN_ON_LOAD and puts behind
 * _pInstance.
 */
#include "progression/Achievement.h"

#include "presentation/localisation/LocalisationFacade.h"
#include "progression/ControllerInventory.h"
#include "progression/ControllerPlayerStats.h"
#include "progression/ControllerTrophyRoad.h"
#include "runtime/core/Game.h"

DESCRIBE(Achievement, DataAsset)
DESCRIBE(Achievement_ArenaUnlocked, Achievement, _arena)
DESCRIBE(Achievement_EventsCompleted, Achievement, _gameType, _count)
DESCRIBE(Achievement_SkinsUnlocked, Achievement, _count)
DESCRIBE(ControllerAchievements, DataAsset, _achievements)

namespace {

// As the keys of their texts have them.
const std::map<eArena, std::string> arenaLocStrings = {
    {eArena::VOLCANO_COVE, "VOLCANO"}, {eArena::ARCTIC_ICE, "ARCTIC"},       {eArena::CORAL_LABYRINTH, "CORAL"},
    {eArena::SUNKEN_RUINS, "RUINS"},   {eArena::ZORIVED_PARADISE, "PIRATE"}, {eArena::LAVA_FALLS, "LAVA"},
    {eArena::FROZEN_SHORES, "FROZEN"}, {eArena::CRYSTAL_COAST, "CRYSTAL"},   {eArena::LOST_LANDS, "LOST"}};
// A game type that an achievement uses needs an entry here, or its description stays empty and an
// error is logged.
const std::map<eGameTypes, std::string> gameTypeLocStrings = {
    {eGameTypes::BATTLE_ROYALE, "BR"},       {eGameTypes::CAPTURE_THE_FLAG, "FLAG"}, {eGameTypes::HUNT, "SKULL"},
    {eGameTypes::MONEY_DASH, "DASH"},        {eGameTypes::CURSE, "CURSE"},           {eGameTypes::DEATH_MATCH, "FREE"},
    {eGameTypes::KING_OF_THE_HILL, "STRONG"}};

std::string TextOf(const std::string& key) { return LocalisationFacade::Instance().GetString(key); }
// Only 1 is singular; 0 takes the plural form.
const char* FormOf(int count) { return count == 1 ? "SINGLE" : "PLURAL"; }

// The pointer leads into the map given, which must outlive it; both tables above last as long as
// the program.
template <class E>
const std::string* FindTag(const std::map<E, std::string>& tags, const char* table, E value, const Achievement& of) {
    const auto found = tags.find(value);
    if (found != tags.end()) return &found->second;
    Log::Error(Format("Couldn't get description for achievement \"{0}\" - there is no entry in {1} for {2}", of.Name(),
                      table, value));
    return nullptr;
}

}  // namespace

bool Achievement_ArenaUnlocked::IsComplete() const {
    return ControllerTrophyRoad::_pInstance()->IsArenaUnlocked(_arena);
}
std::string Achievement_ArenaUnlocked::GetDescription() const {
    const std::string* tag = FindTag(arenaLocStrings, "arenaLocStrings", _arena, *this);
    return tag ? TextOf("ACHIEVEMENTS_UNLOCK_" + *tag) : "";
}

bool Achievement_EventsCompleted::IsComplete() const {
    return ControllerPlayerStats::GetNumEventsCompleted(_gameType) >= _count;
}
std::string Achievement_EventsCompleted::GetDescription() const {
    const std::string* tag = FindTag(gameTypeLocStrings, "gameTypeLocStrings", _gameType, *this);
    // CURSE with a count of 3 gives the key ACHIEVEMENTS_COMPLETE_CURSE_PLURAL; the outer Format
    // then puts 3 into the text.
    return tag ? Format(TextOf(Format("ACHIEVEMENTS_COMPLETE_{0}_{1}", *tag, FormOf(_count))), _count) : "";
}

// The default skin of a ship does not count towards the goal.
bool Achievement_SkinsUnlocked::IsComplete() const { return ControllerInventory::GetNumShipSkinsUnlocked() >= _count; }
std::string Achievement_SkinsUnlocked::GetDescription() const {
    return Format(TextOf(std::string("ACHIEVEMENTS_UNLOCK_SKINS_") + FormOf(_count)), _count);
}

Ref<ControllerAchievements>& ControllerAchievements::_pInstance() {
    // Made on first use, so load-time code can reach it in any order, and never deleted, so it is
    // still there while other statics are destroyed at exit.
    static Ref<ControllerAchievements>& instance = *new Ref<ControllerAchievements>();
    return instance;
}
void ControllerAchievements::Initialise() {
    _pInstance() = Resources::Load<ControllerAchievements>("ControllerAchievements");
}
RUN_ON_LOAD(&ControllerAchievements::Initialise)
