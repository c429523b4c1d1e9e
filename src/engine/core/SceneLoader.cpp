/*
 * Brings in a scene in steps. AttemptLoadLevel gives up the present load, decides whether a new
 * one is needed and starts LoadLevel as a routine, which ends in OnPostSceneLoad; there the list
 * of loaded names is updated and the caller answered. That list and the loading flag are shared by
 * all loaders, while progress, callback and routine belong to each one.
 */
#include "engine/core/SceneLoader.h"

#include "engine/core/CollectionExtensions.h"
#include "runtime/core/Resources.h"
#include "runtime/core/SceneObject.h"
#include "runtime/files/Files.h"

DESCRIBE(SceneLoader, Component, levelName, assetbundle, forceLoadIfAlreadyLoaded, loadAdditively, loadAsync,
         _isClearResourcesOnLoadComplete, _dontDestroyOnLoad)

void SceneLoader::OnCreation() {
    if (_dontDestroyOnLoad) Object().KeepAcrossScenes();
}

std::optional<std::string> SceneLoader::_pLastLoadedSceneName() {
    return _sLoadedSceneNames.empty() ? std::nullopt : std::optional(_sLoadedSceneNames.back());
}
bool SceneLoader::IsSceneLoaded(const std::string& name) {
    return CollectionExtensions::Contains(_sLoadedSceneNames, name);
}

std::string SceneLoader::streamingFilePath() const {
    return Files::StreamingAssets() / GetPlatformFolder() / (levelName + ".assetbundle");
}
std::string SceneLoader::persistantFilePath() const {
    return Files::Persistent() / GetPlatformFolder() / (levelName + ".assetbundle");
}

bool SceneLoader::AttemptLoadLevel(OnLoadComplete onLoadComplete) {
    // Taken out first, so that OnPostSceneLoad, if reached through GiveUpPresentLoad, finds no
    // callback and the earlier caller is not answered twice.
    const OnLoadComplete replaced = std::exchange(_onLoadCompleteAction, nullptr);
    // Must be read before GiveUpPresentLoad, which clears levelLoader.
    const bool isReplacedThere = levelLoader && levelLoader.HasBegun();
    GiveUpPresentLoad();
    // Asked after giving up: a load that had begun has just entered the list, so a second attempt
    // at the same scene finds it there.
    const bool isThere = IsSceneLoaded(levelName) && !forceLoadIfAlreadyLoaded;
    const auto bundle = assetbundle && !isThere ? OpenBundle() : nullptr;
    const bool isStarted = !isThere && (bundle || !assetbundle);
    if (isStarted) {
        _onLoadCompleteAction = onLoadComplete;
        _loading = Start(LoadLevel(bundle));
    }
    // Only now: who is answered may ask for another scene, which then takes the place of this one.
    replaced(isReplacedThere);
    if (!isStarted) onLoadComplete(isThere);
    return isStarted;
}

std::shared_ptr<AssetBundle> SceneLoader::OpenBundle() const {
    auto bytes = Files::ReadBytes(streamingFilePath());
    // The packaged bundle wins; the downloaded one is tried only when that cannot be read.
    if (!bytes) bytes = Files::ReadBytes(persistantFilePath());
    return bytes ? AssetBundle::Open(*bytes) : nullptr;
}

// A load that has begun cannot be stopped: its scene will be there.
void SceneLoader::GiveUpPresentLoad() {
    if (_loading) {
        Stop(_loading);
        _isLoadingScene = false;  // else another loader may be at it
    }
    _loading = {};
    _progress = 0;
    if (!levelLoader) return;
    // The stopped routine no longer gets to this call, so the scene is entered in the list from
    // here.
    if (levelLoader.HasBegun()) OnPostSceneLoad(true);
    else levelLoader.Drop();
    levelLoader = {};
}

Routine SceneLoader::LoadLevel(std::shared_ptr<AssetBundle> bundle) {
    _isLoadingScene = true;
    // Name and mode are copied, since the public fields may be set for another attempt while this
    // one runs.
    _loadingName = levelName;
    _isLoadingAdditively = loadAdditively;
    const bool isAsync = loadAsync;
    // With two delay frames the progress goes 1/3, 2/3 and, once the scene is there, 1. A load
    // that is not async skips this.
    for (int i = 1; isAsync && i <= DELAY_FRAMES; ++i) {
        co_await EndOfFrame();
        _progress = float(i) / (DELAY_FRAMES + 1);
    }
    levelLoader = isAsync ? Scenes::Load(_loadingName, _isLoadingAdditively)
                          : Scenes::LoadNow(_loadingName, _isLoadingAdditively);
    // Kept in a local because levelLoader is cleared before the result is reported.
    const bool isKnown = bool(levelLoader);
    if (isKnown) co_await levelLoader;
    _progress = 1;
    if (bundle) {
        co_await EndOfFrame();
        bundle->Close();
    }
    if (_isClearResourcesOnLoadComplete) {
        co_await Resources::ReleaseUnused();
        co_await Seconds(0.1f);
    }
    // Both are cleared before the callback runs: it may attempt another load, which would
    // otherwise try to stop this routine.
    levelLoader = {};
    _loading = {};
    OnPostSceneLoad(isKnown);
}

void SceneLoader::OnPostSceneLoad(bool isLoaded) {
    if (isLoaded) {
        if (!_isLoadingAdditively) _sLoadedSceneNames.clear();
        // Moves a name that is already listed to the end: A, B and then A again gives B, A.
        std::erase(_sLoadedSceneNames, _loadingName);
        _sLoadedSceneNames.push_back(_loadingName);
    }
    _isLoadingScene = false;
    _progress = 0;
    // Emptied before the call, so that an attempt made by the callback can store its own.
    std::exchange(_onLoadCompleteAction, nullptr)(isLoaded);
}

void SceneLoader::OnStartInitialising() {
    _initialisationState = InitialisationState::INITIALISING;
    // The result is ignored: a scene that fails to load does not hold up the start.
    const auto finish = [this](bool) { _initialisationState = InitialisationState::FINISHED; };
    if (!AttemptLoadLevel(finish)) finish(false);
}
