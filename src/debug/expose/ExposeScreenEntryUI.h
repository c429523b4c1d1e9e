// One row of a screen of members: a name, and a field or a switch for the value.
#pragma once

#include "engine/data/ExposeUI.h"
#include "runtime/interface/TextField.h"
#include "runtime/interface/Toggle.h"

class ExposeScreenEntryUI : public Component {
    DESCRIBED(ExposeScreenEntryUI)
public:
    void Initialise(const std::string& rootObjectName, const ExposeUI::ObjectData& fieldData);
    void Uninitialise();

private:
    void OnInputEnd(const std::string& text);
    void OnToggle(bool isOn);

    Ref<Label> _name;       // authored, as the others; each may be missing
    Ref<TextField> _input;  // for all but switches
    Ref<Toggle> _toggle;

    std::optional<ExposeUI::ObjectData> _fieldData;  // none: it is free
};
