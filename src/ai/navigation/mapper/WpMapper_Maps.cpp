// Maps between the tool and the game.
#include <algorithm>

#include "ai/navigation/mapper/WpMapper.h"
#include "engine/core/Extensions.h"
#include "runtime/core/Log.h"

static void Tell(const char* text) { Log::Info(std::string("WpMap - ") + text); }
static void Warn(const char* text) { Log::Warning(std::string("WpMap - ") + text); }

// The name given wins, then that of the collision parent. A parent "Hall" and an actor "Guard"
// give "WpMap_Hall_Guard".
std::string WpMapper::GetMapSaveFileName(const std::string& nameOverride) const {
    std::string name = nameOverride;
    if (name.empty() && _transCollisionParent) name = _transCollisionParent->Object().Name;
    return "WpMap_" + name + "_" + _currentActorData._name;
}

// The list is written once its double links are gone, and before the tool lets go of it.
WpMap* WpMapper::SaveMapForUseInGame() {
    Tell("Request to save map for use in game.");
    // The comma lets the warning be given and null returned in one statement.
    if (_wpIterate.empty() || !_goWpRoot) return Warn("Invalid Data, nothing to save"), nullptr;
    for (const auto& wp : _wpIterate) wp->RemoveDuplicateLinks();
    auto& list = Resources::Make<TextResource>(WpMap::WriteList(_wpIterate));
    _goWpRoot->Name = "WpRoot_" + _currentActorData._name;
    auto& maps = Extensions::EnsureComponent<WpMaps>(Object());
    WpMap* const map = maps.AddWpMapFromToolForUseInGame(GetMapSaveFileName(), _currentActorData, *_goWpRoot);
    if (map) map->_pWpListDataFile(list);
    // Only lets go of the places without destroying them, because their root now serves the game.
    ClearAllData(false);
    return map;
}

void WpMapper::LoadMapForActorType() {
    Tell("Request to load saved map for use in tool");
    WpMaps* const maps = Object().Get<WpMaps>();
    if (!maps) return Warn("No in game maps instance, cant load.");
    WpMap* const map = maps->GetMapForActorType(_currentActorData._name);
    if (!map) return Warn("WpMaps has no map for actor type, cant load.");
    if (!map->_pWpListDataFile()) return Warn("map for actor type not found");
    // Comes before the clearing, so that no running procedure goes on with lists that are emptied
    // under it.
    CancelProcedure();
    // What is in the tool may be that very map: then its objects stay.
    ClearAllData(!(_goWpRoot == map->_pGoWpRoot()));
    // The data must be loaded before root and list are taken over. The table of ids was emptied
    // above and is filled again place by place.
    map->LoadWpDataAtOnce();
    _goWpRoot = map->_pGoWpRoot();
    _wpIterate = map->_pWpsIterate();
    for (size_t i = 0; i < _wpIterate.size(); ++i) UpdatePopulateTables(i);
}

// ---- clearing ----

void WpMapper::ClearAllData(bool deleteWps) {
    Tell("Request To Clear All Data");
    _collisions.clear();
    _collidersInMap.clear();
    _idWpNext = 0;
    if (deleteWps) return DestroyWps();
    _wpIterate.clear();
    _wpLookUp.clear();
    _goWpRoot = nullptr;
}

// Those of a saved map belong to that.
void WpMapper::DestroyWps() {
    WpMaps* const maps = Object().Get<WpMaps>();
    const auto isRootOf = [&](const WpMap& map) { return map._pGoWpRoot() == _goWpRoot; };
    // A root that one of the saved maps refers to is spared. The tool's own lists are emptied in
    // either case, so it no longer points to those places.
    const bool isSaved = maps && std::ranges::any_of(maps->_pMaps(), isRootOf);
    if (_goWpRoot && !isSaved) Destroy(_goWpRoot);
    _wpIterate.clear();
    _wpLookUp.clear();
    _goWpRoot = nullptr;
}

// Unlike ClearAllData this keeps the sampled ground and the id counter, so places can be made anew
// from the same samples.
void WpMapper::ClearWayPoints() {
    Tell("Request To Clear Generated Waypoints");
    CancelProcedure();
    DestroyWps();
}

// The places stay, while their links of every type go, jumps and falls included.
void WpMapper::ClearWayPointLinks() {
    Tell("Request To Clear Generated Waypoint Links");
    CancelProcedure();
    for (const auto& wp : _wpIterate) wp->_linkIterate.clear();
}
