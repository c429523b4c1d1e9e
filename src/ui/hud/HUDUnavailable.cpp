#include "ui/hud/HUDUnavailable.h"

#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(HUDUnavailable, Component, _shade, _isForCannons)

void HUDUnavailable::EachFrame() {
    const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat();
    const bool isUseless =
        ship && ship->_pIsAlive() && (_isForCannons ? !ship->_pIsAllowedToFireCannons() : ship->_pIsLockedInPlace());
    _shade->SetAlpha(MoveTowards(_shade->Alpha(), isUseless ? 1.f : 0.f, Time::Delta() / FADE_DURATION));
}
