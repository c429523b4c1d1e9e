#include "debug/DeveloperKeys.h"

#include "actors/eDamageType.h"
#include "runtime/picture/Input.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(DeveloperKeys, Component)

void DeveloperKeys::EachFrame() {
    const bool sinks = Input::KeyPressed(Key::P), loads = Input::KeyPressed(Key::Y);
    ActorLogicBoat* const ship = sinks || loads ? ActorDataBoat::FindLocalPlayerBoat() : nullptr;
    if (!ship || ship->_pIsDead()) return;
    if (loads) ship->PickupDummyChests(1);
    if (sinks && !ship->_pIsImmuneToDamage())
        ship->TakeDamage(ship->_pHealth(), ship->_pTargetPos(), Vec3::Up(), -1, false, int(eDamageTypeCore::DEFAULT));
}
