#include "ui/hud/HUDUnavailable.h"

#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/SeaMatch.h"
#include "ui/frontend/ScreenLayerTutorialFinger.h"

DESCRIBE(HUDUnavailable, Component, _shade, _isForCannons)

// Whoever is told to press it can do so: that sets the ship free.
bool HUDUnavailable::IsShownByFinger() const {
    const auto& finger = ScreenLayerTutorialFinger::_pInstance();
    if (!finger) return false;
    for (const Transform* above = &transform(); above; above = above->Parent())
        if (finger->_pIsAt(*above)) return true;
    return false;
}

void HUDUnavailable::EachFrame() {
    const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat();
    // An island bursts out of the sea: a flicker would look like a fault.
    const bool isForAMoment = SeaMatch::_pTreasureIslandRising() && !SeaMatch::_pIsEndless();
    const bool isUseless = !IsShownByFinger() && !isForAMoment && ship && ship->_pIsAlive() &&
                           (_isForCannons ? !ship->_pIsAllowedToFireCannons() : ship->_pIsLockedInPlace());
    _shade->SetAlpha(MoveTowards(_shade->Alpha(), isUseless ? 1.f : 0.f, Time::Delta() / FADE_DURATION));
}
