/*
 * Forwards the start-up calls of a job to the target component. The target keeps a state of its
 * own, which the proxy copies after the start and then takes from each update.
 */
#include "engine/core/InitialisationProxy.h"

#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(InitialisationProxy, InitialisationObject, _targetScript)

bool InitialisationProxy::IsProxied(const Component& component) {
    for (const auto* proxy : component.Object().GetAll<InitialisationProxy>())
        if (proxy->_targetScript == &component) return true;
    return false;
}

// Casts _targetScript afresh, because _target is empty until OnCreated has run, and another job
// that depends on this one may cause the question earlier.
bool InitialisationProxy::_pCanInitialise() const { return Object().IsActive() && _targetScript.As<ITarget>(); }

void InitialisationProxy::OnCreated() {
    if (!_targetScript) {
        Log::Warning("[InitialisationProxy] No target script", this);
        return;
    }
    _target = _targetScript.As<ITarget>();
    if (!_target) {
        Log::Error("[InitialisationProxy] Target script '" + ToText(*_targetScript) +
                   "' does not implement ITarget interface");
        return;
    }
    _target->_pInitialisationState(InitialisationState::WAITING_TO_START);
    InitialisationObject::OnCreated();
}

void InitialisationProxy::OnDestroyed() {
    if (_target) _target->_pInitialisationState(InitialisationState::FINISHED);
    InitialisationObject::OnDestroyed();
}

void InitialisationProxy::startInitialising() {
    if (!_target) return;
    _target->OnStartInitialising();
    // A target that is still waiting makes TryStart answer false, so it is asked to start again
    // later.
    _currentState = _target->_pInitialisationState();
}

InitialisationState InitialisationProxy::updateInitialisation() {
    return _target ? _target->OnUpdateInitialising() : _currentState;
}
