// Turns the end of a match, an island's prize or sold chests into rewards, and gives them to the player.
#pragma once

#include "progression/GameDataRecords.h"
#include "progression/Reward.h"

enum class eCrewOrShip;
enum class eGameModes;

class ControllerRewards {
public:
    using Rewards = std::vector<Reward>;

    // ---- chests; places begin at 1 ----

    static RewardChest GetChestRewardFromBattleRoyalFinish(int place);
    static RewardChest GetChestRewardFromEventFinish(int place, bool isTeamGame, bool isWinningTeam);
    static RewardChest GetChestRewardFromKOTHFinish(int place, bool isWinningTeam);
    static RewardChest GetChestRewardFromCustomFinish(const RewardBaseValues& values, eGameModes mode, int place,
                                                      bool isTeamGame, bool isWinningTeam);
    static RewardChest GetChestRewardFromFTUEFinish(int place);
    static RewardChest GetChestRewardFromIslandRaceFinish(int place);
    // So many chests, each worth what one of `chestMultiplier` chests sold together is worth.
    static std::vector<RewardChest> GetChestsFromChestIslands(int amount, int chestMultiplier);

    // ---- what is in them; `index` is the place from 0 ----

    static Rewards GetRewardFromBattleRoyalFinish(int place);
    static Rewards GetRewardFromEvents(int index, bool isTeamGame, bool isWinningTeam);
    static Rewards GetRewardFromKOTH(int index, bool isWinningTeam);
    static Rewards GiveCustomRewards(RewardBaseValues values, int index, eGameModes mode, bool isTeamGame,
                                     bool isWinningTeam);
    static Rewards GetRewardFromFTUEFinish(int place);
    static Rewards GetRewardFromIslandRaceWin();
    static Rewards GetRewardFromIslandChest(float multiplier);

    // Rolls for a card that the player does not have, in the order in which the arena offers them; empty when none is
    // won. Without a kind any card counts; with 0 rolls there is one for each card.
    static std::string CheckForCardUnlock(eGameModes gameMode, std::optional<eCrewOrShip> rewardType, int rolls,
                                          int rollBonus);
    static void ProcessReward(const RewardBaseValues& values, const std::string& cardCharacterReward,
                              const std::string& cardShipReward, Rewards& rewardsOut);

    static void GiveRewardsToPlayer(const Rewards& rewards);
};
