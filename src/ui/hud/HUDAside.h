// Small things that the player is told, one line at a time under the counters.
#pragma once

#include <cmath>
#include <deque>
#include <optional>

#include "runtime/animation/ClipPlayer.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/RectangleTransform.h"
#include "ui/hud/UIPowerUpTile.h"

class ActorLogicBoat;

// The latest line takes the place of the one before, but several power-ups are told in turn. A warning is read to its end:
// other lines wait for it, and it waits for big words. Nobody reads two things at once: while somebody speaks to the player, all wait.
class HUDAside : public Component {
    DESCRIBED(HUDAside)
public:
    struct Line {
        std::string text = "";                      // with the tags of a RichLabel
        ePowerUp powerUp = ePowerUp::NUM_POWERUPS;  // shown before it, with its level
        int level = 0;
        bool IsOfPowerUp() const { return powerUp != ePowerUp::NUM_POWERUPS; }
        bool isWarning = false;
        bool isSoothing = false;  // not for whom the storm is near
        double until = INFINITY;  // Time::Now() then: later it doesn't help
    };

    void Tell(Line line);
    void GoOn();     // each frame in which there is room for words
    void MakeWay();  // for big ones
    bool HasToWarnNow() const { return _nextWarning && std::isfinite(_nextWarning->until); }
    void Forget();  // whatever it had to tell

    const Ref<ClipPlayer>& _pWords() const { return _words; }
    const Ref<Label>& _pText() const { return _text; }

private:
    void ForgetPowerUps();
    void HeedStorm(const ActorLogicBoat& ship);
    bool HasBeenRead() const;
    bool IsWarning() const { return _shown.isWarning && _words->IsPlaying(); }
    void Show(const Line& line);
    void Fit();

    // Authored.
    Ref<ClipPlayer> _words;
    Ref<Label> _text;
    Ref<UIPowerUpTile> _powerUp;
    Ref<RectangleTransform> _plate;  // behind both, as large as they are

    float _largest = 0;  // size of its letters, as authored
    Line _shown;
    std::deque<Line> _next;  // several only of power-ups
    std::optional<Line> _nextWarning;
};
