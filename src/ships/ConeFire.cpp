#include "ships/ConeFire.h"

#include "engine/core/Extensions.h"
#include "engine/core/ViewExtensions.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/Image.h"

DESCRIBE(ConeFire, Component, _canvasGroup, _coneFill, _fired, _coneFillColours, _fillAlpha, _otherSideAlpha,
         _targetColour, _icyColour, _lane, _icyLane, _barrier)

void ConeFire::OnCreation() {
    if (_canvasGroup) _canvasGroup->SetAlpha(0);
    if (_coneFill) _coneFill->SetFill(0);
}

void ConeFire::LeaveBehind() {
    if (!_fired || !_coneFill) return;
    const Transform& lane = _coneFill->transform();
    _firedFrom = lane.Position();
    _firedTo = lane.Rotation();
    _sinceFired = 0;
    _fired->SetColour(_coneFill->GetColour());
    _fired->Object().SetActive(true);
}

void ConeFire::Vanish() {
    if (_fired) _fired->Object().SetActive(false);
    _pFillAmount(0);
}

void ConeFire::FadeBehind() {
    constexpr float Stays = 0.8f;  // seconds
    _sinceFired += Time::Delta();
    Colour colour = _fired->GetColour();
    colour.a = std::min(colour.a, 1 - _sinceFired / Stays);
    _fired->SetColour(colour);
    _fired->transform().SetPose(_firedFrom, _firedTo);
    if (colour.a <= 0) _fired->Object().SetActive(false);
}

void ConeFire::_pFillAmount(float value) {
    if (_fired && _fired->Object().IsActiveSelf()) FadeBehind();
    _fillAmount = value;
    // It comes and goes with the first shots.
    if (_canvasGroup) _canvasGroup->SetAlpha(Clamp01(value / 0.15f));
    if (!_coneFill) return;
    Colour colour = _bearing > 0 ? _targetColour : Extensions::GetColourFromArray(_coneFillColours, value);
    colour.a = _bearing > 0 ? Lerp(_fillAlpha, 1, _bearing) : _bearingOfOther > 0 ? _otherSideAlpha : _fillAlpha;
    if (_isIcy) colour = _icyColour;
    _coneFill->SetFill(value);
    _coneFill->SetColour(colour);
    _coneFill->Object().SetActive(value > 0);  // ships that show none draw none
    Extensions::SetSpriteIfChanged(*_coneFill, _isIcy ? _icyLane : _lane);
    Extensions::Show(_barrier, _isIcy);
}
