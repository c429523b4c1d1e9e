// Lists of records in the binary form that stored waypoint files have.
#pragma once

#include <optional>
#include <span>
#include <vector>

#include "runtime/core/Type.h"
#include "runtime/data/Bytes.h"

// Members go by name: uint32, int32, bool, float, text, enumerations, lists of such. Unknown ones are skipped.
class Nrbf {
public:
    // Entries may be empty. None, after an error, for anything that is not such a list.
    template <class T>
    static std::optional<std::vector<std::optional<T>>> ReadList(std::span<const uint8_t> bytes) {
        std::vector<std::optional<T>> list;
        const bool isGood = ReadRecords(bytes, [&](bool isEmpty) -> Place {
            if (isEmpty) return list.emplace_back(), Place();
            return {&TypeOf<T>(), &list.emplace_back(T()).value()};
        });
        return isGood ? std::optional(std::move(list)) : std::nullopt;
    }
    template <class T>
    static std::vector<uint8_t> WriteList(const std::vector<std::optional<T>>& list) {
        std::vector<Place> places;
        for (const auto& entry : list) places.push_back(entry ? Place{&TypeOf<T>(), const_cast<T*>(&*entry)} : Place());
        return WriteRecords(places, TypeOf<T>());
    }

private:
    static bool ReadRecords(std::span<const uint8_t> bytes, const std::function<Place(bool isEmpty)>& next);
    static std::vector<uint8_t> WriteRecords(const std::vector<Place>& places, const Type& type);
};
