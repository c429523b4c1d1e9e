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
    void TakeTally(UserData& user, float tally) override;
    int FindWinner() const override;  // the team whose ship was made first, when both have as many
    Ref<Transform> FindGoal(const ActorLogicBoat& ship) const override;

protected:
    bool IsOver() const override;
    Ref<Transform> IntroTarget() const override;

private:
    struct Captures {
        int team = -1, flags = 0;
    };

    int TeamScore(int team) const;
    bool HasTeamWon() const;
    void ScoreChanged(const UserData& userScored) const;
    void ShowTeamScores() const;

    int _targetScore = 50;  // authored: flags that end the match

    std::map<int, Captures> _scores;  // by the id of the user, as they were told last; also those of who has left
};
