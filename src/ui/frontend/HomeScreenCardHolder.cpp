/*
 * Hands the two crew members and the ship of the current loadout to their cards, and lets the
 * cards drop in one after another. Any change of the loadout refills all three, whichever slot it
 * was in. It also sets _hasChanged, which stays set until the next AnimateIn, so a caller can tell
 * whether the drop is worth playing again.
 */
#include "ui/frontend/HomeScreenCardHolder.h"

#include "progression/ControllerLoadout.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(HomeScreenCardHolder, Component, _card_Crew1, _card_Crew2, _card_Ship)

void HomeScreenCardHolder::OnCreation() {
    UpdateCards();
    ControllerLoadout::_OnLoadoutObjectChanged.Add(this, &HomeScreenCardHolder::OnLoadoutChanged);
}
void HomeScreenCardHolder::OnDestruction() {
    ControllerLoadout::_OnLoadoutObjectChanged.Remove(this, &HomeScreenCardHolder::OnLoadoutChanged);
}

void HomeScreenCardHolder::UpdateCards() const {
    const std::pair<Ref<HomeScreenCard>, eLoadOutObject> cards[] = {{_card_Crew1, eLoadOutObject::CREW_1},
                                                                    {_card_Crew2, eLoadOutObject::CREW_2},
                                                                    {_card_Ship, eLoadOutObject::SHIP}};
    for (const auto& [card, slot] : cards) {
        if (!card) continue;
        const Ref<LoadoutObject> object = ControllerLoadout::GetLoadoutObjectData(slot);
        card->SetLoadoutObject(object);
        // An empty slot hides its card, which would otherwise go on showing the former object.
        card->Object().SetActive(bool(object));
    }
}

void HomeScreenCardHolder::OnLoadoutChanged(eLoadOutObject) {
    UpdateCards();
    _hasChanged = true;
}

void HomeScreenCardHolder::AnimateIn(float delay) {
    for (const auto& card : {_card_Crew1, _card_Crew2, _card_Ship}) {
        if (card) card->DropIn(delay);
        // Counts on for a missing card too, so the others keep their times: a delay of 0.5 gives
        // 0.5, 0.7 and 0.9 seconds.
        delay += CARD_DROP_IN_STAGGER_TIME;
    }
    _hasChanged = false;
}
