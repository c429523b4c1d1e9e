#include "debug/Tools.h"

#include "debug/menu/TovakDebugMenuManager.h"
#include "debug/pages/Pages.h"

// They show what the game knows only after its start.
static void RegisterPages() {
    static bool isDone = false;
    if (std::exchange(isDone, true)) return;
    Pages::RegisterGame();
    Pages::RegisterProgression();
    Pages::RegisterServices();
}

void Tools::Open() {
    TovakDebugMenuManager::_OnOpening.AddOnce(&RegisterPages);
    TovakDebugMenuManager::Create();
}
