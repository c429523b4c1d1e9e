/*
 * Converts enumeration values to names and back by searching a table of entries, with all values
 * carried as int64_t whatever the enumeration's own size. EnumNumber and SetEnumNumber bridge that
 * gap for values known only by address and type.
 */
#include "runtime/core/Enum.h"

#include <algorithm>
#include <cstring>

#include "runtime/core/Text.h"

std::string EnumName(std::span<const EnumEntry> entries, int64_t value) {
    for (const EnumEntry& entry : entries)
        if (entry.value == value) return std::string(entry.name);
    return std::to_string(value);
}

std::optional<int64_t> ParseEnum(std::span<const EnumEntry> entries, std::string_view text, bool ignoreCase) {
    // Numbers come first and need no matching member, so the digits EnumName writes for an unnamed
    // value can be read back.
    if (const auto number = TryParse<int64_t>(text)) return number;
    int64_t value = 0;
    for (const std::string& part : Split(text, ',')) {
        const std::string_view name = Trim(part);
        const auto found = std::find_if(entries.begin(), entries.end(), [&](const EnumEntry& entry) {
            return entry.name == name || (ignoreCase && SameIgnoringCase(entry.name, name));
        });
        if (found == entries.end()) return std::nullopt;
        // Joined names are combined bit by bit: members 1 and 4 give 5. One unknown name fails the
        // whole text.
        value |= found->value;
    }
    return value;
}

std::vector<int64_t> EnumValues(std::span<const EnumEntry> entries) {
    std::vector<int64_t> values;
    for (const EnumEntry& entry : entries) values.push_back(entry.value);
    // Compared as unsigned, -1 sorts last. Sorting also brings equal values together, which unique
    // relies on.
    std::sort(values.begin(), values.end(), [](int64_t a, int64_t b) { return uint64_t(a) < uint64_t(b); });
    values.erase(std::unique(values.begin(), values.end()), values.end());
    return values;
}

int64_t EnumNumber(Place place) {
    const auto read = [&]<class T>(T) -> int64_t {
        const T number = *static_cast<const T*>(place.address);
        // Widened by its signedness: a byte of 0xFF is 255 if unsigned, otherwise -1.
        return place.type->IsUnsigned() ? int64_t(std::make_unsigned_t<T>(number)) : number;
    };
    switch (place.type->Values().size) {
        case 1: return read(int8_t());
        case 2: return read(int16_t());
        case 4: return read(int32_t());
        default: return read(int64_t());
    }
}

void SetEnumNumber(Place place, int64_t number) {
    // Copies just the low bytes that fit the type; higher ones are dropped.
    std::memcpy(place.address, &number, place.type->Values().size);  // little-endian
}
