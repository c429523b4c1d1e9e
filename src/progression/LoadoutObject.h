// What a player takes to sea: a ship or a member of its crew.
#pragma once

#include <string>

#include "progression/eAbility.h"
#include "runtime/core/Enum.h"
#include "runtime/core/Referable.h"

class Material;
class Sprite;
class Texture;
enum class eCrewOrShip;
enum class eStat;

enum class eLoadoutObjectRarity { COMMON = 0, UNCOMMON = 1, RARE = 2, EPIC = 3, LEGENDARY = 4, NUM_RARITIES = 5 };
DESCRIBE_ENUM(eLoadoutObjectRarity, COMMON, UNCOMMON, RARE, EPIC, LEGENDARY, NUM_RARITIES)

// How far the player has brought one of them. There is a record for each one that is unlocked.
struct LoadoutProgress {
    int _level = 1, _shards = 0;
};

class LoadoutObject : public Referable {
    DESCRIBED(LoadoutObject)
public:
    virtual eCrewOrShip _pCrewOrShip() const = 0;

    const std::string& _pInternalId() const { return _internalId; }  // such as "Ship00_DeadReconing"
    eAbility _pAbility() const { return _abilityGranted; }
    eLoadoutObjectRarity _pRarity() const { return _rarity; }
    bool _pIsContentAvailable() const { return _isContentAvailable; }
    bool _pIsLockedFromStart() const { return _isLockedFromStart; }

    std::string _pDisplayNameLocalised() const;
    std::string _pTypeLocalised() const;
    std::string _pDescriptionLocalised() const;

    const Ref<Texture>& _pTextureFull() const { return _textureFull; }
    const Ref<Texture>& _pTextureCardBackground() const { return _textureCardBackground; }
    const Ref<Sprite>& _pSpriteBioBackground() const { return _spriteBioBackground; }
    const Ref<Sprite>& _pSpriteBioPopupMask() const { return _spriteBioPopupMask; }
    const Ref<Material>& _pMaterialCard() const { return _materialCard; }

    float GetStat(eStat type, int level) const;  // levels begin at 1
    float GetStatCurrent(eStat type) const;      // at the player's level
    float GetStatAfterNextUpgrade(eStat type) const;
    float GetStatDeltaAfterNextUpgrade(eStat type) const {
        return GetStatAfterNextUpgrade(type) - GetStatCurrent(type);
    }

    bool _pCanBeWon() const;  // there is such a card, and the player has not got it yet
    bool GetHasPlayerUnlocked() const;
    bool GetIsObjectAvailable() const;  // in the game at all, and for this player

private:
    std::string _internalId = "INVALID", _displayNameLocaleId = "INVALID", _displayTypeLocalId = "INVALID",
                _displayDescriptionLocalId = "INVALID";
    int _statSpeed = 1, _statDamage = 1, _statHealth = 1;  // 100 to 500
    Ref<Texture> _textureFull, _textureCardBackground;
    Ref<Sprite> _spriteBioBackground, _spriteBioPopupMask;
    Ref<Material> _materialCard;
    eAbility _abilityGranted = eAbility::NONE;
    eLoadoutObjectRarity _rarity = eLoadoutObjectRarity::COMMON;
    bool _isContentAvailable = true;
    bool _isLockedFromStart = false;  // the player must win it first
};
