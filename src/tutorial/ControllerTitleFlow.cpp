#include "tutorial/ControllerTitleFlow.h"

#include "engine/core/DefaultSceneLoader.h"
#include "persistence/SaveSlotFacade.h"
#include "presentation/screens/ScreenHelper.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/GameData.h"
#include "tutorial/ControllerModularFTUE.h"
#include "ui/frontend/ScreenLoadingGeneric.h"
#include "ui/frontend/ScreenTitleLogin.h"

DESCRIBE(ControllerTitleFlow, Component)

void ControllerTitleFlow::OnCreation() { ScreenTitleLogin::_OnUserContinue.Add(&ControllerTitleFlow::ContinueFlow); }
void ControllerTitleFlow::OnDestruction() {
    ScreenTitleLogin::_OnUserContinue.Remove(&ControllerTitleFlow::ContinueFlow);
}

void ControllerTitleFlow::ContinueFlow() { ScreenHelper::_pInstance()->Start(ContinueOnceReady()); }

// Beside it one would see how the next scene takes the title's place.
static bool IsLoadingScreenArriving() {
    const auto& loading = ScreenLoadingGeneric::_pInstance();
    return loading && loading->_pIsShowing() && loading->_pIsTweening();
}

// As long as his progress is on its way, everybody reads as new.
Routine ControllerTitleFlow::ContinueOnceReady() {
    while (TovakEngine::SaveSlotFacade::_pIsCurrentSlotLoading()) co_await NextFrame();
    for (int frame = 0; frame < 2; ++frame) co_await NextFrame();  // until all have read it
    while (IsLoadingScreenArriving()) co_await NextFrame();
    CheckFtueLoadFlow();
}

// Whoever knows the port has fought his first battle, even if the game was killed before that was saved.
static bool IsNew(const ControllerModularFTUE& tutorial) {
    return !tutorial._pShownFirstPlayFtue() &&
           !tutorial.HasCompletedFtue(ControllerModularFTUE::eModularFtueIds::MODFTUE_HOME) &&
           ControllerPlayerProfile::_pTrophyCount() <= 0;
}

void ControllerTitleFlow::CheckFtueLoadFlow() {
    Log::Info("Loading Title scene");
    const auto& tutorial = ControllerModularFTUE::_pInstance();
    if (tutorial && tutorial->_pDoShowFtues() && IsNew(*tutorial)) return tutorial->LoadFirstFTUEMatch();
    const std::string scene = GameData::_pInstance()->GetTitleSceneToLoad();
    const auto& loading = ScreenLoadingGeneric::_pInstance();
    // The first time start-up has shown it already.
    if (loading && loading->_pIsShowing()) DefaultSceneLoader::LoadLevel(scene, true, false, true);
    else ScreenHelper::ShowLoadingScreenAndLoadScene(scene);
}
