/*
 * Holds a text that is edited in place and mirrors it to a label. BeginEdit opens the text input,
 * EachFrame takes what was typed and hands letters to Enter or ends the edit, and what is entered
 * goes through SetText, which shows it and then tells the listeners. EndEdit closes the input
 * again.
 */
#include "runtime/interface/TextField.h"

#include "runtime/core/Time.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/RayCaster.h"
#include "runtime/picture/Input.h"

DESCRIBE(TextField, Component, _label, _text, _readOnly, _multiLine, _selectsAll, _limit, _onEditStart, _onChanged,
         _onEditEnd, BeginEdit)

void TextField::SetText(const std::string& text) {
    if (text == _text) return;
    _text = text;
    Show();
    _onChanged(_text);
}

void TextField::Show() {
    if (!_label) return;
    // The cursor shows in the first half of each second. It is added to the label alone, not to
    // _text.
    const bool blinks = _isEditing && !_isSelected && std::fmod(Time::RealNow(), 1) < 0.5;
    const std::string shown = _text + (blinks ? "|" : "");
    if (_label->Text() != shown) _label->SetText(shown);
    if (!_selectsAll) return;
    Colour colour = _label->GetColour();
    colour.a = _isSelected ? 0.45f : 1;
    _label->SetColour(colour);
}

void TextField::BeginEdit() {
    if (_isEditing || _readOnly) return;
    if (_label) _text = _label->Text();
    _isEditing = true;
    _isSelected = _selectsAll;
    Input::BeginText();
    _onEditStart(_text);
}

void TextField::EndEdit() {
    // A second call does nothing. The flag falls before Show, so that the cursor leaves the label,
    // from which the next BeginEdit reads the text.
    if (!std::exchange(_isEditing, false)) return;
    _isSelected = false;
    Input::EndText();
    Show();
    _onEditEnd(_text);
}

void TextField::OnPointerClick(const PointerData&) {
    if (_isEditing) _isSelected = false;
    else if (CanvasGroup::IsInteractable(*this)) BeginEdit();
}
void TextField::OnDeactivation() { EndEdit(); }

void TextField::Enter(const std::string& letters) {
    const std::string text = (_isSelected ? "" : _text) + letters;
    // Too long an entry is dropped whole, and a selection stays.
    if (_limit > 0 && int(ToCharacters(text).size()) > _limit) return;
    _isSelected = false;
    SetText(text);
}

void TextField::EachFrame() {
    if (!_isEditing) return;
    for (const Input::Typed& typed : Input::TypedText()) {
        if (typed.key == Key::Backspace) {
            // Takes off one character: of "é", bytes C3 A9, the loop drops A9 and the line after
            // it C3. A selected text goes at once.
            std::string text = std::exchange(_isSelected, false) ? "" : _text;
            while (!text.empty() && (uint8_t(text.back()) & 0xC0) == 0x80) text.pop_back();
            if (!text.empty()) text.pop_back();
            SetText(text);
        } else if (typed.key == Key::Enter && _multiLine) Enter("\n");
        else if (typed.key == Key::Enter || typed.key == Key::Escape) return EndEdit();
        else if (!typed.letters.empty()) Enter(typed.letters);
    }
    if (Input::PointerPressed()) {
        const auto hits = RayCaster::Cast(Input::PointerPosition());
        const bool isElsewhere = hits.empty() || !hits.front().object->transform().IsBelow(transform());
        if (isElsewhere) return EndEdit();
    }
    Show();
}
