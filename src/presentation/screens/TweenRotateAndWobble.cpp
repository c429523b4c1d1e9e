/*
 * Sets the model each frame to its first local place plus a sway read from a noise profile, with
 * the sway also tilting its accumulated rotation. After a change of profile, Sway eases over from
 * the last sample of the old one for TWEEN_TO_NEW_NOISE_SETTINGS_DURATION. A jolt runs as a
 * routine beside this and adds a fading shake to the place already set.
 */
#include "presentation/screens/TweenRotateAndWobble.h"

#include "engine/core/Easing.h"
#include "engine/data/MathHelper.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "runtime/core/Transform.h"

DESCRIBE(TweenRotateAndWobble, Component, _noiseSettingsDefault, _noiseSettingsRockOut, _speed, _rotationVec,
         TurnOnRockOutWobble, CannonHitJolt)

void TweenRotateAndWobble::OnCreation() {
    if (!_noiseSettingsDefault) _noiseSettingsDefault = Resources::Load<NoiseProfile>(RESOURCE_PATH_NOISE_SETTINGS);
    _movementNoiseTimeOffset = LooksRandom::Float(0, 999);
    _initModelPos = transform().LocalPosition();
    _rotationOffset = transform().LocalRotation();
    _pNoiseSettingsCurr(_noiseSettingsDefault);
}

void TweenRotateAndWobble::_pNoiseSettingsCurr(const Ref<NoiseProfile>& profile) {
    // Asking for the present profile again must not restart a blend.
    if (profile == __pNoiseSettingsCurr) return;
    __pNoiseSettingsCurr = profile;
    // The first one is there at once.
    if (_noiseTransformOnNoiseSettingsChanged) _tweenFactorFromPrevNoiseSettings = 0;
    _noiseTransformOnNoiseSettingsChanged = _noiseTransformCurrent;
}

void TweenRotateAndWobble::TurnOnRockOutWobble(bool on) {
    if (!on) _pNoiseSettingsCurr(_noiseSettingsDefault);
    else if (_noiseSettingsRockOut) _pNoiseSettingsCurr(_noiseSettingsRockOut);
}

NoiseProfile::Offset TweenRotateAndWobble::Sway() {
    _noiseTransformCurrent = __pNoiseSettingsCurr->At(_movementNoiseTimeOffset + Time::Now());
    float& blended = _tweenFactorFromPrevNoiseSettings;
    if (blended >= TWEEN_TO_NEW_NOISE_SETTINGS_DURATION) return _noiseTransformCurrent;
    const auto ease = [&](const auto& from, const auto& to) {
        return Easing::Ease(Easing::EaseType::EaseInOut, blended, TWEEN_TO_NEW_NOISE_SETTINGS_DURATION, from, to);
    };
    const NoiseProfile::Offset sway{
        ease(_noiseTransformOnNoiseSettingsChanged->position, _noiseTransformCurrent.position),
        ease(_noiseTransformOnNoiseSettingsChanged->rotation, _noiseTransformCurrent.rotation)};
    // Raised after use, so that the first frame of a blend is eased at time 0.
    blended += Time::Delta();
    return sway;
}

void TweenRotateAndWobble::EachFrame() {
    _rotationOffset = _rotationOffset * Quat::FromEuler(_rotationVec * (_speed * Time::PhysicsStep()));
    if (!__pNoiseSettingsCurr) return;
    const NoiseProfile::Offset sway = Sway();
    transform().SetLocalPosition(_initModelPos + sway.position);
    // The sway stands on the left, so it tilts the model in its parent's axes, however far it has
    // turned about its own.
    transform().SetLocalRotation(sway.rotation * _rotationOffset);
}

// Between 1.75 and 3.25 swings a second, so that jolts differ.
void TweenRotateAndWobble::CannonHitJolt() { Shake(0.3f, 2.5f + 0.75f * LooksRandom::Float(-1, 1)); }

void TweenRotateAndWobble::Shake(float magnitude, float frequency) {
    if (IsRunning()) Start(ShakeFor2Seconds(magnitude, frequency));
}

// Added to the place that each frame gives the model anew; where none does, it would drift away.
Routine TweenRotateAndWobble::ShakeFor2Seconds(float magnitude, float frequency) {
    constexpr float duration = 2;
    for (float time = 0; time < duration && IsRunning() && __pNoiseSettingsCurr; time += Time::Delta()) {
        const float angle = 2 * Pi * frequency * time;
        // Fades with the square of the time left: a magnitude of 0.3 is down to 0.3 * 0.25 = 0.075
        // after one second.
        const float height = magnitude * MathHelper::Square(1 - time / duration);
        // The minus makes the first swing go down; the part in a random direction is scaled to a
        // fifth of the height and swings four times as fast.
        transform().SetLocalPosition(transform().LocalPosition() - Vec3::Up() * (std::sin(angle) * height) +
                                     LooksRandom::OnSphere() * (std::sin(angle * 4) * height / 5));
        co_await NextFrame();
    }
}
