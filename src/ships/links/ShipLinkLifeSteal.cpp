/*
 * Moves health from the target to the owner in each frame that the link is valid, even while the
 * chain is still growing. The constructor takes rate and duration from the ability; without one
 * the rate stays 0 and the link ends after a second. Each ship's health is changed only where that
 * ship is local.
 */
#include "ships/links/ShipLinkLifeSteal.h"

#include "actors/eDamageType.h"
#include "progression/Ability.h"
#include "progression/GameData.h"
#include "runtime/core/Time.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"

ShipLinkLifeSteal::ShipLinkLifeSteal(ActorVisualBoat* boatOwner, ActorVisualBoat* boatTarget)
    : ShipLinkVisible(boatOwner, boatTarget) {
    _heightAboveTarget = HEIGHT_ABOVE_TARGETPOS;
    _allignTipToTargetOnConnect = true;
    const Ref<Ability> ability =
        GameData::_pInstance() ? GameData::_pInstance()->GetAbilityDataByInternalId(eAbility::LIFESTEAL) : nullptr;
    if (!ability) return;
    _lifePerSec = ability->_pUniqueData2();
    _secondsLeft += ability->_pTimeActive();
}

void ShipLinkLifeSteal::Update() {
    _secondsLeft -= Time::Delta();
    ShipLinkVisible::Update();
    if (!_pIsValid()) return;
    const float amount = _lifePerSec * Time::Delta();
    ActorLogicBoat &taker = *_boatOwner->_pActorLogicBoat(), &giver = *_boatTarget->_pActorLogicBoat();
    if (taker._pIsLocalActor()) taker._pHealth(taker._pHealth() + amount);
    if (!giver._pIsLocalActor() || giver._pIsDead()) return;
    // With 2 health left, an amount of 1.5 is subtracted, but one of 2 goes through TakeDamage,
    // which is given the taker's id.
    if (amount < giver._pHealth()) giver._pHealth(giver._pHealth() - amount);
    else
        giver.TakeDamage(amount, giver._pTargetPos(), Vec3::Up(), taker._pIdActor(), false,
                         int(eDamageTypeCore::DEFAULT));
}
