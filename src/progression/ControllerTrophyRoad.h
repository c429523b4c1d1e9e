// How far the player has come: each level of trophies has its arena.
#pragma once

#include "engine/core/TovakAssetSingleton.h"
#include "progression/eArena.h"

class Arena;

class ControllerTrophyRoad : public TovakAssetSingleton<ControllerTrophyRoad> {
    DESCRIBED(ControllerTrophyRoad)
public:
    struct TrophyLevelData {
        DESCRIBED(TrophyLevelData)

        int _pStartRange = 0, _pEndRange = 0;  // trophies, both included
        eArena _pArenaId = eArena::TROPICAL_SANDS;

        Ref<Arena> _pArena() const;
    };

    void Initialise() override;

    const std::vector<TrophyLevelData>& _pTrophyLevels() const { return _trophyLevels; }
    const TrophyLevelData& _pCurrentLevelData() const { return _currentLevelData; }
    int _pMaxTrophyCount() const { return _maxTrophyCount; }

    bool UpdateCurrentLevelData();  // by the profile's trophies; false when no level fits
    std::optional<TrophyLevelData> TryGetTrophyDataForNumTrophies(int numTrophies) const;
    TrophyLevelData GetTrophyLevelData(eArena arenaId) const;
    int GetLevelDataIndex(eArena arena) const;  // -1 when the road does not pass there
    int GetLevelDataIndexForNumTrophies(int numTrophies) const;
    bool IsArenaUnlocked(eArena arenaId) const;

    struct Progress {
        int levelIdx;
        float normProgress;  // within the level, 0 to 1; 0 in the last one, -1 off the road
    };
    Progress GetLevelIdxAndProgress(float trophyCount) const;
    float GetNormProgressWithinCurrentLevel() const { return GetNormProgressWithinLevel(_currentLevelData); }
    float GetNormProgressWithinLevel(const TrophyLevelData& level) const;
    float GetNormProgressWithinLevel(eArena arena) const {
        return GetNormProgressWithinLevel(GetTrophyLevelData(arena));
    }
    int GetOverallProgress() const;  // levels that the player has entered

    void AwardTrophies(int amount);
    void LoseTrophies(int amount) { AwardTrophies(-std::abs(amount)); }

    bool ValidateLevelRanges() const;  // whether no level reaches into another one

private:
    bool IsLast(eArena arena) const { return !_trophyLevels.empty() && _trophyLevels.back()._pArenaId == arena; }

    std::vector<TrophyLevelData> _trophyLevels;

    TrophyLevelData _currentLevelData;
    int _maxTrophyCount = 0;
};
