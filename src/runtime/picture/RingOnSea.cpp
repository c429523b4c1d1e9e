/*
 * Draws a circle on the water as a band of flat quads. Active rings are listed in running; for
 * each camera AddSeen picks those that are lit, have a radius and lie on its layers, and leaves a
 * callback that builds the quads later.
 */
#include "runtime/picture/RingOnSea.h"

#include <algorithm>

#include "runtime/core/SceneObject.h"
#include "runtime/picture/Camera.h"

DESCRIBE(RingOnSea, Component, _width, _colour)

static std::vector<const RingOnSea*> running;

void RingOnSea::OnActivation() { running.push_back(this); }
void RingOnSea::OnDeactivation() { std::erase(running, this); }

void RingOnSea::Show(float radius, float light) {
    _radius = radius;
    _light = light;
}

void RingOnSea::AddQuads(QuadBatch& quads, const std::array<Plane, 6>& view, float light) const {
    constexpr float length = 4;  // metres, of a part
    // About 4 metres each, but never fewer than 72 parts, so small rings stay round: a radius of
    // 100 gives 157 parts, one of 10 gives 72 of 5 degrees.
    const int parts = std::max(int(_radius * 2 * Pi / length), 72);
    const float each = 2 * Pi / float(parts);
    Colour colour = _colour;
    colour.a *= _light * light;
    const auto corner = [&](float angle, float side) {
        const Vec3 out{std::sin(angle), 0, std::cos(angle)};
        // _width goes to either side of the radius, so 0.5 makes a band 1 metre wide. It lies
        // slightly above the object's height.
        return QuadVertex{transform().Position() + out * (_radius + _width * side) + Vec3{0, 0.03f, 0},
                          {1, side * 0.5f + 0.5f},
                          Bytes(colour),
                          {},
                          uint8_t(QuadKind::RIBBON),
                          0,
                          0,
                          0};
    };
    for (int i = 0; i < parts; ++i) {
        const float from = float(i) * each, to = from + each;
        const QuadVertex begin = corner(from, -1);
        // Only the start of a part is tested, hence the slack of a part's length: its end may
        // still reach into view.
        if (std::ranges::any_of(view, [&](const Plane& p) { return p.DistanceTo(begin.position) < -length; })) continue;
        quads.Add(nullptr, {begin, corner(to, -1), corner(to, 1), corner(from, 1)});
    }
}

// As on a chart, for who sees the sea from above: it lies over no wreck that a camera has come down to.
static float LightFor(const Camera& camera) {
    constexpr float Low = 13, High = 18;  // metres
    return SmoothShare(Low, High, camera.transform().Position().y);
}

void RingOnSea::AddSeen(const Camera& camera, std::vector<WorldQuads>& things) {
    const float light = LightFor(camera);
    if (light == 0) return;
    // The callback copies the planes and the light but holds a pointer to the ring, which must
    // live until the quads are added.
    for (const RingOnSea* ring : running)
        if (ring->_light > 0 && ring->_radius > 0 && camera.Layers() >> (ring->Object().Layer & 31) & 1)
            things.push_back({WorldQuads::OnTheSea,
                              [=, view = camera.Planes()](QuadBatch& quads) { ring->AddQuads(quads, view, light); }});
}
