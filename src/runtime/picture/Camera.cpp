/*
 * Keeps the active cameras in a sorted list and converts between world, viewport and screen.
 * HalfView holds the size of the view, and the projection, the conversions and the planes all
 * start from it, so that what is drawn, pointed at and culled agrees. Any change to the field of
 * view belongs there.
 */
#include "runtime/picture/Camera.h"

#include <algorithm>

#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Screen.h"

DESCRIBE(Camera, Component, _fieldOfView, _orthographicHeight, _nearClip, _farClip, _order, _isMain, _layers,
         _background, _clears, _layerDistances, _kind, _stack, _target, _lightsBelow, _ambient)

namespace {
std::vector<Camera*> enabled;
}

const std::vector<Camera*>& Camera::Enabled() { return enabled; }
Camera* Camera::Main() {
    const auto found = std::find_if(enabled.begin(), enabled.end(), [](const Camera* c) { return c->_isMain; });
    return found == enabled.end() ? nullptr : *found;
}
void Camera::OnActivation() {
    // Goes before the first camera of a later component order, hence behind its equals. The
    // qualifier matters: Camera has an Order of its own.
    const auto isLater = [this](const Camera* other) { return other->Component::Order() > Component::Order(); };
    enabled.insert(std::find_if(enabled.begin(), enabled.end(), isLater), this);
}
void Camera::OnDeactivation() { std::erase(enabled, this); }

void Camera::KeepInSight(Vec3 feet) {
    _inSight = feet;
    _inSightAt = Time::Now();
}
std::optional<Vec3> Camera::InSight() const {
    // Exact on purpose: the feet count only while the game clock shows the moment they were set,
    // so they must be set anew each frame.
    return _inSightAt == Time::Now() ? std::optional(_inSight) : std::nullopt;
}

int Camera::Width() const { return _target ? _target->Width() : Screen::Width(); }
int Camera::Height() const { return _target ? _target->Height() : Screen::Height(); }

// At 900 by 1200 pixels the factor is 4/3 * 1200 / 900 = 1.78, which makes the view as wide as at
// 4:3. A render target is left as it is.
float Camera::HeightFactor() const {
    constexpr float leastAspect = 4 / 3.f;
    return _target ? 1 : std::max(leastAspect * float(Height()) / float(Width()), 1.f);
}

Mat4 Camera::View() const { return Mat4::Pose(transform().Position(), transform().Rotation()).Inverse(); }
Mat4 Camera::Projection() const {
    const float aspect = float(Width()) / float(Height()), halfHeight = HalfView().y;
    // The angle is worked out again from the half height, to include HeightFactor: 60 degrees at a
    // factor of 1.78 become about 91.5.
    return _orthographicHeight > 0
               ? Mat4::Orthographic(2 * halfHeight, aspect, _nearClip, _farClip)
               : Mat4::Perspective(2 * std::atan(halfHeight) / DegreesToRadians, aspect, _nearClip, _farClip);
}

Vec2 Camera::HalfView() const {
    const float half =
        _orthographicHeight > 0 ? _orthographicHeight / 2 : std::tan(_fieldOfView / 2 * DegreesToRadians);
    return Vec2{float(Width()) / float(Height()), 1} * (half * HeightFactor());
}

// With a half width of 1, a point 1 to the right at depth 2 lands at 0.5 + 1 / 2 / 2 = 0.75.
// Behind a perspective camera x and y come out mirrored, so callers must look at z.
Vec3 Camera::WorldToViewport(Vec3 point) const {
    const Vec3 p = transform().Rotation().Inverse() * (point - transform().Position());
    const Vec2 half = HalfView();
    // At depth 0 the numbers stay finite.
    const float depth = _orthographicHeight > 0 ? 1 : std::abs(p.z) < 1e-5f ? 1e-5f : p.z;
    return {0.5f + p.x / (half.x * depth) / 2, 0.5f + p.y / (half.y * depth) / 2, p.z};
}
Vec3 Camera::WorldToScreen(Vec3 point) const {
    const Vec3 p = WorldToViewport(point);
    return {p.x * float(Width()), p.y * float(Height()), p.z};
}
// Undoes WorldToScreen, so p.z must be a depth. In perspective, depth 0 gives the eye itself for
// every pixel.
Vec3 Camera::ScreenToWorld(Vec3 p) const {
    const Vec2 half = HalfView();
    const float spread = _orthographicHeight > 0 ? 1 : p.z;
    const Vec3 local{(p.x / float(Width()) * 2 - 1) * half.x * spread,
                     (p.y / float(Height()) * 2 - 1) * half.y * spread, p.z};
    return transform().Position() + transform().Rotation() * local;
}
Ray Camera::ScreenRay(Vec2 point) const {
    // The ray begins on the near clip, not at the eye; the two clips must differ for it to have a
    // direction.
    const Vec3 near = ScreenToWorld({point.x, point.y, _nearClip}), far = ScreenToWorld({point.x, point.y, _farClip});
    return {near, (far - near).Normalised()};
}
Ray Camera::ViewportRay(Vec2 point) const { return ScreenRay({point.x * float(Width()), point.y * float(Height())}); }

std::array<Plane, 6> Camera::Planes() const {
    const Vec3 eye = transform().Position(), forward = transform().Forward();
    const Vec3 right = transform().Right(), up = transform().Up();
    const Vec2 half = HalfView();
    std::array<Plane, 6> planes;
    planes[0] = Plane::Through(eye + forward * _nearClip, forward);
    planes[1] = Plane::Through(eye + forward * _farClip, -forward);
    const auto side = [&](Vec3 axis, float extent) {
        if (_orthographicHeight > 0) return Plane::Through(eye + axis * extent, -axis);
        // At right angles to the edge of the view, forward + axis * extent, and facing inwards.
        // With an extent of 1, a point 3 aside at depth 2 gives 2 - 3, below 0: outside.
        return Plane::Through(eye, (forward * extent - axis).Normalised());
    };
    planes[2] = side(right, half.x);
    planes[3] = side(-right, half.x);
    planes[4] = side(up, half.y);
    planes[5] = side(-up, half.y);
    return planes;
}
