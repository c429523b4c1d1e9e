#include "ui/frontend/HomeScreenCardHolder.h"

#include "progression/ControllerInventory.h"
#include "progression/ControllerLoadout.h"
#include "progression/ControllerPlayerProfile.h"
#include "runtime/core/SceneObject.h"
#include "ui/frontend/NextUpgrade.h"

DESCRIBE(HomeScreenCardHolder, Component, _card_Crew1, _card_Crew2, _card_Ship)

void HomeScreenCardHolder::OnCreation() {
    UpdateCards();
    ControllerLoadout::_OnLoadoutObjectChanged.Add(this, &HomeScreenCardHolder::OnLoadoutChanged);
    ControllerPlayerProfile::_OnLevelValueChanged.Add(this, &HomeScreenCardHolder::OnProgressChanged);
    ControllerPlayerProfile::_OnShardValueChanged.Add(this, &HomeScreenCardHolder::OnProgressChanged);
    ControllerInventory::_OnCurrentyChangeSoft.Add(this, &HomeScreenCardHolder::OnGoldChanged);
    ControllerModularFTUE::_onCurrentFtueComplete.Add(this, &HomeScreenCardHolder::OnLessonOver);
}
void HomeScreenCardHolder::OnDestruction() {
    ControllerLoadout::_OnLoadoutObjectChanged.Remove(this, &HomeScreenCardHolder::OnLoadoutChanged);
    ControllerPlayerProfile::_OnLevelValueChanged.Remove(this, &HomeScreenCardHolder::OnProgressChanged);
    ControllerPlayerProfile::_OnShardValueChanged.Remove(this, &HomeScreenCardHolder::OnProgressChanged);
    ControllerInventory::_OnCurrentyChangeSoft.Remove(this, &HomeScreenCardHolder::OnGoldChanged);
    ControllerModularFTUE::_onCurrentFtueComplete.Remove(this, &HomeScreenCardHolder::OnLessonOver);
}

void HomeScreenCardHolder::UpdateCards() const {
    const std::pair<Ref<HomeScreenCard>, eLoadOutObject> cards[] = {{_card_Crew1, eLoadOutObject::CREW_1},
                                                                    {_card_Crew2, eLoadOutObject::CREW_2},
                                                                    {_card_Ship, eLoadOutObject::SHIP}};
    for (const auto& [card, slot] : cards) {
        if (!card) continue;
        const Ref<LoadoutObject> object = ControllerLoadout::GetLoadoutObjectData(slot);
        card->SetLoadoutObject(object);
        card->Object().SetActive(bool(object));
    }
}

void HomeScreenCardHolder::OnLoadoutChanged(eLoadOutObject) {
    UpdateCards();
    PointToUpgrade();
    _hasChanged = true;
}

void HomeScreenCardHolder::PointToUpgrade() const {
    const std::string next = NextUpgrade::Find();
    for (const auto& card : {_card_Ship, _card_Crew1, _card_Crew2})
        if (card && card->_pLoadoutObject()) card->Beckon(card->_pLoadoutObject()->_pInternalId() == next);
}

void HomeScreenCardHolder::AnimateIn(float delay) {
    for (const auto& card : {_card_Crew1, _card_Crew2, _card_Ship}) {
        if (card) card->DropIn(delay);
        delay += CARD_DROP_IN_STAGGER_TIME;
    }
    _hasChanged = false;
}
