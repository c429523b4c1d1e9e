/*
 * Advances _time in each frame that plays, turns it into progress and places the object between
 * both transforms, which are read anew each time.
 */
#include "presentation/screens/TweenMoveTo.h"

#include "runtime/core/Time.h"
#include "runtime/core/Transform.h"

DESCRIBE(TweenMoveTo, Component, _transStart, _transEnd, _LengthTime, Play, Pause, Stop, SwapTransforms)

void TweenMoveTo::Stop() {
    _isPlaying = false;
    _time = 0;
}

void TweenMoveTo::OnFinish() {
    // Stop comes first, so that a handler of _OnFinished can call Play and have that stand.
    Stop();
    _OnFinished();
}

void TweenMoveTo::SetStartEnd(const Ref<Transform>& start, const Ref<Transform>& end) {
    _transStart = start;
    _transEnd = end;
}

void TweenMoveTo::SetProgress(float progress) { _time = Clamp01(progress) * _LengthTime; }

void TweenMoveTo::EachFrame() {
    if (!_isPlaying) return;
    _time += Time::Delta();
    if (_LengthTime > 0) _progress = _time / _LengthTime;
    transform().SetPosition(Lerp(_transStart->Position(), _transEnd->Position(), Clamp01(_progress)));
    if (_progress >= 1) OnFinish();
}
