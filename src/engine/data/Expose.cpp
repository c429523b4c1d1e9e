/*
 * Collects the members of a type that carry a chosen marker, and gives their display names. It
 * also converts texts to the few types supported here.
 */
#include "engine/data/Expose.h"

#include "runtime/core/Text.h"

namespace Expose {

std::vector<const Member*> GetExposedMemberInfos(const Type& type, MarkerOf markerOf) {
    std::vector<const Member*> members;
    type.ForEachMember([&](const Member& member) {
        // A null marker leaves the member out.
        if (markerOf(member)) members.push_back(&member);
    });
    return members;
}

}  // namespace Expose

namespace ExposeUtils {

bool IsValueType(const Type& type) {
    return type.GetKind() == Type::Kind::PRIMITIVE || type.GetKind() == Type::Kind::ENUMERATION ||
           type.GetKind() == Type::Kind::TEXT;
}

std::optional<Value> TryGetValueFromString(const std::string& text, const Type& type) {
    const auto parse = [&]<class T>(TypeTag<T>) {
        // Unreadable text gives nullopt rather than 0, so that callers can tell the two apart.
        const auto value = TryParse<T>(text);
        return value ? std::optional<Value>(*value) : std::nullopt;
    };
    if (&type == &TypeOf<std::string>()) return Value(text);
    if (&type == &TypeOf<int32_t>()) return parse(TypeTag<int32_t>());
    if (&type == &TypeOf<float>()) return parse(TypeTag<float>());
    if (&type == &TypeOf<bool>()) return parse(TypeTag<bool>());
    // Enumerations end here as well, although IsValueType accepts them.
    return std::nullopt;
}

std::string GetDisplayName(const Member& member, Expose::MarkerOf markerOf) {
    // A member without a marker, or with an empty override, goes by its own name.
    const ExposeAttribute* marker = markerOf(member);
    return marker && !marker->_pDisplayNameOverride.empty() ? marker->_pDisplayNameOverride : member.Name();
}

}  // namespace ExposeUtils
