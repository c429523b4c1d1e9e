// What the sea of an arena throws in. The host decides when and where, and all machines start it.
#pragma once

#include <vector>

#include "engine/core/ControllerBase.h"

// At most one in an arena.
class BaseEnvironmentHazard : public ControllerBase<BaseEnvironmentHazard> {
    DESCRIBED(BaseEnvironmentHazard)
public:
    int GetSpawnPoint() const;  // one by chance; -1: there are none
    virtual void StartHazard(int indexSpawnPoint) = 0;

protected:
    Ref<Transform> SpawnPoint(int index) const;  // none for an index that there is not
    Vec3 PlaceOf(int index) const;               // then the middle of the sea

    std::vector<Ref<Transform>> _spawnPoints;  // authored
};
