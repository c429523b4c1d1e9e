/*
 * While a match is running, moves this machine's ships towards the middle a little each frame, if
 * they are between the eye and the outer edge. The end of the whirl's clip switches the object
 * off.
 */
#include "hazards/Env_Tornado.h"

#include "engine/core/AnimationEventForwarder.h"
#include "match/ControllerNetworkGame.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(Env_Tornado, Component, _aoeRadiusMin, _aoeRadiusMax, _pullVelocity, _tornadoAnimEventForwarder)

void Env_Tornado::OnCreation() {
    if (_tornadoAnimEventForwarder)
        _tornadoAnimEventForwarder->_OnComplete.Add(this, &Env_Tornado::TornadoAnim_OnComplete);
}

void Env_Tornado::TornadoAnim_OnComplete() { Object().SetActive(false); }

void Env_Tornado::EachFrame() {
    const Ref<ControllerNetworkGame>& game = ControllerNetworkGame::_pInstance();
    if (!game || !game->_pGameStarted() || game->_pTreasureIslandRising()) return;
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats()) TryApplyForceToBoat(ship);
}

void Env_Tornado::TryApplyForceToBoat(const Ref<ActorLogicBoat>& ship) {
    if (!ship || ship->_pIsDead() || !ship->_pIsLocalActor() || !ship->_pIsInUse() ||
        ship->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::DOCKED_WITH_ISLAND) || ship->_pKnockbackPos() != Vec3())
        return;
    Vec3 way = transform().Position() - ship->_pPosition();
    // Height is left out of both the distance and the pull, so a ship is only moved level.
    way.y = 0;
    const float distance = way.Length();
    // With equal radii no distance passes, so the division below never meets a zero.
    if (distance < _aoeRadiusMin || distance >= _aoeRadiusMax) return;
    // The way is not normalised, so distance counts too. With radii 10 and 30 and a pull of 0.5, a
    // ship at 10 moves 10 * 1 * 0.5 = 5 metres a second, one at 25 moves 25 * 0.25 * 0.5, about
    // 3.1.
    const float share = (_aoeRadiusMax - distance) / (_aoeRadiusMax - _aoeRadiusMin);
    ship->_pPosition(ship->_pPosition() + way * (share * _pullVelocity * Time::Delta()));
}
