// Where runners wait for the start.
#pragma once

#include "engine/core/ControllerBase.h"

class StartingGrid : public ControllerBase<StartingGrid> {
    DESCRIBED(StartingGrid)
public:
    Ref<Transform> GetSpawnPointFromPlayerIndex(int index) const;  // or none

protected:
    bool TakesPlaceOf(StartingGrid&) override { return true; }

private:
    std::vector<Ref<Transform>> _spawnLocations;  // authored; the first starts in front
};
