/*
 * Draws a loading cone from one number between 0 and 1, which sets the fill, the colour and how
 * visible the whole is. The canvas is fully visible from 0.15 on; at 0.075 it is half so.
 */
#include "ships/ConeFire.h"

#include "engine/core/Extensions.h"
#include "runtime/core/SceneObject.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/Image.h"

DESCRIBE(ConeFire, Component, _canvasGroup, _coneFill, _coneFillColours, _fillAlpha)

void ConeFire::OnCreation() {
    if (_canvasGroup) _canvasGroup->SetAlpha(0);
    if (_coneFill) _coneFill->SetFill(0);
}

void ConeFire::_pFillAmount(float value) {
    _fillAmount = value;
    // It comes and goes with the first shots.
    if (_canvasGroup) _canvasGroup->SetAlpha(Clamp01(value / 0.15f));
    // The image's own fill tells whether anything has changed, so a repeated value costs no new
    // colour.
    if (!_coneFill || _coneFill->Fill() == value) return;
    Colour colour = Extensions::GetColourFromArray(_coneFillColours, value);
    colour.a = _fillAlpha;
    _coneFill->SetFill(value);
    _coneFill->SetColour(colour);
    _coneFill->Object().SetActive(value > 0);  // ships that show none draw none
}
