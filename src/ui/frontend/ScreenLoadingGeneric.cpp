/*
 * Prepares a loading screen as it comes up, deciding whether its tip is seen and closing four
 * other screens that may still be open. On the way out it drops the tweens while ScreenMpFrontEnd
 * is showing.
 */
#include "ui/frontend/ScreenLoadingGeneric.h"

#include "presentation/screens/ScreenHelper.h"
#include "presentation/screens/ScreenYesNoPopup.h"
#include "ui/frontend/ScreenLayerCharacterPopup.h"
#include "ui/frontend/ScreenMpFrontEnd.h"
#include "ui/hud/ScreenLayerDeathAtSea.h"
#include "ui/hud/ScreenLayerTeamBoards.h"

DESCRIBE(ScreenLoadingGeneric, ScreenBaseProject<ScreenLoadingGeneric>, _loadingScreenTip)

void ScreenLoadingGeneric::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    // Reading the choice also puts true back, so a false set beforehand hides the tip for a single
    // show.
    const bool showsTip = std::exchange(_showTip, true);
    if (_loadingScreenTip) _loadingScreenTip->SetActive(showsTip);
    ScreenHelper::CloseIfShowing(ScreenYesNoPopup::_pInstance());
    ScreenHelper::CloseIfShowing(ScreenLayerDeathAtSea::_pInstance());
    ScreenHelper::CloseIfShowing(ScreenLayerCharacterPopup::_pInstance());  // he speaks of what is left now
    ScreenHelper::CloseIfShowing(ScreenLayerTeamBoards::_pInstance());
}

void ScreenLoadingGeneric::OnExitScreen_HACK(bool& skipTweens) {
    // The flag is only raised here, so a true that came in stays true.
    const auto& connecting = ScreenMpFrontEnd::_pInstance();
    if (connecting && connecting->_pIsShowing()) skipTweens = true;
}
