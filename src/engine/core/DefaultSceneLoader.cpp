#include "engine/core/DefaultSceneLoader.h"

#include "engine/core/InitialisationFacade.h"
#include "engine/core/ScreenFlowRequests.h"
#include "runtime/core/Log.h"

bool DefaultSceneLoader::LoadLevel(const std::string& sceneName, bool isAsync, bool isAdditive, bool isReload,
                                   Callback<void()> onComplete, bool isWaitForSceneInit, bool isIgnoreScreenFlowInit) {
    const auto refuse = [](const std::string& problem) {
        Log::Error("[DefaultSceneLoader] LoadLevel() - " + problem);
        return false;
    };
    if (sceneName.empty()) return refuse("sceneName is null or empty");
    if (!IsInBuildSettings(sceneName)) return refuse("Scene \"" + sceneName + "\" is not in build settings");
    if (!_instance) _instance = SceneObject::Create("DefaultSceneLoader").Add<SceneLoader>();
    _instance->levelName = sceneName;
    _instance->assetbundle = false;
    _instance->forceLoadIfAlreadyLoaded = isReload;
    _instance->loadAdditively = isAdditive;
    _instance->loadAsync = isAsync;

    // Each request has a source of its own: one that is replaced does not lift the others'.
    const auto request = std::make_shared<BooleanStateRequests::Context>("DefaultSceneLoader");
    if (isIgnoreScreenFlowInit) ScreenFlowRequests::DisableAll(*request);
    const Callback<void()> finish = [=] {
        if (isIgnoreScreenFlowInit) ScreenFlowRequests::ReenableAll(*request);
        onComplete();
    };
    return _instance->AttemptLoadLevel([=](bool isLoaded) {
        const bool isInitialising = isWaitForSceneInit && isLoaded && InitialisationFacade::_pExists() &&
                                    !InitialisationFacade::_pInstance()->_pHasFinished();
        if (isInitialising) InitialisationFacade::_pInstance()->_pOnFinished.Add(finish);
        else finish();
    });
}

bool DefaultSceneLoader::ReloadLevel(Callback<void()> onComplete, bool isWaitForSceneInit,
                                     bool isIgnoreScreenFlowInit) {
    return LoadLevel(SceneLoader::_pLastLoadedSceneName().value_or(""), true, false, true, std::move(onComplete),
                     isWaitForSceneInit, isIgnoreScreenFlowInit);
}

bool DefaultSceneLoader::ClearScene(bool isAsync, Callback<void()> onComplete) {
    return LoadLevel("Empty", isAsync, false, false, std::move(onComplete));
}
