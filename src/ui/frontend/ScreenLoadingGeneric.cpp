#include "ui/frontend/ScreenLoadingGeneric.h"

#include "presentation/screens/ScreenYesNoPopup.h"
#include "ui/frontend/ScreenMpFrontEnd.h"
#include "ui/hud/ScreenLayerDeathAtSea.h"

DESCRIBE(ScreenLoadingGeneric, ScreenBaseProject<ScreenLoadingGeneric>, _loadingScreenTip)

namespace {

void Close(const Ref<ScreenBase>& popup) {
    if (popup && popup->_pIsShowing()) popup->EndFlow();
}

}  // namespace

void ScreenLoadingGeneric::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    const bool showsTip = std::exchange(_showTip, true);
    if (_loadingScreenTip) _loadingScreenTip->SetActive(showsTip);
    Close(ScreenYesNoPopup::_pInstance());
    Close(ScreenLayerDeathAtSea::_pInstance());
}

void ScreenLoadingGeneric::OnExitScreen_HACK(bool& skipTweens) {
    const auto& connecting = ScreenMpFrontEnd::_pInstance();
    if (connecting && connecting->_pIsShowing()) skipTweens = true;
}
