// Reusable objects of a fixed number, handed out and taken back without making new ones.
#pragma once

#include <functional>
#include <list>
#include <vector>

namespace TovakEngine {

// T is a handle whose default value is empty: a Ref, a pointer. Items are handed out in the order in which they became
// free; an exhausted pool gives an empty one.
template <class T>
class ObjectPool {
public:
    using DInternalAlloc = std::function<T()>;      // makes an item when the pool grows
    using DInternalFree = std::function<void(T&)>;  // drops one when it shrinks
    using List = std::list<T>;
    using Node = typename List::iterator;

    explicit ObjectPool(int size, DInternalAlloc internalAllocFn = nullptr, DInternalFree internalFreeFn = nullptr)
        : ObjectPool(std::move(internalAllocFn), std::move(internalFreeFn)) {
        SetSize(size);
    }
    ObjectPool(const ObjectPool&) = delete;
    ObjectPool& operator=(const ObjectPool&) = delete;
    virtual ~ObjectPool() = default;

    int Size() const { return FreeCount() + ActiveCount(); }
    // Drops the free ones made or freed last, then the ones handed out last.
    void SetSize(int size) {
        for (; Size() < size; InitListNode(std::prev(_freeList.end())))
            _freeList.push_back(_internalAlloc ? _internalAlloc() : T());
        while (Size() > std::max(size, 0)) {
            List& list = _freeList.empty() ? _activeList : _freeList;
            if (_internalFree) _internalFree(list.back());
            list.pop_back();
        }
    }
    int FreeCount() const { return int(_freeList.size()); }
    int ActiveCount() const { return int(_activeList.size()); }
    const List& ActiveList() const { return _activeList; }  // the oldest first

    // The active items, the oldest first. Whoever goes through them may free any: those are left out.
    class Actives {
    public:
        explicit Actives(ObjectPool& pool) : _pool(pool), _items(pool._activeList.begin(), pool._activeList.end()) {}

        class Iterator {
        public:
            Iterator(Actives& actives, size_t index) : _actives(actives), _index(index) { Skip(); }
            T& operator*() const { return _actives._items[_index]; }
            Iterator& operator++() {
                ++_index;
                Skip();
                return *this;
            }
            bool operator==(const Iterator& other) const { return _index == other._index; }

        private:
            void Skip() {
                while (_index < _actives._items.size() && !_actives._pool.IsActive(**this)) ++_index;
            }
            Actives& _actives;
            size_t _index;
        };
        Iterator begin() { return {*this, 0}; }
        Iterator end() { return {*this, _items.size()}; }

    private:
        ObjectPool& _pool;
        std::vector<T> _items;
    };
    Actives ActiveObjects() { return Actives(*this); }
    bool IsActive(const T& obj) { return GetActiveListNode(obj) != _activeList.end(); }

    T Allocate() {
        if (_freeList.empty()) return T();
        _activeList.splice(_activeList.end(), _freeList, _freeList.begin());
        OnMoved(std::prev(_activeList.end()), true);
        return _activeList.back();
    }
    // Ignored for what is not handed out by this pool.
    void Free(const T& obj) {
        const Node node = GetActiveListNode(obj);
        if (node != _activeList.end()) FreeNode(node);
    }
    void FreeOldest(int count = 1) {
        for (; count > 0 && !_activeList.empty(); --count) FreeNode(_activeList.begin());
    }
    void FreeSome(const std::function<bool(const T&)>& wantFreePred) {
        if (!wantFreePred) return;
        for (const T& item : ActiveObjects())
            if (wantFreePred(item)) Free(item);
    }
    void FreeAll() { FreeOldest(ActiveCount()); }

protected:
    ObjectPool(DInternalAlloc internalAllocFn, DInternalFree internalFreeFn)
        : _internalAlloc(std::move(internalAllocFn)), _internalFree(std::move(internalFreeFn)) {}

    // A new item got its node.
    virtual void InitListNode(Node /*node*/) {}
    virtual void OnMoved(Node /*node*/, bool /*isActive*/) {}
    // The node of a handed-out item, or the end of the active list.
    virtual Node GetActiveListNode(const T& obj) {
        return obj == T() ? _activeList.end() : std::find(_activeList.begin(), _activeList.end(), obj);
    }

    List _freeList, _activeList;

private:
    void FreeNode(Node node) {
        _freeList.splice(_freeList.end(), _activeList, node);
        OnMoved(node, false);
    }

    DInternalAlloc _internalAlloc;
    DInternalFree _internalFree;
};

// What an item of a fast-free pool carries: where it stands, and whose it is.
template <class T>
struct ObjectPoolNode {
    typename std::list<T>::iterator place;
    const void* pool = nullptr;  // while it is handed out
};

template <class T>
class IObjectPoolFFItem {
public:
    virtual ~IObjectPoolFFItem() = default;
    virtual ObjectPoolNode<T>& _pObjectPoolListNode() = 0;
};

// Items know their place: taking one back needs no search. An item belongs to one such pool only.
template <class T>
class ObjectPoolFF : public ObjectPool<T> {
public:
    using Base = ObjectPool<T>;
    using Node = typename Base::Node;

    explicit ObjectPoolFF(int size, typename Base::DInternalAlloc internalAllocFn,
                          typename Base::DInternalFree internalFreeFn = nullptr)
        : Base(std::move(internalAllocFn), std::move(internalFreeFn)) {
        this->SetSize(size);
    }

protected:
    void InitListNode(Node node) override { (*node)->_pObjectPoolListNode() = {node, nullptr}; }
    void OnMoved(Node node, bool isActive) override {
        (*node)->_pObjectPoolListNode().pool = isActive ? this : nullptr;
    }
    Node GetActiveListNode(const T& obj) override {
        const bool isOwn = !(obj == T()) && obj->_pObjectPoolListNode().pool == this;
        return isOwn ? obj->_pObjectPoolListNode().place : this->_activeList.end();
    }
};

}  // namespace TovakEngine
