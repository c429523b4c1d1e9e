/*
 * Turns an actor towards its target in OnUpdate and asks the brain for an attack in OnFixedUpdate,
 * once the actor faces the target closely enough. Both behaviours take the target from the brain;
 * melee also needs it within range.
 */
#include "ai/BehaveAttackCore.h"

#include "actors/ActorLogicBase.h"
#include "ai/BrainActorBase.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"

namespace {

void FaceTarget(BrainActorBase& brain) {
    brain._pActorLogicOwner()->_pForward((brain._pTargetInfo()._positionTarget - brain._pOurPos()).Normalised());
}

}  // namespace

void BehaveAttackMeleeCore::OnUpdate() {
    if (!_pBrain()->_pHasAttacksRanged() && _pBrain()->_pHasTargetValid()) FaceTarget(*_pBrain());
}

void BehaveAttackMeleeCore::OnFixedUpdate() {
    BrainActorBase& brain = *_pBrain();
    const TargetInfo& target = brain._pTargetInfo();
    const Vec3 forward = brain._pOurForward();
    // Height is left out: x and z must each agree to about 0.15.
    const bool isFacing = GlobalDefines::IsApproximately(target._dirToTarget.x, forward.x, 0.15f) &&
                          GlobalDefines::IsApproximately(target._dirToTarget.z, forward.z, 0.15f);
    if (!brain._pHasTargetValid() || target._distToTarget > _rangeMelee || !isFacing) return;
    // The pause of 3 seconds holds only on the way. At its destination it asks in every physics
    // step that passes the checks above.
    if (!brain._pIsAtCurrentDestination() && Time::Now() - _timeOfLastRequest < _movingAttackDelay) return;
    _timeOfLastRequest = Time::Now();
    brain.RequestAttack(Random::Int(1, _numMeleeAttacks));
}

bool BehaveAttackRangedCore::_pMayAttack() const {
    return !_pActorLogic()->_pIsPlayer() && _pBrain()->_pHasTargetValid();
}

void BehaveAttackRangedCore::OnUpdate() {
    if (_pMayAttack()) FaceTarget(*_pBrain());
}

void BehaveAttackRangedCore::OnFixedUpdate() {
    // 25 degrees to either side of forward, a cone of 50 in all.
    if (_pMayAttack() && Angle(_pBrain()->_pTargetInfo()._dirToTarget, _pBrain()->_pOurForward()) <= _cFireAngle)
        _pBrain()->RequestAttack(1);
}
