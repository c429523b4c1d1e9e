// Not built yet: what the game's rules and things are made of.
#pragma once

#include "engine/core/TovakAssetSingleton.h"
#include "ships/Ability.h"

class GameData : public TovakAssetSingleton<GameData> {
    DESCRIBED(GameData)
public:
    Ref<Ability> GetAbilityDataByInternalId(eAbility abilityType) const;  // none for an unknown one
    // The front end in the look of the player's arena; there is one look so far.
    std::string GetTitleSceneToLoad() const { return "TitleScreen3D"; }
};
