/*
 * Hands one authored scale to both the clip player and the path, so that a dart dies away in step
 * with the animation. The clip's events go on to the path as changes of speed.
 */
#include "hazards/KrakenSpeed.h"

#include "hazards/SharkPath.h"
#include "runtime/animation/ClipPlayer.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(KrakenSpeed, Component, _animationSpeedScale, parent, SpeedUp, SlowDown)

void KrakenSpeed::OnCreation() {
    ClipPlayer* const player = Object().Get<ClipPlayer>();
    if (ClipPlayer::State* const clip = player ? player->Default() : nullptr) clip->Speed = _animationSpeedScale;
    if (parent) parent->_pAnimationSpeedScale(_animationSpeedScale);
}

void KrakenSpeed::SpeedUp() {
    if (parent) parent->ChangeSpeed(true);
}
void KrakenSpeed::SlowDown() {
    if (parent) parent->ChangeSpeed(false);
}
