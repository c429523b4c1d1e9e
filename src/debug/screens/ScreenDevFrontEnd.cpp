/*
 * Runs a start screen for developers, with the build's version and date and three ways into the
 * game. The handlers play the confirm sound and then go to the player's home screen, a battle in
 * an offline room, or the island. The ways home and to the island leave the current match first.
 */
#include "debug/screens/ScreenDevFrontEnd.h"

#include "debug/pages/Pages.h"
#include "engine/core/PellowBuildInfo.h"
#include "engine/core/ViewExtensions.h"
#include "match/NetworkConnectionManagerProject.h"
#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/ScreenHelper.h"
#include "runtime/core/Application.h"
#include "ui/frontend/ScreenPlayerHome.h"
#include "ui/race/ControllerIslandLoader.h"

DESCRIBE(ScreenDevFrontEnd, ScreenBaseProject<ScreenDevFrontEnd>, _textInfo, OnBtnFullFlow, OnBtnBattle, OnBtnIsland,
         StartIslandRunner)

void ScreenDevFrontEnd::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    ShowInfo();
}
void ScreenDevFrontEnd::Tick() {
    ScreenBaseProject::Tick();
    ShowInfo();
}
void ScreenDevFrontEnd::ShowInfo() {
    if (_textInfo)
        Extensions::SetTextIfChanged(*_textInfo, "Build # - " + PellowBuildInfo::_pBundleVersion() + "\nDate - " +
                                                     PellowBuildInfo::_pBuildDate() + "\n");
}

void ScreenDevFrontEnd::OnDeviceBackButtonPressed(bool& isHandled) {
    // The exchange marks the press as handled and gives the earlier value, so the game quits only
    // if nobody had handled it before.
    if (!std::exchange(isHandled, true)) Application::Quit();
}

void ScreenDevFrontEnd::OnBtnFullFlow() {
    PlayGuiSound(eGuiSounds::GUI_CONFIRM);
    Pages::LeaveMatch();
    Facades<ScreenFacade>::Instance()->ShowScreen(ScreenPlayerHome::_pInstance());
}
// Against bots: the match needs a room.
void ScreenDevFrontEnd::OnBtnBattle() {
    PlayGuiSound(eGuiSounds::GUI_CONFIRM);
    const auto line = NetworkConnectionManager::_pInstance().As<NetworkConnectionManagerProject>();
    // The room is asked for before the scene is loaded. If the manager is absent or of another
    // type, the scene is loaded all the same.
    if (line) line->CreateOfflineRoom();
    ScreenHelper::ShowLoadingScreenAndLoadScene("Sea_Arena_Tropical_TropicalSands");
}
void ScreenDevFrontEnd::OnBtnIsland() {
    PlayGuiSound(eGuiSounds::GUI_CONFIRM);
    StartIslandRunner();
}
// Kept apart from the button's handler so that it can be called silently.
void ScreenDevFrontEnd::StartIslandRunner() {
    Pages::LeaveMatch();
    ControllerIslandLoader::LoadIsland(false);
}
