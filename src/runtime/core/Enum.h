// Enumerations by name.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "runtime/core/Describe.h"

// Names and values of an enumeration that DESCRIBE_ENUM lists.
template <class E>
class Enum {
public:
    // Of equal values the first declared one; the number when no member has the value.
    static std::string Name(E value) { return EnumName(EntriesOf(TypeTag<E>()), int64_t(value)); }
    // A name, names joined by ",", or a number.
    static std::optional<E> Parse(std::string_view text, bool ignoreCase = false) {
        const auto value = ParseEnum(EntriesOf(TypeTag<E>()), text, ignoreCase);
        return value ? std::optional(E(*value)) : std::nullopt;
    }
    // Distinct, ascending as unsigned numbers.
    static std::vector<E> Values() {
        std::vector<E> values;
        for (int64_t value : EnumValues(EntriesOf(TypeTag<E>()))) values.push_back(E(value));
        return values;
    }
};

template <class E>
    requires std::is_enum_v<E>
std::string ToText(E value) {
    return Enum<E>::Name(value);
}
