#include "ui/hud/HUDFindPointer.h"

#include "engine/core/ViewExtensions.h"
#include "progression/PowerUp.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/pickups/PowerUpLook.h"

DESCRIBE(HUDFindPointer, HUDPointer, _imgIcon)

Ref<PickupBoatPowerUp> HUDFindPointer::FindNearest() {
    const Ref<ActorLogicBoat> ship = ActorDataBoat::FindLocalPlayerBoat();
    if (!ship) return nullptr;
    const auto away = [&](const PickupBoatPowerUp* find) {
        return Distance(find->transform().Position(), ship->_pPosition());
    };
    auto finds = SceneObject::FindAll<PickupBoatPowerUp>();
    std::erase_if(finds, [](const PickupBoatPowerUp* find) { return !find->_pCanBeTaken(); });
    const auto nearest = std::ranges::min_element(finds, {}, away);
    return nearest == finds.end() ? nullptr : Ref<PickupBoatPowerUp>(*nearest);
}

// One that is taken meanwhile gives way to the next.
void HUDFindPointer::EachFrame() {
    if (!_find || !_find->_pCanBeTaken()) _find = FindNearest();
    if (!_find) return;
    _pWorldPositionToPointAt(_find->transform().Position());
    Extensions::SetSpriteIfChanged(*_imgIcon, PowerUpCatalogue::Of(_find->_pTypePowerUp())._icon);
}
