#include "tutorial/ControllerTitleFlow.h"

#include "engine/core/DefaultSceneLoader.h"
#include "presentation/screens/ScreenHelper.h"
#include "progression/GameData.h"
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
    Log::Info("Loading Title scene");
    const std::string scene = GameData::_pInstance()->GetTitleSceneToLoad();
    const auto& loading = ScreenLoadingGeneric::_pInstance();
    // The first time start-up has shown it already.
    if (loading && loading->_pIsShowing()) DefaultSceneLoader::LoadLevel(scene, true, false, false);
    else ScreenHelper::ShowLoadingScreenAndLoadScene(scene);
}
