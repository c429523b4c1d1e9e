// One for each scene; of several the last one counts.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Enum.h"
#include "runtime/core/Maths.h"

class SceneLighting : public Component {
    DESCRIBED(SceneLighting)
public:
    enum class AmbientMode { SKY, FLAT };  // SKY: less from below

    // Null while no lighting is active, so callers need colours of their own to fall back on.
    static SceneLighting* Current();
    Colour Ambient() const { return _ambient; }
    void SetAmbient(Colour colour) { _ambient = colour; }
    // SKY is also what lets the sky be drawn where there is no water.
    AmbientMode GetAmbientMode() const { return _ambientMode; }
    void SetAmbientMode(AmbientMode mode) { _ambientMode = mode; }
    Colour SkyTop() const { return _skyTop; }
    Colour Horizon() const { return _horizon; }

    void OnActivation() override;
    void OnDeactivation() override;

private:
    Colour _ambient{0.42f, 0.5f, 0.6f};
    AmbientMode _ambientMode = AmbientMode::SKY;
    // The ends of the sky's gradient; unlike the ambient colour they have no setters here.
    Colour _skyTop{0.29f, 0.66f, 0.85f}, _horizon{0.992f, 0.91f, 0.722f};
};
DESCRIBE_ENUM(SceneLighting::AmbientMode, SKY, FLAT)
