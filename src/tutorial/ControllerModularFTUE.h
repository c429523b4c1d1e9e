// Not built yet: the tutorial, in modules of which one at a time runs.
#pragma once

#include <string>

#include "runtime/core/Referable.h"

class ControllerModularFTUE : public Referable {
public:
    static const Ref<ControllerModularFTUE>& _pInstance() { return _instance; }

    // Leaves the running module, for good unless it returns to the queue.
    virtual void ExitCurrentFtue(bool returnToQueue) = 0;

    // What the bot of the first match sails with.
    static inline std::string _coreFtueEnemyShip = "Ship01_Huntmaster", _coreFtueEnemyCrew1 = "Crew11_AstroNautical",
                              _coreFtueEnemyCrew2 = "Crew08_Sparky";

protected:
    static inline Ref<ControllerModularFTUE> _instance;
};
