#include "debug/draw/DebugDraw.h"

#include <imgui/imgui.h>

#include <numbers>

#include "debug/ImmediateGui.h"
#include "runtime/core/Transform.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/Screen.h"

// ---- what is drawn in this frame ----

std::vector<DebugDraw::Shape>& DebugDraw::Shapes() {
    static auto& shapes = *new std::vector<Shape>();
    return shapes;
}

void DebugDraw::Add(Shape shape) {
    if (Shapes().empty()) ImmediateGui::Add(&DebugDraw::DrawAll);
    Shapes().push_back(std::move(shape));
}

// Of a window that holds nothing else.
static ImDrawList* OwnList(int number) {
    ImGui::SetNextWindowPos({0, 0});
    ImGui::SetNextWindowSize(ImGui::GetIO().DisplaySize);
    ImGui::Begin(("##Shapes" + std::to_string(number)).c_str(), nullptr,
                 ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoInputs | ImGuiWindowFlags_NoBackground |
                     ImGuiWindowFlags_NoSavedSettings | ImGuiWindowFlags_NoBringToFrontOnFocus);
    ImDrawList* const list = ImGui::GetWindowDrawList();
    ImGui::End();
    return list;
}

void DebugDraw::DrawAll() {
    constexpr unsigned MostCorners = 60000;  // in one list
    ImDrawList* list = ImGui::GetBackgroundDrawList();
    int ownLists = 0;
    const Camera* camera = Camera::Main();
    const auto onScreen = [&](Vec3 point) {
        const Vec3 place = camera->WorldToScreen(point);
        return ImVec2(place.x, float(Screen::Height()) - place.y);
    };
    const auto depth = [&](Vec3 point) { return camera->WorldToViewport(point).z - camera->NearClip(); };
    for (Shape& shape : Shapes()) {
        if (!camera) break;
        if (list->_VtxCurrentIdx > MostCorners) list = OwnList(ownLists++);
        const ImU32 colour = ImGui::GetColorU32(ImVec4(shape.colour.r, shape.colour.g, shape.colour.b, shape.colour.a));
        Vec3 *const begin = shape.corners, *const end = begin + shape.count;
        if (shape.count == 2) {  // only what lies before the eye
            const float a = depth(begin[0]), b = depth(begin[1]);
            if (a <= 0 && b <= 0) continue;
            const Vec3 edge = a * b < 0 ? Lerp(begin[0], begin[1], a / (a - b)) : Vec3();
            if (a * b < 0) begin[a < 0 ? 0 : 1] = edge;
            list->AddLine(onScreen(begin[0]), onScreen(begin[1]), colour, 1.5f);
            continue;
        }
        if (std::any_of(begin, end, [&](Vec3 corner) { return depth(corner) <= 0; })) continue;
        if (shape.count == 1) {
            const ImVec2 place = onScreen(begin[0]), size = ImGui::CalcTextSize(shape.text.c_str());
            const ImVec2 corner(place.x - size.x / 2, place.y);
            list->AddRectFilled(corner, ImVec2(corner.x + size.x, corner.y + size.y), IM_COL32(0, 0, 0, 110));
            list->AddText(corner, colour, shape.text.c_str());
            continue;
        }
        for (int i = 2; i < shape.count; ++i)
            list->AddTriangleFilled(onScreen(begin[0]), onScreen(begin[i - 1]), onScreen(begin[i]), colour);
    }
    Shapes().clear();
    ImmediateGui::Remove(&DebugDraw::DrawAll);
}

// ---- lines ----

void DebugDraw::_setOverrideDrawLineFunc(EDrawLineFunc function) {
    if (function != EDrawLineFunc::Null && _overrideDrawLineFunc != EDrawLineFunc::Null)
        return Log::Warning("Override draw-line function already set");
    _overrideDrawLineFunc = function;
}
DebugDraw::EDrawLineFunc DebugDraw::_drawLineFunc() {
    return _overrideDrawLineFunc == EDrawLineFunc::Null ? EDrawLineFunc::Debug : _overrideDrawLineFunc;
}
DebugDraw::Drawing::~Drawing() {
    if (--_drawLineOverrideLock == 0) _overrideDrawLineFunc = EDrawLineFunc::Null;
}

void DebugDraw::DrawLine(Vec3 start, Vec3 end, Colour colour) {
    const Drawing drawing;
    if (_drawLineFunc() == EDrawLineFunc::Debug || ShowsGizmos) Add({{start, end}, 2, colour, ""});
}
void DebugDraw::DrawText(Vec3 position, const std::string& text, Colour colour) { Add({{position}, 1, colour, text}); }

// ---- shapes of lines ----

namespace {

Vec3 Moved(Vec3 point, const DebugDraw::TransformPoint& transformPoint) {
    return transformPoint ? transformPoint(point) : point;
}

int SegmentsOf(float radius, float arcLength) {
    return std::max(int(std::ceil(2 * std::numbers::pi_v<float> * radius / arcLength)), 4);
}

// Calls the function with each corner's sine and cosine and those of the next one.
template <class F>
void ForEachSegment(float radius, float arcLength, F&& draw) {
    const int count = SegmentsOf(radius, arcLength);
    Vec2 last{0, 1};
    for (int i = 1; i <= count; ++i) {
        const float angle = 2 * std::numbers::pi_v<float> * float(i) / float(count);
        const Vec2 next{std::sin(angle), std::cos(angle)};
        draw(last, next);
        last = next;
    }
}

struct Axes {
    Vec3 centre, right, up, forward;

    // The corners of a box, and the middles of its sides.
    Vec3 At(float x, float y, float z) const { return centre + right * x + up * y + forward * z; }
    Vec3 Corner(int i) const { return At(i & 4 ? 1 : -1, i & 2 ? 1 : -1, i & 1 ? 1 : -1); }
};
Axes AxesOf(Vec3 centre, Vec3 sizes, const Transform* tm) {
    if (!tm) return {centre, Vec3::Right() * sizes.x, Vec3::Up() * sizes.y, Vec3::Forward() * sizes.z};
    return {tm->PointToWorld(centre), tm->VectorToWorld(Vec3::Right() * sizes.x),
            tm->VectorToWorld(Vec3::Up() * sizes.y), tm->VectorToWorld(Vec3::Forward() * sizes.z)};
}

}  // namespace

void DebugDraw::DrawTransform(Vec3 position, Quat rotation, Vec3 scale) {
    const Drawing drawing;
    DrawLine(position, position + rotation * Vec3::Right() * scale.x, {1, 0, 0});
    DrawLine(position, position + rotation * Vec3::Up() * scale.y, {0, 1, 0});
    DrawLine(position, position + rotation * Vec3::Forward() * scale.z, {0, 0, 1});
}

void DebugDraw::DrawPlane(Vec3 pos, Vec3 normal, float size, Colour colour, Vec3 fwdHint, float res) {
    const Drawing drawing;
    const Vec3 a = Cross(normal, fwdHint).Normalised(), b = Cross(a, normal).Normalised();
    if (a == Vec3() || b == Vec3() || res <= 0) return;
    const float from = -std::trunc(size / 2 / res) * res, to = from + size;
    const int lines = int(std::floor(size / res + 0.001f));
    for (int i = 0; i <= lines; ++i) {
        const float at = from + float(i) * res;
        DrawLine(pos + a * at + b * from, pos + a * at + b * to, colour);
        DrawLine(pos + a * from + b * at, pos + a * to + b * at, colour);
    }
}
void DebugDraw::DrawPlane(Vec3 pos, const Plane& plane, float size, Colour colour, Vec3 fwdHint, float res) {
    DrawPlane(pos - plane.normal * plane.DistanceTo(pos), plane.normal, size, colour, fwdHint, res);
}

void DebugDraw::DrawBox(Vec3 centre, Vec3 extents, Colour colour, const Transform* tm) {
    const Drawing drawing;
    const Axes axes = AxesOf(centre, extents, tm);
    for (int corner = 0; corner < 8; ++corner)
        for (const int side : {1, 2, 4})
            if (!(corner & side)) DrawLine(axes.Corner(corner), axes.Corner(corner | side), colour);
}

void DebugDraw::DrawStar(Vec3 pos, float innerRadius, float outerRadius, Colour colour, const Transform* tm) {
    const Drawing drawing;
    const Axes inner = AxesOf(pos, Vec3{1, 1, 1} * innerRadius, tm),
               outer = AxesOf(pos, Vec3{1, 1, 1} * outerRadius, tm);
    for (const int axis : {4, 2, 1})
        for (int corner = 0; corner < 8; ++corner) {
            const float side = corner & axis ? 1 : -1;
            const Vec3 tip = outer.At(axis == 4 ? side : 0, axis == 2 ? side : 0, axis == 1 ? side : 0);
            DrawLine(inner.Corner(corner), tip, colour);
        }
}

void DebugDraw::DrawCylinder(Vec3 centre, float radius, float height, float arcLength, Colour colour,
                             const TransformPoint& transformPoint) {
    const Drawing drawing;
    const auto at = [&](Vec2 side, float y) {
        return Moved(centre + Vec3{side.x * radius, y, side.y * radius}, transformPoint);
    };
    ForEachSegment(radius, arcLength, [&](Vec2 from, Vec2 to) {
        DrawLine(at(from, -height / 2), at(to, -height / 2), colour);
        DrawLine(at(from, height / 2), at(to, height / 2), colour);
        DrawLine(at(from, -height / 2), at(from, height / 2), colour);
    });
}

void DebugDraw::DrawCircle(Vec3 centre, float radius, float arcLength, Colour colour,
                           const TransformPoint& transformPoint) {
    const Drawing drawing;
    const auto at = [&](Vec2 side) { return Moved(centre + Vec3{side.y, side.x, 0} * radius, transformPoint); };
    ForEachSegment(radius, arcLength, [&](Vec2 from, Vec2 to) { DrawLine(at(from), at(to), colour); });
}
void DebugDraw::DrawCircleXZ(Vec3 centre, float radius, float arcLength, Colour colour,
                             const TransformPoint& transformPoint) {
    const Drawing drawing;
    const auto at = [&](Vec2 side) { return Moved(centre + Vec3{side.x, 0, side.y} * radius, transformPoint); };
    ForEachSegment(radius, arcLength, [&](Vec2 from, Vec2 to) { DrawLine(at(from), at(to), colour); });
}

void DebugDraw::DrawBall(Vec3 centre, float radius, Colour colour) {
    const Drawing drawing;
    constexpr float Fineness = 0.5f;  // shares of the radius
    DrawCircle(centre, radius, radius * Fineness, colour);
    DrawCircleXZ(centre, radius, radius * Fineness, colour);
}

void DebugDraw::DrawRectangleXZ(Vec3 centre, float width, float height, Colour colour,
                                const TransformPoint& transformPoint) {
    const Vec3 x{width / 2, 0, 0}, z{0, 0, height / 2};
    DrawFilled({centre - x - z, centre - x + z, centre + x + z, centre + x - z}, {0, 0, 0, 0}, colour, transformPoint);
}

// ---- filled ones ----

void DebugDraw::DrawFilled(std::initializer_list<Vec3> corners, Colour face, Colour edge,
                           const TransformPoint& transformPoint) {
    const Drawing drawing;
    Shape shape{{}, int(corners.size()), face, ""};
    std::ranges::transform(corners, shape.corners, [&](Vec3 corner) { return Moved(corner, transformPoint); });
    if (face.a > 0) Add(shape);
    for (int i = 0; i < shape.count && edge.a > 0; ++i)
        DrawLine(shape.corners[i], shape.corners[(i + 1) % shape.count], edge);
}
void DebugDraw::DrawTriImmediate(Vec3 v0, Vec3 v1, Vec3 v2, Colour faceColour, Colour edgeColour,
                                 const TransformPoint& transformPoint) {
    DrawFilled({v0, v1, v2}, faceColour, edgeColour, transformPoint);
}
void DebugDraw::DrawQuadImmediate(Vec3 v0, Vec3 v1, Vec3 v2, Vec3 v3, Colour faceColour, Colour edgeColour,
                                  const TransformPoint& transformPoint) {
    DrawFilled({v0, v1, v2, v3}, faceColour, edgeColour, transformPoint);
}

void DebugDraw::DrawCircleSectorImmediate(Vec3 position, Quat rotation, float innerRadius, float outerRadius,
                                          float startAngle, float endAngle, float maxEdgeLength, Colour fillColour,
                                          Colour edgeColour, const TransformPoint& transformPoint) {
    const Drawing drawing;
    constexpr float MostParts = 64;
    const float span = endAngle - startAngle;
    const int parts = int(Clamp(std::ceil(std::abs(span) * outerRadius / maxEdgeLength), 1, MostParts));
    const auto at = [&](float radius, int i) {
        const float angle = startAngle + span * float(i) / float(parts);
        return Moved(position + rotation * Vec3{std::cos(angle) * radius, std::sin(angle) * radius, 0}, transformPoint);
    };
    for (int i = 0; i < parts; ++i) {
        const Vec3 a = at(innerRadius, i), b = at(outerRadius, i), c = at(outerRadius, i + 1),
                   d = at(innerRadius, i + 1);
        DrawFilled({a, b, c, d}, fillColour, {0, 0, 0, 0}, nullptr);
        if (edgeColour.a <= 0) continue;
        DrawLine(b, c, edgeColour);
        DrawLine(a, d, edgeColour);
        if (i == 0) DrawLine(a, b, edgeColour);
        if (i == parts - 1) DrawLine(d, c, edgeColour);
    }
}
