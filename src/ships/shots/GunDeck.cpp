#include "ships/shots/GunDeck.h"

#include <cmath>

#include "runtime/core/SceneObject.h"
#include "ships/ActorLogicBoat.h"
#include "ships/shots/Cannon.h"

DESCRIBE(GunDeck, Component)

void GunDeck::OnCreation() {
    _ship = Object().GetAbove<ActorLogicBoat>();
    _abeam = transform().LocalEuler().y;
}

void GunDeck::EachFrame() {
    if (!_ship || !_ship->_pIsInUse()) return;
    const float way = _ship->_pAssignedToBotUser() ? Cannon::MOST_INERTIA : Cannon::_pInertia(*_ship).Length();
    const float astern = std::asin(way) / DegreesToRadians;
    transform().SetLocalEuler({0, DeltaAngle(0, _abeam) < 0 ? _abeam - astern : _abeam + astern, 0});
}
