// Every ship for itself; the last one afloat wins.
#pragma once

#include "match/BaseSeaGameModeRules.h"

class SeaGameModeBattleRoyale : public BaseSeaGameModeRules {
    DESCRIBED(SeaGameModeBattleRoyale)
public:
    void StartGameMode() override;
    void ResumeGameMode() override;
    void UpdateRules() override;
    bool CheckEndCondition() override;
    void CheckForHazard() override;
    void OnShipDied(UserData& deceased, UserData* killer) override;
    void OnShipSpawned(int) override {}
    void OnPlayerNumberChanged() override {}
    void OnRoomPropertiesUpdated(const RoomTable&) override {}
    bool _pIsDecided() const override { return !_pCanRespawn() && _remainingBoats.size() == 1; }
    void OnIslandTreasureWon(float delay) override { SinkIslandAfter(delay); }
    std::vector<Ref<UserData>> GetResultsOrder(int team) const override;
    int GetPlayersPosition(int team) const override;  // from 0
    void CompleteResults() override;
    bool IsGoodPlace(int place) const override { return !_ruleData._pIsTeamGame && place <= 3; }

protected:
    void WatchOthers();
    void TakeOut(const UserData& deceased);  // of those who remain

    std::vector<Ref<UserData>> _remainingBoats;
    int _playersDeathPosition = -1;  // from 0

private:
    void UpdateIsland();
    void SinkIslandAfter(float seconds);

    bool _hasIslandGameplay = true;  // authored: a treasure island rises
    float _islandShowAfterSecs = 20, _islandSinkDelay = 2.5f;
    float _islandStaysSecs = 45;   // from when it begins to rise: who is ashore can't be hurt, and could stay for ever
    float _spectateOffset = 0.4f;  // authored: seconds from the end of the sinking

    bool _islandTriggered = false;
    float _islandSinksAt = -1;  // seconds of play; negative: it does not
    float _spectateWaitTime = 0;
    bool _hasShownHazard = false;
};
