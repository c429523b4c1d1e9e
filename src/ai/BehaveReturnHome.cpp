/*
 * Sets off as soon as the brain has a home other than zero, and on arrival either returns the
 * actor or hands over to the default.
 */
#include "ai/BehaveReturnHome.h"

#include "actors/ActorLogicBase.h"
#include "ai/BrainActorBase.h"

void BehaveReturnHome::OnUpdate() {
    BrainActorBase& brain = *_pBrain();
    if (!_pIsUnderWay()) {
        if (brain._pHomePosition() != Vec3()) SetOff(brain._pHomePosition());
        return;
    }
    if (!HasArrived()) return;
    if (_destroyOnArrival) return _pActorLogic()->ReturnActor();
    Finish();
    // This number pushes nothing itself but sets the move stack back to its default.
    brain.PushBehaviour(eBehaviourCore::USE_DEFAULT, eBType::MOVE);
}
