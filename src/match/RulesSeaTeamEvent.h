// Events in which two teams fight for something.
#pragma once

#include "match/RulesSeaEvent.h"

class RulesSeaTeamEvent : public RulesSeaEvent {
    DESCRIBED(RulesSeaTeamEvent)
public:
    void SetTeams() override;  // each gets a side of the sea, too
    void StartGameMode() override;
    int GetPlayersPosition(int team) const override;  // from 1, in that team or the player's own; -1: not there

    std::string Standing() const override;
    std::string TeamScoreText(int team) const override;
    int FindLeader() const override;

protected:
    virtual int TeamScore(int team) const = 0;
    int OwnSide() const override;
    virtual Ref<Transform> IntroTarget() const = 0;

private:
    void ShowTeamBoards();
};
