/*
 * Scales an object along its curve while playing, until Step reports that it is over.
 */
#include "presentation/screens/TweenScale.h"

#include "runtime/core/SceneObject.h"

DESCRIBE(TweenScale, Component, _curve, _delay, _doPlayOnAwake, Play, Stop, ResetScale)

void TweenScale::OnCreation() {
    _initScale = transform().LocalScale();
    _isPlaying = _doPlayOnAwake;
}
void TweenScale::OnActivation() {
    // A tween still playing keeps its time; a stopped one starts again from its delay.
    if (!_isPlaying) _time = -_delay;
    EachFrame();
}
void TweenScale::EachFrame() {
    if (_isPlaying) _isPlaying = Step(transform());
}
void TweenScale::ResetScale() { transform().SetLocalScale(_initScale); }
