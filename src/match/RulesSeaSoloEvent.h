// Events in which every ship gathers something for itself.
#pragma once

#include "match/RulesSeaEvent.h"

class RulesSeaSoloEvent : public RulesSeaEvent {
    DESCRIBED(RulesSeaSoloEvent)
public:
    void StartGameMode() override;
    // From 0; behind everybody for a player without any score.
    int GetPlayersPosition(int team) override;

protected:
    virtual std::string Print(float score) const;
    int FindWinner() override;
    void UpdateHud() override;

private:
    Ref<UserData> CrownLeader();  // none while nobody has anything
};
