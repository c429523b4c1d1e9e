/*
 * Maps the player's trophy count to a level of the road, and so to an arena, and keeps the current
 * level at hand. Initialise works out that level and then listens to the profile, so the stored
 * level follows each reported change of the count. Lookups by trophies go through
 * TryGetTrophyDataForNumTrophies, lookups by arena through GetLevelDataIndex. The order of the
 * levels matters, because the last one in the list has no upper end and shows no progress.
 */
#include "progression/ControllerTrophyRoad.h"

#include "progression/Arena.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/GameData.h"
#include "progression/Moments.h"

DESCRIBE(ControllerTrophyRoad::TrophyLevelData, void, _pStartRange, _pEndRange, _pArenaId)
DESCRIBE(ControllerTrophyRoad, TovakAssetSingleton<ControllerTrophyRoad>, _trophyLevels)

Ref<Arena> ControllerTrophyRoad::TrophyLevelData::_pArena() const {
    const auto& arenas = GameData::_pInstance()->_pArenaData();
    return arenas ? arenas->GetArena(_pArenaId) : nullptr;
}

// The profile, if it begins here, asks for the current level in turn.
void ControllerTrophyRoad::Initialise() {
    for (const TrophyLevelData& level : _trophyLevels) _maxTrophyCount = std::max(_maxTrophyCount, level._pEndRange);
    UpdateCurrentLevelData();
    ControllerPlayerProfile::_OnTrophyCountChanged.Add([self = Ref(this)](int) {
        if (self) self->UpdateCurrentLevelData();
    });
}

// ---- levels ----

bool ControllerTrophyRoad::UpdateCurrentLevelData() {
    // When no level fits, the former one stays in place, and the false result is the only sign of
    // it to the caller.
    const auto level = TryGetTrophyDataForNumTrophies(ControllerPlayerProfile::_pTrophyCount());
    if (level) _currentLevelData = *level;
    return level.has_value();
}

// The last level is open upwards.
std::optional<ControllerTrophyRoad::TrophyLevelData> ControllerTrophyRoad::TryGetTrophyDataForNumTrophies(
    int numTrophies) const {
    // Walks by reference because the last level is recognised by its address; a copy would never
    // match. With levels 0 to 99 and 100 to 199, a count of 250 still gives the second. Where
    // ranges overlap, the first match wins.
    for (const TrophyLevelData& level : _trophyLevels)
        if (numTrophies >= level._pStartRange && (numTrophies <= level._pEndRange || &level == &_trophyLevels.back()))
            return level;
    Log::Error(Format("Couldn't get trophy data for {0} = {1}", "numTrophies", numTrophies));
    return std::nullopt;
}

// Finds the first level with this arena, so the functions that go from a level to its index by way
// of the arena rely on each arena standing on the road once.
int ControllerTrophyRoad::GetLevelDataIndex(eArena arena) const {
    const auto found = std::ranges::find(_trophyLevels, arena, &TrophyLevelData::_pArenaId);
    return found == _trophyLevels.end() ? -1 : int(found - _trophyLevels.begin());
}

ControllerTrophyRoad::TrophyLevelData ControllerTrophyRoad::GetTrophyLevelData(eArena arenaId) const {
    if (const int index = GetLevelDataIndex(arenaId); index >= 0) return _trophyLevels[size_t(index)];
    Log::Error(Format("{0}.{1}() - Couldn't get {2} for {3}", "ControllerTrophyRoad", "GetTrophyLevelData",
                      "TrophyLevelData", arenaId));
    return {};
}

int ControllerTrophyRoad::GetLevelDataIndexForNumTrophies(int numTrophies) const {
    const auto level = TryGetTrophyDataForNumTrophies(numTrophies);
    return level ? GetLevelDataIndex(level->_pArenaId) : -1;
}

bool ControllerTrophyRoad::IsArenaUnlocked(eArena arenaId) const {
    return ControllerPlayerProfile::_pTrophyCount() >= GetTrophyLevelData(arenaId)._pStartRange;
}

// ---- progress ----

namespace {

// A range of no width gives 0 instead of a division by zero. From 100 to 300, the value 150 gives
// 0.25; values outside are held at 0 or 1.
float InverseLerp(float from, float to, float value) {
    return from == to ? 0 : std::clamp((value - from) / (to - from), 0.f, 1.f);
}
float ProgressIn(const ControllerTrophyRoad::TrophyLevelData& level, float trophies) {
    return InverseLerp(float(level._pStartRange), float(level._pEndRange), trophies);
}

}  // namespace

ControllerTrophyRoad::Progress ControllerTrophyRoad::GetLevelIdxAndProgress(float trophyCount) const {
    // Ranges are in whole trophies, so a count between two levels must be rounded down to be
    // found. With 0 to 99 and 100 to 199, 99.6 is looked up as 99, and its progress is then held
    // at 1.
    const auto level = TryGetTrophyDataForNumTrophies(int(std::floor(trophyCount)));
    // Off the road the index is 0, like that of the first level, so a caller has to look at the
    // progress of -1 to tell them apart.
    if (!level) return {0, -1};
    return {GetLevelDataIndex(level->_pArenaId), IsLast(level->_pArenaId) ? 0 : ProgressIn(*level, trophyCount)};
}

// Measures the player's own count against any level: one already passed gives 1 and one still
// ahead gives 0.
float ControllerTrophyRoad::GetNormProgressWithinLevel(const TrophyLevelData& level) const {
    return IsLast(level._pArenaId) ? 0 : ProgressIn(level, float(ControllerPlayerProfile::_pTrophyCount()));
}

int ControllerTrophyRoad::GetOverallProgress() const {
    return int(std::ranges::count_if(_trophyLevels, [trophies = ControllerPlayerProfile::_pTrophyCount()](
                                                        const auto& level) { return level._pStartRange < trophies; }));
}

// ---- winning and losing ----

void ControllerTrophyRoad::AwardTrophies(int amount) {
    // Both values are taken first, because adding the trophies may already move the current level
    // through the listener set in Initialise. Compared afterwards, the arena would seem unchanged
    // and _OnArenaChange would not be sent. The amount may be negative, as LoseTrophies makes use
    // of this.
    const int before = ControllerPlayerProfile::_pTrophyCount();
    const eArena arenaBefore = _currentLevelData._pArenaId;
    ControllerPlayerProfile::_pInstance()->AddTrophies(amount);
    if (UpdateCurrentLevelData() && _currentLevelData._pArenaId != arenaBefore)
        Moments::_OnArenaChange(_currentLevelData._pArenaId, ControllerPlayerProfile::_pTrophyCount() > before);
}

// Tests only whether an end of one range lies in another, but does so for each pair both ways
// round, so a range wholly inside another is found too. Ends are included: 0 to 100 beside 100 to
// 200 fails.
bool ControllerTrophyRoad::ValidateLevelRanges() const {
    for (size_t i = 0; i < _trophyLevels.size(); ++i)
        for (size_t j = 0; j < _trophyLevels.size(); ++j) {
            const TrophyLevelData &a = _trophyLevels[i], &b = _trophyLevels[j];
            const auto isWithinB = [&](int trophies) { return trophies >= b._pStartRange && trophies <= b._pEndRange; };
            if (i == j || (!isWithinB(a._pStartRange) && !isWithinB(a._pEndRange))) continue;
            Log::Error(
                Format("INVALID TROPHY RANGES! - Trophy {0} range falls within another trophy range {1} {2} - {3}", i,
                       j, a._pStartRange, a._pEndRange));
            return false;
        }
    return true;
}
