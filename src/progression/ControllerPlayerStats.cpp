/*
 * Counts what the player does, in one object that holds the running totals, and sets a changed
 * counter in the save slot at once under its own key. Read first enters the game modes and the
 * loadout objects of GameData at 0, and then fetches the stored values. Later counting looks names
 * up among those entries, so an unknown name is logged and not counted. ForEachCounter pairs keys
 * with counters for both reading and resetting. The favourites are worked out from the same maps
 * when asked for.
 */
#include "progression/ControllerPlayerStats.h"

#include "persistence/SaveSlotFacade.h"
#include "progression/GameData.h"
#include "progression/Moments.h"
#include "progression/eGameTypes.h"

using TovakEngine::SaveSlotFacade;

namespace {

// Those with a trailing underscore are prefixes: a name is appended, as in
// STAT_SHIP_USED_Ship01_Huntmaster.
constexpr const char *SHIPS_DESTROYED = "STAT_SHIPS_DESTROYED", *DISTANCE_SAILED = "STAT_DISTANCE_SAILED",
                     *HIGHEST_TROPHY_AMOUNT = "STAT_HIGHEST_TROPHY_AMOUNT", *NUM_EVENTS_WON = "STAT_NUM_EVENTS_WON",
                     *CHESTS_SOLD = "STAT_CHESTS_SOLD", *ISLANDS_WON = "STAT_ISLANDS_WON",
                     *ABILITIES_USED = "STAT_ABILITIES_USED", *EVENT_COMPLETED = "STAT_EVENT_COMPLETED_",
                     *CREW_MEMBER_USED = "STAT_CREW_MEMBER_USED_", *SHIP_USED = "STAT_SHIP_USED_";

void CountOneMore(int& counter, const char* key) { SaveSlotFacade::SetInt(key, ++counter); }

// A counter that is in the map, or an error and none.
int* Find(std::map<std::string, int>& counts, const std::string& name, const char* problem) {
    const auto found = counts.find(name);
    if (found != counts.end()) return &found->second;
    // Looked up with find and not [], which would add a counter for the unknown name.
    Log::Error(Format("{0}: \"{1}\"", problem, name));
    return nullptr;
}
void CountOneMore(std::map<std::string, int>& counts, const std::string& name, const char* key, const char* problem) {
    if (int* count = Find(counts, name, problem)) CountOneMore(*count, (key + name).c_str());
}

constexpr const char *INVALID_GAME_TYPE = "Invalid game type", *INVALID_CREW = "Invalid crew member id",
                     *INVALID_SHIP = "Invalid ship id";

}  // namespace

ControllerPlayerStats& ControllerPlayerStats::Get() {
    // Made on the heap and not deleted, so it outlasts other static objects at exit.
    static ControllerPlayerStats& stats = *new ControllerPlayerStats();
    return stats;
}
ControllerPlayerStats::ControllerPlayerStats() {
    ControllerDataReloader::_pInstance().RegisterObj(&_statsObj);
    // Called on the object itself: Load would go through Get, whose static is still being
    // initialised here.
    Read();
}

void ControllerPlayerStats::Load() { Get().Read(); }

template <class Visit>
void ControllerPlayerStats::ForEachCounter(Visit&& visit) {
    // A new plain counter needs a line here to be read and reset with the rest. Visitors take the
    // counter as auto&, since the distance is stored as a float and the others as ints.
    visit(SHIPS_DESTROYED, _shipsDestroyed);
    visit(DISTANCE_SAILED, _distanceSailedMetres);
    visit(HIGHEST_TROPHY_AMOUNT, _highestTrophyAmount);
    visit(NUM_EVENTS_WON, _numEventsWon);
    visit(CHESTS_SOLD, _chestsSold);
    visit(ISLANDS_WON, _islandsWon);
    visit(ABILITIES_USED, _abilitiesUsed);
    // The list's elements are const, but the pair holds a reference, so count is still the
    // member's own counter.
    for (auto& [prefix, counts] : {std::pair<const char*, Counts&>{EVENT_COMPLETED, _numEventsCompleted},
                                   {CREW_MEMBER_USED, _timesCrewMembersUsed},
                                   {SHIP_USED, _timesShipsUsed}})
        for (auto& [name, count] : counts) visit(prefix + name, count);
}

void ControllerPlayerStats::Read() {
    // Clearing drops names that are no longer in the catalogue; their keys in the slot are left as
    // they are.
    _numEventsCompleted.clear();
    for (int type = 0; type < int(eGameTypes::GAME_MODE_COUNT); ++type)
        _numEventsCompleted[ToText(eGameTypes(type))] = 0;
    _timesCrewMembersUsed.clear();
    _timesShipsUsed.clear();
    for (const auto& object : GameData::_pInstance()->_pLoadoutObjects())
        (object->_pCrewOrShip() == eCrewOrShip::CREW ? _timesCrewMembersUsed
                                                     : _timesShipsUsed)[object->_pInternalId()] = 0;
    ForEachCounter([](const std::string& key, auto& counter) {
        // The fallback is a zero of the counter's own type.
        counter = SaveSlotFacade::Get(key, std::remove_reference_t<decltype(counter)>());
    });
}

// Zeroes the highest trophy amount as well, which rises again at the next positive count
// registered. Keys of names outside the maps are not visited.
void ControllerPlayerStats::ResetAll() {
    Get().ForEachCounter([](const std::string& key, auto& counter) {
        counter = 0;
        SaveSlotFacade::Set(key, counter);
    });
}

void ControllerPlayerStats::RegisterShipDestroyed() {
    CountOneMore(Get()._shipsDestroyed, SHIPS_DESTROYED);
    // Raised after counting, so the total includes this ship.
    Moments::_OnShipSunk(Get()._shipsDestroyed);
}
void ControllerPlayerStats::RegisterEventWon() { CountOneMore(Get()._numEventsWon, NUM_EVENTS_WON); }
void ControllerPlayerStats::RegisterChestSold() { CountOneMore(Get()._chestsSold, CHESTS_SOLD); }
void ControllerPlayerStats::RegisterIslandWon() { CountOneMore(Get()._islandsWon, ISLANDS_WON); }
void ControllerPlayerStats::RegisterAbilityUsed() { CountOneMore(Get()._abilitiesUsed, ABILITIES_USED); }

void ControllerPlayerStats::RegisterDistanceSailed(float distanceMetres) {
    // The assignment's value is the new total, so the slot receives the sum and not the leg just
    // sailed.
    SaveSlotFacade::SetFloat(DISTANCE_SAILED, Get()._distanceSailedMetres += distanceMetres);
}
void ControllerPlayerStats::RegisterNumTrophiesCurrentlyOwned(int numTrophies) {
    int& highest = Get()._highestTrophyAmount;
    // Starting from 0, amounts of 300, 250 and 320 in turn set 300 and 320; a loss leaves the
    // record alone.
    if (numTrophies <= highest) return;
    highest = numTrophies;
    SaveSlotFacade::SetInt(HIGHEST_TROPHY_AMOUNT, highest);
}

void ControllerPlayerStats::RegisterEventCompleted(eGameTypes gameType) {
    CountOneMore(Get()._numEventsCompleted, ToText(gameType), EVENT_COMPLETED, INVALID_GAME_TYPE);
}
void ControllerPlayerStats::RegisterCrewMemberUsed(const std::string& internalId) {
    CountOneMore(Get()._timesCrewMembersUsed, internalId, CREW_MEMBER_USED, INVALID_CREW);
}
void ControllerPlayerStats::RegisterShipUsed(const std::string& internalId) {
    CountOneMore(Get()._timesShipsUsed, internalId, SHIP_USED, INVALID_SHIP);
}

int ControllerPlayerStats::GetNumEventsCompleted(eGameTypes gameType) {
    // An unknown type logs an error and gives 0, the same answer as for a mode not yet completed;
    // no entry is made.
    const int* count = Find(Get()._numEventsCompleted, ToText(gameType), INVALID_GAME_TYPE);
    return count ? *count : 0;
}
int ControllerPlayerStats::GetTimesCrewMemberUsed(const std::string& internalId) {
    const int* count = Find(Get()._timesCrewMembersUsed, internalId, INVALID_CREW);
    return count ? *count : 0;
}
int ControllerPlayerStats::GetTimesShipUsed(const std::string& internalId) {
    const int* count = Find(Get()._timesShipsUsed, internalId, INVALID_SHIP);
    return count ? *count : 0;
}

namespace {

// Of equal ones the first of the catalogue.
template <class T>
Ref<T> Favourite(std::vector<T>& catalogue, const std::map<std::string, int>& counts) {
    Ref<T> favourite;
    int highest = 0;
    for (T& entry : catalogue) {
        const auto count = counts.find(entry._pInternalId());
        // As highest starts at 0 and ties are passed over, counts of 3, 5, 5 give the second
        // entry, and counts of 0 throughout give none.
        if (count == counts.end() || count->second <= highest) continue;
        highest = count->second;
        favourite = entry;
    }
    return favourite;
}

}  // namespace

Ref<Crew> ControllerPlayerStats::GetFavouriteCrewMember() {
    const auto& catalogue = GameData::_pInstance()->_pCrewData();
    return catalogue ? Favourite(catalogue->_pCrews(), Get()._timesCrewMembersUsed) : nullptr;
}
Ref<Ship> ControllerPlayerStats::GetFavouriteShip() {
    const auto& catalogue = GameData::_pInstance()->_pShipData();
    return catalogue ? Favourite(catalogue->_pShips(), Get()._timesShipsUsed) : nullptr;
}
