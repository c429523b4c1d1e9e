// Events in which two teams fight for something.
#pragma once

#include "match/RulesSeaEvent.h"

class RulesSeaTeamEvent : public RulesSeaEvent {
    DESCRIBED(RulesSeaTeamEvent)
public:
    void SetTeams() override;  // each gets a side of the sea, too
    void StartGameMode() override;
    int GetPlayersPosition(int team) const override;  // from 1, in that team or the player's own; -1: not there

protected:
    static int OwnTeam();  // of the player at this machine; -1: there is none
    void UpdateIntro() override;
    virtual Ref<Transform> IntroTarget() const = 0;

private:
    void ShowTeamBoards();

    bool _isShowingTeamBoards = false;
};
