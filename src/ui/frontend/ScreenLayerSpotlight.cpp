/*
 * Lays a spotlight over one element and lets it follow. ShowSpotlight places and sizes the light
 * and then calls Appear; after that Tick moves it along with _target. A plain position clears
 * _target, and the light stays where it was put.
 */
#include "ui/frontend/ScreenLayerSpotlight.h"

#include "presentation/screens/ScreenFacade.h"

DESCRIBE(ScreenLayerSpotlight, ScreenBaseProject<ScreenLayerSpotlight>, _sizeOffset, _gameObjectSpotlight)

Vec3 ScreenLayerSpotlight::MiddleOf(const Transform& element) {
    const auto* rectangle = dynamic_cast<const RectangleTransform*>(&element);
    if (!rectangle) return element.Position();
    const Vec2 middle = rectangle->GetRect().Centre();
    return element.PointToWorld({middle.x, middle.y, 0});
}

void ScreenLayerSpotlight::ShowSpotlight(const Transform& target, float share) {
    ScreenLayerSpotlight& spotlight = *_pInstance();
    spotlight.SetSpotlightPosition(target);
    // A target without a rectangle keeps the size of the last light. Otherwise _sizeOffset comes
    // on top: 200 by 100 at a share of 0.5, with an offset of 110, gives 210 by 160.
    if (const auto* rectangle = dynamic_cast<const RectangleTransform*>(&target))
        spotlight.SetSpotLightSize(rectangle->GetRect().Size() * share);
    spotlight.Appear();
}

// One that still leaves comes back when it has gone.
void ScreenLayerSpotlight::Appear() {
    // Taken off first, so that repeated calls do not pile up comebacks.
    _pOnExitComplete.Remove(this, &ScreenLayerSpotlight::Appear);
    if (!_pIsShowing()) Facades<ScreenFacade>::Instance()->ShowPopupOverlay(this);
    else if (_pCurrentTweenType() == ScreenTweenType::TweenOut)
        _pOnExitComplete.AddOnce({this, &ScreenLayerSpotlight::Appear});
}

void ScreenLayerSpotlight::SetSpotlightPosition(const Transform& target, Vec2 offset) {
    SetSpotlightPosition(MiddleOf(target) + Vec3{offset.x, offset.y, 0});
    // Set after the call above, because the overload for a position clears _target.
    _target = &target;
    _offset = offset;
}

void ScreenLayerSpotlight::SetSpotlightPosition(Vec3 position) {
    _target = nullptr;
    _gameObjectSpotlight->SetPosition(position);
}

void ScreenLayerSpotlight::SetSpotLightSize(Vec2 size) {
    _gameObjectSpotlight->SetLength(0, size.x + _sizeOffset.x);
    _gameObjectSpotlight->SetLength(1, size.y + _sizeOffset.y);
}

void ScreenLayerSpotlight::Tick() {
    ScreenBaseProject::Tick();
    if (_target) _gameObjectSpotlight->SetPosition(MiddleOf(*_target) + Vec3{_offset.x, _offset.y, 0});
}

void ScreenLayerSpotlight::CloseScreen() {
    // Otherwise a waiting comeback would show the light again after it was closed.
    _pOnExitComplete.Remove(this, &ScreenLayerSpotlight::Appear);
    EndFlow();
}
