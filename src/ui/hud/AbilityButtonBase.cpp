/*
 * Switches a button between its two looks, icon with face or the inactive picture, and keeps the
 * ability that it stands for. Setup turns it on, and EachFrame turns it off once the ability is
 * gone.
 */
#include "ui/hud/AbilityButtonBase.h"

#include "engine/core/ViewExtensions.h"
#include "progression/Ability.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(AbilityButtonBase, Component, _imgIcon, _imgInactive, _goFace, _pIsPassiveAbilityButton)
DESCRIBE(AbilityButtonPassive, AbilityButtonBase)

void AbilityButtonBase::SetUpFromAbilityInstance(AbilityInGame* ability) {
    if (!ability) return;
    if (_imgIcon) _imgIcon->Object().SetActive(true);
    Extensions::Show(_goFace, true);
    if (_imgInactive) _imgInactive->Object().SetActive(false);
    if (_imgIcon && ability->_pData()) Extensions::SetSpriteIfChanged(*_imgIcon, ability->_pData()->_pHudButton());
    _ability = ability;
    _active = true;
    Object().SetActive(true);
}

void AbilityButtonBase::ResetAndTurnOff() {
    _active = false;
    if (_imgIcon) _imgIcon->Object().SetActive(false);
    Extensions::Show(_goFace, false);
    // The button's own object stays active, or this picture could not be seen.
    if (_imgInactive) _imgInactive->Object().SetActive(true);
}

void AbilityButtonBase::EachFrame() {
    // A virtual call: an active button drops its subscription and fills here as well.
    if (!_ability) ResetAndTurnOff();
}

void AbilityButtonPassive::SetUpFromAbilityInstance(AbilityInGame* ability) {
    // The base ignores a null ability, whereas a passive button goes off.
    if (ability) AbilityButtonBase::SetUpFromAbilityInstance(ability);
    else ResetAndTurnOff();
}
