// Base of start-up jobs: components that each do one piece of set-up over one or more frames.
#pragma once

#include <vector>

#include "engine/core/JobManager.h"
#include "runtime/core/Component.h"

enum class InitialisationState { WAITING_TO_START = 0, INITIALISING = 1, FINISHED = 2 };
DESCRIBE_ENUM(InitialisationState, WAITING_TO_START, INITIALISING, FINISHED)

class InitialisationObject : public Component, public JobManager::IJob {
    DESCRIBED(InitialisationObject)
public:
    InitialisationState _pInitialisationState() const { return _currentState; }
    // Counts from the next time the job is handed to the facade.
    void AddInitialisationDependency(const Ref<InitialisationObject>& newDep);
    const std::vector<Ref<InitialisationObject>>& _pInitDepends() const { return _initDepends; }

    std::string _pName() const override;
    bool TryStart() override;
    void Tick() override { _currentState = updateInitialisation(); }
    bool _pIsFinished() const override { return _currentState == InitialisationState::FINISHED; }

    void OnCreation() final { OnCreated(); }
    void OnDestruction() final { OnDestroyed(); }

    // False: it is no job, and nothing waits for it.
    virtual bool _pCanInitialise() const { return true; }

protected:
    virtual void OnCreated();
    virtual void OnDestroyed();
    // Begins the work: sets the state to INITIALISING, or to FINISHED when it is done at once. A job that leaves the
    // state alone is asked again in the next frame.
    virtual void startInitialising() {}
    // Each frame while it initialises: the new state.
    virtual InitialisationState updateInitialisation() { return _currentState; }

    InitialisationState _currentState = InitialisationState::WAITING_TO_START;

private:
    std::vector<Ref<InitialisationObject>> _initDepends;  // authored: what must finish before this one starts
};
