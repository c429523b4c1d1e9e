/*
 * Builds the contents of reward chests and pays them out. The chest functions choose a tier from
 * the place, then have the matching reward function fill the chest with values taken from
 * GameData. Most of those reward functions end in ProcessReward, which turns plain values and card
 * ids into a list of Reward entries, while CheckForCardUnlock decides by chance which card, if
 * any, goes in. Nothing won reaches the player until GiveRewardsToPlayer is called with the list,
 * so a chest can be built and shown first. Selling island chests is the exception in one respect:
 * building them already counts in the player's statistics.
 */
#include "progression/ControllerRewards.h"

#include "engine/core/CollectionExtensions.h"
#include "progression/ControllerInventory.h"
#include "progression/ControllerLoadout.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/ControllerPlayerStats.h"
#include "progression/ControllerTrophyRoad.h"
#include "progression/GameData.h"
#include "progression/RunningMatch.h"
#include "progression/eGameModes.h"

// ---- chests ----

namespace {

// Places begin at 1 here, so 1, 2 and 3 give the three better tiers and 4 or anything else, 0
// included, falls to COMMON. Handing in an index from 0 would shift each tier by one.
eChestTiers TierOf(int place) {
    switch (place) {
        case 1: return eChestTiers::LEGENDARY;
        case 2: return eChestTiers::EPIC;
        case 3: return eChestTiers::RARE;
        default: return eChestTiers::COMMON;
    }
}

}  // namespace

// The place is handed on as it is, because GetRewardFromBattleRoyalFinish subtracts the 1 itself;
// the FTUE finish works the same way.
RewardChest ControllerRewards::GetChestRewardFromBattleRoyalFinish(int place) {
    return {TierOf(place), GetRewardFromBattleRoyalFinish(place)};
}
// The reward function counts from 0, so place 1 becomes index 0 while the tier is still chosen by
// place 1.
RewardChest ControllerRewards::GetChestRewardFromEventFinish(int place, bool isTeamGame, bool isWinningTeam) {
    return {TierOf(place), GetRewardFromEvents(place - 1, isTeamGame, isWinningTeam)};
}
RewardChest ControllerRewards::GetChestRewardFromKOTHFinish(int place, bool isWinningTeam) {
    return {TierOf(place), GetRewardFromKOTH(place - 1, isWinningTeam)};
}
// The caller brings the base values; the mode only decides which table of card chances is used.
RewardChest ControllerRewards::GetChestRewardFromCustomFinish(const RewardBaseValues& values, eGameModes mode,
                                                              int place, bool isTeamGame, bool isWinningTeam) {
    return {TierOf(place), GiveCustomRewards(values, place - 1, mode, isTeamGame, isWinningTeam)};
}
RewardChest ControllerRewards::GetChestRewardFromFTUEFinish(int place) {
    return {TierOf(place), GetRewardFromFTUEFinish(place)};
}
// Only the tier depends on the place: the contents are the same for whoever asks.
RewardChest ControllerRewards::GetChestRewardFromIslandRaceFinish(int place) {
    return {TierOf(place), GetRewardFromIslandRaceWin()};
}

// Has a lasting effect beside its result: each chest made is registered as sold, so call it once
// per sale and not for a preview. The multiplier is looked up once and shared by all the chests.
// An amount of 0 gives an empty list and registers nothing.
std::vector<RewardChest> ControllerRewards::GetChestsFromChestIslands(int amount, int chestMultiplier) {
    std::vector<RewardChest> chests;
    const float multiplier = GameData::_pInstance()->GetMultiplierForChests(chestMultiplier);
    for (int i = 0; i < amount; ++i) {
        chests.push_back({eChestTiers::REGULAR, GetRewardFromIslandChest(multiplier)});
        ControllerPlayerStats::RegisterChestSold();
    }
    return chests;
}

// ---- what is in them ----

namespace {

// The winning team's bonus replaces the one for the position; the two are not added up.
int BonusOf(int index, bool isWinningTeam) {
    const auto gameData = GameData::_pInstance();
    return isWinningTeam ? gameData->GetCardBonusForWinningTeam() : gameData->GetCardBonusForPosition(index);
}

eArena RoadArena() { return ControllerTrophyRoad::_pInstance()->_pCurrentLevelData()._pArenaId; }

// So many each for the ship and the crew; an empty place has none.
ControllerRewards::Rewards ShardsForLoadout(int shards, float multiplier) {
    // The amount is not divided among the slots. With 10 shards and all three slots filled the
    // list holds three entries of 10, and with one crew slot empty it holds two. The multiplier
    // travels in the entry and is applied only when the reward is given.
    ControllerRewards::Rewards rewards;
    for (const eLoadOutObject slot : {eLoadOutObject::SHIP, eLoadOutObject::CREW_1, eLoadOutObject::CREW_2})
        if (const auto object = ControllerLoadout::GetLoadoutObjectData(slot))
            rewards.push_back({slot == eLoadOutObject::SHIP ? eRewardType::SHIP_SHARD : eRewardType::CREW_SHARD, shards,
                               multiplier, 0, object->_pInternalId()});
    return rewards;
}

// One roll for a card of any kind, beside the values times the arena.
ControllerRewards::Rewards WithAnyCard(RewardBaseValues values, eGameModes mode, int bonus) {
    // The values are a copy, so multiplying them leaves the caller's untouched. It has to happen
    // before ProcessReward, which writes the amounts into entries whose own multiplier is 1.
    values.ApplyMultiplier(GameData::ArenaMultiplier(RoadArena()));
    const std::string card = ControllerRewards::CheckForCardUnlock(mode, std::nullopt, 1, bonus);
    ControllerRewards::Rewards rewards;
    // The kind of the card is not known here, so its id is offered both as crew and as ship.
    // GameData admits an id to only one of those two tables, so at most one entry comes of it.
    ControllerRewards::ProcessReward(values, card, card, rewards);
    return rewards;
}

// A crew card and a ship, each with a roll for every one that is missing.
ControllerRewards::Rewards WithCrewAndShip(const RewardBaseValues& values, int bonus) {
    // RANKED_MODE stands for any mode but EVENTS here, as CheckForCardUnlock tells only these
    // apart. The two rolls are independent: the result may hold a crew card, a ship, both or
    // neither.
    const auto roll = [&](eCrewOrShip kind) {
        return ControllerRewards::CheckForCardUnlock(eGameModes::RANKED_MODE, kind, 0, bonus);
    };
    const std::string crew = roll(eCrewOrShip::CREW), ship = roll(eCrewOrShip::SHIP);
    ControllerRewards::Rewards rewards;
    ControllerRewards::ProcessReward(values, crew, ship, rewards);
    return rewards;
}

}  // namespace

ControllerRewards::Rewards ControllerRewards::GetRewardFromBattleRoyalFinish(int place) {
    const auto gameData = GameData::_pInstance();
    return WithCrewAndShip(gameData->GetBRRewardsForPosition(place - 1, RunningMatch::_pCurrentArena()),
                           gameData->GetCardBonusForPosition(place - 1));
}

// In a game without teams isWinningTeam has no say in the card bonus, which then follows the
// index.
ControllerRewards::Rewards ControllerRewards::GetRewardFromEvents(int index, bool isTeamGame, bool isWinningTeam) {
    return WithAnyCard(GameData::_pInstance()->GetEventsRewardsForPosition(index, isTeamGame, isWinningTeam),
                       eGameModes::EVENTS, BonusOf(index, isTeamGame && isWinningTeam));
}

// The cards come from the chances for events, since KOTH has no table of its own in
// CheckForCardUnlock.
ControllerRewards::Rewards ControllerRewards::GetRewardFromKOTH(int index, bool isWinningTeam) {
    return WithAnyCard(GameData::_pInstance()->GetRewardsForKOTH(index, isWinningTeam), eGameModes::EVENTS,
                       BonusOf(index, isWinningTeam));
}

ControllerRewards::Rewards ControllerRewards::GiveCustomRewards(RewardBaseValues values, int index, eGameModes mode,
                                                                bool isTeamGame, bool isWinningTeam) {
    return WithAnyCard(values, mode, BonusOf(index, isTeamGame && isWinningTeam));
}

// The card is not rolled for: one is drawn from the list in GameData, and it is only ever offered
// as crew.
ControllerRewards::Rewards ControllerRewards::GetRewardFromFTUEFinish(int place) {
    const auto gameData = GameData::_pInstance();
    Rewards rewards;
    ProcessReward(gameData->GetBRRewardsForPosition(place - 1),
                  CollectionExtensions::GetRandom(gameData->_pFtueRewards()), "", rewards);
    return rewards;
}

// The values follow the arena held in _pTrophyArenaAtStart, while the card rolls inside look at
// _pCurrentArena. No bonus is added to the chances.
ControllerRewards::Rewards ControllerRewards::GetRewardFromIslandRaceWin() {
    return WithCrewAndShip(GameData::_pInstance()->GetRunnerRewards(RunningMatch::_pTrophyArenaAtStart()), 0);
}

// Goes round ProcessReward because the multiplier must stay in each entry, which ProcessReward
// would set to 1. The shards and the gold therefore carry the same multiplier.
ControllerRewards::Rewards ControllerRewards::GetRewardFromIslandChest(float multiplier) {
    const auto gameData = GameData::_pInstance();
    const eArena arena = RunningMatch::_pTrophyArenaAtStart();
    Rewards rewards = ShardsForLoadout(gameData->GetChestIslandShard(arena), multiplier);
    rewards.push_back({eRewardType::CURRENCY_SOFT_GOLD, gameData->GetChestIslandGold(arena), multiplier, 0, ""});
    return rewards;
}

// Goes through the candidates in their given order and stops at the first hit, so earlier cards
// have the better prospects. The bonus is added to each chance: 20 with a bonus of 5 is tested as
// 25.
std::string ControllerRewards::CheckForCardUnlock(eGameModes gameMode, std::optional<eCrewOrShip> rewardType, int rolls,
                                                  int rollBonus) {
    const auto gameData = GameData::_pInstance();
    const eArena arena = RunningMatch::_pCurrentArena();
    const auto candidates = gameMode == eGameModes::EVENTS ? gameData->GetEventsRewardChancesForArena(arena)
                                                           : gameData->GetBrFsRewardChancesForArena(arena);
    int numRolls = 0;
    for (const auto& [internalId, chance] : candidates) {
        const auto object = gameData->GetLoadoutObjectDataByInternalId(internalId);
        // Candidates that are unknown, cannot be won or are of the wrong kind are passed over
        // without using up a roll.
        if (!object || !object->_pCanBeWon() || (rewardType && object->_pCrewOrShip() != *rewardType)) continue;
        if (Random::Int(0, 100) <= chance + rollBonus) return internalId;
        // Counted before the comparison, so with rolls = 1 the first miss ends the search, and
        // with rolls = 0 the two are never equal and every candidate gets its turn.
        if (++numRolls == rolls) break;
    }
    return "";
}

// Appends to rewardsOut and leaves what is already there. Amounts of 0 or less make no entry, and
// an id that is not found in the crew or ship table makes no card.
void ControllerRewards::ProcessReward(const RewardBaseValues& values, const std::string& cardCharacterReward,
                                      const std::string& cardShipReward, Rewards& rewardsOut) {
    if (values._pShards > 0)
        for (const Reward& shards : ShardsForLoadout(values._pShards, 1)) rewardsOut.push_back(shards);
    if (values._pCoins > 0) rewardsOut.push_back({eRewardType::CURRENCY_SOFT_GOLD, values._pCoins, 1, 0, ""});
    if (values._pTrophies > 0) rewardsOut.push_back({eRewardType::TROPHY, values._pTrophies, 1, 0, ""});
    const auto gameData = GameData::_pInstance();
    if (gameData->GetCrewDataByInternalId(cardCharacterReward))
        rewardsOut.push_back({eRewardType::CREW, 0, 1, 0, cardCharacterReward});
    if (gameData->GetShipDataByInternalId(cardShipReward))
        rewardsOut.push_back({eRewardType::SHIP, 0, 1, 0, cardShipReward});
}

// ---- giving ----

void ControllerRewards::GiveRewardsToPlayer(const Rewards& rewards) {
    // Cards and shards go to the profile by their id, money to the inventory and trophies to the
    // trophy road, which also reports a change of arena.
    const auto profile = ControllerPlayerProfile::_pInstance();
    for (const Reward& reward : rewards) {
        const float amount = reward._pValueMultiplied();
        switch (reward._type) {
            case eRewardType::SHIP:
            case eRewardType::CREW: profile->UnlockLoadOutObj(reward._subIdString); break;
            case eRewardType::SHIP_SHARD:
            // Shards and trophies are whole numbers, so a fraction is cut off: 7.5 gives 7. Money
            // is added as a double and keeps it.
            case eRewardType::CREW_SHARD: profile->AddLoadoutObjectShards(reward._subIdString, int(amount)); break;
            case eRewardType::CURRENCY_SOFT_GOLD:
                ControllerInventory::_pCurrencySoft(ControllerInventory::_pCurrencySoft() + double(amount));
                break;
            case eRewardType::CURRENCY_HARD_GEM:
                ControllerInventory::_pCurrencyHard(ControllerInventory::_pCurrencyHard() + double(amount));
                break;
            case eRewardType::TROPHY: ControllerTrophyRoad::_pInstance()->AwardTrophies(int(amount)); break;
        }
    }
}
