// An endless sea at height 0.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class WaterSurface : public Component {
    DESCRIBED(WaterSurface)
public:
    // Waves that go one way. When the wind turns, new ones rise while the old ones die down: a pattern that turned would
    // sweep over the sea.
    struct Waves {
        Vec2 way{0, -1}, wayBefore{0, -1};
        float turned = 1;  // from the way before, 0 to 1

        void Follow(float angle, float seconds);
        // How high the new and the old ones are. Together they carry as much as ever, so that the sea never looks flat.
        Vec2 Strengths() const;
    };

    static constexpr float RippleSpeed = 1.6f, SwellSpeed = 2.2f;  // metres a second

    static WaterSurface* Current();
    // Seconds for all that waves. They begin again when the waves stand as at first, or the sea would hop.
    static float Clock();
    // How high the swell is there, in metres, and the slopes of it to the east and to the north. 0 without a sea.
    static Vec3 SwellAt(Vec3 place);
    // One ring of a wave that runs out from there, so many metres high at first, and lifts what floats.
    static void Surge(Vec3 from, float height);
    static constexpr float SurgeSpeed = 17;  // metres a second

    // Where the waves come from. The small ones follow soon, then the swell.
    void SetWaveDirection(float degrees) { _waveDirection = degrees; }
    const Waves& Swell() const { return _swell; }
    const Waves& Ripples() const { return _ripples; }
    Colour Deep() const { return _deep; }
    Colour Open() const { return _open; }
    Colour Shallow() const { return _shallow; }
    Colour Foam() const { return _foam; }

    void OnActivation() override;
    void EachFrame() override;
    void OnDeactivation() override;

private:
    Vec3 SurgeAt(Vec3 place) const;

    float _waveDirection = 0;
    Waves _swell, _ripples;
    Vec3 _surgeFrom;
    float _surgeHeight = 0, _surgeReach = 0;  // metres; how far it has come
    Colour _deep{0.059f, 0.369f, 0.478f}, _open{0.102f, 0.561f, 0.639f}, _shallow{0.373f, 0.816f, 0.753f},
        _foam{0.949f, 0.984f, 0.969f};
};
