// Views, screens and elements: what is seen, and where it is.
#pragma once

#include <functional>
#include <string>

#include "runtime/core/SceneObject.h"
#include "runtime/http/Http.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/RectangleTransform.h"
#include "runtime/picture/Camera.h"

namespace Extensions {

// ---- whether something is seen; the border and the padding are shares of the view ----

bool IsInView(const Camera& camera, Vec3 worldPoint);
bool IsInView(const Camera& targ, Vec3 worldPoint, float normPadding);
bool IsPointInFrustrum(const Camera& camera, Vec3 worldPoint, float normBorder = 0);
inline bool IsInFrontOfCamera(const Camera& camera, Vec3 worldPoint) {
    return camera.WorldToViewport(worldPoint).z > 0;
}
bool IsOnScreen(Vec3 worldPoint, const Camera* camera);  // whatever the depth
// Where it is in the view, as shares of it. What lies behind the camera is beyond the edge that one would turn to.
Vec2 WorldToView(const Camera& camera, Vec3 worldPoint);
bool AreBoundsInView(const Camera& camera, const Box& bounds);
Box WorldToScreenBounds(const Camera& cam, const Box& bounds);
void ForEachCorner(const Box& bounds, const std::function<void(Vec3)>& action);

// ---- elements on the screen, through the camera of the interface ----

// Who shows the interface tells its camera.
inline std::function<const Camera*()> MainUICamera;

Vec2 LocalUIToScreenSpace(const Transform& element, Vec2 localPoint);
Vec2 ScreenToLocalUISpace(const Transform& element, Vec3 screenPoint);
Vec2 GetScreenSpacePos(const Transform& element);
void SetScreenSpacePos(Transform& element, Vec2 screenPoint);
Rect GetScreenSpaceRect(const RectangleTransform& rt, bool isZeroBottom = false);
inline void SetLocalY(Transform& element, float y) {
    const Vec3 p = element.LocalPosition();
    element.SetLocalPosition({p.x, y, p.z});
}

// ---- meshes ----

Box GetLocalMeshBounds(const SceneObject& targ);  // with the object's own origin
// The object's meshes once more, for this frame; layer -1: their own ones.
void Draw(SceneObject& targ, const Mat4& matrix, const Ref<Camera>& camera = nullptr, int layer = -1);
inline void Draw(SceneObject& targ, const Transform& transform, const Ref<Camera>& camera = nullptr, int layer = -1) {
    Draw(targ, transform.ToWorld(), camera, layer);
}
inline void Draw(SceneObject& targ, const Ref<Camera>& camera, int layer, Vec3 position, Quat rotation, Vec3 scale) {
    Draw(targ, Mat4::Pose(position, rotation, scale), camera, layer);
}

// ---- what a template may lack ----

inline void Show(const Ref<SceneObject>& object, bool on) {
    if (object) object->SetActive(on);
}
template <class T>
void Show(const Ref<T>& part, bool on) {
    if (part) part->Object().SetActive(on);
}
void Write(const Ref<Label>& label, const std::string& text);

// ---- writing only what differs ----

void SetTextIfChanged(Label& label, const std::string& newString);
// The plate behind it becomes as wide as the text needs.
void SetTextIfChanged(Label& label, const std::string& newString, RectangleTransform& plate);
void SetColourIfChanged(Label& label, Colour newColour);
void SetSpriteIfChanged(Image& image, const Ref<Sprite>& newSprite);

// A form that is not sent yet.
inline std::unique_ptr<HttpRequest> HttpPost(const std::string& url, const HttpRequest::Fields& fields) {
    return Http::PostForm(url, fields);
}

}  // namespace Extensions
