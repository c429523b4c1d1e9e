/*
 * Pulls the target towards the owner once the chain has reached it. Update then lowers the arch,
 * counts the time attached and renews the knockback position each frame, since the owner may move.
 * Clear takes that position back, also when the link is destroyed.
 */
#include "ships/links/ShipLinkWeighAnchor.h"

#include "runtime/core/Time.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"

int ShipLinkWeighAnchor::_pNumChainLinks() const {
    // Ships 7.2 metres apart give 8; the lower bound of 1 covers ships in the same spot.
    return std::max(int(std::ceil(Distance(_boatOwner->_pPosition(), _boatTarget->_pPosition()) / DIST_EACH_LINK)), 1);
}

void ShipLinkWeighAnchor::Update() {
    if (_pFinished()) return;
    if (_pLinkComplete()) _archHeightCurrent = MoveTowards(_archHeightCurrent, 0, SPEED_CHAIN_TIGHTEN * Time::Delta());
    ShipLinkVisible::Update();
    if (!_pIsValid()) _timerAttached = TIME_ATTACHED;
    if (_pFinished() || !_pLinkComplete()) return;
    _timerAttached += Time::Delta();
    if (_pFinished()) return Clear();
    ActorLogicBoat& caught = *_boatTarget->_pActorLogicBoat();
    const Vec3 place = _boatOwner->_pPosition();
    // With the owner at x = 0 and the target at x = 20, the goal is x = 5.
    if (caught._pIsLocalActor() && !caught._pHasIslandCollision())
        caught._pKnockbackPos(place + (_boatTarget->_pPosition() - place).Normalised() * DIST_OFFSET_TARGET);
}

void ShipLinkWeighAnchor::Clear() {
    ShipLinkVisible::Clear();
    if (_boatTarget && _boatTarget->_pActorLogicBoat()) _boatTarget->_pActorLogicBoat()->_pKnockbackPos({});
}
