// The pages that the menu brings along: the device, the build, the scenes.
#pragma once

#include "debug/menu/TovakDebugMenu.h"

// The information stands in two columns.
class TovakDebugMenu_TwoInfoColumns : public TovakDebugMenu {
public:
    explicit TovakDebugMenu_TwoInfoColumns(const std::string& menuName) : TovakDebugMenu(menuName) {}

    void AddInfoTextFunction(Text left, Text right, bool addTextRefreshButton);
    void RefreshText() override;

protected:
    void DrawInfoText() override;

private:
    Text _secondColoumTextFunction;
    std::string _secondColumnDebugInfo;
};

class TovakDebugMenu_MainMenu : public TovakDebugMenu_TwoInfoColumns {
public:
    explicit TovakDebugMenu_MainMenu(const std::string& menuName);
};

class TovakDebugMenu_SystemInfo : public TovakDebugMenu_TwoInfoColumns {
public:
    explicit TovakDebugMenu_SystemInfo(const std::string& menuName);
};

class TovakDebugMenu_BuildInfo : public TovakDebugMenu {
public:
    explicit TovakDebugMenu_BuildInfo(const std::string& menuName);
};

namespace CorePages {
void Register();  // once
}
