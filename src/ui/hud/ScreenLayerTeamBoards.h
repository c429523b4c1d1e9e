// Tells at the beginning of a team battle who sails with whom, and goes by itself.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "ui/hud/TeamBoard.h"

class ScreenLayerTeamBoards : public ScreenBaseProject<ScreenLayerTeamBoards> {
    DESCRIBED(ScreenLayerTeamBoards)
public:
    // A list for each team, by its number; seconds to show them.
    void Configure(const BaseSeaGameModeRules& rules, const std::vector<std::vector<Ref<UserData>>>& leaderboards,
                   float showTime);
    void Configure(const BaseSeaGameModeRules& rules, const std::vector<TeamBoard::Players>& leaderboards,
                   float showTime);

protected:
    void OnShowScreen() override;
    void Tick() override;

private:
    std::vector<Ref<TeamBoard>> _teamboards;  // authored

    float _time = 0, _showTime = 0;  // seconds
};
