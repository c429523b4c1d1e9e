// What the scene is lit with, and its sea.
#pragma once

#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/Enum.h"
#include "runtime/core/Maths.h"

class Light : public Component {
    DESCRIBED(Light)
public:
    enum class Kind { SUN, POINT };  // a sun shines along its forward axis from everywhere

    static const std::vector<Light*>& All();  // the running ones

    Kind GetKind() const { return _kind; }
    Colour GetColour() const { return _colour; }
    void SetColour(Colour colour) { _colour = colour; }
    float Strength() const { return _strength; }
    void SetStrength(float strength) { _strength = strength; }
    float Range() const { return _range; }
    void SetRange(float metres) { _range = metres; }

    void OnActivation() override;
    void OnDeactivation() override;

private:
    Kind _kind = Kind::SUN;
    Colour _colour{1, 0.945f, 0.816f};
    float _strength = 1, _range = 10;
};
DESCRIBE_ENUM(Light::Kind, SUN, POINT)

// One for each scene; of several the last one counts.
class SceneLighting : public Component {
    DESCRIBED(SceneLighting)
public:
    enum class AmbientMode { SKY, FLAT };  // SKY: less from below

    static SceneLighting* Current();
    Colour Ambient() const { return _ambient; }
    void SetAmbient(Colour colour) { _ambient = colour; }
    AmbientMode GetAmbientMode() const { return _ambientMode; }
    void SetAmbientMode(AmbientMode mode) { _ambientMode = mode; }
    Colour SkyTop() const { return _skyTop; }
    Colour Horizon() const { return _horizon; }

    void OnActivation() override;
    void OnDeactivation() override;

private:
    Colour _ambient{0.42f, 0.5f, 0.6f};
    AmbientMode _ambientMode = AmbientMode::SKY;
    Colour _skyTop{0.29f, 0.66f, 0.85f}, _horizon{0.992f, 0.91f, 0.722f};
};
DESCRIBE_ENUM(SceneLighting::AmbientMode, SKY, FLAT)

// A colour over the game's view; the interface stays as it is.
class ScreenTint : public Component {
    DESCRIBED(ScreenTint)
public:
    static const std::vector<ScreenTint*>& All();
    Colour GetColour() const { return _colour; }
    void SetColour(Colour colour) { _colour = colour; }
    float Weight() const { return _weight; }
    void SetWeight(float weight) { _weight = weight; }  // 0 to 1

    void OnActivation() override;
    void OnDeactivation() override;

private:
    Colour _colour;
    float _weight = 0;
};

// An endless sea at height 0.
class WaterSurface : public Component {
    DESCRIBED(WaterSurface)
public:
    static WaterSurface* Current();
    float WaveDirection() const { return _waveDirection; }
    void SetWaveDirection(float degrees) { _waveDirection = degrees; }
    Colour Deep() const { return _deep; }
    Colour Open() const { return _open; }
    Colour Shallow() const { return _shallow; }
    Colour Foam() const { return _foam; }

    void OnActivation() override;
    void OnDeactivation() override;

private:
    float _waveDirection = 0;
    Colour _deep{0.059f, 0.369f, 0.478f}, _open{0.102f, 0.561f, 0.639f}, _shallow{0.373f, 0.816f, 0.753f},
        _foam{0.949f, 0.984f, 0.969f};
};
