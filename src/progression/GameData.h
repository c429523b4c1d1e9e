// What the game's rules and things are made of.
#pragma once

#include "engine/core/TovakAssetSingleton.h"
#include "ships/Ability.h"

class GameData : public TovakAssetSingleton<GameData> {
    DESCRIBED(GameData)
public:
    Ref<Ability> GetAbilityDataByInternalId(eAbility abilityType) const;  // none for an unknown one
};
