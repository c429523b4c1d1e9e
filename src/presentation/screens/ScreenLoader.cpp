/*
 * Spreads the making of screens over the updates of the start-up. startInitialising only collects
 * the names in the folder and the total; each updateInitialisation then handles one template, the
 * listed ones first and the folder's after them. Registration is opened in the first update and
 * closed in the last, and only then is the first screen looked up and shown.
 */
#include "presentation/screens/ScreenLoader.h"

#include "presentation/screens/ScreenFacade.h"
#include "runtime/core/Log.h"
#include "runtime/core/Resources.h"

DESCRIBE(ScreenLoaderInfo, void, screenBase, immediatelyShowOnLoad)
DESCRIBE(ScreenLoader, InitialisationObject, screensToLoad, screenFolder, dontDestroyOnLoad)
DESCRIBE(ScreenDownloader, Component, _loader)

void ScreenLoader::OnCreated() {
    if (dontDestroyOnLoad) Object().KeepAcrossScenes();
    InitialisationObject::OnCreated();
}

void ScreenLoader::startInitialising() {
    _currentState = InitialisationState::INITIALISING;
    if (Facades<ScreenFacade>::Instance()) LoadScreens();
    else Log::Error("[ScreenLoader] Screen Facade not found!", this);
}

void ScreenLoader::LoadScreens() {
    if (!screenFolder.empty()) _screensInFolder = Resources::TemplatesBelow(screenFolder);
    _currentScreenLoad = 0;
    _numScreensToLoad = screensToLoad.size() + _screensInFolder.size();
    _isLoading = true;
}

InitialisationState ScreenLoader::updateInitialisation() {
    if (!_isLoading) return _currentState;
    ScreenFacade& facade = *Facades<ScreenFacade>::Instance();
    if (_currentScreenLoad == 0) facade.BeginRegisteringScreens();
    if (_currentScreenLoad < _numScreensToLoad) LoadScreen(_currentScreenLoad++);
    // With three templates the first two updates end here and the third goes on to finish. With
    // none, registration opens and closes in the same update.
    if (_currentScreenLoad < _numScreensToLoad) return InitialisationState::INITIALISING;
    facade.EndRegisteringScreens();
    ShowFirstScreen();
    _isLoading = false;
    return InitialisationState::FINISHED;
}

void ScreenLoader::LoadScreen(size_t index) {
    ScreenFacade& facade = *Facades<ScreenFacade>::Instance();
    if (index < screensToLoad.size()) {
        facade.LoadScreenTemplate(screensToLoad[index].screenBase);
        return;
    }
    // Indices go on past the list: with two listed screens, index 2 is entry 0 of the folder.
    const Ref<ScreenBase> screen = Resources::Load<ScreenBase>(_screensInFolder[index - screensToLoad.size()]);
    const bool isListed = std::any_of(screensToLoad.begin(), screensToLoad.end(),
                                      [&](const ScreenLoaderInfo& info) { return info.screenBase == screen; });
    // A listed screen that also lies in the folder was already made from the list; skipping it
    // still uses up one update.
    if (!isListed) facade.LoadScreenTemplate(screen);
}

void ScreenLoader::ShowFirstScreen() {
    ScreenFacade& facade = *Facades<ScreenFacade>::Instance();
    for (const ScreenLoaderInfo& info : screensToLoad) {
        if (!info.screenBase || !info.immediatelyShowOnLoad) continue;
        if (const auto screen = facade.FindScreen(info.screenBase->_pScreenName())) return facade.ShowScreen(screen);
    }
}
