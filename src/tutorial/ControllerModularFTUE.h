// Not built yet: the tutorial, in modules of which one at a time runs.
#pragma once

#include "runtime/core/Referable.h"

class ControllerModularFTUE : public Referable {
public:
    static const Ref<ControllerModularFTUE>& _pInstance() { return _instance; }

    // Leaves the running module, for good unless it returns to the queue.
    virtual void ExitCurrentFtue(bool returnToQueue) = 0;

protected:
    static inline Ref<ControllerModularFTUE> _instance;
};
