/*
 * Ties the streaming service to this game's screens and saves. At load it hands over the cloud
 * backend and the rule for the button, and listens for a change of profile. Such a change closes
 * the popups, shows the title and loads an empty scene, after which the title is checked once
 * more.
 */
#include "platform/streaming/ProjectVistrelController.h"

#include "engine/core/DefaultSceneLoader.h"
#include "persistence/ProjectSaveDataController.h"
#include "platform/streaming/VistrelFacade.h"
#include "presentation/screens/ScreenBaseProject.h"
#include "presentation/screens/ScreenFacade.h"
#include "runtime/core/Game.h"

using TovakEngine::VistrelFacade;

void ProjectVistrelController::InitOnLoad() {
    // Only the function's address is stored, so the backend is not made until someone calls it.
    TovakEngine::ProjectSaveDataController::CloudSaveBackend = &VistrelFacade::_pCloudSaveBackend;
    VistrelFacade::_pGetVistrelButtonStateForScreen = &ProjectVistrelController::GetVistrelButtonStateForScreen;
    VistrelFacade::_OnLoggedInProfileChanged.AddOnce(&ProjectVistrelController::OnVistrelProfileChanged);
}
RUN_ON_LOAD(ProjectVistrelController::InitOnLoad)

bool ProjectVistrelController::GetVistrelButtonStateForScreen(const Ref<ScreenBase>& screen) {
    // A screen of another class gives null here and so gets no button.
    const auto gameScreen = screen.As<ScreenBaseProject<>>();
    return gameScreen && gameScreen->_pVistrelButtonPosition() != EVistrelButtonPosition::NONE;
}

static bool IsShowing(const char* screenName) {
    const Ref<ScreenBase> screen = Facades<ScreenFacade>::Instance()->FindScreen(screenName);
    return screen && screen->_pIsShowing();
}

// The logos lead there by themselves, and would do so again from wherever the player is by then.
static bool IsAtTitle() { return IsShowing("ScreenTitleLogin") || IsShowing("ScreenSplash"); }

static void ShowTitle() {
    // Tests again whether the title shows, since it also runs after the scene has loaded, when the
    // first call may already have brought it up.
    const auto& screens = Facades<ScreenFacade>::Instance();
    if (screens && !IsAtTitle()) screens->ShowScreen("ScreenTitleLogin");
}

void ProjectVistrelController::OnVistrelProfileChanged() {
    const auto& screens = Facades<ScreenFacade>::Instance();
    // Before the title screen exists there is nothing to go back to, and at the title or the logos
    // the player is already on the way.
    if (!screens || !screens->FindScreen("ScreenTitleLogin") || IsAtTitle()) return;
    CheckEndCurrentPopupOverlay();
    ShowTitle();
    // A scene that had just come may show its own first screen meanwhile.
    DefaultSceneLoader::LoadLevel("EmptyScene", true, false, false, &ShowTitle);
}

// One after another, from the top, and what is still arriving.
void ProjectVistrelController::CheckEndCurrentPopupOverlay() {
    // Ends one popup and passes itself as the callback, so the flows are read afresh after each
    // end; it stops when no popup is left. Layers and the main flow are passed over.
    const auto& screens = Facades<ScreenFacade>::Instance();
    if (!screens) return;
    const auto isPopup = [&](const Ref<ScreenFlow>& flow) {
        const Ref<ScreenBase> current = flow->_pCurrentScreen();
        return current && !current->_pIsLayer() && !(flow == screens->_pMainScreenFlow());
    };
    const auto flows = screens->_pActiveScreenFlows();
    const auto popup = std::find_if(flows.rbegin(), flows.rend(), isPopup);
    if (popup != flows.rend()) (*popup)->End(&CheckEndCurrentPopupOverlay);
}
