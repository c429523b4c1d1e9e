/*
 * Two start-up jobs that end on events of the title screen. The first is finished when the title's
 * sequence is complete. The second waits for the player to continue, asks for the loading screen
 * and is finished once that is shown. As that call may fail to come, its update also watches the
 * current screen, and either way leads to OnLoadingScreenShown.
 */
#include "ui/frontend/InitObjectWaitForSplashScreen.h"

#include "presentation/screens/ScreenFacade.h"
#include "ui/frontend/ScreenLoadingGeneric.h"
#include "ui/frontend/ScreenSplash.h"
#include "ui/frontend/ScreenTitleLogin.h"

DESCRIBE(InitObjectWaitForSplashScreenAnim, InitialisationObject)
DESCRIBE(InitObjectWaitForSplashScreenAction, InitialisationObject)

void InitObjectWaitForSplashScreenAnim::OnCreated() {
    InitialisationObject::OnCreated();
    ScreenTitleLogin::_OnSequenceComplete.Add(this, &InitObjectWaitForSplashScreenAnim::OnSequenceComplete);
}

void InitObjectWaitForSplashScreenAnim::OnSequenceComplete() {
    // Once is enough: the job takes itself off the event as soon as it has been called.
    ScreenTitleLogin::_OnSequenceComplete.Remove(this, &InitObjectWaitForSplashScreenAnim::OnSequenceComplete);
    _currentState = InitialisationState::FINISHED;
}

void InitObjectWaitForSplashScreenAction::OnCreated() {
    InitialisationObject::OnCreated();
    ScreenTitleLogin::_OnUserContinue.Add(this, &InitObjectWaitForSplashScreenAction::OnUserContinue);
}

void InitObjectWaitForSplashScreenAction::OnUserContinue() {
    // Taken off first, so another tap does not ask for the loading screen a second time.
    ScreenTitleLogin::_OnUserContinue.Remove(this, &InitObjectWaitForSplashScreenAction::OnUserContinue);
    _hasUserContinued = true;
    const auto& loading = ScreenLoadingGeneric::_pInstance();
    if (loading) loading->ConfigureLoadingScreen(false);
    Facades<ScreenFacade>::Instance()->ShowScreen(loading, false, true,
                                                  {this, &InitObjectWaitForSplashScreenAction::OnLoadingScreenShown});
}

// The loading screen that was replaced on its way never says that it has arrived.
InitialisationState InitObjectWaitForSplashScreenAction::updateInitialisation() {
    const auto& flow = Facades<ScreenFacade>::Instance()->_pMainScreenFlow();
    // Stays null until the player has continued, so whatever screen is up before that cannot
    // finish the job.
    const Ref<ScreenBase> current = _hasUserContinued && flow ? flow->_pCurrentScreen() : nullptr;
    // No screen or still the title means that the change is under way. The loading screen itself
    // is left to the callback; only a third screen ends the job from here.
    const bool isBefore = !current || current == ScreenTitleLogin::_pInstance();
    if (!isBefore && !(current == ScreenLoadingGeneric::_pInstance())) OnLoadingScreenShown();
    return _currentState;
}

void InitObjectWaitForSplashScreenAction::OnLoadingScreenShown() {
    if (const auto& splash = ScreenSplash::_pInstance()) splash->UnloadTextures();
    _currentState = InitialisationState::FINISHED;
}
