/*
 * Start-up job that asks the screen facade for one screen by name and counts as finished in the
 * same call, without waiting for that screen to arrive.
 */
#include "presentation/screens/ScreenFlowInit.h"

#include "presentation/screens/ScreenFacade.h"
#include "runtime/core/Log.h"

DESCRIBE(ScreenFlowInit, InitialisationObject, _screenName, _doClearHistory)

void ScreenFlowInit::startInitialising() {
    _currentState = InitialisationState::INITIALISING;
    if (!_pIsDisableAll()) {
        const auto& facade = Facades<ScreenFacade>::Instance();
        if (!facade) return Log::Error("[ScreenFlowInit] Screen Facade not found!", this);
        facade->ShowScreen(FirstScreen(), _doClearHistory, true);
    }
    _currentState = InitialisationState::FINISHED;
}
