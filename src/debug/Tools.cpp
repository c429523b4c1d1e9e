/*
 * Hangs the developers' tools on the debug menu's object when the game starts. The pages are not
 * registered until the menu opens.
 */
#include "debug/Tools.h"

#include "debug/DeveloperKeys.h"
#include "debug/draw/Gizmos.h"
#include "debug/log/DebugLogPopup.h"
#include "debug/log/DebugLogSerializer.h"
#include "debug/menu/TovakDebugMenuManager.h"
#include "debug/pages/Pages.h"
#include "engine/core/EnviroVisabilityHandler.h"

// They show what the game knows only after its start.
static void RegisterPages() {
    static bool isDone = false;
    // The exchange returns the old value, so the pages are registered at the first opening and not
    // again.
    if (std::exchange(isDone, true)) return;
    DebugLogPopupController::CreateDebugMenu();
    Pages::RegisterMatches();
    Pages::RegisterGame();
    Pages::RegisterProgression();
    Pages::RegisterServices();
}

void Tools::Open() {
    TovakDebugMenuManager::_OnOpening.AddOnce(&RegisterPages);
    // The instance has to exist before tools can be added to its object.
    TovakDebugMenuManager::Create();
    SceneObject& object = TovakDebugMenuManager::_pInstance()->Object();
    object.Add<DebugLogSerializer>();
    object.Add<DeveloperKeys>();
    object.Add<Gizmos>();
    DebugLogPopupController::InitPopup();
    EnviroVisabilityHandler::IsForDevelopers = true;
}
