/*
 * Writes one text to up to three labels so that the layers match; an empty authored text leaves
 * them untouched at creation.
 */
#include "presentation/localisation/ThreeLayerText.h"

DESCRIBE(ThreeLayerText, Component, _text, _txtUnderlay, _txtOutline, _txtNormal)

void ThreeLayerText::OnCreation() {
    if (!_text.empty()) _pText(_text);
}

void ThreeLayerText::_pText(const std::string& text) {
    _text = text;
    for (const auto& layer : {_txtUnderlay, _txtOutline, _txtNormal})
        if (layer) layer->SetText(text);
}
