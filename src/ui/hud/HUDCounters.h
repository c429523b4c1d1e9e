// Numbers at the upper edge: time, ships, scores, and the player's place.
#pragma once

#include "match/GameTypeConfig.h"
#include "runtime/animation/TweenPlayer.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"
#include "ui/hud/UITeamScoreController.h"

class BaseSeaGameModeRules;

// The rules say which of them are shown. Any may be missing.
class HUDCounters : public Component {
    DESCRIBED(HUDCounters)
public:
    void Hide();
    void ShowFor(const BaseSeaGameModeRules& rules);
    void FollowWeather();  // each frame

    void Write(eHudWidget counter, const std::string& text) const;
    void WriteShips(eHudWidget counter, int remaining, int total) const;
    void WritePosition(int position) const;
    void WriteTeamScore(eTeamId team, const std::string& score) const;
    void PulseTimer() const;

private:
    struct Counter {
        Ref<SceneObject> holder;
        Ref<Label> text;
    };
    Counter Of(eHudWidget counter) const;

    // Authored.
    Ref<SceneObject> _kills, _afloat, _timer, _coins, _hunt, _ffa, _curse, _storm, _leave;
    Ref<Label> _txtKills, _txtAfloat, _txtTimer, _txtCoins, _txtHunt, _txtFFA, _txtCurse, _txtStorm, _txtWind;
    Ref<SceneObject> _scores;  // holds coins, hunt, ffa and the position
    Ref<Label> _txtPosition;
    Ref<Image> _imgFFA;
    Ref<UITeamScoreController> _teams;
    Ref<TweenPlayer> _timerPulse;
};
