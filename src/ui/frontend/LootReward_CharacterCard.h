// The card of a ship, or of somebody of the crew, that has been won.
#pragma once

#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"
#include "ui/frontend/UIPortraits.h"

class LootReward_CharacterCard : public Component {
    DESCRIBED(LootReward_CharacterCard)
public:
    void SetLoadoutObject(const Ref<LoadoutObject>& object);
    const Ref<LoadoutObject>& _pLoadoutObject() const { return _loadoutObject; }

private:
    // Authored.
    Ref<Image> _imgFrame;
    Ref<UIPortraits> _portraits;
    Ref<Label> _txtName;
    std::vector<Ref<Image>> _raritySkulls;  // the rarer, the more show
    Ref<Sprite> _spriteCommonSkull, _spriteUnCommonSkull, _spriteRareSkull, _spriteEpicSkull, _spriteLengendarySkull;

    Ref<LoadoutObject> _loadoutObject;
};
