/*
 * Keeps entries in the order in which their keys were first set; Set replaces a known key's value
 * in place, so each key stands once.
 */
#include "runtime/rooms/RoomTable.h"

const Type& DescribedTypeOf(TypeTag<std::map<int32_t, float>>) {
    static const Type& type = TypeBuilder<std::map<int32_t, float>>().Build();
    return type;
}

const Value* RoomTable::Find(std::string_view key) const {
    const auto found = std::find_if(begin(), end(), [&](const Entry& entry) { return entry.key == key; });
    return found == end() ? nullptr : &found->value;
}

void RoomTable::Set(std::string key, Value value) {
    const auto known = std::find_if(_entries.begin(), _entries.end(), [&](const Entry& e) { return e.key == key; });
    if (known == _entries.end()) _entries.push_back({std::move(key), std::move(value)});
    else known->value = std::move(value);
}

void RoomTable::Remove(std::string_view key) {
    std::erase_if(_entries, [&](const Entry& entry) { return entry.key == key; });
}

// A value of none removes its key: a=1, b=2 merged with a=none, c=3 gives b=2, c=3.
void RoomTable::Merge(const RoomTable& changes) {
    for (const auto& [key, value] : changes) {
        if (value.IsNone()) Remove(key);
        else Set(key, value);
    }
}
