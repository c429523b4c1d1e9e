// Finds the places near to one, among many.
#pragma once

#include <unordered_map>

#include "ai/navigation/Wp.h"

class WpNeighbours {
public:
    explicit WpNeighbours(const WpList& wps) {
        for (const auto& wp : wps)
            if (wp) Add(*wp);
    }

    void Add(Wp& wp);
    void Remove(Wp& wp);  // before it moves, or is destroyed
    // Whose own round touches what is within the radius of a line, nearest first.
    std::vector<Wp*> Near(Vec3 from, Vec3 to, float radius) const;
    std::vector<Wp*> Near(Vec3 centre, float radius) const { return Near(centre, centre, radius); }

private:
    static constexpr float CELL = 1;  // metres
    struct Entry {
        Wp* wp;
        Vec3 place;
        float radius;
    };
    static int64_t Key(int x, int z) { return int64_t(x) << 32 | uint32_t(z); }
    static int CellOf(float along) { return int(std::floor(along / CELL)); }

    std::unordered_map<int64_t, std::vector<Entry>> _cells;
    float _largest = 0;  // radius
};
