// Who sinks the most ships wins; in teams, whose ships do together.
#pragma once

#include "match/RulesSeaSoloEvent.h"

class RulesSeaClassicDM : public RulesSeaSoloEvent {
    DESCRIBED(RulesSeaClassicDM)
public:
    void OnShipDied(UserData& deceased, UserData* killer) override;
    Ref<Transform> FindGoal(const ActorLogicBoat& ship) const override;  // in the end all go for the first
    float Score(const UserData& user) const override { return float(user._pNumKills()); }

protected:
    int FindWinner() override;

private:
    Ref<ActorLogicBoat> FindHunted(const ActorLogicBoat& hunter) const;
    static int FindWinningTeam();
};
