#include "ui/race/ControllerIslandLoader.h"

#include "match/ControllerGameRules.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/screens/ScreenFacade.h"
#include "ui/frontend/ScreenMpFrontEnd.h"

// Rooms are found by their rules: with those of his last battle he would come into one, and others into the race.
static void MeetOnlyRacers() {
    const Ref<ControllerGameRules> rules = ControllerGameRules::_pInstance();
    rules->SetBrRules();  // so the battle afterwards is played, too
    rules->_pCurrentRulesId("");
}

void ControllerIslandLoader::LoadIsland(bool quickStart) {
    if (quickStart) ControllerNetworkUsers::_nextCannonSpawnDelayOverride = 0;
    const Ref<ScreenMpFrontEnd>& connecting = ScreenMpFrontEnd::_pInstance();
    if (!connecting) return;
    MeetOnlyRacers();
    connecting->_pNetworkSceneToLoad(quickStart ? SCENE_RACE : SCENE_LOBBY);
    Facades<ScreenFacade>::Instance()->ShowScreen(connecting);
}
