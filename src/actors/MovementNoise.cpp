/*
 * Moves an object each frame by an offset from its noise profile, added to the local place and
 * rotation it had at creation.
 */
#include "actors/MovementNoise.h"

#include "runtime/animation/NoiseProfile.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "runtime/core/Transform.h"

DESCRIBE(MovementNoise, Component, _noise)

void MovementNoise::OnCreation() {
    _initPos = transform().LocalPosition();
    _initRot = transform().LocalRotation();
}
// Drawn anew at each activation, so objects that share a profile read it at different times.
void MovementNoise::OnActivation() { _timeOffset = LooksRandom::Float() * 99999; }
void MovementNoise::EachFrame() {
    if (!_noise) return;
    const NoiseProfile::Offset offset = _noise->At(Time::Now() + _timeOffset);
    // Built on the stored place, not the current one; otherwise the offsets would add up and the
    // object would wander off.
    transform().SetLocalPosition(_initPos + offset.position);
    transform().SetLocalRotation(offset.rotation * _initRot);
}
