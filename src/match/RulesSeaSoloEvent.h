// Events in which every ship gathers something for itself.
#pragma once

#include "match/RulesSeaEvent.h"

class RulesSeaSoloEvent : public RulesSeaEvent {
    DESCRIBED(RulesSeaSoloEvent)
public:
    void StartGameMode() override;
    int GetPlayersPosition(int team) const override;  // from 0; behind everybody for a player without a place yet
    int FindWinner() const override;
    int TrophiesWon(const LeaderboardEntryUserData&, int place, bool, eArena arena) const override;

protected:
    virtual bool HasPlace(const UserData& player, const UserData& /*leader*/) const { return Score(player) > 0; }
    virtual std::string Print(float score) const;
    void UpdateHud() override;

private:
    Ref<UserData> CrownLeader() const;  // none while nobody has anything

    int _lastPosition = 0;  // that the player has read in the room
};
