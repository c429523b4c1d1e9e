// Two teams fight for the points of the arena. Each second every point is worth something to the team that holds it.
#pragma once

#include "match/RulesSeaTeamEvent.h"

class RulesSeaKOTH : public RulesSeaTeamEvent {
    DESCRIBED(RulesSeaKOTH)
public:
    float GetTeamScore(int teamId) const;  // 0 for a team without one

    void StartGameMode() override;
    void OnShipDied(UserData& deceased, UserData* killer) override;
    void OnGameEnd() override;
    void OnRoomPropertiesUpdated(const RoomTable& changed) override;
    float Score(const UserData& user) const override;
    void TakeTally(UserData& user, float tally) override;
    std::string ScoreText(const UserData& user) const override;  // that of the whole team
    int FindWinner() const override;                             // of two equal teams the first to score
    Ref<Transform> FindGoal(const ActorLogicBoat& ship) const override;
    RewardChest GetEventReward(int place, bool isWinningTeam) const override;
    int TrophiesWon(const LeaderboardEntryUserData&, int place, bool isWinningTeam, eArena arena) const override;
    int TrophiesLost(int place, bool isWinningTeam, eArena arena) const override;

protected:
    void UpdateHud() override;
    Ref<Transform> IntroTarget() const override;

private:
    static constexpr int SCORE_FOR_KILL = 4;  // by a player in a point

    float& ScoreOf(int teamId);
    void CalculateTeamScores();
    void OnPointCaptured(int id, int teamId);

    // Authored.
    int _scoreMultiple = 2;         // for each point, each second
    int _timeRemainToShowMsg = 30;  // seconds before the end in which the player is told that it comes

    std::vector<std::pair<int, float>> _teamScores;  // in the order of their first points
    bool _shownMinuteWarning = false, _shownTimeMessage = false;
};
