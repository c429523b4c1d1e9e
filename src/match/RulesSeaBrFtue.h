// The first battle of all: against one ship, without surprises.
#pragma once

#include "match/SeaGameModeBattleRoyale.h"

class RulesSeaBrFtue : public SeaGameModeBattleRoyale {
    DESCRIBED(RulesSeaBrFtue)
public:
    // Calls the base by name, so that whatever the battle royale adds here is left out.
    void CheckForHazard() override { BaseSeaGameModeRules::CheckForHazard(); }
    void OnShipDied(UserData& deceased, UserData* killer) override;
    std::vector<Ref<UserData>> GetResultsOrder(int team) const override;
    int GetPlayersPosition(int) const override { return 0; }
    // Empty on purpose of the override: nothing of the inherited step is run for this battle.
    void CompleteResults() override {}
    bool _pIsTutorial() const override { return true; }
};
