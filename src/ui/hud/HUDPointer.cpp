#include "ui/hud/HUDPointer.h"

#include <cmath>

#include "actors/MatchDisplay.h"
#include "engine/core/ViewExtensions.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/screens/ScreenHelper.h"
#include "progression/ControllerPlayerStats.h"
#include "runtime/core/Time.h"
#include "ui/hud/HUDGivesWay.h"

DESCRIBE(HUDPointer, Component, _transArrowContainer, _transIcon, _anim, _animShow, _animHide, _yOffset,
         _hideWhenOnScreen)

void HUDPointer::OnCreation() {
    _arrowShowing = false;
    if (_transArrowContainer) _transArrowContainer->Object().SetActive(false);
}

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
    const Vec2 place = Extensions::WorldToView(*camera, _pWorldPositionToPointAt());
    const bool isOnScreen = place.x > 0 && place.x < 1 && place.y > 0 && place.y < 1;
    if (isOnScreen && _hideWhenOnScreen) {  // it grows afresh when it appears again
        _arrowShowing = false;
        _transArrowContainer->Object().SetActive(false);
    } else _pArrowShowing(true);
    if (isOnScreen) {
        _aside = {};
        SetPosition_OverTarget();
        SetAngle(180);
        KeepOnScreen(*camera);
        return;
    }
    const Vec2 radii = Radii();
    const float angle = std::atan2((place.x - 0.5f) * float(camera->Width()) * radii.y / std::max(radii.x, 1.0f),
                                   (place.y - 0.5f) * float(camera->Height()));
    SetAngle(angle * RadiansToDegrees);
    SetPosition_AroundPlayer(angle);
    KeepOffCorners(*camera);
    KeepOffPlayersShip(angle);
}

Vec2 HUDPointer::Radii() const {
    const auto* const own = dynamic_cast<const RectangleTransform*>(&transform());
    return own ? own->GetRect().Size() / 2 : Vec2();
}

// How far a place lies inside of what takes so much room in its corner of the picture; negative: beside it.
static Vec2 InsideCorner(Vec3 place, Vec2 low, Vec2 high, Vec2 room) {
    return {place.x < 0 ? low.x + room.x - place.x : place.x - high.x + room.x,
            place.y < 0 ? low.y + room.y - place.y : place.y - high.y + room.y};
}

// The shorter way out of a corner, from so far inside; but it doesn't waver between two sides.
bool HUDPointer::PassesBeside(Vec2 inside) {
    constexpr float Wavers = 80;  // units
    _passesBeside = inside.x < inside.y + (_passesBeside ? Wavers : -Wavers);
    return _passesBeside;
}

// The ellipse leads through the corners of the picture, and through the counters at its top: there it goes to the edge
// beside them. It glides over where that is near, and else is there at once: its way would cross what it avoids.
void HUDPointer::KeepOffCorners(const Camera& camera) {
    constexpr float Speed = 2400, Wavers = 150, Half = 60, Near = 200;  // units a second; units
    if (!_transArrowContainer || !_transArrowContainer->Parent()) return;
    const auto corner = [&](int x, int y) {
        return ScreenHelper::ScreenSpace2UIElementSpace({float(x), float(y)}, *_transArrowContainer->Parent());
    };
    const Vec2 low = corner(0, 0), high = corner(camera.Width(), camera.Height()), ends = Radii();
    const Vec3 at = _transArrowContainer->LocalPosition();
    const bool isLeft = at.x < 0, isLow = at.y < 0;
    const Vec2 map = ROOM_FOR_MAP + Vec2{Half, Half}, pad = ROOM_FOR_PAD + Vec2{Half, 0};
    const Vec2 room = isLow ? (isLeft ? pad : ROOM_FOR_BUTTONS) : isLeft ? map : ROOM_FOR_NEWS;
    const Vec2 inside = InsideCorner(at, low, high, room);
    Vec2 wanted{at.x, at.y};
    if (inside.x > 0 && inside.y > 0) {
        if (PassesBeside(inside)) wanted = {isLeft ? low.x + room.x : high.x - room.x, isLow ? -ends.y : ends.y};
        else wanted = {isLeft ? -ends.x : ends.x, isLow ? low.y + room.y : high.y - room.y};
    }
    if (wanted.y > high.y - ROOM_FOR_WORDS && std::abs(wanted.x) < ROOM_FOR_COUNTERS) {
        const bool goesLeft = std::abs(at.x) < Wavers && _aside.x != 0 ? _aside.x < 0 : isLeft;
        wanted = {goesLeft ? -ROOM_FOR_COUNTERS : ROOM_FOR_COUNTERS, ends.y};
    }
    const Vec2 rest = wanted - Vec2{at.x, at.y} - _aside;
    const float way = rest.Length() > Near ? INFINITY : Speed * Time::UnscaledDelta();
    _aside = _aside + rest * std::min(way / std::max(rest.Length(), 1.f), 1.f);
    _transArrowContainer->SetLocalPosition({at.x + _aside.x, at.y + _aside.y, 0});
}

// Where the view leans its way may cross the ship: then it passes beside it.
void HUDPointer::KeepOffPlayersShip(float radians) {
    const auto ship = HUDGivesWay::_pPlayersShip();
    const auto* const arrow = dynamic_cast<const RectangleTransform*>(_transArrowContainer.Get());
    if (!ship || !arrow || !arrow->Parent()) return;
    const Vec2 low = ScreenHelper::ScreenSpace2UIElementSpace(ship->Minimum(), *arrow->Parent());
    const Vec2 high = ScreenHelper::ScreenSpace2UIElementSpace(ship->Maximum(), *arrow->Parent());
    const Vec2 half = arrow->GetRect().Size() / 2, ahead{std::sin(radians), std::cos(radians)};
    Vec3 place = arrow->LocalPosition();
    const Vec2 middle = Vec2{place.x, place.y} - ahead * half.y;
    if (middle.x < low.x - half.x || middle.x > high.x + half.x || middle.y < low.y - half.y ||
        middle.y > high.y + half.y)
        return;
    place.x += (ahead.x < 0 ? low.x - half.x : high.x + half.x) - middle.x;
    _transArrowContainer->SetLocalPosition(place);
}

// Where there is no room over the place it hangs under it, and points up.
void HUDPointer::KeepOnScreen(const Camera& camera) {
    const auto* const arrow = dynamic_cast<const RectangleTransform*>(_transArrowContainer.Get());
    if (!arrow || !arrow->Parent()) return;
    const Vec2 size = arrow->GetRect().Size();
    const auto corner = [&](int x, int y) {
        return ScreenHelper::ScreenSpace2UIElementSpace({float(x), float(y)}, *arrow->Parent());
    };
    const Vec2 low = corner(0, 0), high = corner(camera.Width(), camera.Height());
    const float top = high.y - ROOM_FOR_WORDS;
    Vec3 place = arrow->LocalPosition();
    if (place.y + size.y > top) SetAngle(0);
    place.x = Clamp(place.x, low.x + size.x / 2, high.x - size.x / 2);
    place.y = std::min(place.y, top);
    if (place.y + size.y > high.y - ROOM_FOR_MAP.y) place.x = std::max(place.x, low.x + ROOM_FOR_MAP.x + size.x / 2);
    _transArrowContainer->SetLocalPosition(place);
    KeepOffPanels(low, high);
}

// A place that lies under the pad, the buttons or the news is pointed at from beside them.
void HUDPointer::KeepOffPanels(Vec2 low, Vec2 high) {
    constexpr float Half = 75;  // units, of its own length
    const Vec3 place = _transArrowContainer->LocalPosition();
    const bool isLeft = place.x < 0, isLow = place.y < 0;
    if (isLeft && !isLow) return;  // the map
    const Vec2 room = !isLow ? ROOM_FOR_NEWS : isLeft ? ROOM_FOR_PAD : ROOM_FOR_BUTTONS;
    const Vec2 inside = InsideCorner(place, low, high, room);
    if (inside.x <= 0 || inside.y <= 0) return;
    Vec2 out{0, isLow ? inside.y : -inside.y};
    if (isLow && PassesBeside(inside)) out = {isLeft ? inside.x : -inside.x, 0};
    _transArrowContainer->SetLocalPosition({place.x + out.x, place.y + out.y, 0});
    SetAngle(std::atan2(-out.x, -out.y + (isLow ? -Half : Half)) * RadiansToDegrees);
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
    if (_transIcon) _transIcon->SetLocalEuler({0, 0, degrees});
}
