// Finds what is near on the horizontal plane among tracked components, by cells.
#pragma once

#include <optional>
#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class CollisionGrid : public Component {
    DESCRIBED(CollisionGrid)
public:
    void Track(Component& target);
    void Untrack(const Component& target);
    // Nearer than the radius, over x and z. The list is good until the next call. One that has just moved far may be
    // missed until its cell is refreshed.
    const std::vector<Component*>& GetItemsInRange(Vec3 position, float radius);

    void OnCreation() override;
    void EachFrame() override;

private:
    static constexpr size_t UPDATES_PER_SECOND = 10;  // in each frame
    struct Cell {
        int x, y;
        bool operator==(const Cell&) const = default;
    };
    struct Trackable {
        Ref<Component> target;
        std::optional<Cell> cell;  // none outside the area
    };

    Cell GetCoords(Vec3 position) const;
    std::vector<Ref<Component>>& ItemsAt(Cell cell) { return _grid[size_t(cell.x * _numCellsY + cell.y)]; }
    void AddToGrid(Trackable& trackable);
    void RemoveFromGrid(Trackable& trackable);

    bool _areItemsStatic = false;  // never refreshed
    Rect _minimumArea;             // world x and z
    float _cellSize = 1;
    int _numCellsX = 0, _numCellsY = 0;
    std::vector<std::vector<Ref<Component>>> _grid;
    std::vector<Trackable> _trackables;
    std::vector<Component*> _dummyTrackablesList;
    size_t _nextTrackableIdx = 0;
};
