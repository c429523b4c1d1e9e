#include "ships/Wobbler.h"

#include "engine/core/Easing.h"
#include "runtime/core/Random.h"
#include "runtime/core/Resources.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Afloat.h"

DESCRIBE(Wobbler, Component, _noiseSettingsDefault, _noiseSettingsRockOut)

void Wobbler::OnCreation() {
    if (!_noiseSettingsDefault) _noiseSettingsDefault = Resources::Load<NoiseProfile>(RESOURCE_PATH_NOISE_SETTINGS);
    _movementNoiseTimeOffset = LooksRandom::Float() * 999;
    _initModelPos = transform().LocalPosition();
    _pNoiseSettingsCurr(_noiseSettingsDefault);
}

void Wobbler::_pNoiseSettingsCurr(const Ref<NoiseProfile>& value) {
    if (value == _noiseSettingsCurr) return;
    // The very first profile has nothing to come from.
    if (_noiseSettingsCurr) {
        _noiseTransformOnNoiseSettingsChanged = _noiseTransformCurrent;
        _tweenFactorFromPrevNoiseSettings = 0;
    }
    _noiseSettingsCurr = value;
}

void Wobbler::TurnOnRockOutWobble(bool on) {
    if (!on) _pNoiseSettingsCurr(_noiseSettingsDefault);
    else if (_noiseSettingsRockOut) _pNoiseSettingsCurr(_noiseSettingsRockOut);
}

void Wobbler::EachFrame() {
    if (!_noiseSettingsCurr) return;
    _noiseTransformCurrent = _noiseSettingsCurr->At(double(_movementNoiseTimeOffset) + Time::Now());
    float share = 1;
    if (_noiseTransformOnNoiseSettingsChanged && _tweenFactorFromPrevNoiseSettings < 1) {
        share = Easing::Ease(Easing::EaseType::EaseInOut, _tweenFactorFromPrevNoiseSettings, 1, 0, 1);
        _tweenFactorFromPrevNoiseSettings += Time::Delta() / TWEEN_TO_NEW_NOISE_SETTINGS_DURATION;
    }
    const NoiseProfile::Offset from = _noiseTransformOnNoiseSettingsChanged.value_or(_noiseTransformCurrent);
    const Transform* const ship = transform().Parent();
    const Afloat::Ride ride = Afloat::On(ship ? ship->Position() : Vec3(), ship);
    transform().SetLocalPosition(_initModelPos + Vec3{0, ride.rise, 0} +
                                 Lerp(from.position, _noiseTransformCurrent.position, share));
    Heel();
    transform().SetLocalRotation(ride.tilt * Quat::FromEuler({0, 0, _heel}) *
                                 Slerp(from.rotation, _noiseTransformCurrent.rotation, share));
}

// Out of the turn, as ships do.
void Wobbler::Heel() {
    const float yaw = transform().Parent() ? transform().Parent()->Yaw() : 0;
    const float turn = DeltaAngle(std::exchange(_headedFor, yaw), yaw) / std::max(Time::Delta(), 0.001f);
    _heel = Lerp(_heel, Clamp(turn * 0.25f, -15, 15), Clamp01(Time::Delta() * 3));
}

void Wobbler::CannonHitJolt() {
    if (Object().IsActive()) Start(Shake(0.3f, 2.5f + 0.75f * LooksRandom::Float(-1, 1)));
}
void Wobbler::LeanAwayFrom(Vec3 blow, float degrees) {
    constexpr float Most = 24;
    const Transform* const ship = transform().Parent();
    if (!ship) return;
    _heel = Clamp(_heel + (Dot(blow - ship->Position(), ship->Right()) > 0 ? degrees : -degrees), -Most, Most);
}
void Wobbler::DotDamageVibrate() {
    if (Object().IsActive()) Start(Shake(0.15f, 6.5f + 0.75f * LooksRandom::Float(-1, 1)));
}

// Comes on top of what the frame has set.
Routine Wobbler::Shake(float magnitude, float frequency) {
    constexpr float Duration = 2;
    for (float time = 0; time < Duration; time += Time::Delta()) {
        co_await NextFrame();
        const float fades = (1 - time / Duration) * (1 - time / Duration);
        const float wave = time * 2 * Pi * frequency;
        transform().SetLocalPosition(transform().LocalPosition() -
                                     transform().Up() * (std::sin(wave) * magnitude * fades) +
                                     LooksRandom::OnSphere() * (std::sin(wave * 4) * magnitude / 5 * fades));
    }
}
