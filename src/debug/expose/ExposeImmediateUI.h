// Marked members of an object as fields to type into. Within a drawing of ImmediateGui.
#pragma once

#include "engine/data/ExposeUI.h"

namespace ExposeImmediateUI {

// What does not fit the member's type is not written.
void DefaultValueFieldDrawer(const std::string& rootObjectName, const ExposeUI::ObjectData& fieldData);
// Draws each value with that, also those in lists and in objects below.
ExposeUI::IBuilderEventHandler& Drawer();

template <class T>
void BuildObjectUI(const std::string& rootObjectName, Place rootObject, int maxDepth = ExposeUI::DEFAULT_MAX_DEPTH) {
    ExposeUI::BuildObjectUI<T>(rootObjectName, rootObject, Drawer(), maxDepth);
}

}  // namespace ExposeImmediateUI
