#include "ui/hud/DPadSea.h"

#include "presentation/screens/ScreenBase.h"
#include "progression/GameData.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Screen.h"
#include "ships/BoatController_Human.h"

DESCRIBE(DPadSea, Component, _knob, _dpadGroup, _hideDpad)

void DPadSea::OnCreation() {
    _instance = this;
    const ScreenBase* const screen = Object().GetAbove<ScreenBase>();
    _screenRect = screen ? screen->Object().Get<RectangleTransform>() : nullptr;
    _rectTransform = Object().Get<RectangleTransform>();
    if (_rectTransform) {
        _startPos = _rectTransform->AnchoredPosition();
        _anchors = _rectTransform->Anchors();
    }
    if (_dpadGroup) _dpadGroup->SetAlpha(0);
    GameData::_pInstance()->_OnInputSettingsChanged.Add(this, &DPadSea::OnJoystickSettingsChanged);
    OnJoystickSettingsChanged();
    BoatController_Human::_OnDragStarted.Add(this, &DPadSea::_pStartScreenpos);
    BoatController_Human::_OnSteered.Add(this, &DPadSea::_pInputVec);
}

void DPadSea::OnDestruction() {
    GameData::_pInstance()->_OnInputSettingsChanged.Remove(this, &DPadSea::OnJoystickSettingsChanged);
}

void DPadSea::OnJoystickSettingsChanged() {
    _isAnchored = GameData::_pInstance()->_pAnchoredJoystick();
    if (!_rectTransform) return;
    _rectTransform->SetAnchors(_anchors);  // until the next press
    _rectTransform->SetAnchoredPosition(_startPos);
}

void DPadSea::_pStartScreenpos(Vec2 place) {
    if (_isAnchored || !_rectTransform) return;
    _rectTransform->SetAnchors({0.5f, 0.5f, 0.5f, 0.5f});
    _rectTransform->SetAnchoredPosition(DeviceSpace2UISpace(place));
}

Vec2 DPadSea::DeviceSpace2UISpace(Vec2 place) const {
    if (!_screenRect) return {};
    const Rect rect = _screenRect->GetRect();
    return {Lerp(rect.x, rect.x + rect.width, place.x / float(Screen::Width())),
            Lerp(rect.y, rect.y + rect.height, place.y / float(Screen::Height()))};
}

void DPadSea::EachFrame() {
    const float desired = _hideDpad && SamePoint(_inputVec, {}) ? 0.2f : 1;
    if (_dpadGroup && _dpadGroup->Alpha() != desired)
        _dpadGroup->SetAlpha(MoveTowards(_dpadGroup->Alpha(), desired, Time::Delta() / FADE_DURATION));
    if (!_dpadGroup || _dpadGroup->Alpha() > 0) SetDPadKnobPosition();
}

void DPadSea::SetDPadKnobPosition() {
    if (!_knob || !_rectTransform) return;
    const Rect rect = _rectTransform->GetRect();
    _knob->SetAnchoredPosition({Lerp(rect.x, rect.x + rect.width, Clamp01((_inputVec.x + 1) / 2)),
                                Lerp(rect.y, rect.y + rect.height, Clamp01((_inputVec.y + 1) / 2))});
}
