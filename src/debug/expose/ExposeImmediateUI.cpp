#include "debug/expose/ExposeImmediateUI.h"

#include <imgui/imgui.h>
#include <imgui/imgui_stdlib.h>

void ExposeImmediateUI::DefaultValueFieldDrawer(const std::string& rootObjectName,
                                                const ExposeUI::ObjectData& fieldData) {
    const std::string label = rootObjectName + "." + fieldData._pDisplayPath()._pFullPath();
    const Value value = fieldData._pValue();
    if (bool isOn = value.As<bool>(); value.Is<bool>()) {
        if (ImGui::Checkbox(label.c_str(), &isOn)) fieldData._pValue(isOn);
        return;
    }
    std::string text = value.Text();
    ImGui::SetNextItemWidth(ImGui::GetWindowWidth() / 4);
    if (!ImGui::InputText(label.c_str(), &text)) return;
    if (const auto typed = ExposeUtils::TryGetValueFromString(text, fieldData._pType())) fieldData._pValue(*typed);
}

ExposeUI::IBuilderEventHandler& ExposeImmediateUI::Drawer() {
    static ExposeUI::BuilderEvents drawer = [] {
        ExposeUI::BuilderEvents events;
        events._pOnValueField = &DefaultValueFieldDrawer;
        return events;
    }();
    return drawer;
}
