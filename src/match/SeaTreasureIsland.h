// A treasure island without a way ashore: ships that reach it are held there. Whoever wants one raises it.
#pragma once

#include <array>
#include <set>

#include "match/RisingIsland.h"

class Collider;

class SeaTreasureIsland : public RisingIsland {
    DESCRIBED(SeaTreasureIsland)
public:
    void EachFrame() override;

protected:
    void OnRaise() override;
    void OnSink() override;

private:
    float _collisionRadius = 6;  // authored, metres

    std::array<Ref<Collider>, 16> _collisions;
    std::set<int> _arrivedBoats;  // their actors
};
