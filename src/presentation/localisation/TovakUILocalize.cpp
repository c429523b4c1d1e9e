/*
 * Looks up the key's text on activation and at each refresh while active, and writes it to the
 * label.
 */
#include "presentation/localisation/TovakUILocalize.h"

#include "presentation/localisation/LocalisationFacade.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(TovakUILocalize, Component, key, _text, AssignTextFromKey)

void TovakUILocalize::OnActivation() {
    // Refreshes are not heard while inactive, so the text is fetched anew each time.
    AssignTextFromKey();
    LocalisationFacade::_pOnTextRefresh.Add(this, &TovakUILocalize::OnTextRefresh);
}
void TovakUILocalize::OnDeactivation() {
    LocalisationFacade::_pOnTextRefresh.Remove(this, &TovakUILocalize::OnTextRefresh);
}

const Ref<Label>& TovakUILocalize::_pText() {
    // Looked up when first needed, and again as long as none is found.
    if (!_text) _text = Object().Get<Label>();
    return _text;
}

std::string TovakUILocalize::_pUIText() { return _pText() ? _text->Text() : ""; }
void TovakUILocalize::_pUIText(const std::string& text) {
    if (_pText()) _text->SetText(text);
}

void TovakUILocalize::AssignTextFromKey() {
    // Without a key the label keeps its text.
    if (key.empty()) return;
    const std::string text = LocalisationFacade::Instance().GetString(key);
    _pUIText(text.empty() ? key : text);
}
