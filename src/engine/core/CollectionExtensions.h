// Small functions over lists. Where nothing is found the answer is the element type's default.
#pragma once

#include <algorithm>
#include <functional>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

#include "runtime/core/Log.h"
#include "runtime/core/Random.h"

namespace CollectionExtensions {

template <class T>
using Predicate = std::function<bool(const T&)>;
using IndexCallback = std::function<void(int)>;

template <class List>
using ElementOf = typename List::value_type;

template <class List>
ElementOf<List> First(const List& targ) {
    return targ.empty() ? ElementOf<List>() : targ.front();
}
template <class List>
ElementOf<List> Last(const List& targ) {
    return targ.empty() ? ElementOf<List>() : targ.back();
}

template <class List>
int IndexOf(const List& targ, const ElementOf<List>& item) {
    const auto found = std::find(targ.begin(), targ.end(), item);
    return found == targ.end() ? -1 : int(found - targ.begin());
}
template <class List>
bool Contains(const List& targ, const ElementOf<List>& item) {
    return IndexOf(targ, item) != -1;
}

template <class List>
std::vector<ElementOf<List>> FindAll(const List& thisList, const Predicate<ElementOf<List>>& elementMatch) {
    std::vector<ElementOf<List>> found;
    std::copy_if(thisList.begin(), thisList.end(), std::back_inserter(found),
                 [&](const auto& element) { return !elementMatch || elementMatch(element); });
    return found;
}
// The action may change the list.
template <class List, class Action>
void ForEach(List& thisList, Action&& elementAction) {
    for (size_t i = 0; i < thisList.size(); ++i) elementAction(thisList[i]);
}

// What only concerns looks or sounds chooses with GetRandom<LooksRandom>.
template <class Chance = Random, class List>
ElementOf<List> GetRandom(const List& list) {
    return list.empty() ? ElementOf<List>() : list[size_t(Chance::Int(0, int(list.size())))];
}
template <class Chance = Random, class T>
T GetRandom(std::vector<T>& list, bool doRemove) {
    if (list.empty()) return T();
    const auto picked = list.begin() + Chance::Int(0, int(list.size()));
    const T element = *picked;
    if (doRemove) list.erase(picked);
    return element;
}
template <class Chance = Random, class List>
ElementOf<List> GetRandomMatching(const List& targ, const Predicate<ElementOf<List>>& predicate) {
    return GetRandom<Chance>(FindAll(targ, predicate));
}
// Any other position than that of the first element equal to `excluding`.
template <class Chance = Random, class List>
ElementOf<List> GetRandomExcluding(const List& list, const ElementOf<List>& excluding) {
    const int index = IndexOf(list, excluding), count = int(list.size());
    if (index < 0) return GetRandom<Chance>(list);
    return count < 2 ? ElementOf<List>() : list[size_t((index + 1 + Chance::Int(0, count - 1)) % count)];
}

// The first equal element each time.
template <class T, class Items>
void Remove(std::vector<T>& targ, const Items& items) {
    for (const auto& item : items)
        if (const int index = IndexOf(targ, item); index >= 0) targ.erase(targ.begin() + index);
}
template <class List, class Others>
std::vector<ElementOf<List>> Concat(const List& targ, const Others& others) {
    std::vector<ElementOf<List>> all(targ.begin(), targ.end());
    all.insert(all.end(), others.begin(), others.end());
    return all;
}
template <class List>
std::vector<ElementOf<List>> Push(const List& targ, const ElementOf<List>& item) {
    return Concat(targ, std::span(&item, 1));
}

// As much as both have room for; nothing for places that are not there.
template <class List, class T>
void SafeCopyTo(const List& thisList, int thisStartIdx, std::span<T> toArray, int toStartIdx, int count) {
    if (thisStartIdx < 0 || toStartIdx < 0) return;
    for (size_t from = size_t(thisStartIdx), to = size_t(toStartIdx);
         count-- > 0 && from < thisList.size() && to < toArray.size();)
        toArray[to++] = thisList[from++];
}

// Calls back around each change: before an element is appended with the count, after it with its index; around a
// removal, of the last element, with its index.
template <class T>
void SetCountAtLeast(std::vector<T>& list, int countAtLeast, const T& value = T(),
                     const IndexCallback& onPreAdd = nullptr, const IndexCallback& onAdded = nullptr) {
    while (int(list.size()) < countAtLeast) {
        if (onPreAdd) onPreAdd(int(list.size()));
        list.push_back(value);
        if (onAdded) onAdded(int(list.size()) - 1);
    }
}
template <class T>
void SetCountAtMost(std::vector<T>& list, int countAtMost, const IndexCallback& onPreRemove = nullptr,
                    const IndexCallback& onRemoved = nullptr) {
    if (countAtMost < 0)
        throw std::out_of_range("countAtMost (" + std::to_string(countAtMost) + "): expected non-negative value");
    while (int(list.size()) > countAtMost) {
        const int last = int(list.size()) - 1;
        if (onPreRemove) onPreRemove(last);
        list.pop_back();
        if (onRemoved) onRemoved(last);
    }
}
template <class T>
void SetCount(std::vector<T>& list, int count, const T& defaultValue = T(), const IndexCallback& onPreAdd = nullptr,
              const IndexCallback& onAdded = nullptr, const IndexCallback& onPreRemove = nullptr,
              const IndexCallback& onRemoved = nullptr) {
    if (count < 0) throw std::out_of_range("count (" + std::to_string(count) + "): expected non-negative value");
    SetCountAtLeast(list, count, defaultValue, onPreAdd, onAdded);
    SetCountAtMost(list, count, onPreRemove, onRemoved);
}

}  // namespace CollectionExtensions

namespace TovakEngine {

// A list for others to read, or the list that a function gives at each access.
template <class T>
class ReadOnlyListWrapper {
public:
    using value_type = T;

    ReadOnlyListWrapper() = default;
    explicit ReadOnlyListWrapper(const std::vector<T>& wrappedList)
        : _getWrappedList([&wrappedList] { return &wrappedList; }) {}
    explicit ReadOnlyListWrapper(std::function<const std::vector<T>*()> getWrappedList)
        : _getWrappedList(std::move(getWrappedList)) {}

    const std::vector<T>& _pWrappedList() const {
        static const std::vector<T> none;
        const std::vector<T>* list = _getWrappedList ? _getWrappedList() : nullptr;
        return list ? *list : none;
    }
    const T& operator[](size_t index) const { return _pWrappedList().at(index); }
    size_t size() const { return _pWrappedList().size(); }
    bool empty() const { return _pWrappedList().empty(); }
    auto begin() const { return _pWrappedList().begin(); }
    auto end() const { return _pWrappedList().end(); }

private:
    std::function<const std::vector<T>*()> _getWrappedList;
};

}  // namespace TovakEngine
