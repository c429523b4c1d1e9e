// A weekly event.
#pragma once

#include "progression/eArena.h"
#include "runtime/core/DateTime.h"

struct EventData {
    DESCRIBED(EventData)

    eArena _arenaId = eArena::TROPICAL_SANDS;
    std::string _gameRulesId;
    DateTime _timeUntil;  // when it is over
};

class JsonNode;

namespace EventDataHelper {

eArena MapIdToArenaId(const std::string& mapId);  // "TropicalSands"
EventData FromJson(const std::shared_ptr<JsonNode>& event);

}  // namespace EventDataHelper
