// An endless sea at height 0.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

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
