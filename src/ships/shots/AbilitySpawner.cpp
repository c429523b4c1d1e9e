/*
 * Runs an ability object that sits on its owner's ship, keeps facing the target and acts when its
 * animation says so. Subclasses start it with Begin, then call Fire for a tracking shot or Blast
 * for a cone of damage. Goes checks both ships at the start and in each frame, and ends the run
 * through OnAnimTrigEnd, which puts the object back into its pool or destroys it.
 */
#include "ships/shots/AbilitySpawner.h"

#include "actors/eDamageType.h"
#include "net/pools/PoolHubLocal.h"
#include "presentation/audio/SoundFacade.h"
#include "progression/Ability.h"
#include "progression/GameData.h"
#include "runtime/animation/StateMachine.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/shots/NetworkCannonBallSeeker.h"

DESCRIBE(AbilitySpawner, Component, _transSpawn, OnAnimTrigStart, OnAnimTrigEnd)

void AbilitySpawner::OnCreation() { _anims = Object().Get<StateMachine>(); }
Transform& AbilitySpawner::_pTransSpawn() const { return _transSpawn ? *_transSpawn : transform(); }

bool AbilitySpawner::Begin(const Ref<ActorVisualBoat>& owner, const Ref<ActorVisualBoat>& target, eAbility ability,
                           const char* trigger) {
    _boatOwner = owner;
    _boatTarget = target;
    _abilityData = GameData::_pInstance() ? GameData::_pInstance()->GetAbilityDataByInternalId(ability) : nullptr;
    // A trigger without a state machine is refused as well: no animation would ever end the run.
    if (!owner || !target || (trigger && !_anims)) {
        Log::Warning(Name() + " - invalid data, pooled insance will be left hanging.", this);
        OnAnimTrigEnd();
        return false;
    }
    _inUse = true;
    // Must be cleared before Goes is asked, which would otherwise accept a sunk ship because of
    // the last run's shot.
    _hasFired = false;
    if (!_abilityData) OnAnimTrigEnd();
    if (!_abilityData || !Goes()) return false;
    Root().transform().SetParent(&owner->transform());
    Root().transform().SetLocalPosition({});
    FaceTarget();  // its first smoke comes out in this frame
    Root().SetActive(true);
    Object().SetActive(true);
    if (trigger) _anims->SetTrigger(trigger);
    return true;
}

bool AbilitySpawner::Goes() {
    if (!_inUse) return false;
    const auto isThere = [this](const Ref<ActorVisualBoat>& ship) {
        // Before the shot both ships must be alive. After it a sunk ship will do as long as it is
        // in use, so that the animation can finish.
        return ship && ship->_pIsInUse() && (_hasFired || ship->_pIsAlive());
    };
    if (isThere(_boatOwner) && isThere(_boatTarget)) return true;
    OnAnimTrigEnd();
    return false;
}

void AbilitySpawner::EachFrame() {
    if (Goes()) FaceTarget();
}
void AbilitySpawner::FaceTarget() {
    Vec3 way = _boatTarget->_pTargetPos() - _boatOwner->_pTargetPos();
    // Height is dropped, so it turns only about the vertical axis and stays upright when the ships
    // are not level.
    way.y = 0;
    transform().SetForward(way.Normalised());
}

void AbilitySpawner::OnAnimTrigEnd() {
    _inUse = false;
    // Let go of the ship first, so that the object does not go into the pool as its child.
    Root().transform().SetParent(nullptr);
    if (_anims) _anims->SetTrigger(ANIMTRIG_RESET);
    // Only the root goes back to the pool, so an object below it is switched off here; Begin
    // switches both on again.
    if (&Root() != &Object()) Object().SetActive(false);
    if (!PoolHubLocal::_pExists() || !PoolHubLocal::_pInstance()->ReturnInstance(Root().Id(), PoolType()))
        Destroy(Root());
}

void AbilitySpawner::Fire(eCannonBallType type, int damageType, float amount, Vec3 from) {
    // Set even when the pool has no shot to give: from here on a sinking ship no longer breaks off
    // the animation.
    _hasFired = true;
    if (auto* const shot = PoolHubLocal::Take<NetworkCannonBallSeeker>(ePooledTypeLocal::NETWORK_CANNONBALL_SEEKER))
        shot->SetUpAndTrack(from, type, damageType, amount, _boatOwner.Get(), _boatTarget.Get());
}

void AbilitySpawner::PlaySound(const char* soundGroup) const {
    const bool isSeen = _boatOwner->_pIsInCameraViewPart() || _boatTarget->_pIsInCameraViewFull();
    if (isSeen) SoundFacade::PlayOneShotSFX(soundGroup, Ref<Transform>(_pTransSpawn()));
}

void AbilitySpawner::Blast() {
    _hasFired = true;
    // The cosine of 45 degrees: a ship 30 degrees off the bow gives 0.87 and is hit, one at 60
    // degrees gives 0.5 and is not.
    constexpr float DotHitCone = 0.7071f;  // 45 degrees to each side
    const float range = _abilityData ? _abilityData->_pUniqueData() : 0;
    // A range of 0 also stands for missing ability data, so this guards the division and the uses
    // of _abilityData below.
    if (!_boatOwner || _boatOwner->_pIsDead() || range == 0) return;
    const Vec3 centre = _boatOwner->_pPosition();
    for (const ActorBoatInRange& found :
         ActorDataBoat::GetAllBoatsWithinRange(centre, range, true, {_boatOwner->_pIdActor()})) {
        ActorLogicBoat* const ship = found._actorLogicBoat.Get();
        // Each machine runs its own copy of this blast and hurts only the ships it simulates, so
        // no ship is hurt once per machine.
        if (!ship || !ship->_pIsInUse() || !ship->_pIsLocalActor() || ship->_pIsImmuneToDamage() ||
            Dot(transform().Forward(), found._dirFromPosToThis) < DotHitCone)
            continue;
        const float share = Clamp01(found._dist / range);
        ship->TakeDamage(share * _abilityData->_pUniqueData2(), ship->_pTargetPos(), -found._dirFromPosToThis,
                         _boatOwner->_pIdActor(), false, int(eDamageTypeProject::BLUNDERBUSS));
        ship->_pKnockbackPos(centre + found._dirFromPosToThis * (share * _abilityData->_pUniqueData3()));
    }
}
