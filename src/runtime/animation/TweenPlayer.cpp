/*
 * Builds one tween from the authored fields when the component is created and holds it paused.
 * Activation plays it if wanted, and deactivation rewinds it. Play, Restart and Rewind all act on
 * that one handle, so they count on OnCreation having run, and values changed afterwards do not
 * reach the tween.
 */
#include "runtime/animation/TweenPlayer.h"

#include "runtime/core/SceneObject.h"

DESCRIBE(TweenPlayer, Component, _kind, _target, _value, _from, _relative, _seconds, _delay, _ease, _loops,
         _backAndForth, _playOnActivation, Play, PlayForward, Restart, Rewind)

namespace {

// One number stands for all three where a size is meant.
Floats Numbers(const Value& value) {
    Floats numbers = NumbersOf(value);
    // A lone 2 becomes 2, 2, 2, while lists keep their own parts. None is ruled out first, because
    // Type() is dereferenced.
    if (!value.IsNone() && Channel::CountOf(*value.Type()) == 1) numbers[1] = numbers[2] = numbers[0];
    return numbers;
}

}  // namespace

void TweenPlayer::OnCreation() {
    _tween = Make().Delay(_delay).Ease(_ease).Loops(_loops, _backAndForth ? LoopMode::BackAndForth : LoopMode::Restart);
    if (_relative) _tween.Relative();
    if (!_from.IsNone()) _tween.From(Numbers(_from));
    // Held here, since OnActivation decides whether it runs at once.
    _tween.Pause();
}

void TweenPlayer::OnActivation() {
    if (_playOnActivation) Play();
}
void TweenPlayer::OnDeactivation() { Rewind(); }

void TweenPlayer::Play() { _tween.Play(); }
void TweenPlayer::Restart() { _tween.Restart(); }
void TweenPlayer::Rewind() { _tween.Rewind(); }

std::optional<Vec3> TweenPlayer::OtherEnd() const {
    // A negative loop count means endless. A set target rules the answer out, because the sum
    // below starts from the own object.
    if (_kind != TweenKind::MoveLocal || _target || !_backAndForth || _loops >= 0) return std::nullopt;
    const Floats numbers = Numbers(_value);
    // Relative values count from where the object is at the call: at (1, 0, 0) a value of (3, 0,
    // 0) gives (4, 0, 0).
    return Vec3{numbers[0], numbers[1], numbers[2]} + (_relative ? transform().LocalPosition() : Vec3());
}

Tween TweenPlayer::Make() {
    const Tweens::Target target = _target ? _target.Get() : this;
    const Floats numbers = Numbers(_value);
    const Vec3 vector{numbers[0], numbers[1], numbers[2]};
    switch (_kind) {
        case TweenKind::MoveLocal: return Tweens::MoveLocal(target, vector, _seconds);
        case TweenKind::MoveLocalX: return Tweens::MoveLocalX(target, numbers[0], _seconds);
        case TweenKind::MoveLocalY: return Tweens::MoveLocalY(target, numbers[0], _seconds);
        case TweenKind::MoveWorld: return Tweens::MoveWorld(target, vector, _seconds);
        case TweenKind::MoveAnchored: return Tweens::MoveAnchored(target, {numbers[0], numbers[1]}, _seconds);
        case TweenKind::Scale: return Tweens::Scale(target, vector, _seconds);
        case TweenKind::ScaleX: return Tweens::ScaleX(target, numbers[0], _seconds);
        case TweenKind::RotateLocal: return Tweens::RotateLocal(target, vector, _seconds);
        case TweenKind::Fade: return Tweens::Fade(target, numbers[0], _seconds);
        case TweenKind::PunchScale: return Tweens::PunchScale(target, vector, _seconds);
        case TweenKind::PunchPosition: return Tweens::PunchPosition(target, vector, _seconds);
    }
    // Only a kind outside the enum gets here, and it yields an empty handle.
    return {};
}
