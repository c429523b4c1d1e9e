/*
 * Answers what a ship or crew member is called, how strong it is and whether the player may use
 * it. The stats held here are base values: GetStat has GameData scale them to a level, and the
 * current and next-upgrade forms first ask the player's profile for that level by _internalId.
 * Unlocking is read from the same profile under the same id, so nothing about the player's
 * progress is stored in the object.
 */
#include "progression/LoadoutObject.h"

#include "online/config/RemoteConfigReader.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/GameData.h"
#include "progression/eStat.h"
#include "runtime/picture/Material.h"

using Field = TovakEngine::BaaS::RemoteConfigReader::ConfigurableFieldAttribute;

static constexpr int MOST_POINTS = 1000;  // twice those of the best

DESCRIBE(LoadoutObject, void, _internalId, _displayNameLocaleId, _displayTypeLocalId, _displayDescriptionLocalId,
         Marked(_statSpeed, Field("Speed", 0, MOST_POINTS)), Marked(_statDamage, Field("Damage", 0, MOST_POINTS)),
         Marked(_statHealth, Field("Health", 0, MOST_POINTS)), _textureFull, _textureCardBackground,
         _spriteBioBackground, _spriteBioPopupMask, _materialCard, _abilityGranted, _rarity, _isContentAvailable,
         _isLockedFromStart)

std::string LoadoutObject::_pDisplayNameLocalised() const {
    return LocalisationFacade::Instance().GetString(_displayNameLocaleId);
}
std::string LoadoutObject::_pTypeLocalised() const {
    return LocalisationFacade::Instance().GetString(_displayTypeLocalId);
}
std::string LoadoutObject::_pDescriptionLocalised() const {
    return LocalisationFacade::Instance().GetString(_displayDescriptionLocalId);
}

// GameData must exist before this is called, as its instance is dereferenced unchecked. The level
// is passed on without any clamping.
float LoadoutObject::GetStat(eStat type, int level) const {
    const GameData& gameData = *GameData::_pInstance();
    switch (type) {
        case eStat::SPEED: return gameData.GetUpgradedStatValue(float(_statSpeed), level);
        case eStat::HEALTH: return gameData.GetUpgradedStatValue(float(_statHealth), level);
        case eStat::DAMAGE: return gameData.GetUpgradedStatValue(float(_statDamage), level);
        default: break;
    }
    Log::Warning("Stat Type Unknown: " + ToText(type));
    // NUM_STATS, or a stat without a case above, ends here with a plain number instead of a scaled
    // one: level 3 gives 603.
    return float(600 + level);
}

float LoadoutObject::GetStatCurrent(eStat type) const {
    return GetStat(type, ControllerPlayerProfile::_pInstance()->GetLoadoutObjectLevel(_internalId));
}
// Asks for one level above the player's, so level 3 is computed as 4; no highest level is checked
// here.
float LoadoutObject::GetStatAfterNextUpgrade(eStat type) const {
    return GetStat(type, ControllerPlayerProfile::_pInstance()->GetLoadoutObjectLevel(_internalId) + 1);
}

bool LoadoutObject::GetHasPlayerUnlocked() const {
    return ControllerPlayerProfile::_pInstance()->HasUnlockedLoadoutObj(_internalId);
}
// Being locked from the start plays no part: an object open to everybody can still be won while
// the profile does not count it as unlocked.
bool LoadoutObject::_pCanBeWon() const { return _isContentAvailable && !GetHasPlayerUnlocked(); }
// Content that is switched off stays unavailable even to a player who has unlocked it. Otherwise
// an object not locked from the start is open at once, and a locked one needs the unlock.
bool LoadoutObject::GetIsObjectAvailable() const {
    return _isContentAvailable && (!_isLockedFromStart || GetHasPlayerUnlocked());
}
