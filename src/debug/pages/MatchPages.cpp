/*
 * Builds the page from which a match can be started, and does the starting. RegisterMatches makes
 * a subpage for each arena, with a button for each set of rules, and such a button calls
 * EnterMatch with the scene and the rules' id. GameData and ControllerGameRules must therefore
 * exist before the pages are registered.
 */
#include "debug/draw/DebugDraw.h"
#include "debug/draw/Treasures.h"
#include "debug/menu/TovakDebugMenuManager.h"
#include "debug/pages/Pages.h"
#include "engine/core/Facades.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "match/NetworkConnectionManagerProject.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/screens/ScreenFacade.h"
#include "progression/Arena.h"
#include "progression/GameData.h"

void Pages::LeaveMatch() {
    if (const auto& connection = NetworkConnectionManager::_pInstance()) connection->DisconnectFromServer();
    Rooms::SetOffline(false);  // leaves a room inside the game, too
}

// From wherever one is: off the line, into a room inside the game, and from there into the arena, to which bots come.
void Pages::EnterMatch(const std::string& scene, const std::string& rulesId) {
    const auto connection = NetworkConnectionManager::_pInstance().As<NetworkConnectionManagerProject>();
    const auto& screens = Facades<ScreenFacade>::Instance();
    // Checked before anything is closed, so a press that comes too early leaves the menu and the
    // present state as they were.
    if (!connection || !screens) return Log::Warning("There is no match before the game has started");
    TovakDebugMenuManager::_pInstance()->ExitAllMenus();
    // The steps are handed to the loading screen with their own copies of the strings, as they may
    // run after this function has returned.
    screens->ShowScreen("ScreenLoadingGeneric", true, false, [=] {
        // Must come before CreateOfflineRoom: LeaveMatch switches offline mode off, which would
        // leave the new room again.
        LeaveMatch();
        ControllerGameRules::_pInstance()->SetRules(rulesId);
        connection->CreateOfflineRoom();
        connection->LoadLevelOverNetwork(scene);
    });
}

// All but one ship sink; the last one has won.
static void SimulateEnding() {
    TovakDebugMenuManager::_pInstance()->ExitAllMenus();
    if (const auto& match = ControllerNetworkGame::_pInstance()) match->SimulateEnding();
}

static DebugPage RulesPage(const Arena& arena) {
    const auto page = std::make_shared<TovakDebugMenu>(arena._pNameLocalised());
    // The id under the translated name tells apart rules whose names are alike. Labels are built
    // once, here, so they stay in the language of that moment; scene and id are copied for the
    // press.
    for (const auto& rules : ControllerGameRules::_pInstance()->_pGameRules())
        page->Add(LocalisationFacade::Instance().GetString(rules._locIdName) + "\n" + rules._id,
                  [scene = arena._pSceneName(), id = rules._id] { Pages::EnterMatch(scene, id); });
    return page;
}

void Pages::RegisterMatches() {
    const auto page = std::make_shared<TovakDebugMenu>("MATCH");
    page->AddInfoTextFunction([] { return std::string("An arena, then how to fight in it: against bots."); }, false);
    // Given as a function, unlike a fixed text, so that the label can show the new state after a
    // press.
    page->Add([] { return "Gizmos: \n" + ToText(DebugDraw::ShowsGizmos); },
              [] { DebugDraw::ShowsGizmos = !DebugDraw::ShowsGizmos; });
    page->Add("Simulate Ending", &SimulateEnding);
    page->Add([] { return "Treasures: \n" + ToText(Treasures::_pIsOn()); }, &Treasures::Switch);
    for (const Arena& arena : GameData::_pInstance()->_pArenaData()->_pArenas()) page->Add(RulesPage(arena));
    TovakDebugMenuManager::RegisterRootDebugMenu(page);
}
