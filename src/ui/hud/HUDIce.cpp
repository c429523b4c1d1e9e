#include "ui/hud/HUDIce.h"

#include "actors/MatchDisplay.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/PowerUp.h"
#include "runtime/core/Text.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/GunSights.h"
#include "ships/Plight.h"

DESCRIBE(HUDIce, Component)

// Everybody is told before he can fire at such a ship, and again once he has done so all the same.
void HUDIce::EachFrame() {
    const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat();
    if (!ship || !ship->_pIsAlive()) return;
    if (ship->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::FROZEN)) {
        const bool isByCaptain = ActorDataBoat::FindActorLogicBoat(ship->_pPlight()._pFrozenBy());
        if (isByCaptain) Explain(2);
    } else if (IsNear(*ship)) Explain(1);
}

bool HUDIce::IsNear(const ActorLogicBoat& ship) {
    constexpr float Near = 30;  // metres: farther than guns reach, so that it can be read
    return std::ranges::any_of(ActorDataBoat::_pListBoats(), [&](const Ref<ActorLogicBoat>& other) {
        return GunSights::IsIcy(ship, *other) && Distance(other->_pPosition(), ship._pPosition()) < Near;
    });
}

void HUDIce::Explain(int times) {
    if (_timesExplained >= times) return;
    _timesExplained = times;
    const std::string name = PowerUpCatalogue::Of(ePowerUp::ICE)._pNameLocalised();
    MatchDisplay::Get()->ShowWarning(
        "", Format(LocalisationFacade::Instance().GetString("ADVICE.ICE"), "<color=#FFC83D>" + name + "</color>"), 4);
}
