// Who sinks the most ships wins; in teams, whose ships do together.
#pragma once

#include "match/RulesSeaSoloEvent.h"

class RulesSeaClassicDM : public RulesSeaSoloEvent {
    DESCRIBED(RulesSeaClassicDM)
public:
    void OnShipDied(UserData& deceased, UserData* killer) override;
    float Score(const UserData& user) const override { return float(user._pNumKills()); }
    int FindWinner() const override;

private:
    static int FindWinningTeam();
};
