/*
 * Gathers the authored tweens of each direction into a sequence and restarts the one that
 * _animState asks for. Sequences are built at creation where possible; Play tries again, since a
 * tween may not have existed then. Once built, a sequence is kept, so later changes to its list
 * have no effect on it.
 */
#include "presentation/screens/ScreenTweens.h"

#include "runtime/core/SceneObject.h"

DESCRIBE(ScreenTweens, ScreenTweener, _showScreenTweens, _exitScreenTweens, _isShowScreenAnimBlocking,
         _isExitScreenAnimBlocking)

void ScreenTweens::OnCreation() {
    for (const Tweens* tweens : {&_showScreenTweens, &_exitScreenTweens})
        for (const Ref<TweenPlayer>& tween : *tweens)
            if (tween) tween->SetPlayOnActivation(false);
    EnsureSequenceCreated_Show();
    EnsureSequenceCreated_Exit();
}

// Tweens come to life with their objects, which may be after this one.
void ScreenTweens::EnsureSequenceCreated(const Tweens& tweens, std::optional<Sequence>& sequence) {
    if (sequence) return;
    const auto isUsed = [](const Ref<TweenPlayer>& tween) { return tween && tween->IsEnabled(); };
    // One missing tween puts off the whole sequence: built without it, the sequence would not gain
    // it later, as the check above returns early.
    for (const Ref<TweenPlayer>& tween : tweens)
        if (isUsed(tween) && !tween->Tween()) return;
    sequence.emplace().Pause();
    sequence->UseRealTime();
    for (const Ref<TweenPlayer>& tween : tweens)
        if (isUsed(tween)) sequence->Insert(0, tween->Tween());
}

void ScreenTweens::Play() {
    // Both directions are halted first, so that a show does not run against an exit still under
    // way.
    Stop();
    const bool isShow = _animState == EAnimState::SHOW;
    if (isShow) EnsureSequenceCreated_Show();
    else EnsureSequenceCreated_Exit();
    const auto& sequence = isShow ? _sequenceShow : _sequenceExit;
    if (sequence && Object().IsActive()) sequence->Restart();
}

bool ScreenTweens::IsPlaying() const {
    const auto& sequence = _animState == EAnimState::SHOW ? _sequenceShow : _sequenceExit;
    return sequence && sequence->IsPlaying();
}

void ScreenTweens::Stop() {
    for (const auto* sequence : {&_sequenceShow, &_sequenceExit})
        if (*sequence) (*sequence)->Pause();
}

// The next show may have no tween that brings back what the exit took away.
void ScreenTweens::OnDeactivation() {
    if (_sequenceExit) _sequenceExit->Rewind();
}
