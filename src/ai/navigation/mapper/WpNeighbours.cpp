/*
 * Sorts places into a flat grid by x and z and finds those near a point or a line. Add copies
 * position and radius into the grid, and Remove relies on the position being unchanged since. Near
 * visits the cells in reach, then measures each entry in all three dimensions.
 */
#include "ai/navigation/mapper/WpNeighbours.h"

#include <algorithm>

void WpNeighbours::Add(Wp& wp) {
    const Entry entry{&wp, wp._pPosition(), wp._pRadius()};
    _largest = std::max(_largest, entry.radius);
    _cells[Key(CellOf(entry.place.x), CellOf(entry.place.z))].push_back(entry);
}

void WpNeighbours::Remove(Wp& wp) {
    const Vec3 place = wp._pPosition();
    std::erase_if(_cells[Key(CellOf(place.x), CellOf(place.z))], [&](const Entry& entry) { return entry.wp == &wp; });
}

std::vector<Wp*> WpNeighbours::Near(Vec3 from, Vec3 to, float radius) const {
    const Vec3 way = to - from;
    const auto distance = [&](Vec3 place) {
        const float share = way == Vec3() ? 0 : std::clamp(Dot(place - from, way) / way.LengthSqr(), 0.f, 1.f);
        return Distance(place, from + way * share);
    };
    std::vector<std::pair<float, Wp*>> found;
    // Remove does not lower the largest radius, so the search may be too wide but misses nothing.
    const float reach = radius + _largest;
    for (int x = CellOf(std::min(from.x, to.x) - reach); x <= CellOf(std::max(from.x, to.x) + reach); ++x)
        for (int z = CellOf(std::min(from.z, to.z) - reach); z <= CellOf(std::max(from.z, to.z) + reach); ++z) {
            const auto cell = _cells.find(Key(x, z));
            if (cell == _cells.end()) continue;
            for (const Entry& entry : cell->second)
                if (const float away = distance(entry.place); away <= radius + entry.radius)
                    found.emplace_back(away, entry.wp);
        }
    // Equal distances are ordered by id, which keeps the result repeatable.
    std::ranges::sort(found, {}, [](const auto& near) { return std::pair(near.first, near.second->_uId); });
    std::vector<Wp*> wps;
    for (const auto& [away, wp] : found) wps.push_back(wp);
    return wps;
}
