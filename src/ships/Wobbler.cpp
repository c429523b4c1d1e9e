/*
 * The model's local position and rotation are put together anew each frame from the ride on the
 * water, the sway of the base class, and a heel and push of its own. Blows add to heel and push at
 * once, and the frames after draw them back.
 */
#include "ships/Wobbler.h"

#include "runtime/core/Random.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Afloat.h"

DESCRIBE(Wobbler, TweenRotateAndWobble)

void Wobbler::OnCreation() {
    TweenRotateAndWobble::OnCreation();
    _scale = transform().LocalScale();
}

void Wobbler::EachFrame() {
    if (!_pNoiseSettingsCurr()) return;
    const NoiseProfile::Offset sway = Sway();
    const Transform* const ship = transform().Parent();
    const Afloat::Ride ride = Afloat::On(ship ? ship->Position() : Vec3(), ship);
    transform().SetLocalPosition(_initModelPos + Vec3{_push, ride.rise, 0} + sway.position);
    Heel();
    Spring();
    transform().SetLocalRotation(ride.tilt * Quat::FromEuler({0, 0, _heel}) * sway.rotation);
}

void Wobbler::OnDeactivation() {
    _push = _squash = 0;
    transform().SetLocalScale(_scale);
}

// Out of the turn, as ships do.
void Wobbler::Heel() {
    const float yaw = transform().Parent() ? transform().Parent()->Yaw() : 0;
    // DeltaAngle takes the short way round, and the floor under the time avoids a division by
    // zero. A turn of 40 degrees a second aims at a heel of 10; from 60 on it stays at 15.
    const float turn = DeltaAngle(std::exchange(_headedFor, yaw), yaw) / std::max(Time::Delta(), 0.001f);
    _heel = Lerp(_heel, Clamp(turn * 0.25f, -15, 15), Clamp01(Time::Delta() * 3));
}

// Back to its place and its shape, and a little beyond.
void Wobbler::Spring() {
    _push *= std::exp(-7 * Time::Delta());
    if (_squash == 0) return;
    _squashedFor += Time::Delta();
    constexpr float duration = 0.6f;
    if (_squashedFor >= duration) _squash = 0;
    // With a share of 1 it starts at 1.16 broad and 0.76 high. Once _squash is 0, this gives
    // exactly _scale.
    const float flat = _squash * std::exp(-6 * _squashedFor) * std::cos(19 * _squashedFor);
    transform().SetLocalScale(Scaled(_scale, {1 + 0.16f * flat, 1 - 0.24f * flat, 1 + 0.07f * flat}));
}

void Wobbler::Squash(float share) {
    _squash = share;
    _squashedFor = 0;
}

void Wobbler::LeanAwayFrom(Vec3 blow, float degrees) {
    constexpr float Most = 24;
    const Transform* const ship = transform().Parent();
    if (!ship) return;
    const float lean = Dot(blow - ship->Position(), ship->Right()) > 0 ? degrees : -degrees;
    _heel = Clamp(_heel + lean, -Most, Most);
    _push = Clamp(_push - lean * 0.03f, -0.7f, 0.7f);
}
void Wobbler::DotDamageVibrate() { Shake(0.15f, 6.5f + 0.75f * LooksRandom::Float(-1, 1)); }
