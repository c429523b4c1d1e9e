// Rocks a ship's model on the waves.
#pragma once

#include <optional>

#include "runtime/animation/NoiseProfile.h"
#include "runtime/core/Component.h"

class TweenRotateAndWobble : public Component {
    DESCRIBED(TweenRotateAndWobble)
public:
    static constexpr const char* RESOURCE_PATH_NOISE_SETTINGS = "BoatWobbleNoise";
    static constexpr float TWEEN_TO_NEW_NOISE_SETTINGS_DURATION = 1;  // seconds

    void TurnOnRockOutWobble(bool on);  // harder, if there is a profile for that
    void CannonHitJolt();

    const Ref<NoiseProfile>& _pNoiseSettingsCurr() const { return __pNoiseSettingsCurr; }
    void _pNoiseSettingsCurr(const Ref<NoiseProfile>& profile);  // blends over to it

    void OnCreation() override;
    void EachFrame() override;

protected:
    NoiseProfile::Offset Sway();  // of this frame; there must be a profile
    void Shake(float magnitude, float frequency);

    Vec3 _initModelPos;

private:
    Routine ShakeFor2Seconds(float magnitude, float frequency);

    Ref<NoiseProfile> _noiseSettingsDefault;  // authored, or the packaged one
    Ref<NoiseProfile> _noiseSettingsRockOut;  // authored, optional
    float _speed = 0;                         // authored: of a steady spin
    Vec3 _rotationVec;                        // authored: degrees a second at speed 1

    Ref<NoiseProfile> __pNoiseSettingsCurr;
    float _movementNoiseTimeOffset = 0;  // so that ships do not rock alike
    Quat _rotationOffset;                // the model's own rotation, with the spin so far
    NoiseProfile::Offset _noiseTransformCurrent;
    std::optional<NoiseProfile::Offset> _noiseTransformOnNoiseSettingsChanged;
    float _tweenFactorFromPrevNoiseSettings = 1;  // seconds since the profile changed; 1: blended
};
