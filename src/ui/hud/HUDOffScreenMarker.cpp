/*
 * Projects the target into the view each frame; if it lies outside, the marker moves to the
 * nearest place on the edge of its container, with the arrow for that side, and fades in.
 * Otherwise it fades out where it last stood.
 */
#include "ui/hud/HUDOffScreenMarker.h"

#include "engine/core/ViewExtensions.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/Time.h"

DESCRIBE(HUDOffScreenMarker, Component, _imgArrowL, _imgArrowR, _imgArrowT, _imgArrowB, _imgArrowTL, _imgArrowTR,
         _imgArrowBL, _imgArrowBR, _canvasGroup, _animToShowOnAppear)

void HUDOffScreenMarker::_pTarget(const Ref<IOffscreenMarkerTarget>& target) {
    // The same target again doesn't reach OnTargetSet. Null is accepted, and EachFrame then leaves
    // the marker alone.
    if (_target == target) return;
    _target = target;
    OnTargetSet(target);
}

void HUDOffScreenMarker::OnActivation() {
    if (_canvasGroup) _canvasGroup->SetAlpha(0);
}

void HUDOffScreenMarker::EachFrame() {
    const Ref<Camera> camera = ControllerCamera::_pCamera();
    if (!_target || !camera || !_canvasGroup) return;
    const Vec2 place = Extensions::WorldToView(*camera, _target->_pPositionWorld());
    const bool isVisible = _target->_pIsVisible();
    // Clamping turns whatever lies outside into exactly 0 or 1, which is what ClingToEdge compares
    // with. An invisible target doesn't move the marker.
    const bool isOnEdge = isVisible && ClingToEdge({Clamp01(place.x), Clamp01(place.y)});
    _canvasGroup->SetAlpha(MoveTowards(_canvasGroup->Alpha(), isOnEdge ? 1 : 0, Time::Delta() / FADE_DURATION));
    // Only a target that turns visible while outside the view gets the clip and full alpha at
    // once; one that leaves the view later fades in.
    if (isOnEdge && !_wasTargetVisible && _animToShowOnAppear) {
        _animToShowOnAppear->Rewind(_animToShowOnAppear->Default() ? _animToShowOnAppear->Default()->Name() : "");
        _animToShowOnAppear->Play();
        _canvasGroup->SetAlpha(1);
    }
    _wasTargetVisible = isVisible;
}

// False, and nothing changes, for a place within the view.
bool HUDOffScreenMarker::ClingToEdge(Vec2 place) {
    const bool left = place.x == 0, right = place.x == 1, bottom = place.y == 0, top = place.y == 1;
    auto* const own = dynamic_cast<RectangleTransform*>(&transform());
    const auto* const container = dynamic_cast<const RectangleTransform*>(transform().Parent());
    if (!(left || right || bottom || top) || !own || !container) return false;

    const Rect room = container->GetRect();
    const Vec2 half = own->GetRect().Size() * own->LocalScale().x / 2;
    const auto within = [](float share, float start, float length, float margin) {
        // In a room from -500, 1000 wide, share 1 with a margin of 40 gives 460 instead of 500.
        // The max keeps the upper bound from falling below the lower in a room smaller than the
        // marker, which std::clamp doesn't allow.
        return std::clamp(start + share * length, start + margin, std::max(start + length - margin, start + margin));
    };
    own->SetLocalPosition(
        {within(place.x, room.x, room.width, half.x), within(place.y, room.y, room.height, half.y), 0});

    const auto show = [](const Ref<Image>& arrow, bool shown) {
        if (arrow) arrow->Object().SetActive(shown);
    };
    // An edge gives way to a corner, so just one arrow shows: at (1, 1) only the top right.
    show(_imgArrowL, left && !top && !bottom);
    show(_imgArrowR, right && !top && !bottom);
    show(_imgArrowT, top && !left && !right);
    show(_imgArrowB, bottom && !left && !right);
    show(_imgArrowTL, top && left);
    show(_imgArrowTR, top && right);
    show(_imgArrowBL, bottom && left);
    show(_imgArrowBR, bottom && right);
    return true;
}
