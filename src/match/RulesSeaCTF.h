// Two teams steal each other's flag.
#pragma once

#include <map>

#include "match/RulesSeaTeamEvent.h"

class RulesSeaCTF : public RulesSeaTeamEvent {
    DESCRIBED(RulesSeaCTF)
public:
    void StartGameMode() override;
    void UpdateRules() override;
    void OnShipDied(UserData& deceased, UserData* killer) override;
    void OnGameEnd() override;
    float Score(const UserData& user) const override;
    Ref<Transform> FindGoal(const ActorLogicBoat& ship) const override;

protected:
    int TeamScore(int team) const override;
    int FindLeader() const override { return -1; }  // each flag is told of
    bool IsOver() const override;
    int FindWinner() override;  // the team whose ship was made first, when both have as many
    Ref<Transform> IntroTarget() const override;

private:
    bool HasTeamWon() const;
    void ScoreChanged(const UserData& userScored) const;
    void ShowTeamScores() const;

    int _targetScore = 50;  // authored: flags that end the match

    std::map<int, int> _scores;  // flags by the id of the ship, as they were told last
};
