#include "ships/BoatController.h"

#include "actors/ActorLogicProject.h"
#include "match/ControllerNetworkGame.h"

bool BoatController::_pIsLocked() const {
    return !ControllerNetworkGame::_pGamePlayActive() || !_boat || _boat->_pIsLockedInPlace();
}
