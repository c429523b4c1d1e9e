#include "progression/GameData.h"

DESCRIBE(GameData, TovakAssetSingleton<GameData>)

Ref<Ability> GameData::GetAbilityDataByInternalId(eAbility) const { return nullptr; }
