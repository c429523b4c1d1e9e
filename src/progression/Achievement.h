// Goals that a player reaches for good; each asks the statistics that it watches. They unlock avatars.
#pragma once

#include "progression/eArena.h"
#include "progression/eGameTypes.h"
#include "runtime/core/DataAsset.h"

// Abstract: each kind brings its own test and text, so whoever goes through the list needs no
// knowledge of the kinds.
class Achievement : public DataAsset {
    DESCRIBED(Achievement)
public:
    virtual bool IsComplete() const = 0;
    // Empty when the arena or game type has no tag in the tables of the source file.
    virtual std::string GetDescription() const = 0;
};

class Achievement_ArenaUnlocked : public Achievement {
    DESCRIBED(Achievement_ArenaUnlocked)
public:
    bool IsComplete() const override;
    std::string GetDescription() const override;

private:
    eArena _arena = eArena::TROPICAL_SANDS;
};

// Reached once the player has completed at least _count events of one game type.
class Achievement_EventsCompleted : public Achievement {
    DESCRIBED(Achievement_EventsCompleted)
public:
    bool IsComplete() const override;
    std::string GetDescription() const override;

private:
    eGameTypes _gameType = eGameTypes::BATTLE_ROYALE;
    int _count = 1;
};

class Achievement_SkinsUnlocked : public Achievement {
    DESCRIBED(Achievement_SkinsUnlocked)
public:
    bool IsComplete() const override;
    std::string GetDescription() const override;

private:
    // Skins beside the default ones, over all ships together.
    int _count = 1;
};

// All of them, as the data asset "ControllerAchievements".
class ControllerAchievements : public DataAsset {
    DESCRIBED(ControllerAchievements)
public:
    // Empty until Initialise has run; a reference, so that Initialise can set it.
    static Ref<ControllerAchievements>& _pInstance();
    static void Initialise();

    const std::vector<Ref<Achievement>>& _pAchievements() const { return _achievements; }

private:
    std::vector<Ref<Achievement>> _achievements;
};
