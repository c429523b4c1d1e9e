#include "ui/hud/LeaderboardEntry.h"

#include "engine/core/Extensions.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "runtime/animation/Tween.h"
#include "runtime/core/Log.h"

DESCRIBE(LeaderboardEntry::GameTypeConfig, void, _gameType, _scoreBackgroundCol, _scoreIcon)
DESCRIBE(LeaderboardEntry, PlayerRow, _txtPlace_LocalPlayer, _txtPlace_RemotePlayer, _goWinner, _goSecond, _goThird,
         _txtScore, _imgScoreBackground, _gameTypeConfigs, _imgBgLossColour, _goTrophyLossHolder, _goTrophyWinHolder,
         _goTrophyDividerHolder, _txtTophyLost, _txtTrophyGained, _txtDebugMessage)

void LeaderboardEntry::Configure(int listIndex, eGameTypes gameType, const LeaderboardEntryUserData& userData,
                                 std::optional<Colour> bgColor, int trophiesLost, int trophiesGained, bool isTeamGame) {
    Show(listIndex, userData, bgColor);
    for (const Ref<Label>& place : {_txtPlace_LocalPlayer, _txtPlace_RemotePlayer})
        place->SetText(ToText(listIndex + 1));
    ShowScore(listIndex, gameType);
    ShowTrophies(listIndex, std::abs(trophiesLost), trophiesGained, isTeamGame);
    _goTrophyDividerHolder->SetActive(listIndex == 10 && gameType != eGameTypes::CURSE);
    _txtDebugMessage->Object().SetActive(_showDebugText);
    if (gameType == eGameTypes::CURSE)
        _txtDebugMessage->SetText(Format("ZKills {0}, sTime {1}", userData._kills, ToText(userData._timeAlive)));
}

const LeaderboardEntry::GameTypeConfig* LeaderboardEntry::GetGameTypeConfig(eGameTypes gameType) const {
    const auto found = std::find_if(_gameTypeConfigs.rbegin(), _gameTypeConfigs.rend(),
                                    [&](const GameTypeConfig& config) { return config._gameType == gameType; });
    if (found != _gameTypeConfigs.rend()) return &*found;
    Log::Error(Format("There is no entry in {0} for game type {1}", "_gameTypeConfigs", ToText(gameType)));
    return nullptr;
}

void LeaderboardEntry::ShowScore(int listIndex, eGameTypes gameType) {
    const GameTypeConfig* own = GetGameTypeConfig(gameType);
    // Several ways to fight may share an icon.
    for (const GameTypeConfig& config : _gameTypeConfigs)
        if (config._scoreIcon) config._scoreIcon->SetActive(own && config._scoreIcon == own->_scoreIcon);
    _imgScoreBackground->SetColour(
        InRow(listIndex, own ? own->_scoreBackgroundCol : GameTypeConfig()._scoreBackgroundCol));
    _txtScore->SetText(ScoreText(gameType));
}

std::string LeaderboardEntry::ScoreText(eGameTypes gameType) const {
    const auto number = [](double value) { return LocalisationFacade::Instance().PrintWhole(value); };
    switch (gameType) {
        case eGameTypes::BATTLE_ROYALE:
        case eGameTypes::FTUE: return ToText(_userData._timeAlive, SCORE_FORMAT__TIME);
        case eGameTypes::HUNT: return ToText(_userData._skullTime, SCORE_FORMAT__TIME);
        case eGameTypes::CAPTURE_THE_FLAG: return number(_userData._ctf);
        case eGameTypes::DEATH_MATCH:
        case eGameTypes::CURSE: return number(_userData._kills);
        case eGameTypes::MONEY_DASH: return number(_userData._coins);
        case eGameTypes::KING_OF_THE_HILL: return number(_userData._kothTime);
        default: Log::Error(Format("Set score text: Unsupported game type: {0}", ToText(gameType))); return "";
    }
}

void LeaderboardEntry::ShowTrophies(int listIndex, int lost, int gained, bool isTeamGame) {
    const bool isLoss = lost > 0, isGain = !isLoss && gained > 0;
    const Ref<SceneObject> badges[] = {_goWinner, _goSecond, _goThird};
    for (int place = 0; place < 3; ++place) badges[place]->SetActive(gained > 0 && listIndex == place);
    _goTrophyLossHolder->SetActive(isLoss);
    _goTrophyWinHolder->SetActive(isGain);
    _txtTophyLost->SetText("-" + ToText(lost));
    _txtTrophyGained->SetText("+" + ToText(gained));
    if (isLoss && !isTeamGame) _imgBg->SetColour(InRow(listIndex, _imgBgLossColour));
}

void LeaderboardEntry::AnimateIn(float delay) {
    PlayerRow::AnimateIn(delay);
    _txtScore->transform().SetLocalScale({});
    Tweens::Scale(_txtScore, 1, 0.2f).Ease(Ease::OutBack).Overshoot(8).Delay(delay + 0.4f);
}
