#include "tutorial/ControllerTitleFlow.h"

#include "presentation/screens/ScreenFacade.h"
#include "ui/frontend/ScreenLoadingGeneric.h"
#include "ui/frontend/ScreenTitleLogin.h"

DESCRIBE(ControllerTitleFlow, Component, ContinueFlow)

void ControllerTitleFlow::OnCreation() {
    ScreenTitleLogin::_OnUserContinue.Add(this, &ControllerTitleFlow::ContinueFlow);
}
void ControllerTitleFlow::OnDestruction() {
    ScreenTitleLogin::_OnUserContinue.Remove(this, &ControllerTitleFlow::ContinueFlow);
}

void ControllerTitleFlow::ContinueFlow() {
    Log::Info("[ControllerTitleFlow] The home screen is not built yet: back to the title");
    const auto& loading = ScreenLoadingGeneric::_pInstance();
    if (!loading) return;
    loading->_pOnShowComplete.Add(this, &ControllerTitleFlow::OnLoadingScreenShown);
    // The first time start-up has shown it already.
    if (!loading->_pIsShowing()) Facades<ScreenFacade>::Instance()->ShowScreen(loading, false, true);
}

namespace {

Routine ReturnToTitle() {
    co_await Seconds(1);
    Facades<ScreenFacade>::Instance()->ShowScreen(ScreenTitleLogin::_pInstance(), true, false);
}

}  // namespace

void ControllerTitleFlow::OnLoadingScreenShown() {
    const auto& loading = ScreenLoadingGeneric::_pInstance();
    loading->_pOnShowComplete.Remove(this, &ControllerTitleFlow::OnLoadingScreenShown);
    loading->Start(ReturnToTitle());
}
