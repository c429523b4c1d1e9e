#include "engine/core/ViewExtensions.h"

#include <algorithm>

#include "engine/data/MathHelper.h"
#include "runtime/core/SceneObject.h"
#include "runtime/interface/Canvas.h"
#include "runtime/picture/Drawing.h"
#include "runtime/picture/MeshRenderer.h"

namespace Extensions {

bool IsInView(const Camera& camera, Vec3 worldPoint) { return IsInView(camera, worldPoint, 0); }
bool IsInView(const Camera& targ, Vec3 worldPoint, float p) {
    const Vec3 v = targ.WorldToViewport(worldPoint);
    return v.z > 0 && v.x > -p && v.x < 1 + p && v.y > -p && v.y < 1 + p;
}
bool IsPointInFrustrum(const Camera& camera, Vec3 worldPoint, float normBorder) {
    return IsInView(camera, worldPoint, -normBorder);
}
bool IsOnScreen(Vec3 worldPoint, const Camera* camera) {
    if (!camera) return false;
    const Vec3 p = camera->WorldToScreen(worldPoint);
    return p.x >= 0 && p.y >= 0 && p.x <= float(camera->Width()) && p.y <= float(camera->Height());
}

Vec2 WorldToView(const Camera& camera, Vec3 worldPoint) {
    const Vec3 p = camera.WorldToViewport(worldPoint);
    if (p.z > 0) return {p.x, p.y};
    const Vec2 middle{0.5f, 0.5f}, mirrored = middle - Vec2{p.x, p.y};
    const float farther = std::max(std::abs(mirrored.x), std::abs(mirrored.y));
    if (farther == 0) return {0.5f, -0.5f};
    return middle + mirrored * std::max(1 / farther, 1.0f);
}

bool AreBoundsInView(const Camera& camera, const Box& bounds) {
    const auto planes = camera.Planes();
    return std::all_of(planes.begin(), planes.end(), [&](const Plane& plane) {
        const Vec3 n = plane.normal, e = bounds.halfSizes;
        const float reach = std::abs(n.x) * e.x + std::abs(n.y) * e.y + std::abs(n.z) * e.z;
        return plane.DistanceTo(bounds.centre) >= -reach;
    });
}

void ForEachCorner(const Box& bounds, const std::function<void(Vec3)>& action) {
    static constexpr Vec3 signs[] = {{1, 1, 1},   {-1, 1, 1}, {-1, -1, 1}, {1, -1, 1},
                                     {1, -1, -1}, {1, 1, -1}, {-1, 1, -1}, {-1, -1, -1}};
    for (const Vec3 sign : signs) action(bounds.centre + Scaled(sign, bounds.halfSizes));
}

Box WorldToScreenBounds(const Camera& cam, const Box& bounds) {
    Box box{cam.WorldToScreen(bounds.centre), {}};
    ForEachCorner(bounds, [&](Vec3 corner) { box.GrowTo(cam.WorldToScreen(corner)); });
    return box;
}

// ---- elements ----

namespace {

const Camera& TheCamera() {
    const Camera* camera = MainUICamera ? MainUICamera() : nullptr;
    if (!camera) throw std::logic_error("There is no camera of the interface");
    return *camera;
}

}  // namespace

Vec2 LocalUIToScreenSpace(const Transform& element, Vec2 localPoint) {
    const Vec3 p = TheCamera().WorldToScreen(element.PointToWorld({localPoint.x, localPoint.y, 0}));
    return {p.x, p.y};
}
Vec2 ScreenToLocalUISpace(const Transform& element, Vec3 screenPoint) {
    const Vec3 p = element.PointToLocal(TheCamera().ScreenToWorld(screenPoint));
    return {p.x, p.y};
}
Vec2 GetScreenSpacePos(const Transform& element) { return LocalUIToScreenSpace(element, {}); }
void SetScreenSpacePos(Transform& element, Vec2 screenPoint) {
    element.SetPosition(TheCamera().ScreenToWorld({screenPoint.x, screenPoint.y, 0}));
    const Vec3 p = element.LocalPosition();
    element.SetLocalPosition({p.x, p.y, 0});
}

Rect GetScreenSpaceRect(const RectangleTransform& rt, bool) {
    const auto corners = rt.Corners();
    Box box{corners[0], {}};
    for (const Vec3 corner : corners) box.GrowTo(corner);
    Vec3 low = box.Minimum(), high = box.Maximum();
    const Canvas* canvas = Canvas::Of(rt);
    const Camera* camera = canvas && canvas->GetMode() == Canvas::Mode::CAMERA ? canvas->GetCamera() : nullptr;
    if (camera) low = camera->WorldToScreen(low), high = camera->WorldToScreen(high);
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// ---- meshes ----

Box GetLocalMeshBounds(const SceneObject& targ) {
    Box bounds;
    const Mat4 toLocal = targ.transform().ToLocal();
    for (const MeshRenderer* renderer : targ.GetAllBelow<MeshRenderer>())
        if (renderer->GetMesh())
            bounds.GrowTo(
                MathHelper::TransformBounds(toLocal * renderer->transform().ToWorld(), renderer->GetMesh()->Bounds()));
    return bounds;
}

void Draw(SceneObject& targ, const Mat4& matrix, const Ref<Camera>& camera, int layer) {
    const Mat4 toPlace = matrix * targ.transform().ToLocal();
    for (const MeshRenderer* renderer : targ.GetAllBelow<MeshRenderer>()) {
        const Ref<Mesh>& mesh = renderer->GetMesh();
        for (size_t slot = 0; mesh && slot < mesh->Slots().size(); ++slot)
            Drawing::Submit(mesh, slot, renderer->MaterialOf(slot), toPlace * renderer->transform().ToWorld(),
                            layer < 0 ? renderer->Object().Layer : layer, camera);
    }
}

void SetTextIfChanged(Label& label, const std::string& newString) {
    if (label.Text() != newString) label.SetText(newString);
}
void SetTextIfChanged(Label& label, const std::string& newString, RectangleTransform& plate) {
    if (label.Text() == newString) return;
    label.SetText(newString);
    const float margins = -label.Rectangle()->Size().x;
    plate.SetSize({label.TextSize().x + margins, plate.Size().y});
}
void Write(const Ref<Label>& label, const std::string& text) {
    if (label) SetTextIfChanged(*label, text);
}
void SetColourIfChanged(Label& label, Colour newColour) {
    if (label.GetColour() != newColour) label.SetColour(newColour);
}
void SetSpriteIfChanged(Image& image, const Ref<Sprite>& newSprite) {
    if (!(image.GetSprite() == newSprite)) image.SetSprite(newSprite);
}

}  // namespace Extensions
