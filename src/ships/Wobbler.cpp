#include "ships/Wobbler.h"

#include "runtime/core/Random.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Afloat.h"

DESCRIBE(Wobbler, TweenRotateAndWobble)

void Wobbler::EachFrame() {
    if (!_pNoiseSettingsCurr()) return;
    const NoiseProfile::Offset sway = Sway();
    const Transform* const ship = transform().Parent();
    const Afloat::Ride ride = Afloat::On(ship ? ship->Position() : Vec3(), ship);
    transform().SetLocalPosition(_initModelPos + Vec3{0, ride.rise, 0} + sway.position);
    Heel();
    transform().SetLocalRotation(ride.tilt * Quat::FromEuler({0, 0, _heel}) * sway.rotation);
}

// Out of the turn, as ships do.
void Wobbler::Heel() {
    const float yaw = transform().Parent() ? transform().Parent()->Yaw() : 0;
    const float turn = DeltaAngle(std::exchange(_headedFor, yaw), yaw) / std::max(Time::Delta(), 0.001f);
    _heel = Lerp(_heel, Clamp(turn * 0.25f, -15, 15), Clamp01(Time::Delta() * 3));
}

void Wobbler::LeanAwayFrom(Vec3 blow, float degrees) {
    constexpr float Most = 24;
    const Transform* const ship = transform().Parent();
    if (!ship) return;
    _heel = Clamp(_heel + (Dot(blow - ship->Position(), ship->Right()) > 0 ? degrees : -degrees), -Most, Most);
}
void Wobbler::DotDamageVibrate() { Shake(0.15f, 6.5f + 0.75f * LooksRandom::Float(-1, 1)); }
