// Reusable objects of a fixed number, handed out and taken back without making new ones.
#pragma once

#include <functional>
#include <list>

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

    // The active items, the oldest first; the present one may be freed.
    class Actives {
    public:
        class Iterator {
        public:
            Iterator(List& list, Node now) : _list(&list), _now(now), _next(After(now)) {}
            T& operator*() const { return *_now; }
            Iterator& operator++() {
                _now = _next;
                _next = After(_now);
                return *this;
            }
            bool operator==(const Iterator& other) const { return _now == other._now; }

        private:
            Node After(Node node) const { return node == _list->end() ? node : std::next(node); }
            List* _list;
            Node _now, _next;
        };
        explicit Actives(List& list) : _list(list) {}
        Iterator begin() const { return {_list, _list.begin()}; }
        Iterator end() const { return {_list, _list.end()}; }

    private:
        List& _list;
    };
    Actives ActiveObjects() { return Actives(_activeList); }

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
        for (Node node = _activeList.begin(); node != _activeList.end();) {
            const Node next = std::next(node);
            if (wantFreePred(*node)) FreeNode(node);
            node = next;
        }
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
