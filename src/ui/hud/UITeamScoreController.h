// The scores of both teams.
#pragma once

#include "runtime/core/SceneObject.h"
#include "runtime/interface/Label.h"

enum class eGameTypes;
enum class eTeamId;

class UITeamScoreHolder : public Component {
    DESCRIBED(UITeamScoreHolder)
public:
    eTeamId _pTeamId() const { return _teamId; }
    void SetScore(const std::string& score);
    void SetGameMode(eGameTypes type);  // a flag, or else a stronghold
    void ResetScores() { SetScore(""); }

private:
    // Authored.
    Ref<SceneObject> _goFlagIcon, _goStrongHoldIcon;
    Ref<Label> _txtScoreLabel;
    eTeamId _teamId{};
};

class UITeamScoreController : public Component {
    DESCRIBED(UITeamScoreController)
public:
    void SetScore(eTeamId team, const std::string& score);
    void SetGameType(eGameTypes type);
    void ResetScores();

private:
    std::vector<Ref<UITeamScoreHolder>> _scoreHolders;  // authored
};
