/*
 * Keeps the state of the sea and works out its height and slopes for what floats. EachFrame lets
 * ripples and swell follow the wind and moves the surge outwards, and SwellAt adds the new swell,
 * the dying old one and the surge. The surface activated last is the current one; Surge and
 * SwellAt work on it and do without when there is none.
 */
#include "runtime/picture/WaterSurface.h"

#include <vector>

#include "runtime/core/Time.h"

DESCRIBE(WaterSurface, Component, _waveDirection, _deep, _open, _shallow, _foam)

static std::vector<WaterSurface*> running;
static constexpr float SurgeFarthest = 110;  // metres

// Turns where waves come from into the way they go, with length 1: 0 degrees gives {0, -1}, 90
// gives {-1, 0}.
static Vec2 WayFrom(float degrees) {
    return {-std::sin(degrees * DegreesToRadians), -std::cos(degrees * DegreesToRadians)};
}

WaterSurface* WaterSurface::Current() { return running.empty() ? nullptr : running.back(); }
void WaterSurface::OnActivation() {
    running.push_back(this);
    // Taken over directly, so that the sea does not begin with a turn.
    _swell.way = _ripples.way = WayFrom(_waveDirection);
    _swell.turned = _ripples.turned = 1;
}
void WaterSurface::OnDeactivation() { std::erase(running, this); }

// 113 times 200 pi seconds, and 71 times 1000: whole rounds of the sines and of the pictures in the shaders.
float WaterSurface::Clock() { return float(std::fmod(Time::Now(), 71000)); }

void WaterSurface::Waves::Follow(float angle, float seconds) {
    turned = MoveTowards(turned, 1, Time::Delta() / seconds);
    const Vec2 wanted = WayFrom(angle);
    // Only two ways are remembered, so a new turn waits until the last is complete. Changes below
    // about 8 degrees are ignored.
    if (turned < 1 || Dot(way, wanted) > 0.99f) return;
    wayBefore = std::exchange(way, wanted);
    turned = 0;
}

Vec2 WaterSurface::Waves::Strengths() const {
    const float quarter = turned * 90 * DegreesToRadians;
    // Halfway both are about 0.71, and their squares always add up to 1. The plain 0 at the end
    // lets SwellAt leave out the old waves, where the cosine might leave a rounding rest.
    return {std::sin(quarter), turned < 1 ? std::cos(quarter) : 0};
}

void WaterSurface::EachFrame() {
    // The ring ends after 110 / 17, about 6.5 seconds.
    if (_surgeHeight > 0 && (_surgeReach += SurgeSpeed * Time::Delta()) > SurgeFarthest) _surgeHeight = 0;
    _ripples.Follow(_waveDirection, 5);
    _swell.Follow(_waveDirection, 9);
}

// As in sea.vert.
static Vec3 SwellOf(Vec2 way, float strength, Vec3 place) {
    constexpr float Height = 0.24f;
    // Across the waves and along them; the clock moves the second.
    const Vec2 q{place.z * way.x - place.x * way.y,
                 place.x * way.x + place.z * way.y - WaterSurface::Clock() * WaterSurface::SwellSpeed};
    const float slow = q.x * 0.07f + q.y * 0.05f;
    const float beat = q.y * 0.5f + std::sin(q.x * 0.13f) * 1.3f + std::sin(slow) * 2;
    const float rise = std::cos(beat) * Height * strength;
    // The slopes of the sine below, so they hang on the numbers in beat and slow: 2 * 0.05 = 0.1
    // along, 1.3 * 0.13 = 0.169 and 2 * 0.07 = 0.14 across. Change them together.
    const float along = rise * (0.5f + std::cos(slow) * 0.1f),
                across = rise * (std::cos(q.x * 0.13f) * 0.169f + std::cos(slow) * 0.14f);
    return {std::sin(beat) * Height * strength, along * way.x - across * way.y, along * way.y + across * way.x};
}

void WaterSurface::Surge(Vec3 from, float height) {
    WaterSurface* const sea = Current();
    if (!sea) return;
    // There is one ring only: a new surge replaces one that still runs.
    sea->_surgeFrom = from;
    sea->_surgeHeight = height;
    sea->_surgeReach = 0;
}

Vec3 WaterSurface::SurgeAt(Vec3 place) const {
    constexpr float Half = 7;  // metres from its crest to where it ends
    const Vec2 way{place.x - _surgeFrom.x, place.z - _surgeFrom.z};
    const float far = way.Length(), share = (far - _surgeReach) / Half;
    // Outside the ring it is flat, and at its very centre the division by far would fail.
    if (std::abs(share) >= 1 || far < 0.1f) return {};
    // Halved because 1 + cos reaches 2 at the crest: a surge of 2 metres is 1 metre high after 55.
    const float height = _surgeHeight * (1 - far / SurgeFarthest) / 2;
    const float slope = -height * std::sin(share * Pi) * Pi / Half;
    return {height * (1 + std::cos(share * Pi)), slope * way.x / far, slope * way.y / far};
}

Vec3 WaterSurface::SwellAt(Vec3 place) {
    const WaterSurface* const sea = Current();
    if (!sea) return {};
    const Vec3 surge = sea->_surgeHeight > 0 ? sea->SurgeAt(place) : Vec3();
    const Waves& swell = sea->_swell;
    const Vec2 strengths = swell.Strengths();
    const Vec3 now = SwellOf(swell.way, strengths.x, place) + surge;
    return strengths.y > 0 ? now + SwellOf(swell.wayBefore, strengths.y, place) : now;
}
