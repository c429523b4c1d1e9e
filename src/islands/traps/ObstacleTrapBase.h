// An obstacle that can be started and stopped.
#pragma once

#include "islands/traps/ObstacleBase.h"
#include "runtime/core/Transform.h"

// Keeps whether a trap is running, and ties that to activation: it may start by itself when
// activated, and is stopped on deactivation. Derived traps extend StartOperation and StopOperation
// and must call these, or _pActive stays as it was.
class ObstacleTrapBase : public ObstacleBase {
    DESCRIBED(ObstacleTrapBase)
public:
    static constexpr const char *ANIMBOOL_GO = "Go", *ANIMBOOL_GO_LONG = "GoLong", *ANIMTRIG_RESET = "Reset",
                                *ANIMTRIG_ATTACK = "Attack";

    bool _pActive() const { return _active; }
    Transform& _pTransOrigin() const { return _transOrigin ? *_transOrigin : transform(); }
    Vec3 _pPosOrigin() const { return _pTransOrigin().Position(); }

    virtual void StartOperation() { _active = true; }
    virtual void StopOperation() { _active = false; }

    void OnActivation() override {
        if (_startOnEnable) StartOperation();
    }
    // Comes even if the trap was never started, so an override of StopOperation must bear a stop
    // without a start.
    void OnDeactivation() override { StopOperation(); }

private:
    // Authored.
    bool _startOnEnable = false;
    Ref<Transform> _transOrigin;  // from where it strikes; none: where it stands

    bool _active = false;
};
