// A line of news that shows for a moment.
#pragma once

#include "actors/MatchDisplay.h"
#include "runtime/animation/ClipPlayer.h"
#include "runtime/core/Event.h"
#include "runtime/interface/RichLabel.h"

class GameEvent : public Component {
    DESCRIBED(GameEvent)
public:
    using eIcon = eNewsIcon;
    static constexpr float TIME_SHOW = 3;          // seconds of real time, then it leaves
    static constexpr float ROOM_BESIDE_TEXT = 20;  // units of the canvas

    Event<GameEvent&> _OnHide;  // it has gone

    void Show(const std::string& text, eIcon icon);
    void OnHideAnimComplete() { _OnHide(*this); }

    void EachFrame() override;

private:
    void FitPlate() const;

    // Authored.
    Ref<RichLabel> _txt;
    Ref<ClipPlayer> _animation;
    std::string _animShow = "Show", _animHide = "Hide";  // its clips; the end of the second calls OnHideAnimComplete
    Ref<SceneObject> _iconSkull, _iconPlayer, _iconDisconnection, _iconFlag;

    float _timerLife = 0;
};
DESCRIBE_ENUM(eNewsIcon, NONE, SKULL, PLAYER, FLAG, DISCONNECTION)
