/*
 * Builds the pages with switches for playing, the interface and the camera. PageOf turns a table
 * of GameData members into buttons that show and flip them, registers the page and returns it, so
 * that RegisterGame can add further actions. The buttons look up their targets when they are drawn
 * or pressed, not when the page is built, and so act on whatever exists at that time. Actions that
 * go back to the race close the menu first.
 */
#include "debug/menu/TovakDebugMenuManager.h"
#include "debug/pages/Pages.h"
#include "debug/screens/DevScreens.h"
#include "engine/core/Facades.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/UIInputBlocker.h"
#include "progression/GameData.h"
#include "race/ControllerNetworkGameIsland.h"
#include "ui/race/ControllerIslandLoader.h"
#include "ui/race/ScreenIslandInGame.h"

namespace {

// The values are the present run's; the next one begins with the authored ones.
struct Switch {
    const char* label;
    // Names a member rather than an address, so the button works on the GameData that is current
    // when it is pressed.
    bool GameData::*value;
    bool isOpposite = false;  // shows what it is not
};

// The buttons keep the label as a bare pointer, so it has to be a literal or live as long as the
// page. With isOpposite, a member that is true is shown as true != true, that is false; a press
// flips the member itself in either case.
DebugPage PageOf(const char* name, std::initializer_list<Switch> switches) {
    const auto page = std::make_shared<TovakDebugMenu>(name);
    for (const auto& [label, value, isOpposite] : switches)
        page->Add(
            [=] { return std::string(label) + ": \n" + ToText(GameData::_pInstance().Get()->*value != isOpposite); },
            [=] {
                bool& now = GameData::_pInstance().Get()->*value;
                now = !now;
            });
    // Buttons that the caller adds afterwards still appear, because the list shares this very
    // page.
    TovakDebugMenuManager::RegisterRootDebugMenu(page);
    return page;
}

// Null as long as there is no ScreenFacade, so callers check it before use.
Ref<Camera> InterfaceCamera() {
    const auto& screens = Facades<ScreenFacade>::Instance();
    return screens ? screens->_pMainUICamera() : nullptr;
}

void RaceAtOnce() {
    // The menu closes even when there is no race for the action to work on.
    TovakDebugMenuManager::_pInstance()->ExitAllMenus();
    Pages::LeaveMatch();
    ControllerIslandLoader::LoadIsland(true);
}

void WinRace() {
    TovakDebugMenuManager::_pInstance()->ExitAllMenus();
    if (const auto& screen = ScreenIslandInGame::_pInstance()) screen->OnBtnDev();
}
void FinishRaceEarly() {
    TovakDebugMenuManager::_pInstance()->ExitAllMenus();
    if (const auto& race = ControllerNetworkGameIsland::_pInstance()) race->FinishRaceEarly();
}

}  // namespace

void Pages::RegisterGame() {
    const auto land = PageOf("LAND", {{"Auto Run", &GameData::_autoMove}});
    land->Add("Quick Start", &RaceAtOnce);
    land->Add("Win Race", &WinRace);
    land->Add("Leader Wins Race", &FinishRaceEarly);
    PageOf("SEA", {{"Auto Sail", &GameData::_autoSail},
                   {"Hard Boundary", &GameData::_boundaryIsPain, true},
                   {"Show Stick", &GameData::_virtualJoystickVisible},
                   {"Show Map", &GameData::_miniMapVisible},
                   {"Manual Fire", &GameData::_manualFire}});
    const auto screens = PageOf("UI", {});
    screens->Add([] { return "Enabled: " + ToText(InterfaceCamera() && InterfaceCamera()->IsEnabled()); },
                 [] {
                     if (const Ref<Camera> camera = InterfaceCamera()) camera->SetEnabled(!camera->IsEnabled());
                 });
    screens->Add("Dev Front End", [] { DevScreens::Show("ScreenDevFrontEnd"); });
    screens->Add(OfRequests("INPUT BLOCKED", TovakEngine::UIInputBlocker::_pRequests()));
    // The menu stays open after this press, unlike with the race actions above.
    PageOf("CAM", {})->Add("DebugCam", [] {
        if (ControllerCamera::_pExists()) ControllerCamera::SwitchToMod(eCameraMods::FREE_MOVE);
    });
}
