// Who has the most coins in the end wins. A ship that sinks spills its own.
#pragma once

#include "match/RulesSeaSoloEvent.h"

class RulesSeaCoinDash : public RulesSeaSoloEvent {
    DESCRIBED(RulesSeaCoinDash)
public:
    void StartGameMode() override;
    void OnShipDied(UserData& deceased, UserData* killer) override;
    void OnGameEnd() override;
    float Score(const UserData& user) const override;
    void TakeTally(UserData& user, float tally) override;
    Ref<Transform> FindGoal(const ActorLogicBoat& ship) const override;

protected:
    // Once somebody has a coin, everybody has one.
    bool HasPlace(const UserData& player, const UserData& leader) const override;
};
