#include "ui/hud/ScreenLayerRespawn.h"

#include "engine/core/Extensions.h"
#include "engine/core/ViewExtensions.h"
#include "match/ControllerNetworkGame.h"
#include "ui/hud/ScreenHUD.h"

DESCRIBE(ScreenLayerRespawn, ScreenBaseProject<ScreenLayerRespawn>, _goDepths)

// Then nobody comes back.
static bool IsOver() { return ControllerNetworkGame::_pExists() && !ControllerNetworkGame::_pGamePlayActive(); }

void ScreenLayerRespawn::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    const auto& match = ControllerNetworkGame::_pInstance();
    const Ref<BaseSeaGameModeRules> rules = match ? match->_pCurrentGameRules() : nullptr;
    // Who doesn't come back goes on looking at who has sunk him.
    const bool comesBack = _OnHalfWay || !rules || rules->_pCanRespawn();
    Extensions::Show(_goDepths, comesBack && !IsOver());
    // In this order, or a game that stands still meanwhile would end it before it has told.
    Extensions::DoWithDelay(*this, 0.3f, {this, &ScreenLayerRespawn::ShowCountdown});
    Extensions::DoWithDelay(*this, HOLD_DURATION, {this, &ScreenLayerRespawn::EndItself});
}

void ScreenLayerRespawn::ShowCountdown() {
    const auto& match = ControllerNetworkGame::_pInstance();
    const Ref<BaseSeaGameModeRules> rules = match ? match->_pCurrentGameRules() : nullptr;
    const float seconds = rules ? rules->_pRuleData()._pRespawnTimer : 0;
    if (ScreenHUD::_pInstance() && seconds > 0 && !IsOver()) ScreenHUD::_pInstance()->ShowRespawnMessage(seconds);
}

void ScreenLayerRespawn::OnExitScreen() {
    ScreenBaseProject::OnExitScreen();
    if (const auto onHalfWay = std::exchange(_OnHalfWay, nullptr)) onHalfWay();
}
