// Properties of rooms and players.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/core/Describe.h"

const Type& DescribedTypeOf(TypeTag<std::map<int32_t, float>>);

// Texts to values, in order of insertion. It holds what can travel: bool, uint8_t, int32_t, float, std::string,
// std::vector<uint8_t>, Vec3, Quat and std::map<int32_t, float>. In a table of changes a value of none means that the
// key goes.
class RoomTable {
public:
    struct Entry {
        std::string key;
        Value value;

        bool operator==(const Entry&) const = default;
    };

    RoomTable() = default;
    RoomTable(std::initializer_list<Entry> entries) {
        for (const Entry& entry : entries) Set(entry.key, entry.value);
    }

    const Value* Find(std::string_view key) const;
    template <class T>
    const T* Find(std::string_view key) const {
        const Value* value = Find(key);
        return value ? value->Find<T>() : nullptr;
    }
    void Set(std::string key, Value value);
    void Remove(std::string_view key);
    // Takes over all changes; other keys stay.
    void Merge(const RoomTable& changes);

    bool IsEmpty() const { return _entries.empty(); }
    size_t Count() const { return _entries.size(); }
    auto begin() const { return _entries.begin(); }
    auto end() const { return _entries.end(); }
    bool operator==(const RoomTable&) const = default;

private:
    std::vector<Entry> _entries;
};
