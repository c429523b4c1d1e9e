// A text with an outline and a shadow, each a label of its own.
#pragma once

#include "runtime/interface/Label.h"

class ThreeLayerText : public Component {
    DESCRIBED(ThreeLayerText)
public:
    const std::string& _pText() const { return _text; }
    void _pText(const std::string& text);

    void OnCreation() override;

private:
    std::string _text;
    Ref<Label> _txtUnderlay, _txtOutline, _txtNormal;  // authored, any may be missing
};
