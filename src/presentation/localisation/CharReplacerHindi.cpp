/*
 * Reads the text that its object shows, converts it by the loaded rules and writes it back. The
 * widgets are looked up on activation, and the rules have to be loaded before UpdateMe, or the
 * text would stay unconverted.
 */
#include "presentation/localisation/CharReplacerHindi.h"

#include "runtime/core/SceneObject.h"

DESCRIBE(CharReplacerHindi, Component, FontFile)

void CharReplacerHindi::OnActivation() {
    if (!_Text) _Text = Object().Get<Label>();
    if (!_InputField) _InputField = Object().Get<TextField>();
    if (!_DropDown) _DropDown = Object().Get<Dropdown>();
}

void CharReplacerHindi::BeforeFirstFrame() {
    LoadAttributes();
    UpdateMe();
}

void CharReplacerHindi::LoadAttributes() {
    // When the resource is missing, the rules held so far stay in use.
    if (auto rules = GeneralHindiCharReplacer::Load(FontFile)) _CharacterAttributes = std::move(*rules);
}

void CharReplacerHindi::UpdateMe() {
    Label* caption = _DropDown ? _DropDown->Caption() : nullptr;
    std::string source;
    // The first widget found in the order label, text field, dropdown gives the text, but the
    // result goes to all that exist.
    if (_Text) source = OriginalText = _Text->Text();
    else if (_InputField) source = _InputField->Text();
    else if (caption) source = caption->Text();
    Convertedvalue = FixText(source);
    if (_Text) _Text->SetText(Convertedvalue);
    if (_InputField) _InputField->SetText(Convertedvalue);
    if (caption) caption->SetText(Convertedvalue);
}

void CharReplacerHindi::UpdateTextRuntime(const std::string& text) {
    if (_Text) _Text->SetText(text);
    else if (_InputField) _InputField->SetText(text);
    else if (_DropDown && _DropDown->Caption()) _DropDown->Caption()->SetText(text);
    // Reads the raw text back from the widget just set, so both ways in share one conversion.
    UpdateMe();
}
