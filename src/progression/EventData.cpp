/*
 * Reads an event from JSON, turning its map id into an arena by way of the enum's spelling.
 */
#include "progression/EventData.h"

#include "engine/data/ExtensionsJson.h"
#include "runtime/core/Log.h"

DESCRIBE(EventData, void, _arenaId, _gameRulesId, _timeUntil)

eArena EventDataHelper::MapIdToArenaId(const std::string& mapId) {
    // "TropicalSands" is written TROPICAL_SANDS.
    std::string name;
    for (const char letter : mapId) {
        if (std::isupper(uint8_t(letter)) && !name.empty()) name += '_';
        name += char(std::toupper(uint8_t(letter)));
    }
    const auto arena = Enum<eArena>::Parse(name);
    // Without this test "tropicalSands" and "tropical_sands" would pass too, as both end up as
    // TROPICAL_SANDS.
    const bool isSpelledSo = !mapId.empty() && std::isupper(uint8_t(mapId[0])) && mapId.find('_') == mapId.npos;
    // NUM_ARENAS is itself a name that can be parsed, but is no arena.
    if (isSpelledSo && arena && *arena < eArena::NUM_ARENAS) return *arena;
    Log::Error("MapIdToArenaId() - Unsupported map ID: \"" + mapId + "\"");
    return eArena::TROPICAL_SANDS;
}

EventData EventDataHelper::FromJson(const JsonNode::Ptr& event) {
    const auto text = [&](const char* key) { return Extensions::TryGetString(event, key); };
    // A time that cannot be parsed becomes a default DateTime.
    return {MapIdToArenaId(text("mapId")), text("rulesId"), ParseDateTime(text("timeExp")).value_or(DateTime())};
}
