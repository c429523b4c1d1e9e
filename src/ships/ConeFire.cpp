#include "ships/ConeFire.h"

#include "engine/core/Extensions.h"
#include "runtime/core/SceneObject.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/Image.h"

DESCRIBE(ConeFire, Component, _canvasGroup, _coneFill, _coneFillColours, _fillAlpha, _otherSideAlpha, _targetColour,
         _icyColour, _snowflakes)

void ConeFire::OnCreation() {
    if (_canvasGroup) _canvasGroup->SetAlpha(0);
    if (_coneFill) _coneFill->SetFill(0);
}

void ConeFire::_pFillAmount(float value) {
    _fillAmount = value;
    // It comes and goes with the first shots.
    if (_canvasGroup) _canvasGroup->SetAlpha(Clamp01(value / 0.15f));
    if (!_coneFill) return;
    Colour colour = _hasTarget ? _targetColour : Extensions::GetColourFromArray(_coneFillColours, value);
    if (_isIcy) colour = _icyColour;
    colour.a = _hasTarget || _isIcy ? 1 : _hasOtherSide ? _otherSideAlpha : _fillAlpha;
    _coneFill->SetFill(value);
    _coneFill->SetColour(colour);
    _coneFill->Object().SetActive(value > 0);  // ships that show none draw none
    if (_snowflakes) _snowflakes->SetActive(_isIcy);
}
