// What a newcomer hears of the storm and of what mends his ship, each when he first needs it.
#pragma once

#include "persistence/ControllerDataReloader.h"
#include "runtime/core/Component.h"

// Once each, in his first real battles; remembered in the save slot.
class FirstDangers : public Component, public iReloadableObj {
    DESCRIBED(FirstDangers)
public:
    static constexpr const char *KEY_STORM = "StormTold", *KEY_HEALTH = "HealthTold";

    void ReloadData() override;
    void OnCreation() override;
    void EachFrame() override;

private:
    bool _isStormTold = false, _isHealthTold = false;
};
