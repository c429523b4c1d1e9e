/*
 * Draws an object towards the main camera so that it clears what stands before it, and shrinks it
 * to look the same size.
 */
#include "presentation/camera/ShowsThrough.h"

#include "runtime/core/SceneObject.h"
#include "runtime/picture/Camera.h"

DESCRIBE(ShowsThrough, Component, _height)

void ShowsThrough::OnCreation() {
    _place = transform().LocalPosition();
    _scale = transform().LocalScale();
}

void ShowsThrough::AfterEachFrame() {
    constexpr float Most = 0.6f;  // of the way to the camera
    const Camera* const camera = Camera::Main();
    if (!camera || !Object().Parent()) return;
    // Reckoned from the stored place, or the object would creep nearer every frame.
    const Vec3 eye = camera->transform().Position(), place = Object().Parent()->transform().PointToWorld(_place);
    // With a height of 2 and the eye 10 above, the share is 0.2 and the scale 0.8.
    const float nearer = Clamp(_height / std::max(eye.y - place.y, 0.1f), 0, Most);
    transform().SetPosition(Lerp(place, eye, nearer));
    transform().SetLocalScale(_scale * (1 - nearer));
}
