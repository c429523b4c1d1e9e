// The scores of both teams.
#pragma once

#include "runtime/core/SceneObject.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"

// Splits the score display into one controller and a list of holders, each tied to a team by its
// authored id, so callers name a team and need not know its widgets.
struct GameTypeConfig;
enum class eTeamId;

class UITeamScoreHolder : public Component {
    DESCRIBED(UITeamScoreHolder)
public:
    eTeamId _pTeamId() const { return _teamId; }
    void SetScore(const std::string& score);
    void SetGameMode(const GameTypeConfig& game);  // shows its icon
    void ResetScores() { SetScore(""); }

private:
    // Authored.
    Ref<Image> _imgIcon;
    Ref<Label> _txtScoreLabel;
    eTeamId _teamId{};
};

class UITeamScoreController : public Component {
    DESCRIBED(UITeamScoreController)
public:
    void SetScore(eTeamId team, const std::string& score);
    void SetGameType(const GameTypeConfig& game);
    void ResetScores();

private:
    // Empty entries are skipped. Order matters if two holders share a team, as SetScore stops at
    // the first.
    std::vector<Ref<UITeamScoreHolder>> _scoreHolders;  // authored
};
