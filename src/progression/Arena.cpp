/*
 * Gives arenas their localised texts and finds them by id through a map that OnLoaded builds from
 * the authored list.
 */
#include "progression/Arena.h"

#include "presentation/localisation/LocalisationFacade.h"
#include "runtime/picture/Texture.h"

DESCRIBE(Arena, void, _id, _logo, _preview, _sceneName, _location)
DESCRIBE(ArenaData, DataAsset, _arenas)

std::string Arena::_pNameLocalised() const {
    return LocalisationFacade::Instance().GetString(Format("ARENA.{0}.NAME", _id));
}
std::string Arena::_pDescriptionLocalised() const {
    return LocalisationFacade::Instance().GetString(Format("ARENA.{0}.DESC", _id));
}

void ArenaData::OnLoaded() {
    // Cleared first, since emplace would keep the entries of an earlier load.
    _arenaLookup.clear();
    for (Arena& arena : _arenas) _arenaLookup.emplace(arena._pId(), arena);
}

// Null for an unknown id.
Ref<Arena> ArenaData::GetArena(eArena id) const {
    const auto found = _arenaLookup.find(id);
    return found == _arenaLookup.end() ? nullptr : found->second;
}
