#include "debug/expose/ExposeScreenEntryUI.h"

#include "runtime/core/SceneObject.h"

DESCRIBE(ExposeScreenEntryUI, Component, _name, _input, _toggle)

void ExposeScreenEntryUI::Initialise(const std::string& rootObjectName, const ExposeUI::ObjectData& fieldData) {
    _fieldData = fieldData;
    if (_name) _name->SetText(rootObjectName + "." + fieldData._pDataPath()._pFullPath());
    const bool isSwitch = &fieldData._pType() == &TypeOf<bool>();
    const bool isEditable = ExposeUtils::IsValueType(fieldData._pType());
    const Value value = fieldData._pValue();
    if (_toggle) {
        _toggle->Object().SetActive(isEditable && isSwitch);
        _toggle->SetOn(value.As<bool>());
        _toggle->_onChanged.AddOnce({this, &ExposeScreenEntryUI::OnToggle});
    }
    if (!_input) return;
    _input->Object().SetActive(isEditable && !isSwitch);
    _input->SetText(value.Text());
    _input->_onEditEnd.AddOnce({this, &ExposeScreenEntryUI::OnInputEnd});
}

// A view that is used again must not write into what it showed before.
void ExposeScreenEntryUI::Uninitialise() {
    _fieldData.reset();
    if (_name) _name->SetText("");
    if (_input) {
        _input->_onEditEnd.Clear();
        _input->SetText("");
    }
    if (!_toggle) return;
    _toggle->_onChanged.Clear();
    _toggle->SetOn(false);
}

void ExposeScreenEntryUI::OnInputEnd(const std::string& text) {
    if (!_fieldData) return;
    if (const auto value = ExposeUtils::TryGetValueFromString(text, _fieldData->_pType())) _fieldData->_pValue(*value);
}
void ExposeScreenEntryUI::OnToggle(bool isOn) {
    if (_fieldData) _fieldData->_pValue(isOn);
}
