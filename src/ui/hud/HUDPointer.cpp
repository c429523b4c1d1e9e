/*
 * Projects a world position each frame and either hangs an arrow over it or sends the arrow to an
 * ellipse round the middle. AfterEachFrame asks the virtual getter for the target, so subclasses
 * may store it or work it out. One angle serves both to turn the container and to place it on the
 * ellipse.
 */
#include "ui/hud/HUDPointer.h"

#include <cmath>

#include "engine/core/ViewExtensions.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/screens/ScreenHelper.h"

DESCRIBE(HUDPointer, Component, _transArrowContainer, _transIcon, _anim, _animShow, _animHide, _yOffset,
         _hideWhenOnScreen)

void HUDPointer::OnCreation() {
    _arrowShowing = false;
    if (_transArrowContainer) _transArrowContainer->Object().SetActive(false);
}

// The flag stays set while AfterEachFrame switches the object on and off, so the clip doesn't
// start again whenever the arrow comes back.
void HUDPointer::_pArrowShowing(bool showing) {
    if (_arrowShowing == showing || !_transArrowContainer) return;
    _arrowShowing = showing;
    SceneObject& arrow = _transArrowContainer->Object();
    if (showing) arrow.SetActive(true);
    else if (!arrow.IsActiveSelf()) return;
    if (!_anim) return;
    const std::string& clip = showing ? _animShow : _animHide;
    _anim->Rewind(clip);
    _anim->Play(clip);
}

void HUDPointer::AfterEachFrame() {
    ControllerCamera::PlaceRigNow();
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    if (!camera || !_transArrowContainer) return;
    const Vec3 target = _pWorldPositionToPointAt();
    const Vec2 place = Extensions::WorldToView(*camera, target);
    const Vec2 above = Extensions::WorldToView(*camera, target + Vec3::Up() * _yOffset);  // where the pointer would hang
    const auto isSeen = [](Vec2 point) { return point.x > 0 && point.x < 1 && point.y > 0 && point.y < 1; };
    // The hanging point must be in view too, else the arrow over a target near the top would be
    // cut off.
    const bool isOnScreen = isSeen(place) && isSeen(above);
    _pArrowShowing(true);
    if (_hideWhenOnScreen) _transArrowContainer->Object().SetActive(!isOnScreen);
    if (isOnScreen) {
        SetPosition_OverTarget();
        return SetAngle(180);
    }
    const Vec2 radii = Radii();
    // The ratio of the radii keeps the arrow on the straight line from the middle to the target.
    // With radii 400 and 200 and a target 300 pixels right and 300 up, x becomes 150, the angle
    // about 27 degrees and the place about (179, 179).
    const float angle = std::atan2((place.x - 0.5f) * float(camera->Width()) * radii.y / std::max(radii.x, 1.0f),
                                   (place.y - 0.5f) * float(camera->Height()));
    SetAngle(angle * RadiansToDegrees);
    SetPosition_AroundPlayer(angle);
}

Vec2 HUDPointer::Radii() const {
    const auto* const own = dynamic_cast<const RectangleTransform*>(&transform());
    return own ? own->GetRect().Size() / 2 : Vec2();
}

void HUDPointer::SetPosition_OverTarget() {
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    if (!camera || !_transArrowContainer || !_transArrowContainer->Parent()) return;
    const Vec2 place = ScreenHelper::WorldToUISpace(*camera, _pWorldPositionToPointAt() + Vec3::Up() * _yOffset,
                                                    *_transArrowContainer->Parent());
    _transArrowContainer->SetLocalPosition({place.x, place.y, 0});
}
void HUDPointer::SetPosition_AroundPlayer(float radians) {
    const Vec2 radii = Radii();
    if (_transArrowContainer)
        _transArrowContainer->SetLocalPosition({std::sin(radians) * radii.x, std::cos(radians) * radii.y, 0});
}
void HUDPointer::SetAngle(float degrees) {
    if (_transArrowContainer) _transArrowContainer->SetLocalEuler({0, 0, -degrees});
    // Turns back by as much as the container turns, which keeps the icon upright.
    if (_transIcon) _transIcon->SetLocalEuler({0, 0, degrees});
}
