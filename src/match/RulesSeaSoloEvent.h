// Events in which every ship gathers something for itself.
#pragma once

#include "match/RulesSeaEvent.h"

class RulesSeaSoloEvent : public RulesSeaEvent {
    DESCRIBED(RulesSeaSoloEvent)
public:
    void StartGameMode() override;
    int GetPlayersPosition(int team) const override;  // from 0; behind everybody for a player without a place yet

    std::string Standing() const override;
    int FindLeader() const override;

protected:
    int OwnSide() const override;
    virtual bool HasPlace(const UserData& player, const UserData& /*leader*/) const { return Score(player) > 0; }
    virtual std::string Print(float score) const;
    int FindWinner() override;
    void UpdateHud() override;
    virtual void ShowRival() const;   // whom the player could overtake next, unless he sees him as the first
    Ref<UserData> FindFirst() const;  // none while nobody has anything
};
