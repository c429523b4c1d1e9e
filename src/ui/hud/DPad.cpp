/*
 * Shows the drag of CharacterController_Human as a pad with a knob, either at its authored place
 * or where the drag began. OnShowScreen fits the size, applies the mode and subscribes to drags
 * and mode changes; OnExitScreen takes the subscriptions back. Between them the drag events show,
 * place and hide the pad, and EachFrame moves the knob while a drag lasts.
 */
#include "ui/hud/DPad.h"

#include "islands/hopper/CharacterController_Human.h"
#include "presentation/screens/ScreenBase.h"
#include "presentation/screens/ScreenHelper.h"
#include "progression/GameData.h"
#include "runtime/core/Log.h"
#include "runtime/picture/Screen.h"

DESCRIBE(DPad, Component, _knob)

void DPad::OnCreation() {
    const ScreenBase* const screen = Object().GetAbove<ScreenBase>();
    _screenRect = screen ? screen->Object().Get<RectangleTransform>() : nullptr;
    _rectTransform = Object().Get<RectangleTransform>();
    // Kept before a drag can move the pad, so that a change to the static mode can put it back.
    if (_rectTransform) _placeAuthored = _rectTransform->AnchoredPosition();
}

// The way of the knob is as long as that of the finger.
static void FitToDrag(const Ref<RectangleTransform>& pad, const Ref<RectangleTransform>& screen) {
    const auto& stick = CharacterController_Human::_pInstance();
    if (!stick || !pad || !screen || Screen::Height() <= 0) return;
    const float unitsPerPixel = screen->GetRect().height / float(Screen::Height());
    // A radius of 120 pixels on a screen 1080 pixels high and 720 units tall gives 2 * 120 * 720 /
    // 1080 = 160 units. The knob then travels 80 units from the middle, which is 120 pixels again.
    const float side = 2 * stick->_pScreenSpaceDragRadius() * unitsPerPixel;
    pad->SetSize({side, side});
}

void DPad::OnShowScreen() {
    FitToDrag(_rectTransform, _screenRect);
    // Applied directly, as the event subscribed to below tells of later changes and not of the
    // present mode.
    ConfigureJoystickMode(GameData::_pInstance()->_pIslandRunnerJoystickMode());
    if (const auto& stick = CharacterController_Human::_pInstance()) {
        stick->_OnDragStart.Add(this, &DPad::OnDragStart);
        stick->_OnDragEnd.Add(this, Overload<>::Of(&DPad::OnDragEnd));
    }
    GameData::_pInstance()->_OnIslandRunnerJoystickModeChanged.Add(this, &DPad::ConfigureJoystickMode);
}
// Has to mirror the subscriptions of OnShowScreen: one left behind would still call this pad after
// its screen has closed, and showing the screen again would add another.
void DPad::OnExitScreen() {
    if (const auto& stick = CharacterController_Human::_pInstance()) {
        stick->_OnDragStart.Remove(this, &DPad::OnDragStart);
        stick->_OnDragEnd.Remove(this, Overload<>::Of(&DPad::OnDragEnd));
    }
    GameData::_pInstance()->_OnIslandRunnerJoystickModeChanged.Remove(this, &DPad::ConfigureJoystickMode);
}

void DPad::PlaceAt(Vec2 screenPoint) {
    if (!_rectTransform || !_rectTransform->Parent()) return;
    const Vec2 place = ScreenHelper::ScreenSpace2UIElementSpace(screenPoint, *_rectTransform->Parent());
    _rectTransform->SetLocalPosition({place.x, place.y, 0});
}

void DPad::ConfigureJoystickMode(eIslandRunnerJoystickMode mode) {
    using enum eIslandRunnerJoystickMode;
    // An unknown mode is logged and leaves flags, place and visibility as they were.
    if (mode != STATIC && mode != MOVE_TO_FINGER && mode != MOVE_TO_FINTER_WITH_OFFSET)
        return Log::Error(Format("{0}.{1}() - unhandled case: {2}", "DPad", "ConfigureJoystickMode", ToText(mode)));
    _staticDpad = mode == STATIC;
    _onlyShowWhileDragging = !_staticDpad;
    if (_staticDpad && _rectTransform) _rectTransform->SetAnchoredPosition(_placeAuthored);
    // A static pad is visible from now on. The two moving modes are treated alike and stay hidden
    // until OnDragStart, even if the mode changes during a drag.
    Object().SetActive(_staticDpad);
}

void DPad::EachFrame() {
    const auto& stick = CharacterController_Human::_pInstance();
    if (stick && stick->_pIsDragging()) SetDPadKnobPosition(stick->_pScreenSpaceJoystick());
}

void DPad::OnDragStart() {
    const auto& stick = CharacterController_Human::_pInstance();
    if (!stick) return;
    Object().SetActive(true);
    // The origin of the drag becomes the pad's place; a static pad stays where it is and just
    // moves its knob.
    if (!_staticDpad) PlaceAt(stick->_pScreenSpaceOrigin());
    SetDPadKnobPosition(stick->_pScreenSpaceJoystick());
}
void DPad::OnDragEnd() {
    // A zero vector puts the knob back in the middle, which matters for a static pad, as that one
    // remains in sight.
    SetDPadKnobPosition({});
    if (_onlyShowWhileDragging) Object().SetActive(false);
}

// Expects parts from -1 to 1, edge to edge. In a pad from -80 to 80 a part of 0.5 becomes the
// share 0.75 and lands at 40.
void DPad::SetDPadKnobPosition(Vec2 normPos) {
    if (!_knob || !_rectTransform) return;
    const Rect rect = _rectTransform->GetRect();
    _knob->SetAnchoredPosition({Lerp(rect.x, rect.x + rect.width, (normPos.x + 1) / 2),
                                Lerp(rect.y, rect.y + rect.height, (normPos.y + 1) / 2)});
}
