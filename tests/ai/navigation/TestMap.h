// A map of waypoints for tests, loaded as in the game.
#pragma once

#include "ai/navigation/WpMaps.h"

class TestMap {
public:
    struct Way {
        uint32_t from, to;
        eLinkType type = eLinkType::WALK;
        bool isBothWays = true;
    };

    // Places are known by their index. Kept below an island of its own.
    TestMap(const std::vector<Vec3>& places, const std::vector<Way>& ways, const std::string& actorType = "Hopper");
    // Places at random over that many metres, each linked to the nearest ones in reach, with some jumps and falls.
    static TestMap Random(int count, float size);

    WpMap& operator*() const { return *maps->GetMapForActorType(_actorType); }
    WpMap* operator->() const { return &**this; }

    Ref<WpMaps> maps;

private:
    std::string _actorType;
};
