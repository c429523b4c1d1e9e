/*
 * Fills one slot of the loadout view with the portrait, frame, level and ability of the object
 * that the user carries there.
 */
#include "ui/frontend/ScreenLayerLoadoutView_LoadoutObject.h"

#include "progression/Ability.h"
#include "progression/GameData.h"

DESCRIBE(ScreenLayerLoadoutView_LoadoutObject, Component, _portraits, _imgPortraitFrame, _imgAbility, _txtLevel,
         _imgLevelBadge)

void ScreenLayerLoadoutView_LoadoutObject::Configure(const UserData& userData, eLoadOutObject slot) {
    const Ref<LoadoutObject> object = userData.GetLoadoutDataInstance(slot);
    // A slot with nothing in it is logged and keeps what it showed before.
    if (!object)
        return Log::Error(Format("{0}.{1}() - couldn't get loadout object of type {2} for {3} \"{4}\"",
                                 "ScreenLayerLoadoutView_LoadoutObject", "Configure", slot, "UserData",
                                 userData._pNickName()));
    const auto gameData = GameData::_pInstance();
    _imgLevelBadge->SetSprite(gameData->GetLevelBadge(object->_pRarity()));
    _txtLevel->SetText(ToText(userData.GetLoadoutLevel(slot)));
    const Ref<Ability> ability = gameData->GetAbilityDataByInternalId(object->_pAbility());
    // An object may lack an ability, and hiding the icon keeps one from an earlier user out of
    // sight.
    _imgAbility->Object().SetActive(bool(ability));
    if (ability) _imgAbility->SetSprite(ability->_pIcon());
    _imgPortraitFrame->SetSprite(gameData->GetCardFrame(object->_pRarity()));
    _portraits->SetLoadoutObject(object);
}
