// Strews gold and trophies on the water.
#pragma once

#include "ships/pickups/PickupBoat.h"

class ControllerCoinTrophySeaPickups : public Component {
    DESCRIBED(ControllerCoinTrophySeaPickups)
public:
    // In a ring; never on land or outside the battle area.
    void SpawnCoins(int number, Vec3 position) { Spawn(ePooledTypeLocal::LOCAL_SEA_COIN, 5, number, position); }
    void SpawnTrophies(int number, Vec3 position) { Spawn(ePooledTypeLocal::LOCAL_SEA_TROPHY, 3, number, position); }
    void CleanUpPools();

    // Places round the middle, 360 at most.
    static std::vector<Vec3> Ring(Vec3 middle, float radius, int number);
    // Whether land, or something that stands on it, lies below the point.
    static bool IsOnLand(Vec3 position, float offsetHeight);

    void OnDestruction() override { CleanUpPools(); }

private:
    void Spawn(ePooledTypeLocal type, float radius, int number, Vec3 middle);

    float _raycastOffsetHeight = 5;  // authored, metres

    std::vector<Ref<PickupBase>> _spawned;
};
