// Moves an object from one place to another.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Event.h"

// Both places are followed when they move themselves.
class TweenMoveTo : public Component {
    DESCRIBED(TweenMoveTo)
public:
    Event<> _OnFinished;

    void Play() { _isPlaying = true; }
    void Pause() { _isPlaying = false; }
    void Stop();  // the next play begins at the start
    void OnFinish();
    void SetStartEnd(const Ref<Transform>& start, const Ref<Transform>& end);
    void SetProgress(float progress);  // 0 to 1; seen in the next frame that plays
    void SwapTransforms() { std::swap(_transStart, _transEnd); }

    const Ref<Transform>& _pTransStart() const { return _transStart; }
    const Ref<Transform>& _pTransEnd() const { return _transEnd; }
    float _pProgress() const { return _progress; }  // stays at the end until the next play

    void EachFrame() override;

private:
    Ref<Transform> _transStart, _transEnd;  // authored, or by SetStartEnd
    float _LengthTime = 0;                  // authored: seconds, above 0

    float _time = 0, _progress = 0;
    bool _isPlaying = false;
};
