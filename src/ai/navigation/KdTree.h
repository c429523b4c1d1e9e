// Finds the thing nearest to a point.
#pragma once

#include <functional>
#include <limits>
#include <stdexcept>
#include <vector>

#include "runtime/core/Time.h"
#include "runtime/core/Transform.h"

// Of scene components. Where they are is read whenever it matters; when they have moved, UpdatePositions puts the tree in
// order again. It is not balanced: its shape follows the order in which things were added.
template <class T>
class KdTree {
public:
    using Predicate = std::function<bool(T&)>;

    explicit KdTree(bool just2D = false) : _just2D(just2D) {}  // on the ground: height does not count

    void Add(T& item) { Insert({item}); }
    void AddAll(const std::vector<T*>& items) {
        for (T* item : items) Add(*item);
    }
    void Clear() { _nodes.clear(); }
    size_t Count() const { return _nodes.size(); }
    // In the order in which they were added; none when it is gone.
    T* operator[](size_t index) const {
        if (index >= Count()) throw std::out_of_range("KdTree");
        return _nodes[index].component.Get();
    }

    T* FindClosest(Vec3 position) {  // none in an empty tree
        return Search(position, [](Vec3) { return true; });
    }
    T* FindClosestLevelOrBelow(Vec3 position) {
        return Search(position, [&](Vec3 place) { return place.y <= position.y + 0.001f; });
    }
    // All that a search for the nearest looks at.
    std::vector<T*> FindClose(Vec3 position) {
        std::vector<T*> visited;
        Search(
            position, [](Vec3) { return true; }, &visited);
        return visited;
    }

    T* Find(const Predicate& fits) const {  // the first one added, or none
        for (const Node& node : _nodes)
            if (T* item = node.component.Get(); item && fits(*item)) return item;
        return nullptr;
    }
    KdTree FindAll(const Predicate& fits) const {
        KdTree found(_just2D);
        for (const Node& node : _nodes)
            if (T* item = node.component.Get(); item && fits(*item)) found.Add(*item);
        return found;
    }
    size_t CountAll(const Predicate& fits) const { return FindAll(fits).Count(); }

    void RemoveAt(size_t index) {
        _nodes.erase(_nodes.begin() + ptrdiff_t(index));
        UpdatePositions();
    }
    void RemoveAll(const Predicate& fits) {
        std::erase_if(_nodes, [&](const Node& node) { return node.component && fits(*node.component); });
        UpdatePositions();
    }

    void UpdatePositions() {
        for (const Node& node : std::exchange(_nodes, {})) Insert({node.component});
    }
    void UpdatePositions(float timesPerSecond) {
        if (_lastUpdate >= 0 && Time::Now() - _lastUpdate < 1 / timesPerSecond) return;
        _lastUpdate = Time::Now();
        UpdatePositions();
    }

private:
    struct Node {
        Ref<T> component;
        int level = 0;
        size_t left = 0, right = 0;  // 0: none, since the root is nobody's child
    };

    static Vec3 PlaceOf(const Node& node) { return node.component ? node.component->transform().Position() : Vec3(); }
    float Along(const Node& node, Vec3 place) const { return place[_just2D ? node.level % 2 * 2 : node.level % 3]; }

    void Insert(Node node) {
        const size_t index = _nodes.size();
        const Vec3 place = PlaceOf(node);
        for (size_t at = 0; at < index;) {
            Node& parent = _nodes[at];
            size_t& child = Along(parent, place) < Along(parent, PlaceOf(parent)) ? parent.left : parent.right;
            node.level = parent.level + 1;
            if (!child) {
                child = index;
                break;
            }
            at = child;
        }
        _nodes.push_back(std::move(node));
    }

    template <class F>
    T* Search(Vec3 position, F competes, std::vector<T*>* visited = nullptr) {
        _open.clear();
        if (!_nodes.empty()) _open.push_back(0);
        T* best = nullptr;
        float bestDistance = std::numeric_limits<float>::max();
        for (size_t next = 0; next < _open.size(); ++next) {
            const Node& node = _nodes[_open[next]];
            T* const item = node.component.Get();
            if (!item) continue;  // nobody knows any more what lies on which side of it
            if (visited) visited->push_back(item);
            const Vec3 place = PlaceOf(node);
            const Vec3 offset = _just2D ? Vec3{place.x - position.x, 0, place.z - position.z} : place - position;
            if (offset.LengthSqr() < bestDistance && competes(place)) {
                best = item;
                bestDistance = offset.LengthSqr();
            }
            const float side = Along(node, place) - Along(node, position);
            const size_t near = side > 0 ? node.left : node.right, far = side > 0 ? node.right : node.left;
            if (near) _open.push_back(near);
            if (far && bestDistance > side * side) _open.push_back(far);
        }
        return best;
    }

    bool _just2D;
    std::vector<Node> _nodes;  // in the order in which they were added
    double _lastUpdate = -1;   // game time
    std::vector<size_t> _open;
};
