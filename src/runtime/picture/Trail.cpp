#include "runtime/picture/Trail.h"

#include <algorithm>

#include "runtime/core/SceneObject.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/WaterSurface.h"

DESCRIBE(Trail, Renderer, _emitting, _time, _width, _spread, _isWake, _colour)

static std::vector<Trail*> trails;

const std::vector<Trail*>& Trail::All() { return trails; }
void Trail::OnActivation() { trails.push_back(this); }
void Trail::OnDeactivation() {
    std::erase(trails, this);
    _points.clear();
}

void Trail::Simulate(float seconds) {
    for (Point& point : _points) point.age += seconds;
    std::erase_if(_points, [this](const Point& point) { return point.age > _time; });
    if (!_emitting) {
        if (!_points.empty()) _points.back().isEnd = true;
        return;
    }
    const Vec3 here = transform().Position();
    constexpr float fastest = 40;  // metres a second: what floats and goes faster was put elsewhere
    if (_isWake && !_points.empty() && Distance(here, _points.back().position) > _width + fastest * seconds)
        _points.back().isEnd = true;
    const bool hasMoved = _points.empty() || _points.back().isEnd ||
                          (here - _points.back().position).LengthSqr() > _width * _width / (_isWake ? 9 : 4);
    if (hasMoved) _points.push_back({here, 0, false});
}

// Water forgets sharp corners, the more the older they are.
std::vector<Trail::Point> Trail::Rounded() const {
    std::vector<Point> points = _points;
    if (_emitting) points.push_back({transform().Position(), 0, false});
    if (!_isWake) return points;
    for (int round = 0; round < 3; ++round) {
        Vec3 before;
        for (size_t i = 0; i < points.size(); ++i) {
            const Vec3 here = points[i].position;
            const bool isInside = i > 0 && i + 1 < points.size() && !points[i - 1].isEnd && !points[i].isEnd;
            if (isInside) points[i].position = here / 2 + (before + points[i + 1].position) / 4;
            before = here;
        }
    }
    return points;
}

void Trail::AddQuads(QuadBatch& quads, Vec3 eye) const {
    const std::vector<Point> points = Rounded();
    std::vector<float> begun(points.size());  // a wake does not begin with a straight edge
    for (size_t i = 1; i < points.size(); ++i) begun[i] = points[i - 1].isEnd ? 0 : std::min(begun[i - 1] + 0.2f, 1.f);
    const Colour foam = WaterSurface::Current() ? WaterSurface::Current()->Foam() : Colour();
    const auto edge = [&](size_t i, float side) {
        const Point& point = points[i];
        const Vec3 before = points[i > 0 && !points[i - 1].isEnd ? i - 1 : i].position,
                   after = points[i + 1 < points.size() && !point.isEnd ? i + 1 : i].position;
        const Vec3 across = Cross(after - before, _isWake ? Vec3{0, -1, 0} : point.position - eye).Normalised();
        const float left = Clamp01(1 - point.age / _time) * (_isWake ? begun[i] : 1);
        float aside = side * (_width + _spread * point.age) / 2;
        if (_isWake) {  // on the inner side of a bend no farther than its middle
            const Vec3 bend = (after - point.position).Normalised() - (point.position - before).Normalised();
            const float inwards = Dot(bend, across) * side;
            if (inwards > 0.01f) aside = side * std::min(std::abs(aside), Distance(before, after) / 2 / inwards);
        }
        Colour colour = _colour;
        if (_isWake) colour = {colour.r * foam.r, colour.g * foam.g, colour.b * foam.b, colour.a};
        else colour.a *= left;
        Vec3 place = point.position + across * aside;
        if (_isWake) place.y = 0.02f;
        const auto kind = uint8_t(_isWake ? QuadKind::WAKE : QuadKind::RIBBON);
        return QuadVertex{place, {left, side * 0.5f + 0.5f}, Bytes(colour), {}, kind, 0, 0, 0};
    };
    for (size_t i = 0; i + 1 < points.size(); ++i)
        if (!points[i].isEnd) quads.Add(nullptr, {edge(i, -1), edge(i + 1, -1), edge(i + 1, 1), edge(i, 1)});
}

void Trail::AddSeen(const Camera& camera, std::vector<WorldQuads>& things) {
    const Mat4 view = camera.View();
    const Vec3 eye = camera.transform().Position();
    for (const Trail* trail : trails)
        if (trail->_points.size() > 1 && camera.Layers() >> (trail->Object().Layer & 31) & 1)
            things.push_back({trail->_isWake ? WorldQuads::OnTheSea : view.Point(trail->_points.back().position).z,
                              [=](QuadBatch& quads) { trail->AddQuads(quads, eye); }});
}
