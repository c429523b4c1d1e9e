// Makes a start-up job of a component that has another base.
#pragma once

#include "engine/core/InitialisationObject.h"

// Stands beside the component that does the work.
class InitialisationProxy : public InitialisationObject {
    DESCRIBED(InitialisationProxy)
public:
    class ITarget {
    public:
        virtual ~ITarget() = default;
        virtual InitialisationState _pInitialisationState() const { return _initialisationState; }
        virtual void _pInitialisationState(InitialisationState state) { _initialisationState = state; }
        // Begins the work and sets the state, as a start-up job does.
        virtual void OnStartInitialising() = 0;
        virtual InitialisationState OnUpdateInitialising() = 0;

    protected:
        InitialisationState _initialisationState = InitialisationState::WAITING_TO_START;
    };

    // Whether a proxy beside the component has it as its target.
    static bool IsProxied(const Component& component);

    // Not without a fitting target, nor switched off.
    bool _pCanInitialise() const override;

protected:
    void OnCreated() override;
    void OnDestroyed() override;
    void startInitialising() override;
    InitialisationState updateInitialisation() override;

private:
    Ref<Component> _targetScript;  // authored
    Ref<ITarget> _target;
};
