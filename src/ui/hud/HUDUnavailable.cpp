#include "ui/hud/HUDUnavailable.h"

#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/SeaMatch.h"

DESCRIBE(HUDUnavailable, Component, _shade, _isForCannons)

void HUDUnavailable::EachFrame() {
    const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat();
    // An island bursts out of the sea: a flicker would look like a fault.
    const bool isForAMoment = SeaMatch::_pTreasureIslandRising() && !SeaMatch::_pIsEndless();
    const bool isUseless = ship && ship->_pIsAlive() && !isForAMoment &&
                           (_isForCannons ? !ship->_pIsAllowedToFireCannons() : ship->_pIsLockedInPlace());
    _shade->SetAlpha(MoveTowards(_shade->Alpha(), isUseless ? 1.f : 0.f, Time::Delta() / FADE_DURATION));
}
