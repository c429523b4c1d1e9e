// Members of objects that data from outside may reach by name. A class marks them in its description:
//
//     DESCRIBE(Rewards, void, Marked(_coins, ExposeAttribute()), Marked(_gems, ExposeAttribute("Shop.Gems")))
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "runtime/core/Type.h"
#include "runtime/core/Value.h"

// Derive from it to choose members for one purpose.
class ExposeAttribute : public Marker {
public:
    ExposeAttribute() = default;
    explicit ExposeAttribute(std::string displayName) : _pDisplayNameOverride(std::move(displayName)) {}

    std::string _pDisplayNameOverride;  // read as a data path; empty: the member's own name
};

namespace Expose {

// The marker of a member, for one kind of marker.
using MarkerOf = const ExposeAttribute* (*)(const Member& member);
template <class T>
const ExposeAttribute* FindMarker(const Member& member) {
    return member.Find<T>();
}

// Those of the base classes first.
std::vector<const Member*> GetExposedMemberInfos(const Type& type, MarkerOf markerOf);
template <class T>
std::vector<const Member*> GetExposedMemberInfos(const Type& type) {
    return GetExposedMemberInfos(type, &FindMarker<T>);
}
template <class T, class Action>
void ForEachExposedMember(Place instance, Action&& action) {
    if (!instance) return;
    for (const Member* member : GetExposedMemberInfos<T>(*instance.type)) action(*member);
}

}  // namespace Expose

namespace ExposeUtils {

bool IsValueType(const Type& type);  // numbers, enumerations and texts
// Texts, 32-bit integers and floats, and bools.
std::optional<Value> TryGetValueFromString(const std::string& text, const Type& type);
std::string GetDisplayName(const Member& member, Expose::MarkerOf markerOf);
template <class T>
std::string GetDisplayName(const Member& member) {
    return GetDisplayName(member, &Expose::FindMarker<T>);
}

}  // namespace ExposeUtils

// Tells tools which texts a member may have.
class StringSetAttribute : public Marker {
public:
    explicit StringSetAttribute(std::function<std::vector<std::string>()> getStringSet)
        : _getStringSet(std::move(getStringSet)) {}

    std::vector<std::string> _pStringSet() const {
        return _getStringSet ? _getStringSet() : std::vector<std::string>();
    }

private:
    std::function<std::vector<std::string>()> _getStringSet;
};
