/*
 * Fills the card of a won object with its frame, portrait, name in capitals and a row of skulls
 * for its rarity. The object must not be null, as its rarity is read at once.
 */
#include "ui/frontend/LootReward_CharacterCard.h"

#include "progression/GameData.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(LootReward_CharacterCard, Component, _imgFrame, _portraits, _txtName, _raritySkulls, _spriteCommonSkull,
         _spriteUnCommonSkull, _spriteRareSkull, _spriteEpicSkull, _spriteLengendarySkull)

void LootReward_CharacterCard::SetLoadoutObject(const Ref<LoadoutObject>& object) {
    _loadoutObject = object;
    const eLoadoutObjectRarity rarity = object->_pRarity();
    _imgFrame->SetSprite(GameData::_pInstance()->GetCardFrame(rarity));
    const Ref<Sprite> skulls[] = {_spriteCommonSkull, _spriteUnCommonSkull, _spriteRareSkull, _spriteEpicSkull,
                                  _spriteLengendarySkull};
    // A rarity beyond the last sprite is shown as the last one, so the index stays within the
    // array.
    const size_t index = std::min(size_t(rarity), std::size(skulls) - 1);
    for (size_t i = 0; i < _raritySkulls.size(); ++i) {
        // The skulls shown all bear the same sprite: index 2 shows the first three, each with
        // _spriteRareSkull.
        _raritySkulls[i]->Object().SetActive(i <= index);
        _raritySkulls[i]->SetSprite(skulls[index]);
    }
    _portraits->SetLoadoutObject(object);
    _txtName->SetText(Upper(object->_pDisplayNameLocalised()));
}
