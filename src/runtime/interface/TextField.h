// A text that the player writes.
#pragma once

#include "runtime/core/Bindings.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/PointerData.h"

// An edit begins with what the label shows, and leaves there what was entered and nothing else. Enter, Escape or a press
// elsewhere ends it.
class TextField : public Component {
    DESCRIBED(TextField)
public:
    Bindings<const std::string&> _onEditStart, _onChanged, _onEditEnd;
    const std::string& Text() const { return _text; }
    void SetText(const std::string& text);
    bool IsEditing() const { return _isEditing; }
    void SetReadOnly(bool on) { _readOnly = on; }
    void SetLimit(int letters) { _limit = letters; }

    void BeginEdit();
    void EndEdit();
    void OnPointerClick(const PointerData& pointer) override;
    void EachFrame() override;
    void OnDeactivation() override;

private:
    void Show();
    void Enter(const std::string& letters);

    Ref<Label> _label;
    std::string _text;
    bool _readOnly = false, _multiLine = false;
    bool _selectsAll = false;  // at first: what is typed replaces the text, unless it is tapped again
    int _limit = 0;            // 0: none
    bool _isEditing = false, _isSelected = false;
};
