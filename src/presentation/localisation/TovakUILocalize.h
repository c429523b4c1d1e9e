// Shows a text of the game on the label of its object.
#pragma once

#include "runtime/interface/Label.h"

//     { "name": "Question", "rect": { … }, "components": [ { "Label": { … } },
//       { "TovakUILocalize": { "key": "QUITGAME_CHECK" } } ] }
class TovakUILocalize : public Component {
    DESCRIBED(TovakUILocalize)
public:
    std::string key;

    // When it becomes active and after every change of language or texts. The key itself shows where there is no text.
    void AssignTextFromKey();

    std::string _pUIText();
    void _pUIText(const std::string& text);
    const Ref<Label>& _pText();

    void OnActivation() override;
    void OnDeactivation() override;
    void OnTextRefresh() { AssignTextFromKey(); }

private:
    Ref<Label> _text;  // by default the one on the own object
};
