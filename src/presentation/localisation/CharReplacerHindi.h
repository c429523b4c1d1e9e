// Prepares a Hindi text that does not come from the table of texts, such as a player's name.
#pragma once

#include "presentation/localisation/GeneralHindiCharReplacer.h"
#include "runtime/interface/Dropdown.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/TextField.h"

// Converts what the label, text field or dropdown of its object shows, once at the start.
class CharReplacerHindi : public Component {
    DESCRIBED(CharReplacerHindi)
public:
    GeneralHindiCharReplacer::Rules _CharacterAttributes;
    std::string FontFile = GeneralHindiCharReplacer::FontFile;  // the resource with the rules
    std::string OriginalText, Convertedvalue;                   // of the last conversion

    std::string FixText(const std::string& text) const {
        return GeneralHindiCharReplacer::FixText(text, _CharacterAttributes);
    }
    void LoadAttributes();
    void UpdateMe();
    void UpdateTextRuntime(const std::string& text);  // shows another text, converted

    void BeforeFirstFrame() override;
    void OnActivation() override;

private:
    Ref<Label> _Text;
    Ref<TextField> _InputField;
    Ref<Dropdown> _DropDown;
};
