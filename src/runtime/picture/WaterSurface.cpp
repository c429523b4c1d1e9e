#include "runtime/picture/WaterSurface.h"

#include <vector>

#include "runtime/core/Time.h"

DESCRIBE(WaterSurface, Component, _waveDirection, _deep, _open, _shallow, _foam)

static std::vector<WaterSurface*> running;

static Vec2 WayFrom(float degrees) {
    return {-std::sin(degrees * DegreesToRadians), -std::cos(degrees * DegreesToRadians)};
}

WaterSurface* WaterSurface::Current() { return running.empty() ? nullptr : running.back(); }
void WaterSurface::OnActivation() {
    running.push_back(this);
    _swell.way = _ripples.way = WayFrom(_waveDirection);
}
void WaterSurface::OnDeactivation() { std::erase(running, this); }

void WaterSurface::Waves::Follow(float angle, float seconds) {
    const Vec2 wanted = WayFrom(angle);
    const bool isThere = Dot(way, wanted) > 0.99f;
    strength = MoveTowards(strength, isThere ? 1 : 0, Time::Delta() / seconds);
    if (strength == 0) way = wanted;
}

Vec2 WaterSurface::Waves::Among(Vec3 place) const {
    return {place.z * way.x - place.x * way.y, place.x * way.x + place.z * way.y};
}

void WaterSurface::EachFrame() {
    _ripples.Follow(_waveDirection, 1.5f);
    // One of the two is always there.
    if (_ripples.strength == 1 || _swell.strength < 1) _swell.Follow(_waveDirection, 4);
}

// As in sea.vert.
Vec3 WaterSurface::SwellAt(Vec3 place) {
    constexpr float Height = 0.24f;
    const WaterSurface* const sea = Current();
    if (!sea) return {};
    const Waves& swell = sea->_swell;
    Vec2 q = swell.Among(place);
    q.y -= float(std::fmod(Time::Now(), 1000)) * SwellSpeed;
    const float slow = q.x * 0.07f + q.y * 0.05f;
    const float beat = q.y * 0.5f + std::sin(q.x * 0.13f) * 1.3f + std::sin(slow) * 2;
    const float rise = std::cos(beat) * Height * swell.strength;
    const float along = rise * (0.5f + std::cos(slow) * 0.1f),
                across = rise * (std::cos(q.x * 0.13f) * 0.169f + std::cos(slow) * 0.14f);
    return {std::sin(beat) * Height * swell.strength, along * swell.way.x - across * swell.way.y,
            along * swell.way.y + across * swell.way.x};
}
