// A curse goes round: whom a zombie sinks comes back as one. The pirates win if one of them is left in the end.
#pragma once

#include <map>

#include "match/RulesSeaEvent.h"
#include "progression/GameDataRecords.h"

class RulesSeaCurse : public RulesSeaEvent {
    DESCRIBED(RulesSeaCurse)
public:
    static constexpr int ZOMBIE_TEAM = 0, PLAYER_TEAM = 1;

    static constexpr float DIST_AVOIDANCE = 90;  // metres that bots keep from zombies

    RewardBaseValues _pPlayersCurseRewards() const;  // what the player at this machine has earned

    void Curse(UserData& user, float survivalTime = 0);  // on all machines; the ship turns on its own

    void StartGameMode() override;
    void UpdateRules() override;
    void OnShipDied(UserData& deceased, UserData* killer) override;
    void CompleteResults() override;
    int GetPlayersPosition(int) const override { return 0; }
    float Score(const UserData& user) const override;
    float Tally(const UserData& user) const override;  // -1 for a pirate, else his ships sunk as a zombie
    void TakeTally(UserData& user, float tally) override;
    int FindWinner() const override;

    bool _pHasCurse() const override { return true; }
    TeamData GetTeamData(int team) const override;
    std::string ScoreText(const UserData& user) const override;  // ships sunk as a zombie
    Ref<Transform> FindDanger(const ActorLogicBoat& ship) const override;
    RewardChest GetEventReward(int place, bool isWinningTeam) const override;
    int TrophiesWon(const LeaderboardEntryUserData& player, int, bool, eArena arena) const override;
    int TrophiesLost(int, bool, eArena) const override { return 0; }

protected:
    int TeamOf(int) const override { return PLAYER_TEAM; }
    bool IsOver() const override;

private:
    struct CurseScoreData {
        int _pZombieKills = 0;     // ships sunk as a zombie
        float _pSurvivalTime = 0;  // seconds as a pirate
        // This decides: curse and deaths come to all machines in the same order. The ship's flag and the user's team follow.
        bool isZombie = false;
        bool isAnnounced = false;  // the player has been told
    };

    bool IsZombie(const UserData& user) const;
    static int CheckForSurvivors();
    bool CheckForZombies() const;
    CurseScoreData ScoreOf(const UserData& user) const;

    void FindPatientZero();
    void FollowConversions();
    static void TellOfConversion(const UserData& user);
    void UpdateHudSurvivorNo();

    float _zombieCountdown = 10;  // authored: seconds until somebody is cursed

    float _zombieTimer = 0;             // seconds of play
    bool _hasFoundPatientZero = false;  // on the host
    bool _playerHasDied = false;        // whose ship has sunk is told no more that he is the last pirate
    int _survivorCount = 0, _playerStartCount = 0;
    std::map<int, CurseScoreData> _scores;  // by the id of the user
};
