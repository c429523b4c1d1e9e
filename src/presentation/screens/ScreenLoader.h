// Makes the game's screens from their templates, one in each frame of the start-up.
#pragma once

#include "engine/core/InitialisationObject.h"
#include "presentation/screens/ScreenBase.h"

struct ScreenLoaderInfo {
    DESCRIBED(ScreenLoaderInfo)
    Ref<ScreenBase> screenBase;  // the template
    bool immediatelyShowOnLoad = false;
};

class ScreenLoader : public InitialisationObject {
    DESCRIBED(ScreenLoader)
protected:
    void OnCreated() override;
    void startInitialising() override;
    InitialisationState updateInitialisation() override;

private:
    void LoadScreens();
    void LoadScreen(size_t index);
    void ShowFirstScreen();

    std::vector<ScreenLoaderInfo> screensToLoad;  // authored; of those to show, the first one is
    std::string screenFolder;                     // authored: all further screens in this folder of templates, too
    bool dontDestroyOnLoad = true;                // authored

    std::vector<std::string> _screensInFolder;
    size_t _currentScreenLoad = 0, _numScreensToLoad = 0;
    bool _isLoading = false;
};

// Only knows a loader.
class ScreenDownloader : public Component {
    DESCRIBED(ScreenDownloader)
private:
    Ref<ScreenLoader> _loader;  // authored
};
