// Rocks a ship's model on the waves, and shakes it when it is hit.
#pragma once

#include <optional>

#include "runtime/animation/NoiseProfile.h"
#include "runtime/core/Component.h"

class Wobbler : public Component {
    DESCRIBED(Wobbler)
public:
    static constexpr const char* RESOURCE_PATH_NOISE_SETTINGS = "BoatWobbleNoise";
    static constexpr float TWEEN_TO_NEW_NOISE_SETTINGS_DURATION = 1;  // seconds

    const Ref<NoiseProfile>& _pNoiseSettingsCurr() const { return _noiseSettingsCurr; }
    void _pNoiseSettingsCurr(const Ref<NoiseProfile>& value);
    void TurnOnRockOutWobble(bool on);
    void CannonHitJolt();
    void LeanAwayFrom(Vec3 blow, float degrees = 7);  // a place in the world
    void DotDamageVibrate();

    void OnCreation() override;
    void EachFrame() override;

private:
    void Heel();
    Routine Shake(float magnitude, float frequency);

    Ref<NoiseProfile> _noiseSettingsDefault, _noiseSettingsRockOut;  // authored; the second may be missing

    Ref<NoiseProfile> _noiseSettingsCurr;
    float _movementNoiseTimeOffset = 0;  // seconds: no two ships rock alike
    Vec3 _initModelPos;
    float _headedFor = 0, _heel = 0;  // degrees
    NoiseProfile::Offset _noiseTransformCurrent;
    std::optional<NoiseProfile::Offset>
        _noiseTransformOnNoiseSettingsChanged;  // from which it blends to the new profile
    float _tweenFactorFromPrevNoiseSettings = 1;
};
