// Enumerations by name. After an enumeration, in its header:
//
//     DESCRIBE_ENUM(Rig, SLOOP, BRIG, FRIGATE)
//
// A member whose name is a word of the language or a macro is written with an underscore behind it, which its name
// does not keep.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "runtime/core/Describe.h"

#define DESCRIBE_ENUM(Enumeration_, ...)                                                       \
    inline std::span<const ::EnumEntry> EntriesOf(::TypeTag<Enumeration_>) {                   \
        using Self = Enumeration_;                                                             \
        static constexpr ::EnumEntry entries[] = {DESCRIBE_EACH(DESCRIBE_VALUE, __VA_ARGS__)}; \
        return entries;                                                                        \
    }                                                                                          \
    inline const ::Type& DescribedTypeOf(::TypeTag<Enumeration_>) { return ::EnumerationType<Enumeration_>(); }
#define DESCRIBE_VALUE(member) {::EnumEntryName(#member), int64_t(Self::member)},

constexpr std::string_view EnumEntryName(std::string_view name) {
    if (name.ends_with('_')) name.remove_suffix(1);
    return name;
}
std::string EnumName(std::span<const EnumEntry> entries, int64_t value);
std::optional<int64_t> ParseEnum(std::span<const EnumEntry> entries, std::string_view text, bool ignoreCase);
std::vector<int64_t> EnumValues(std::span<const EnumEntry> entries);
// The number of a value that is only known by its type.
int64_t EnumNumber(Place place);
void SetEnumNumber(Place place, int64_t number);

template <class E>
concept Enumeration = std::is_enum_v<E>;

template <Enumeration E>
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
        for (const int64_t value : EnumValues(EntriesOf(TypeTag<E>()))) values.push_back(E(value));
        return values;
    }
};

template <Enumeration E>
std::string ToText(E value) {
    return Enum<E>::Name(value);
}

template <class E>
const Type& EnumerationType() {
    static const Type& type = []() -> const Type& {
        TypeBuilder<E> builder;
        builder.OfKind(Type::Kind::ENUMERATION)
            .WithEntries(EntriesOf(TypeTag<E>()), std::is_unsigned_v<std::underlying_type_t<E>>);
        builder.Values().text = [](const void* value) { return Enum<E>::Name(*static_cast<const E*>(value)); };
        return builder.Build();
    }();
    return type;
}
