#include "platform/streaming/ProjectVistrelController.h"

#include "engine/core/DefaultSceneLoader.h"
#include "persistence/ProjectSaveDataController.h"
#include "platform/streaming/VistrelFacade.h"
#include "presentation/screens/ScreenBaseProject.h"
#include "presentation/screens/ScreenFacade.h"
#include "runtime/core/Game.h"

using TovakEngine::VistrelFacade;

void ProjectVistrelController::InitOnLoad() {
    TovakEngine::ProjectSaveDataController::CloudSaveBackend = &VistrelFacade::_pCloudSaveBackend;
    VistrelFacade::_pGetVistrelButtonStateForScreen = &ProjectVistrelController::GetVistrelButtonStateForScreen;
    VistrelFacade::_OnLoggedInProfileChanged.AddOnce(&ProjectVistrelController::OnVistrelProfileChanged);
}
RUN_ON_LOAD(ProjectVistrelController::InitOnLoad)

bool ProjectVistrelController::GetVistrelButtonStateForScreen(const Ref<ScreenBase>& screen) {
    const auto gameScreen = screen.As<ScreenBaseProject<>>();
    return gameScreen && gameScreen->_pVistrelButtonPosition() != EVistrelButtonPosition::NONE;
}

void ProjectVistrelController::OnVistrelProfileChanged() {
    const auto& screens = Facades<ScreenFacade>::Instance();
    const Ref<ScreenBase> title = screens ? screens->FindScreen("ScreenTitleLogin") : nullptr;
    if (!title || title->_pIsShowing()) return;
    CheckEndCurrentPopupOverlay();
    screens->ShowScreen(title, false, true);
    DefaultSceneLoader::LoadLevel("EmptyScene", true, false, false);
}

// One after another, from the top, and what is still arriving.
void ProjectVistrelController::CheckEndCurrentPopupOverlay() {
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
