/*
 * Ties a job to the facade for as long as it lives: creation queues it and destruction takes it
 * out. In between, the state tells the manager whether the job has begun or finished.
 */
#include "engine/core/InitialisationObject.h"

#include "engine/core/InitialisationFacade.h"

DESCRIBE(InitialisationObject, Component, _initDepends)

std::string InitialisationObject::_pName() const { return Object().Name; }

void InitialisationObject::AddInitialisationDependency(const Ref<InitialisationObject>& newDep) {
    if (std::find(_initDepends.begin(), _initDepends.end(), newDep) != _initDepends.end()) return;
    // The warning does not stop the dependency from being stored.
    if (_currentState == InitialisationState::FINISHED)
        Log::Warning(
            "[InitialisationObject] Adding dependency: New dependency will have no effect because initialisaion has "
            "already finished",
            this);
    _initDepends.push_back(newDep);
}

bool InitialisationObject::TryStart() {
    startInitialising();
    return _currentState != InitialisationState::WAITING_TO_START;
}

void InitialisationObject::OnCreated() {
    const auto facade = InitialisationFacade::_pInstance();
    if (!facade) return;
    facade->addToQueue(this);
    _currentState = InitialisationState::WAITING_TO_START;
}

void InitialisationObject::OnDestroyed() {
    // Set before leaving the queue, so that _pIsFinished already answers true while the facade
    // removes the job.
    _currentState = InitialisationState::FINISHED;
    if (InitialisationFacade::_pExists()) InitialisationFacade::_pInstance()->removeFromQueue(this);
}
