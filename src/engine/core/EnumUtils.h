// Enumerations: their values, and tables from names to them.
#pragma once

#include <unordered_map>

#include "engine/core/CollectionExtensions.h"
#include "runtime/core/Enum.h"

namespace TovakEngine::EnumUtils {

// Distinct, ascending as unsigned numbers.
template <Enumeration T>
std::vector<T> CreateValueArray(const std::vector<T>& ignoreValues = {}) {
    return CollectionExtensions::FindAll(Enum<T>::Values(),
                                         [&](T value) { return !CollectionExtensions::Contains(ignoreValues, value); });
}

// Whether the text is the name or the number of a declared value.
template <Enumeration T>
bool EnumHasValue(std::string_view input) {
    const auto value = Enum<T>::Parse(input);
    return value && input.find(',') == std::string_view::npos &&
           CollectionExtensions::Contains(Enum<T>::Values(), *value);
}

template <Enumeration T>
bool ToEnum(std::string_view input, T& enumerator) {
    const auto value = Enum<T>::Parse(input);
    enumerator = value.value_or(T());
    return value.has_value();
}

template <Enumeration T>
class FromStringMap {
public:
    explicit FromStringMap(T defaultValue = T(), bool isCaseSensitive = true)
        : _isCaseSensitive(isCaseSensitive), _defaultValue(defaultValue) {
        for (const EnumEntry& entry : EntriesOf(TypeTag<T>())) _dict.emplace(Key(entry.name), T(entry.value));
    }

    T Lookup(std::string_view name) const {
        T value;
        TryLookup(name, value);
        return value;
    }
    // False, and the default, for a name that is not there.
    bool TryLookup(std::string_view name, T& value) const {
        const auto found = _dict.find(Key(name));
        value = found == _dict.end() ? _defaultValue : found->second;
        return found != _dict.end();
    }

private:
    std::string Key(std::string_view name) const { return _isCaseSensitive ? std::string(name) : Upper(name); }

    std::unordered_map<std::string, T> _dict;
    bool _isCaseSensitive;
    T _defaultValue;
};

}  // namespace TovakEngine::EnumUtils
