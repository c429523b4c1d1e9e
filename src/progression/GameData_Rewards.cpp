// What matches are worth.
#include "progression/ControllerTrophyRoad.h"
#include "progression/GameData.h"
#include "runtime/picture/Texture.h"

namespace {

// A copy of the row; the default beyond the table.
template <class T>
T RowAt(const std::vector<T>& table, int index) {
    // T() is zero for numbers and a row of zeros for rewards, so callers need no check of their
    // own.
    return index >= 0 && size_t(index) < table.size() ? table[size_t(index)] : T();
}
// The nearest row; the default of an empty table.
template <class T>
T NearestRow(const std::vector<T>& table, int index) {
    // With 3 rows, index 7 gives row 2 and index -1 gives row 0. The inner max keeps the upper
    // bound at 0 for an empty table, since std::clamp must not get a bound below its lower one.
    return RowAt(table, std::clamp(index, 0, std::max(int(table.size()) - 1, 0)));
}

// Points into the table instead of copying, so the result lasts only as long as the table is not
// changed. Null means that the arena has no row; if it had two, the first would count.
const std::vector<LoadoutRewardChance>* ChancesIn(const std::vector<ArenaLoadoutRewardData>& table, eArena arena) {
    const auto found = std::ranges::find(table, arena, &ArenaLoadoutRewardData::_pArena);
    return found == table.end() ? nullptr : &found->_rewardChances;
}

}  // namespace

// Levels begin at 1, which leaves the stat as it is, and the percentage compounds: at 10 percent a
// stat of 100 becomes 110 at level 2 and 121 at level 3.
float GameData::GetUpgradedStatValue(float stat, int level) const {
    return stat * std::pow(1 + float(_statImprovementPercentPerLevel) / 100, float(level - 1));
}

// Relies on the order of eArena: inside the range the factor is the value plus one, so a value of
// 2 pays three times. Arenas outside the range pay the plain amount.
int GameData::ArenaMultiplier(eArena arena) {
    return arena >= eArena::VOLCANO_COVE && arena <= eArena::LOST_LANDS ? int(arena) + 1 : 1;
}

RewardBaseValues GameData::GetBRRewardsForPosition(int pos) const { return RowAt(_brRewards, pos); }
RewardBaseValues GameData::GetBRRewardsForPosition(int pos, eArena arena) const {
    RewardBaseValues rewards = GetBRRewardsForPosition(pos);
    rewards.ApplyMultiplier(ArenaMultiplier(arena));
    return rewards;
}

RewardBaseValues GameData::GetEventsRewardsForPosition(int pos, bool isTeamGame, bool isWinningTeam) const {
    if (!isTeamGame) return RowAt(_eventRewards, pos);
    // The place plays no part for teams. Both rows must exist, otherwise even the winners get
    // nothing.
    return _teamRewards.size() < 2 ? RewardBaseValues() : _teamRewards[isWinningTeam ? 0 : 1];
}

RewardBaseValues GameData::GetRewardsForKOTH(int pos, bool isWinningTeam) const {
    // The shorter table sets the limit for both sides: with 3 rows for winners and 2 for losers,
    // place 2 pays neither. The cast to int keeps a negative place negative in the comparison;
    // RowAt then turns it into zeros.
    if (pos >= int(std::min(_kothWinnerRewards.size(), _kothLoserRewards.size()))) return {};
    return RowAt(isWinningTeam ? _kothWinnerRewards : _kothLoserRewards, pos);
}

RewardBaseValues GameData::GetRunnerRewards(eArena arena) const {
    RewardBaseValues rewards = RowAt(_runnerRewardBase, 0);
    rewards.ApplyMultiplier(ArenaMultiplier(arena));
    return rewards;
}

// One chest uses row 0. Without a table the factor is 1, because the default of NearestRow would
// be 0 and wipe out whatever is multiplied by it.
float GameData::GetMultiplierForChests(int numberOfChests) const {
    return numberOfChests < 1 || _shopChestMultipliers.empty() ? 1
                                                               : NearestRow(_shopChestMultipliers, numberOfChests - 1);
}

int GameData::GetCardBonusForPosition(int position) const { return RowAt(_cardBonusAtPosition, position); }

// ---- trophies ----

int GameData::TrophiesWonInArenaAtPosition(int position, eArena arena, bool isTeamGame) const {
    // Unlike GetBRRewardsForPosition, a place beyond the table still earns the trophies of the
    // last row: with 10 rows, place 12 counts as row 9. Teams use the winners' row whatever the
    // place.
    const RewardBaseValues row = isTeamGame ? RowAt(_teamRewards, 0) : NearestRow(_brRewards, position);
    return ArenaMultiplier(arena) * row._pTrophies;
}

// Teams take the trophies of the losers' row. The sign stays as the tables have it.
int GameData::TrophiesLostOnDeathInArenaAtPosition(int position, eArena arena, bool isTeamGame) const {
    const int trophies = isTeamGame ? RowAt(_teamRewards, 1)._pTrophies : NearestRow(_trophiesLostAtPosition, position);
    return ArenaMultiplier(arena) * trophies;
}

int GameData::KOTHTrophiesWonLost(int pos, bool winningTeam) const {
    const RewardTable& table = winningTeam ? _kothWinnerRewards : _kothLoserRewards;
    const int last = int(table.size()) - 1;
    // A negative place means the last one. For an empty table `last` is -1, which NearestRow turns
    // into a row of zeros.
    return NearestRow(table, pos < 0 ? last : pos)._pTrophies;
}

// ---- the curse ----

RewardBaseValues GameData::GetZombieRewards(int kills) const { return NearestRow(_zombieRewards, kills); }
RewardBaseValues GameData::GetSurvivorRewards(float time) const {
    // Only full half minutes count: 29 seconds give row 0, 95 seconds give row 3, or the last row
    // if the table is shorter.
    return NearestRow(_survivorRewards, int(std::floor(time / 30)));
}

// ---- cards ----

std::vector<LoadoutRewardChance> GameData::GetBrFsRewardChancesForArena(eArena arena) const {
    const auto* chances = ChancesIn(_arenaFsBrRewards, arena);
    return chances ? *chances : std::vector<LoadoutRewardChance>();
}
std::vector<LoadoutRewardChance> GameData::GetEventsRewardChancesForArena(eArena arena) const {
    const auto* chances = ChancesIn(_arenaEventRewards, arena);
    return chances ? *chances : std::vector<LoadoutRewardChance>();
}

// Goes through the arena's chances in table order; the percentages have no influence here.
std::string GameData::GetNextLockedEventLoadoutObjForArena(eArena arena) const {
    const auto* chances = ChancesIn(_arenaEventRewards, arena);
    if (!chances) return "";
    const auto locked = std::ranges::find_if(*chances, [&](const LoadoutRewardChance& chance) {
        const Ref<LoadoutObject> card = GetLoadoutObjectDataByInternalId(chance._pInternalId);
        // Ids that no catalogue knows are passed over, so they do not block the cards behind them.
        return card && card->_pCanBeWon();
    });
    return locked == chances->end() ? "" : locked->_pInternalId;
}

Ref<Sprite> GameData::GetRewardCardForEvent(eArena arena) const {
    const std::string id = GetNextLockedEventLoadoutObjForArena(arena);
    const auto card = std::ranges::find(_simplifiedCards, id, &SimplifiedCardData::_id);
    // The empty id is tested as well, so a card entry without an id is not taken for a reward when
    // nothing is left to win.
    return id.empty() || card == _simplifiedCards.end() ? nullptr : card->_sprtCard;
}

// Looks only at _arenaFsBrRewards, so an id that is listed just for events gives 0, like an
// unknown one.
int GameData::GetTrophyUnlockForLoadoutObj(const std::string& id) const {
    int trophies = 0;
    for (const ArenaLoadoutRewardData& row : _arenaFsBrRewards) {
        const auto& chances = row._rewardChances;
        if (std::ranges::find(chances, id, &LoadoutRewardChance::_pInternalId) == chances.end()) continue;
        const int start = ControllerTrophyRoad::_pInstance()->GetTrophyLevelData(row._pArena)._pStartRange;
        trophies = trophies == 0 ? start : std::min(trophies, start);
    }
    return trophies;
}
