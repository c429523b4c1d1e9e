/*
 * Picks an unlocked loadout object that the player has not used yet and shows its portrait and
 * frame. Find gathers the candidates, Show takes the rarest, and Forget marks them as seen. The
 * set of seen ids is shared by all instances, so what one forgets, the others no longer show.
 */
#include "ui/frontend/NewCard.h"

#include "progression/ControllerLoadout.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/GameData.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(NewCard, Component, _portraits, _imgFrame)

// Whoever sails along has shards, or a higher level for them.
std::vector<Ref<LoadoutObject>> NewCard::Find() {
    const ControllerPlayerProfile& profile = *ControllerPlayerProfile::_pInstance();
    std::vector<Ref<LoadoutObject>> found;
    for (const Ref<LoadoutObject>& object : GameData::_pInstance()->_pLoadoutObjects()) {
        const std::string& id = object->_pInternalId();
        if (profile.HasUnlockedLoadoutObj(id) && profile.GetLoadoutObjectLevel(id) == 1 &&
            profile.GetLoadoutObjectShards(id) == 0 && !ControllerLoadout::IsObjectWithInternalIdInLoadout(id) &&
            !_seen.contains(id))
            found.push_back(object);
    }
    return found;
}

void NewCard::Show() {
    const auto cards = Find();
    Object().SetActive(!cards.empty());
    // Among equals the first in the order of GameData wins. With no cards there is no element to
    // read, hence the test before it.
    _shown = cards.empty() ? nullptr : *std::ranges::max_element(cards, {}, &LoadoutObject::_pRarity);
    if (!_shown) return;
    _portraits->SetLoadoutObject(_shown);
    _imgFrame->SetSprite(GameData::_pInstance()->GetCardFrame(_shown->_pRarity()));
}

void NewCard::Forget() {
    // Marks all candidates, not just the one shown, or the next rarest would look out at the next
    // Show.
    for (const Ref<LoadoutObject>& card : Find()) _seen.insert(card->_pInternalId());
}
