// Scene changes for the whole game, through one lasting SceneLoader.
#pragma once

#include "engine/core/SceneLoader.h"

class DefaultSceneLoader {
public:
    // Whether a load was started. The callback comes when it has ended, well or not, or at once when the scene is there;
    // never for a name that cannot be loaded.
    static bool LoadLevel(const std::string& sceneName, bool isAsync, bool isAdditive, bool isReload,
                          Callback<void()> onComplete = nullptr,
                          bool isWaitForSceneInit = false,       // until the start-up jobs of the scene have finished
                          bool isIgnoreScreenFlowInit = false);  // its first screen does not show
    static bool ReloadLevel(Callback<void()> onComplete = nullptr, bool isWaitForSceneInit = false,
                            bool isIgnoreScreenFlowInit = false);
    static bool ClearScene(bool isAsync, Callback<void()> onComplete = nullptr);
    static bool IsInBuildSettings(const std::string& name) { return Scenes::Has(name); }

private:
    static inline Ref<SceneLoader> _instance;
};
