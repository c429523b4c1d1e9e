// Loads one scene at a time, from the game or from a bundle file, and remembers which ones it has loaded.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/InitialisationProxy.h"
#include "runtime/core/Scenes.h"

// Also a start-up job, with an InitialisationProxy beside it.
class SceneLoader : public Component, public InitialisationProxy::ITarget {
    DESCRIBED(SceneLoader)
public:
    using OnLoadComplete = Callback<void(bool isLoaded)>;

    // Authored, or set before an attempt.
    std::string levelName;
    bool assetbundle = false;               // read from a bundle file
    bool forceLoadIfAlreadyLoaded = false;  // else a scene in the list is not loaded again
    bool loadAdditively = false;
    bool loadAsync = true;  // else as soon as possible
    bool _isClearResourcesOnLoadComplete = false;

    // False when nothing needs to be loaded or the bundle is missing. Each attempt is answered once: true when the scene
    // is there, false when it could not be loaded or a later attempt has taken its place before it began.
    bool AttemptLoadLevel(OnLoadComplete onLoadComplete);
    bool isLoading() const { return levelLoader && !levelLoader.IsDone(); }
    float _pLoadingProgress() const { return _progress; }  // 0 to 1, by the steps that are done; 0 when nothing loads

    static bool _pIsLoadingScene() { return _isLoadingScene; }
    static std::optional<std::string> _pLastLoadedSceneName();
    static bool IsSceneLoaded(const std::string& name);
    static bool IsSceneLoadedLast(const std::string& name) { return _pLastLoadedSceneName() == name; }

    static std::string GetPlatformFolder() { return "Android"; }
    std::string streamingFilePath() const;   // bundles packaged with the game
    std::string persistantFilePath() const;  // bundles that were downloaded

    void OnStartInitialising() override;
    InitialisationState OnUpdateInitialising() override { return _initialisationState; }

    void OnCreation() override;

private:
    static constexpr int DELAY_FRAMES = 2;

    Routine LoadLevel(std::shared_ptr<AssetBundle> bundle);
    void OnPostSceneLoad(bool isLoaded);
    void GiveUpPresentLoad();
    std::shared_ptr<AssetBundle> OpenBundle() const;  // none when there is none, or when it is broken

    bool _dontDestroyOnLoad = true;  // authored

    SceneLoad levelLoader;
    std::string _loadingName;  // of levelLoader
    bool _isLoadingAdditively = false;
    float _progress = 0;
    RoutineHandle _loading;
    OnLoadComplete _onLoadCompleteAction;
    static inline std::vector<std::string> _sLoadedSceneNames;  // the oldest first
    static inline bool _isLoadingScene = false;
};
