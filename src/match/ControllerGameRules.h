// All ways to fight, and the one that was chosen.
#pragma once

#include <map>

#include "engine/core/TovakAssetSingleton.h"
#include "match/BaseSeaGameModeRules.h"
#include "progression/eGameModes.h"
#include "runtime/core/Maths.h"

class Sprite;

// Holds the authored rules and two separate choices: the id of the rules and the mode they are
// played in. Only the id is kept, and GetRules looks it up at each request.
class ControllerGameRules : public TovakAssetSingleton<ControllerGameRules> {
    DESCRIBED(ControllerGameRules)
public:
    static constexpr const char *BATTLE_ROYALE_ID = "BattleRoyale", *BATTLE_ROYALE_FTUE_ID = "BattleRoyaleFTUE",
                                *FREE_SAIL_ID = "FreeSail";

    struct GameRuleData {
        DESCRIBED(GameRuleData)

        Ref<BaseSeaGameModeRules> _rules;
        std::string _id, _locIdName, _locIdDesc;
        Ref<Sprite> _icon, _illustration;
        Colour _uiColor;
    };

    void Initialise() override;

    const std::vector<GameRuleData>& _pGameRules() const { return _gameRules; }
    const GameRuleData& GetRules(const std::string& id) const;
    const GameRuleData& GetCurrentRules() const { return GetRules(_currentRulesId); }
    const std::string& _pCurrentRulesId() const { return _currentRulesId; }
    void _pCurrentRulesId(const std::string& id);  // an unknown one chooses the default rules
    eGameModes _pCurrentGameMode() const { return _currentGameMode; }
    // Changes the mode alone; the chosen rules stay.
    void _pCurrentGameMode(eGameModes mode) { _currentGameMode = mode; }

    // As the game plays these rules: ranked, freely or as an event.
    void SetRules(const std::string& id);
    void SetBrRules() { Choose(eGameModes::RANKED_MODE, BATTLE_ROYALE_ID); }
    void SetFtueRules() { Choose(eGameModes::FTUE, BATTLE_ROYALE_FTUE_ID); }
    void SetFreeSailRules() { Choose(eGameModes::FREE_MODE, FREE_SAIL_ID); }
    void SetEventRules(const std::string& id) {
        _pCurrentRulesId(id);
        _currentGameMode = eGameModes::EVENTS;
    }
    // The mode doesn't depend on whether the id is known: an unknown one still gives CUSTOM_GAME,
    // with the default rules.
    void SetCustomRules(const std::string& id) {
        _pCurrentRulesId(id);
        _currentGameMode = eGameModes::CUSTOM_GAME;
    }

private:
    // Takes the id unchecked, unlike _pCurrentRulesId; if no authored entry has it,
    // GetCurrentRules still falls back on the default rules.
    void Choose(eGameModes mode, const char* rulesId) {
        _currentGameMode = mode;
        _currentRulesId = rulesId;
    }

    std::vector<GameRuleData> _gameRules;
    // The answer of GetRules for an id that isn't in the dictionary; Initialise doesn't enter it
    // there.
    GameRuleData _defualtRules;

    // Points into _gameRules, so adding or removing entries there after Initialise would leave
    // these pointers dangling.
    std::map<std::string, const GameRuleData*> _gameRulesDictionary;
    std::string _currentRulesId;
    eGameModes _currentGameMode = eGameModes::RANKED_MODE;
};
