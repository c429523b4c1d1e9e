#include "ui/race/ControllerIslandLoader.h"

#include "net/ControllerNetworkUsers.h"
#include "presentation/screens/ScreenFacade.h"
#include "ui/frontend/ScreenMpFrontEnd.h"

void ControllerIslandLoader::LoadIsland(bool quickStart) {
    if (quickStart) ControllerNetworkUsers::_nextCannonSpawnDelayOverride = 0;
    const Ref<ScreenMpFrontEnd>& connecting = ScreenMpFrontEnd::_pInstance();
    if (!connecting) return;
    connecting->_pNetworkSceneToLoad(quickStart ? SCENE_RACE : SCENE_LOBBY);
    Facades<ScreenFacade>::Instance()->ShowScreen(connecting, false, true);
}
