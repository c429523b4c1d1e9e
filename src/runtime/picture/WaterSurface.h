// An endless sea at height 0.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class WaterSurface : public Component {
    DESCRIBED(WaterSurface)
public:
    static WaterSurface* Current();
    // Where the waves come from. They turn slowly.
    void SetWaveDirection(float degrees) { _waveDirection = degrees; }
    Vec2 WaveWay() const { return {-std::sin(_angle * DegreesToRadians), -std::cos(_angle * DegreesToRadians)}; }
    Vec2 WaveShift() const { return _shift; }
    Colour Deep() const { return _deep; }
    Colour Open() const { return _open; }
    Colour Shallow() const { return _shallow; }
    Colour Foam() const { return _foam; }

    void OnActivation() override;
    void EachFrame() override;
    void OnDeactivation() override;

private:
    Vec2 AmongWaves(Vec3 place) const;

    float _waveDirection = 0;
    float _angle = 0;  // of the waves as they are
    Vec2 _shift;       // of their pattern, across and along their way
    Colour _deep{0.059f, 0.369f, 0.478f}, _open{0.102f, 0.561f, 0.639f}, _shallow{0.373f, 0.816f, 0.753f},
        _foam{0.949f, 0.984f, 0.969f};
};
