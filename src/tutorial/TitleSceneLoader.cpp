#include "tutorial/TitleSceneLoader.h"

#include "tutorial/ControllerTitleFlow.h"

DESCRIBE(TitleSceneLoader, Component)

void TitleSceneLoader::OnStartInitialising() {
    ControllerTitleFlow::ContinueFlow();
    _state = InitialisationState::FINISHED;
}
