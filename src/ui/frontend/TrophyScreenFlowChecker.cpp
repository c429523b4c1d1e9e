/*
 * Opens on the trophy road if the player has completed the MODFTUE_PLAY_BR step and the trophy
 * count differs from the one last seen there; otherwise the base class chooses.
 */
#include "ui/frontend/TrophyScreenFlowChecker.h"

#include "progression/ControllerPlayerProfile.h"
#include "tutorial/ControllerModularFTUE.h"
#include "ui/frontend/ScreenTrophyRoad.h"

DESCRIBE(TrophyScreenFlowChecker, ScreenFlowInit)

std::string TrophyScreenFlowChecker::FirstScreen() const {
    const auto& tutorial = ControllerModularFTUE::_pInstance();
    const bool knowsRoad =
        tutorial && tutorial->HasCompletedFtue(ControllerModularFTUE::eModularFtueIds::MODFTUE_PLAY_BR);
    // Any difference counts, so lost trophies are news as well.
    const bool hasNews = ScreenTrophyRoad::_pPrevSeenTrophies() != ControllerPlayerProfile::_pTrophyCount();
    return knowsRoad && hasNews ? "ScreenTrophyRoad" : ScreenFlowInit::FirstScreen();
}
