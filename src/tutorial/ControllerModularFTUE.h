// Not built yet: the tutorial, in modules of which one at a time runs.
#pragma once

#include "runtime/core/Enum.h"
#include "runtime/core/Referable.h"

class ControllerModularFTUE : public Referable {
public:
    enum class eModularFtueIds {
        MODFTUE_BR = 0,
        MODFTUE_HOME = 1,
        MODFTUE_TROPHY = 2,
        MODFTUE_UPGRADE = 3,
        MODFTUE_SHIP_UPGRADE = 4,
        MODFTUE_FREESAIL_WELCOME = 5,
        MODFTUE_FREESAIL_MINI_MAP = 6,
        MODFTUE_FREESAIL_DOCK_TREASURE = 7,
        MODFTUE_FREESAIL_CHEST_ISLAND_COLLECT = 8,
        MODFTUE_FREESAIL_ATTACKED = 9,
        MODFTUE_FREESAIL_SINK_ENEMY = 10,
        MODFTUE_FREESAIL_COLLECT_LOOT = 11,
        MODFTUE_FREESAIL_SHOP = 12,
        MODFTUE_FREESAIL_ISLAND_RISE = 13,
        MODFTUE_FREESAIL_ISLAND_RUN = 14,
        MODFTUE_FREESAIL_ISLAND_WIN = 15,
        MODFTUE_FREESAIL_FINISH = 16,
        MODFTUE_PLAY_BR = 17,
        MODFTUE_BR_POWERUP = 18,
        MODFTUE_COUNT = 19,
        NONE = 20
    };

    static const Ref<ControllerModularFTUE>& _pInstance() { return _instance; }

    virtual bool HasCompletedFtue(eModularFtueIds /*id*/) const { return false; }
    virtual eModularFtueIds _pCurrentFtue() const { return eModularFtueIds::NONE; }

protected:
    static inline Ref<ControllerModularFTUE> _instance;
};
