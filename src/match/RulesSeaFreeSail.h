// Sailing for as long as one likes, among players and bots who come and go. Now and then a treasure island rises.
#pragma once

#include "match/BaseSeaGameModeRules.h"
#include "match/RisingIsland.h"

class FreeSailTreasureIsland;

// Every machine lets the island rise and sink by its own clock. The host's goes into the room once a second: the others
// follow it, and who comes late begins with it.
class RulesSeaFreeSail : public BaseSeaGameModeRules {
    DESCRIBED(RulesSeaFreeSail)
public:
    static constexpr float WRITE_FREQ = 1;  // seconds from one word of the host on the island to the next

    void StartGameMode() override;
    void ResumeGameMode() override {}
    void UpdateRules() override;
    void OnShipDied(UserData& deceased, UserData* killer) override;
    void OnShipSpawned(int) override {}
    void OnPlayerNumberChanged() override;
    void OnRoomPropertiesUpdated(const RoomTable& changed) override;
    void OnIslandTreasureWon(float delay) override;
    void SetTeams() override;
    void OnBotAdded() override;
    bool CheckEndCondition() override { return false; }
    std::vector<Ref<UserData>> GetResultsOrder(int) const override { return {}; }
    int GetPlayersPosition(int) const override { return 0; }
    bool _pIsEndless() const override { return true; }

    RisingIsland::eIslandState _pCurrentIslandState() const;

private:
    static Ref<FreeSailTreasureIsland> Island();  // the arena may have none
    void BeginIsland();
    void UpdateIsland();
    void TellIsland();
    void FollowHost();
    void OnIslandStateChange(RisingIsland::eIslandState state);
    void UpdateIntro();
    void UpdateLocks();
    static void LetPlayerSteer(bool on);
    static void AssignChestsToRandomBots(bool isInit);
    void SetTeamsOfBots() const;
    void AvoidTeamOfOthers();

    // Authored.
    bool _hasIslandGameplay = true;   // an island rises
    float _islandShowAfterSecs = 20;  // from when it is hidden
    float _botPickupTime = 0;         // seconds from one gift of chests to the bots to the next; 0: none but the first
    float _introTime = 0;             // seconds in which the camera shows the player's ship
    float _unlockTime = 3;            // seconds from when it has risen, in which the host's ships stay

    // Seconds; negative: not under way.
    float _timer = 0;  // that the island has been hidden
    float _sinkTimer = -1, _unlockTimer = -1, _introTimer = -1;
    float _secondsTimer = 0, _botPickupTimer = 0;
    float _apart = 0;  // that the island has not been as the host's
};
