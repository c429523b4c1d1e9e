/*
 * Keeps a ship from being steered outside active play, without a ship, or while it is locked in
 * place.
 */
#include "ships/BoatController.h"

#include "actors/ActorLogicProject.h"
#include "ships/SeaMatch.h"

bool BoatController::_pIsLocked() const {
    return !SeaMatch::_pGamePlayActive() || !_boat || _boat->_pIsLockedInPlace();
}
