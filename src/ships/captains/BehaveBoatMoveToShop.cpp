/*
 * Sails to the shop given by GoTo and finishes on arrival, or sooner when the pirate is ashore, no
 * chests are aboard or there is no shop.
 */
#include "ships/captains/BehaveBoatMoveToShop.h"

#include "islands/ControllerIslandShop.h"
#include "runtime/core/SceneObject.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

void BehaveBoatMoveToShop::InitialiseData() {
    BehaveBoatErrand::InitialiseData();
    _shopTarget = nullptr;
}

void BehaveBoatMoveToShop::GoTo(const Ref<ControllerIslandShop>& shop) {
    _shopTarget = shop;
    if (shop) _pPosDestination(shop->transform().Position());
}

void BehaveBoatMoveToShop::OnUpdate() {
    if (_pIsPirateAshore() || _actorBoatOwner->_pNumChests() <= 0 || !_shopTarget || _pIsAtDestination()) Finish();
}
