/*
 * Turns the state of keys into injected touches on the element. EachFrame sends Began, then Moved
 * while it steers, then Ended; OnDeactivation sends Canceled if the finger is still down. _isDown
 * ties these together, so each Began is followed by one end.
 */
#include "runtime/interface/KeyFinger.h"

#include "runtime/core/SceneObject.h"
#include "runtime/interface/Canvas.h"
#include "runtime/interface/RayCaster.h"
#include "runtime/interface/RectangleTransform.h"
#include "runtime/picture/Camera.h"

DESCRIBE(KeyFinger, Component, _key)

namespace {

constexpr int FirstFinger = 1000;  // numbers of real ones are lower

}  // namespace

Vec2 KeyFinger::Direction() const {
    const auto held = [](Key key) { return Input::KeyHeld(key) ? 1.0f : 0.0f; };
    // Opposite keys cancel out, and a diagonal is no longer than a straight: W and D give about
    // (0.71, 0.71).
    return Vec2{held(Key::D) - held(Key::A), held(Key::W) - held(Key::S)}.Normalised();
}

void KeyFinger::Tell(Vec2 position, TouchPhase phase) const {
    // The object's id sets its finger apart from those of other elements: id 5 gives touch 1005.
    Input::InjectTouch(FirstFinger + Object().Id(), position, phase);
}

void KeyFinger::EachFrame() {
    const bool steers = _key == Key::None;
    const Vec2 direction = steers ? Direction() : Vec2();
    const bool isWanted = steers ? !(direction == Vec2()) : Input::KeyHeld(_key);
    // A key that went down for something else presses no button that comes later.
    if (isWanted && !_isDown && (steers || Input::KeyPressed(_key))) {
        const Canvas* const canvas = Canvas::Of(*this);
        const Camera* const camera = canvas ? canvas->GetCamera() : nullptr;
        const auto* const place = Object().Get<RectangleTransform>();
        if (!camera || !place) return;
        const auto onScreen = [&](Vec2 point) {
            const Vec3 pixel = camera->WorldToScreen(place->PointToWorld({point.x, point.y, 0}));
            return Vec2{pixel.x, pixel.y};
        };
        const Rect rect = place->GetRect();
        _middle = onScreen(rect.Centre());
        // From the middle to the right edge, in pixels, so it follows the scale of the canvas.
        _reach = Distance(_middle, onScreen({rect.x + rect.width, rect.Centre().y}));
        // It presses nothing of a screen that lies over its own.
        const auto hits = RayCaster::Cast(_middle);
        // Measured by the parent, so a hit on a sibling beside the element is accepted as well.
        if (hits.empty() || !hits.front().object->transform().IsBelow(*Object().transform().Parent())) return;
        _isDown = true;
        Tell(_middle, TouchPhase::Began);
    } else if (!isWanted && _isDown) {
        _isDown = false;
        return Tell(_middle, TouchPhase::Ended);
    }
    // Counted from the middle and not from the last place, so the finger never gets further than
    // the reach.
    if (_isDown && steers) Tell(_middle + direction * _reach, TouchPhase::Moved);
}

void KeyFinger::OnDeactivation() {
    // The exchange prevents a second end for the same touch.
    if (std::exchange(_isDown, false)) Tell(_middle, TouchPhase::Canceled);
}
