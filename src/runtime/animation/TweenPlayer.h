// One tween by authored values.
#pragma once

#include "runtime/animation/Tween.h"

enum class TweenKind {
    MoveLocal,
    MoveLocalX,
    MoveLocalY,
    MoveWorld,
    MoveAnchored,
    Scale,
    ScaleX,
    RotateLocal,
    Fade,
    PunchScale,
    PunchPosition
};
DESCRIBE_ENUM(TweenKind, MoveLocal, MoveLocalX, MoveLocalY, MoveWorld, MoveAnchored, Scale, ScaleX, RotateLocal, Fade,
              PunchScale, PunchPosition)

// Switching it off pauses and rewinds the tween.
class TweenPlayer : public Component {
    DESCRIBED(TweenPlayer)
public:
    void Play();
    void PlayForward() { Play(); }
    void Restart();
    void Rewind();
    void SetPlayOnActivation(bool on) { _playOnActivation = on; }
    // Of something that is moved to and fro for ever: the other end of its way, as its parent sees it. None for all else.
    std::optional<Vec3> OtherEnd() const;
    const ::Tween& Tween() const { return _tween; }  // none until its creation hook has run

    void OnCreation() override;
    void OnActivation() override;
    void OnDeactivation() override;

private:
    ::Tween Make();

    TweenKind _kind = TweenKind::MoveLocal;
    Ref<Component> _target;  // the own object when none
    Value _value, _from;     // a number or a list; no start value when none
    bool _relative = false;
    float _seconds = 1, _delay = 0;
    Ease _ease = Ease::Linear;
    int _loops = 1;
    bool _backAndForth = false;
    bool _playOnActivation = true;

    ::Tween _tween;
};
