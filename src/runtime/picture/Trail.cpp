/*
 * Lays points behind moving objects and turns them into strips of quads, flat foam for wakes and
 * ribbons that face the eye for the others. Simulate ages, drops and adds the stored points.
 * AddSeen lists the trails a camera shows, each with a callback that later runs AddQuads on
 * rounded copies, so drawing leaves the stored points alone. The callback holds a plain pointer,
 * so the trail must live until the quads are made.
 */
#include "runtime/picture/Trail.h"

#include <algorithm>

#include "runtime/core/SceneObject.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/WaterSurface.h"

DESCRIBE(Trail, Renderer, _emitting, _time, _width, _spread, _isWake, _colour)

static std::vector<Trail*> trails;

const std::vector<Trail*>& Trail::All() { return trails; }
void Trail::OnActivation() { trails.push_back(this); }
// Without the points a trail that is activated elsewhere does not stretch there from its old
// place.
void Trail::OnDeactivation() {
    std::erase(trails, this);
    _points.clear();
}

void Trail::Simulate(float seconds) {
    for (Point& point : _points) point.age += seconds;
    std::erase_if(_points, [this](const Point& point) { return point.age > _time; });
    if (!_emitting) {
        // When it emits again, the new points begin a strip of their own.
        if (!_points.empty()) _points.back().isEnd = true;
        return;
    }
    const Vec3 here = transform().Position();
    constexpr float fastest = 40;  // metres a second: what floats and goes faster was put elsewhere
    // With a width of 1 and 0.02 seconds, a step of more than 1 + 40 * 0.02 = 1.8 metres breaks
    // the wake instead of drawing foam across the gap.
    if (_isWake && !_points.empty() && Distance(here, _points.back().position) > _width + fastest * seconds)
        _points.back().isEnd = true;
    // Squares are compared: a wake gets a point every third of its width, a ribbon every half.
    // After an end one is added at once, as there is no strip to go on with.
    const bool hasMoved = _points.empty() || _points.back().isEnd ||
                          (here - _points.back().position).LengthSqr() > _width * _width / (_isWake ? 9 : 4);
    if (hasMoved) _points.push_back({here, 0, false});
}

// Water forgets sharp corners, the more the older they are.
std::vector<Trail::Point> Trail::Rounded() const {
    std::vector<Point> points = _points;
    // Simulate leaves gaps between points, so the present place closes the strip up to the object.
    if (_emitting) points.push_back({transform().Position(), 0, false});
    if (!_isWake) return points;
    // Each round mixes half of a point with a quarter of each neighbour. Heights 0, 4, 0 give 2 in
    // the middle, then 1, then 0.5.
    for (int round = 0; round < 3; ++round) {
        Vec3 before;
        for (size_t i = 0; i < points.size(); ++i) {
            const Vec3 here = points[i].position;
            // The first and last points of a strip stay, so that it neither shrinks nor mixes with
            // the next strip.
            const bool isInside = i > 0 && i + 1 < points.size() && !points[i - 1].isEnd && !points[i].isEnd;
            if (isInside) points[i].position = here / 2 + (before + points[i + 1].position) / 4;
            // Keeps the place from before this round; points[i - 1] has already been changed when
            // the next point needs it.
            before = here;
        }
    }
    return points;
}

// More points where it bends, so that no corner is seen.
std::vector<Trail::Point> Trail::Curved(const std::vector<Point>& points) {
    // A bend of 50 degrees gives 1 + 3 = 4 steps, so 3 points are added; more than 5 never are.
    constexpr float bend = 14;  // degrees from point to point
    std::vector<Point> curved;
    curved.reserve(points.size() * 2);
    for (size_t i = 0; i < points.size(); ++i) {
        curved.push_back(points[i]);
        if (i + 1 == points.size() || points[i].isEnd) continue;
        const Vec3 from = points[i].position, to = points[i + 1].position;
        // The direction at a point is half the way between its neighbours, so that two pieces meet
        // without a corner. At the end of a strip it is the straight way.
        const Vec3 begin = i > 0 && !points[i - 1].isEnd ? (to - points[i - 1].position) / 2 : to - from;
        const Vec3 end =
            i + 2 < points.size() && !points[i + 1].isEnd ? (points[i + 2].position - from) / 2 : to - from;
        const int steps = 1 + std::min(int(Angle(begin, end) / bend), 5);
        for (int step = 1; step < steps; ++step) {
            const float t = float(step) / float(steps), u = 1 - t;
            // A cubic Hermite curve. Halfway it is the middle of both points plus an eighth of
            // begin and minus an eighth of end.
            const Vec3 place =
                from * (u * u * (1 + 2 * t)) + to * (t * t * (3 - 2 * t)) + begin * (t * u * u) - end * (t * t * u);
            curved.push_back({place, Lerp(points[i].age, points[i + 1].age, t), false});
        }
    }
    return curved;
}

void Trail::AddQuads(QuadBatch& quads, Vec3 eye) const {
    const std::vector<Point> points = _isWake ? Curved(Rounded()) : Rounded();
    const Colour foam = WaterSurface::Current() ? WaterSurface::Current()->Foam() : Colour();
    // The calls of edges carry it on from point to point, so they must run once for each point and
    // in order.
    float begun = 1;  // a wake does not begin with a straight edge
    const auto edges = [&](size_t i) {
        const Point& point = points[i];
        const bool isFirst = i == 0 || points[i - 1].isEnd, isLast = i + 1 == points.size() || point.isEnd;
        const Vec3 before = points[isFirst ? i : i - 1].position, after = points[isLast ? i : i + 1].position;
        // A wake lies flat, so its edges go level; a ribbon's go across the line of sight, so that
        // it turns its face to the eye.
        const Vec3 across = Cross(after - before, _isWake ? Vec3{0, -1, 0} : point.position - eye).Normalised();
        // Full after about 1.7 widths from the start of a strip.
        if (_isWake) begun = isFirst ? 0 : std::min(begun + Distance(before, point.position) / _width * 0.6f, 1.f);
        const float left = Clamp01(1 - point.age / _time) * begun, wide = (_width + _spread * point.age) / 2;
        // Points to the inner side of the bend. There the edge is drawn in, or the quads would
        // fold over each other.
        const Vec3 bend = (after - point.position).Normalised() - (point.position - before).Normalised();
        const auto edge = [&](float side) {
            float aside = wide;
            if (const float inwards = Dot(bend, across) * side; _isWake && inwards > 0.01f)
                aside = std::min(wide, Distance(before, after) / 2 / inwards);  // no farther than the bend's middle
            Colour colour = _colour;
            // Foam that was drawn in is fainter by the same share. A wake fades by the left in its
            // vertex, a ribbon by its alpha as well.
            if (_isWake) colour = {colour.r * foam.r, colour.g * foam.g, colour.b * foam.b, colour.a * aside / wide};
            else colour.a *= left;
            Vec3 place = point.position + across * (side * aside);
            // Just above the sea at height 0.
            if (_isWake) place.y = 0.02f;
            const auto kind = uint8_t(_isWake ? QuadKind::WAKE : QuadKind::RIBBON);
            return QuadVertex{place, {left, side * 0.5f + 0.5f}, Bytes(colour), {}, kind, 0, 0, 0};
        };
        return std::array{edge(-1), edge(1)};
    };
    std::array<QuadVertex, 2> last{};
    for (size_t i = 0; i < points.size(); ++i) {
        const auto next = edges(i);
        // Joins two neighbours of one strip; after an end only last is kept for the next quad.
        if (i > 0 && !points[i - 1].isEnd) quads.Add(nullptr, {last[0], next[0], next[1], last[1]});
        last = next;
    }
}

void Trail::AddSeen(const Camera& camera, std::vector<WorldQuads>& things) {
    const Mat4 view = camera.View();
    const Vec3 eye = camera.transform().Position();
    // A single stored point is passed over. Wakes are sorted with what lies on the sea, ribbons by
    // the depth of their newest point.
    for (const Trail* trail : trails)
        if (trail->_points.size() > 1 && camera.Layers() >> (trail->Object().Layer & 31) & 1)
            things.push_back({trail->_isWake ? WorldQuads::OnTheSea : view.Point(trail->_points.back().position).z,
                              [=](QuadBatch& quads) { trail->AddQuads(quads, eye); }});
}
