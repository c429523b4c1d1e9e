/*
 * Continues the title flow as a start-up job and reports it finished at once.
 */
#include "tutorial/TitleSceneLoader.h"

#include "tutorial/ControllerTitleFlow.h"

DESCRIBE(TitleSceneLoader, Component)

void TitleSceneLoader::OnStartInitialising() {
    ControllerTitleFlow::ContinueFlow();
    _initialisationState = InitialisationState::FINISHED;
}
