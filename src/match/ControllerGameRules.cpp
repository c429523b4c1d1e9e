/*
 * Finds rules by their id and chooses them together with a mode; Initialise must run first, as it
 * fills the dictionary that the lookups use.
 */
#include "match/ControllerGameRules.h"

#include "runtime/picture/Texture.h"

DESCRIBE(ControllerGameRules::GameRuleData, void, _rules, _id, _locIdName, _locIdDesc, _icon, _illustration, _uiColor)
DESCRIBE(ControllerGameRules, TovakAssetSingleton<ControllerGameRules>, _gameRules, _defualtRules)

void ControllerGameRules::Initialise() {
    // Of two entries with the same id the first one stays.
    for (const GameRuleData& rules : _gameRules) _gameRulesDictionary.emplace(rules._id, &rules);
}

const ControllerGameRules::GameRuleData& ControllerGameRules::GetRules(const std::string& id) const {
    const auto found = _gameRulesDictionary.find(id);
    return found == _gameRulesDictionary.end() ? _defualtRules : *found->second;
}

void ControllerGameRules::_pCurrentRulesId(const std::string& id) {
    _currentRulesId = _gameRulesDictionary.contains(id) ? id : "";
}

void ControllerGameRules::SetRules(const std::string& id) {
    // An id that is none of these three, even an unknown one, is played as an event.
    if (id == BATTLE_ROYALE_ID) SetBrRules();
    else if (id == BATTLE_ROYALE_FTUE_ID) SetFtueRules();
    else if (id == FREE_SAIL_ID) SetFreeSailRules();
    else SetEventRules(id);
}
