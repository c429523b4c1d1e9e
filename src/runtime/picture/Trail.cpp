#include "runtime/picture/Trail.h"

#include <algorithm>

#include "runtime/core/SceneObject.h"
#include "runtime/picture/Camera.h"

DESCRIBE(Trail, Renderer, _emitting, _time, _width, _colour)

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
    const bool hasMoved =
        _points.empty() || _points.back().isEnd || (here - _points.back().position).LengthSqr() > _width * _width / 4;
    if (hasMoved) _points.push_back({here, 0, false});
}

void Trail::AddQuads(QuadBatch& quads, Vec3 eye) const {
    const auto edge = [&](size_t i, float side) {
        const Vec3 way = _points[std::min(i + 1, _points.size() - 1)].position - _points[i ? i - 1 : 0].position;
        const Vec3 across = Cross(way, _points[i].position - eye).Normalised();
        const float left = Clamp01(1 - _points[i].age / _time);
        Colour colour = _colour;
        colour.a *= left;
        return QuadVertex{_points[i].position + across * (side * _width / 2),
                          {left, side * 0.5f + 0.5f},
                          Bytes(colour),
                          {},
                          uint8_t(QuadKind::RIBBON),
                          0,
                          0,
                          0};
    };
    for (size_t i = 0; i + 1 < _points.size(); ++i)
        if (!_points[i].isEnd) quads.Add(nullptr, {edge(i, -1), edge(i + 1, -1), edge(i + 1, 1), edge(i, 1)});
}

void Trail::AddSeen(const Camera& camera, std::vector<WorldQuads>& things) {
    const Mat4 view = camera.View();
    const Vec3 eye = camera.transform().Position();
    for (const Trail* trail : trails)
        if (trail->_points.size() > 1 && camera.Layers() >> (trail->Object().Layer & 31) & 1)
            things.push_back(
                {view.Point(trail->_points.back().position).z, [=](QuadBatch& quads) { trail->AddQuads(quads, eye); }});
}
