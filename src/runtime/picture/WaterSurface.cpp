#include "runtime/picture/WaterSurface.h"

#include <vector>

#include "runtime/core/Time.h"
#include "runtime/core/Transform.h"
#include "runtime/picture/Camera.h"

DESCRIBE(WaterSurface, Component, _waveDirection, _deep, _open, _shallow, _foam)

static std::vector<WaterSurface*> running;

WaterSurface* WaterSurface::Current() { return running.empty() ? nullptr : running.back(); }
void WaterSurface::OnActivation() {
    running.push_back(this);
    _angle = _waveDirection;
}
void WaterSurface::OnDeactivation() { std::erase(running, this); }

// As in the shaders.
Vec2 WaterSurface::AmongWaves(Vec3 place) const {
    const Vec2 way = WaveWay();
    return {place.z * way.x - place.x * way.y, place.x * way.x + place.z * way.y};
}

// About the place that the player looks at: far from the middle of the sea the waves would race past.
void WaterSurface::EachFrame() {
    constexpr float Speed = 6;  // degrees a second
    const Camera* camera = Camera::Main();
    if (_angle == _waveDirection || !camera) return;
    const Vec3 eye = camera->transform().Position(), way = camera->transform().Forward();
    const Vec3 middle = eye + way * (eye.y / std::max(-way.y, 0.2f));
    const Vec2 before = AmongWaves(middle);
    _angle = MoveTowardsAngle(_angle, _waveDirection, Speed * Time::Delta());
    _shift = _shift + before - AmongWaves(middle);
}
