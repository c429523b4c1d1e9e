/*
 * Runs the common part of a behaviour's life: the tick methods check whether it may run and then
 * call its hooks, while Pause, UnPause and Shutdown change the state that this check reads.
 */
#include "ai/BehaveBase.h"

#include "actors/ActorLogicBase.h"
#include "ai/BrainActorBase.h"
#include "runtime/core/Time.h"

void BehaveBase::_pBrain(BrainActorBase* value) { _brain = value; }
ActorLogicBase* BehaveBase::_pActorLogicOfBrain() const { return _brain ? _brain->_pActorLogicOwner() : nullptr; }
// The actor is used unchecked after _pIsValid, so an override of that must still make sure there
// is one.
bool BehaveBase::_pShouldUpdate() const { return !_paused && _pIsValid() && _pActorLogicOfBrain()->_pIsAlive(); }
int BehaveBase::_pAllegiance() const { return _brain ? _brain->_pAllegiance() : 0; }

Vec3 BehaveBase::_pPosition() const {
    const ActorLogicBase* const actor = _pActorLogic();
    return actor ? actor->_pPosition() : Vec3();
}
Vec3 BehaveBase::_pForward() const {
    const ActorLogicBase* const actor = _pActorLogic();
    return actor ? actor->_pForward() : Vec3::Forward();
}
Vec3 BehaveBase::_pRight() const {
    const ActorLogicBase* const actor = _pActorLogic();
    return actor ? actor->_pRight() : Vec3::Right();
}

void BehaveBase::Finish() {
    if (_brain) _brain->PopBehaviour(_pBehaviourType(), _type);
}

void BehaveBase::Tick() {
    if (!_pShouldUpdate()) return;
    _ourPosLast = _ourPosCurrent;
    _ourPosCurrent = _brain->_pOurPos();
    _ourForward = _brain->_pOurForward();
    _timerActiveSession += Time::Delta();
    _timerActiveCumulative += Time::Delta();
    OnUpdate();
}
void BehaveBase::PhysicsTick() {
    if (_hasFixedUpdate && _pShouldUpdate()) OnFixedUpdate();
}
void BehaveBase::LateTick() {
    if (_hasLateUpdate && _pShouldUpdate()) OnLateUpdate();
}

void BehaveBase::Pause() {
    _paused = true;
    OnPause();
}
void BehaveBase::UnPause() {
    // Only the session starts again; the cumulative time runs on until Shutdown.
    _timerActiveSession = 0;
    _paused = false;
    OnUnPause();
}
void BehaveBase::Shutdown() {
    // The hook comes first, while the stack, the timers and the brain, if there still is one, can
    // be read.
    OnShutdown();
    _paused = false;
    _brain = nullptr;
    _type = eBType::NUM_BTYPE;
    _timerActiveSession = _timerActiveCumulative = 0;
}
