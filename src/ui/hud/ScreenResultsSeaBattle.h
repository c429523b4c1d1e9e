// Not built yet: who came where in the battle.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "progression/GameDefines.h"

class UserData;

class ScreenResultsSeaBattle : public ScreenBaseProject<ScreenResultsSeaBattle> {
    DESCRIBED(ScreenResultsSeaBattle)
public:
    // A list for each team, or one for all; the winning one, -1: none; the player's place, from 0.
    void Configure(eGameTypes /*gameType*/, const std::vector<std::vector<Ref<UserData>>>& /*leaderboards*/,
                   int /*winningLeaderboardIndex*/, int /*playersPosition*/, eArena /*trophyArena*/,
                   Callback<void()> /*onContinue*/) {}
};
