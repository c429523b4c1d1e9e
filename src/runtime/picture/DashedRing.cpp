/*
 * Draws rings of slowly creeping dashes just above the water. Show sets how large and how bright a
 * ring is, and the active ones stand in a shared list. AddSeen picks those that a camera may show
 * and hands over work that later makes the quads. The shared list also lets merging rings leave
 * out dashes that lie inside one another, so that their outer line remains.
 */
#include "runtime/picture/DashedRing.h"

#include <algorithm>

#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Camera.h"

DESCRIBE(DashedRing, Component, _width, _dash, _gap, _colour, _isWhole, _merges)

static std::vector<const DashedRing*> running;

void DashedRing::OnActivation() { running.push_back(this); }
void DashedRing::OnDeactivation() { std::erase(running, this); }

void DashedRing::Show(float radius, float light) {
    _radius = radius;
    _light = light;
}

bool DashedRing::IsInsideAnother(Vec3 place) const {
    return std::ranges::any_of(running, [&](const DashedRing* other) {
        return other != this && other->_merges && other->_light > 0 &&
               Distance(other->transform().Position(), place) < other->_radius;
    });
}

void DashedRing::AddQuads(QuadBatch& quads, const std::array<Plane, 6>& view, float light) const {
    constexpr float creeps = 1.5f;  // metres a second
    constexpr int round = 72;       // parts of a whole one, at least
    // Whole dashes only, so that the ring closes. Radius 10 with 4.2 metres for dash and gap gives
    // 14.96, so 14, and each is stretched to about 4.5 metres.
    const int dashes = std::max(int(_radius * 2 * Pi / (_dash + _gap)), _isWhole ? round : 3);
    // A turn by one dash and gap looks like none, so the rest of the division is enough. The
    // division is why AddSeen passes over rings of radius 0.
    const float each = 2 * Pi / float(dashes), turned = std::fmod(float(Time::Now()) * creeps / _radius, each);
    Colour colour = _colour;
    colour.a *= _light * light;
    const auto corner = [&](float angle, float side) {
        const Vec3 out{std::sin(angle), 0, std::cos(angle)};
        // Lifted 3 centimetres, so as not to lie in one plane with water at the same height.
        return QuadVertex{transform().Position() + out * (_radius + _width * side) + Vec3{0, 0.03f, 0},
                          {1, side * 0.5f + 0.5f},
                          Bytes(colour),
                          {},
                          uint8_t(QuadKind::RIBBON),
                          0,
                          0,
                          0};
    };
    for (int i = 0; i < dashes; ++i) {
        const float from = float(i) * each + turned, to = from + each * (_isWhole ? 1 : _dash / (_dash + _gap));
        const QuadVertex begin = corner(from, -1);
        // The inner corner where a dash begins decides for all of it; a dash's length of slack
        // keeps those that reach into the view.
        if (std::ranges::any_of(view, [&](const Plane& p) { return p.DistanceTo(begin.position) < -_dash; })) continue;
        if (_merges && IsInsideAnother(begin.position)) continue;
        quads.Add(nullptr, {begin, corner(to, -1), corner(to, 1), corner(from, 1)});
    }
}

// As on a chart, for who sees the sea from above: it lies over no wreck that a camera has come down to.
static float LightFor(const Camera& camera) {
    constexpr float Low = 13, High = 18;  // metres
    // Nothing up to 13 metres, full from 18, so that rings fade while the camera climbs.
    return SmoothShare(Low, High, camera.transform().Position().y);
}

void DashedRing::AddSeen(const Camera& camera, std::vector<WorldQuads>& things) {
    const float light = LightFor(camera);
    if (light == 0) return;
    // The planes and the light are copied for the later work, but the ring is passed as a pointer
    // and must still be there then.
    for (const DashedRing* ring : running)
        if (ring->_light > 0 && ring->_radius > 0 && camera.Layers() >> (ring->Object().Layer & 31) & 1)
            things.push_back({WorldQuads::OnTheSea,
                              [=, view = camera.Planes()](QuadBatch& quads) { ring->AddQuads(quads, view, light); }});
}
