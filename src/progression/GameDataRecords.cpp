/*
 * Describes the fields of the table rows for generic code, and answers two questions with the help
 * of other systems: whether an avatar's achievement is complete and what a team is called.
 */
#include "progression/GameDataRecords.h"

#include "online/config/RemoteConfigReader.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/Achievement.h"
#include "runtime/picture/Texture.h"

using Field = TovakEngine::BaaS::RemoteConfigReader::ConfigurableFieldAttribute;

// At this limit a 32-bit int holds the sum of 2,147 rows.
static constexpr int MOST_REWARD = 1'000'000;  // of a match; what a player gathers in many still fits into an int

// The lower bounds are negative, so a row can take away as well as give.
DESCRIBE(RewardBaseValues, void, Marked(_pShards, Field("Shards", -MOST_REWARD, MOST_REWARD)),
         Marked(_pCoins, Field("Coins", -MOST_REWARD, MOST_REWARD)),
         Marked(_pTrophies, Field("Trophies", -MOST_REWARD, MOST_REWARD)))
DESCRIBE(LoadoutRewardChance, void, _pInternalId, _pPercentageChance)
DESCRIBE(ArenaLoadoutRewardData, void, _pArena, _rewardChances)
DESCRIBE(Avatar, void, _sprite, _unlockedByAchievement)
DESCRIBE(TeamData, void, _color, _nameLocKey)
DESCRIBE(RarityData, void, _cardFrame, _levelBadge, _color, _colorDark)
DESCRIBE(SimplifiedCardData, void, _id, _sprtCard)

bool Avatar::_pIsUnlocked() const { return !_unlockedByAchievement || _unlockedByAchievement->IsComplete(); }

std::string TeamData::_pNameLocalised() const {
    const std::string name = LocalisationFacade::Instance().GetString(_nameLocKey);
    // A key without a text shows up as itself, so a missing translation never leaves a blank name.
    return name.empty() ? _nameLocKey : name;
}
