// The seas that are sailed in.
#pragma once

#include <map>

#include "progression/eArena.h"
#include "runtime/core/DataAsset.h"
#include "runtime/core/Enum.h"

class Sprite;

// What an arena looks like.
enum class eArenaLocation { TROPICAL = 0, VOLCANO = 1, ARTIC = 2, CORAL = 3, RUINS = 4 };
DESCRIBE_ENUM(eArenaLocation, TROPICAL, VOLCANO, ARTIC, CORAL, RUINS)

class Arena : public Referable {
    DESCRIBED(Arena)
public:
    eArena _pId() const { return _id; }
    const Ref<Sprite>& _pLogo() const { return _logo; }
    const Ref<Sprite>& _pPreview() const { return _preview; }
    const std::string& _pSceneName() const { return _sceneName; }
    // Apart from the id, so several arenas can share one look.
    eArenaLocation _pLocation() const { return _location; }
    // Both texts are looked up at each call with a key made from the id; none is stored.
    std::string _pNameLocalised() const;
    std::string _pDescriptionLocalised() const;

private:
    eArena _id = eArena::TROPICAL_SANDS;
    Ref<Sprite> _logo, _preview;
    std::string _sceneName;
    eArenaLocation _location = eArenaLocation::TROPICAL;
};

// The catalogue: the list as authored, and beside it a map from id to entry.
class ArenaData : public DataAsset {
    DESCRIBED(ArenaData)
public:
    // Must run before GetArena can find anything, and again if _arenas changes.
    void OnLoaded() override;

    const std::vector<Arena>& _pArenas() const { return _arenas; }
    Ref<Arena> GetArena(eArena id) const;

private:
    std::vector<Arena> _arenas;  // each id once
    // Not among the described fields: OnLoaded derives it from _arenas.
    std::map<eArena, Ref<Arena>> _arenaLookup;
};
