/*
 * Ends a ball that has sunk below a height of -20, and stops its looping sound when it is
 * destroyed, for whatever reason.
 */
#include "race/props/Ball.h"

#include "presentation/audio/SoundFacade.h"
#include "runtime/audio/AudioSource.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(Ball, ObstacleBall, _audioLoopSource)

void Ball::EachFrame() {
    constexpr float DEEP = -20;
    ObstacleBall::EachFrame();
    if (transform().Position().y < DEEP) Destroy(Object());
}
void Ball::OnDestruction() {
    if (_audioLoopSource) SoundFacade::StopLoopingAudioByAudioSource(_audioLoopSource);
}
