/*
 * Sorts tracked components into square cells on the XZ plane, so that a range query only looks at
 * the cells it touches. OnCreation sizes the grid and must run before anything is tracked. Track
 * and Untrack add and remove targets, and EachFrame moves a limited number of them to the cell
 * they now stand in.
 */
#include "engine/physics/CollisionGrid.h"

#include <algorithm>

#include "engine/core/PlaneExtensions.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(CollisionGrid, Component, _areItemsStatic, _minimumArea, _cellSize)

void CollisionGrid::OnCreation() {
    // Rounded up to cover the far edge: a width of 10 with cells of 3 needs 4.
    _numCellsX = int(std::ceil(_minimumArea.width / _cellSize));
    _numCellsY = int(std::ceil(_minimumArea.height / _cellSize));
    _grid.resize(size_t(_numCellsX * _numCellsY));
}

CollisionGrid::Cell CollisionGrid::GetCoords(Vec3 position) const {
    // Converting a float beyond the range of int is undefined, hence the clamp. Rounding down puts
    // -0.5 in cell -1, outside the grid, where cutting would give cell 0.
    constexpr float Most = 1e9f;  // fits into a cell's number
    return {int(std::floor(Clamp((position.x - _minimumArea.x) / _cellSize, -Most, Most))),
            int(std::floor(Clamp((position.z - _minimumArea.y) / _cellSize, -Most, Most)))};
}

void CollisionGrid::Track(Component& target) { AddToGrid(_trackables.emplace_back(Trackable{target, std::nullopt})); }

void CollisionGrid::Untrack(const Component& target) {
    // Searches from the end and removes one entry, so a target tracked twice loses the later one.
    for (size_t i = _trackables.size(); i-- > 0;) {
        if (_trackables[i].target != &target) continue;
        RemoveFromGrid(_trackables[i]);
        _trackables.erase(_trackables.begin() + ptrdiff_t(i));
        return;
    }
    Log::Error(Format("Couldn't find {0} for {1}", "Trackable", ToText(target)), &target);
}

void CollisionGrid::AddToGrid(Trackable& trackable) {
    const Component& target = *trackable.target;
    const Cell cell = GetCoords(target.transform().Position());
    if (cell.x < 0 || cell.y < 0 || cell.x >= _numCellsX || cell.y >= _numCellsY) {
        Log::Error(Format("{0}.{1}(): Can't add to grid - target's grid coords ({2}, {3}) is out of grid range ({4}, "
                          "{5}) - target = {6}",
                          "CollisionGrid", "AddToGrid", cell.x, cell.y, _numCellsX, _numCellsY, ToText(target)),
                   &target);
        // The trackable stays listed without a cell.
        return;
    }
    ItemsAt(cell).push_back(trackable.target);
    // Set only once the target is in the list, since RemoveFromGrid relies on finding it there.
    trackable.cell = cell;
}

void CollisionGrid::RemoveFromGrid(Trackable& trackable) {
    if (!trackable.cell) return;
    auto& items = ItemsAt(*trackable.cell);
    items.erase(std::find(items.begin(), items.end(), trackable.target));
    trackable.cell.reset();
}

void CollisionGrid::EachFrame() {
    if (_areItemsStatic) return;
    // The index is kept between calls, so a long list is refreshed over several. Each turn erases
    // at most one entry, so the list cannot run empty inside the loop.
    for (size_t left = std::min(UPDATES_PER_SECOND, _trackables.size()); left-- > 0;) {
        if (_nextTrackableIdx >= _trackables.size()) _nextTrackableIdx = 0;
        Trackable& trackable = _trackables[_nextTrackableIdx];
        if (!trackable.target) {
            RemoveFromGrid(trackable);
            _trackables.erase(_trackables.begin() + ptrdiff_t(_nextTrackableIdx));
            // The next entry has moved into this index, which therefore stays.
            continue;
        }
        // No cell differs from any cell, so a target outside the grid is tried again at each
        // visit.
        if (trackable.cell != GetCoords(trackable.target->transform().Position())) {
            RemoveFromGrid(trackable);
            AddToGrid(trackable);
        }
        ++_nextTrackableIdx;
    }
}

const std::vector<Component*>& CollisionGrid::GetItemsInRange(Vec3 position, float radius) {
    // The result is a shared member that the next call overwrites, so callers must copy what they
    // want to keep.
    _dummyTrackablesList.clear();
    const Vec3 reach{radius, 0, radius};
    // With the area starting at 0 and cells of 3, x = 4 and radius 2 cover cells 0 to 2. The
    // distance test then drops items in the corners and those exactly at the radius.
    const Cell low = GetCoords(position - reach), high = GetCoords(position + reach);
    for (int x = std::max(low.x, 0); x <= std::min(high.x, _numCellsX - 1); ++x)
        for (int y = std::max(low.y, 0); y <= std::min(high.y, _numCellsY - 1); ++y)
            for (const Ref<Component>& item : ItemsAt({x, y}))
                if (item && Extensions::DistXZSqr(position, item->transform().Position()) < radius * radius)
                    _dummyTrackablesList.push_back(item.Get());
    return _dummyTrackablesList;
}
