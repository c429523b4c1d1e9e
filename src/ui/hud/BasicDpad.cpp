/*
 * Draws a drag vector as a knob within a pad and fades the pad in and out. The vector and the
 * starting point are handed in from outside; EachFrame turns the vector into an alpha and a knob
 * position. The fade also obeys the joystick setting in GameData.
 */
#include "ui/hud/BasicDpad.h"

#include "presentation/screens/ScreenBase.h"
#include "progression/GameData.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Screen.h"

DESCRIBE(BasicDpad, Component, _knob, _dpadGroup, _isAnchored)

void BasicDpad::OnCreation() {
    const ScreenBase* const screen = Object().GetAbove<ScreenBase>();
    _screenRect = screen ? screen->Object().Get<RectangleTransform>() : nullptr;
    _rectTransform = Object().Get<RectangleTransform>();
    if (_dpadGroup) _dpadGroup->SetAlpha(0);
}

void BasicDpad::_pStartScreenpos(Vec2 place) {
    if (_isAnchored || !_rectTransform) return;
    // Anchored to the middle of its parent, so that the position no longer depends on the authored
    // anchors.
    _rectTransform->SetAnchors({0.5f, 0.5f, 0.5f, 0.5f});
    _rectTransform->SetAnchoredPosition(DeviceSpace2UISpace(place));
}

Vec2 BasicDpad::DeviceSpace2UISpace(Vec2 place) const {
    if (!_screenRect) return {};
    const Rect rect = _screenRect->GetRect();
    // Pixels become a share of the screen, and that a place in the rectangle: pixel 320 of 1280 is
    // 0.25, which in a rectangle from -960 to 960 gives -480.
    return {Lerp(rect.x, rect.x + rect.width, place.x / float(Screen::Width())),
            Lerp(rect.y, rect.y + rect.height, place.y / float(Screen::Height()))};
}

void BasicDpad::EachFrame() {
    const bool isVisible = GameData::_pInstance()->_virtualJoystickVisible;
    const float desired = !isVisible ? 0 : SamePoint(_inputVec, {}) ? AlphaAtRest() : 1;
    // A full fade takes FADE_DURATION: a frame of 0.05 seconds moves the alpha by 0.05 / 0.25 =
    // 0.2.
    if (_dpadGroup && _dpadGroup->Alpha() != desired)
        _dpadGroup->SetAlpha(MoveTowards(_dpadGroup->Alpha(), desired, Time::Delta() / FADE_DURATION));
    // An invisible pad needs no knob position; without a group it counts as visible.
    if (!_dpadGroup || _dpadGroup->Alpha() > 0) SetDPadKnobPosition();
}

void BasicDpad::SetDPadKnobPosition() {
    if (!_knob || !_rectTransform) return;
    const Rect rect = _rectTransform->GetRect();
    _knob->SetAnchoredPosition({Lerp(rect.x, rect.x + rect.width, Clamp01((_inputVec.x + 1) / 2)),
                                Lerp(rect.y, rect.y + rect.height, Clamp01((_inputVec.y + 1) / 2))});
}
