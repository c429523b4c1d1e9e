/*
 * Watches a learner's ranked battles and gives two hints, one about the coming storm and one about
 * repair, each once per save slot. Every frame it leaves early if both are told or the player
 * cannot listen, then looks at his ship and the foes near it, and gives at most one hint. The two
 * flags mirror the save slot: ReloadData reads them, and giving a hint sets flag and slot
 * together.
 */
#include "tutorial/FirstDangers.h"

#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "persistence/SaveSlotFacade.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "tutorial/ModularFTUEBase.h"
#include "ui/hud/HUDFindPointer.h"
#include "ui/hud/ScreenHUD.h"
#include "weather/ControllerBattleArea.h"

DESCRIBE(FirstDangers, Component)

using TovakEngine::SaveSlotFacade;

namespace {

// Two things at once are none, and whoever fights reads nothing.
bool CanListen() {
    const auto& tutorial = ControllerModularFTUE::_pInstance();
    const auto& speaker = ScreenLayerCharacterPopup::_pInstance();
    const auto& hud = ScreenHUD::_pInstance();
    return tutorial && tutorial->_pDoShowFtues() && ControllerNetworkGame::_pGamePlayActive() &&
           ControllerNetworkGame::_pIsPlayerLearning() &&
           ControllerGameRules::_pInstance()->_pCurrentGameMode() == eGameModes::RANKED_MODE &&
           tutorial->_pCurrentFtue() == ControllerModularFTUE::eModule::NONE && speaker && !speaker->_pIsShowing() &&
           hud && !hud->_pWords()._pIsTellingAside() && !hud->_pWords()._pIsTellingMoment();
}

bool NeedsRemedy(const ActorLogicBoat& ship) {
    constexpr float Hurt = 0.5f;  // of its health
    // Exactly half counts as hurt: 50 of 100 will do, 51 will not. A ship out of bounds is passed
    // over until it is back inside.
    return ship._pHealthNormalised() <= Hurt && !ship._pActorDataBoat()->CheckFlagBoat(eBoatFlags::OUT_OF_BOUNDS);
}

}  // namespace

void FirstDangers::OnCreation() {
    ControllerDataReloader::_pInstance().RegisterObj(this);
    ReloadData();
}

void FirstDangers::ReloadData() {
    _isStormTold = SaveSlotFacade::GetBool(KEY_STORM, false);
    _isHealthTold = SaveSlotFacade::GetBool(KEY_HEALTH, false);
}

void FirstDangers::EachFrame() {
    if ((_isStormTold && _isHealthTold) || !CanListen()) return;
    const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat();
    constexpr float Near = 35;  // metres
    if (!ship || !ship->_pIsAlive() || !ActorDataBoat::FindFoesNear(*ship, Near).empty()) return;
    if (!_isStormTold && ControllerBattleArea::_pExists() && ControllerBattleArea::_pInstance()->_pComesSoon()) {
        // Marked as told before it is said, so that the next frame doesn't begin it again.
        _isStormTold = true;
        SaveSlotFacade::SetBool(KEY_STORM, true);
        ModularFTUEBase::SayInPassing("ADVICE.STORM");
    } else if (!_isHealthTold && NeedsRemedy(*ship) && HUDFindPointer::IsRemedyNear()) {
        // Without a remedy near, the hint is not used up, for the pointer below needs something to
        // find.
        _isHealthTold = true;
        SaveSlotFacade::SetBool(KEY_HEALTH, true);
        ModularFTUEBase::SayInPassing("FTUE_MSG_BR_HEALTH");
        ScreenHUD::_pInstance()->PointToFind(ePowerUp::HEALTH);
    }
}
