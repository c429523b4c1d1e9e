// Writes balancing data into live objects. Only marked members are ever written, and only values of a fitting type:
//
//     DESCRIBE(RewardBaseValues, void, Marked(_pCoins, Field("Coins")))
#pragma once

#include <limits>

#include "engine/data/ExposeJson.h"
#include "engine/data/ExposePrefs.h"
#include "runtime/core/Log.h"
#include "runtime/core/Text.h"

namespace TovakEngine::BaaS::RemoteConfigReader {

// A number beyond the limits is left out: no battle could be fought with it.
struct ConfigurableAttribute : ExposePrefs::Attribute {
    explicit ConfigurableAttribute(std::string name, double least = std::numeric_limits<double>::lowest(),
                                   double most = std::numeric_limits<double>::max())
        : Attribute(std::move(name)), _least(least), _most(most) {}

    double _least, _most;
};
// Found by its name in an object.
struct ConfigurableFieldAttribute : ConfigurableAttribute {
    using ConfigurableAttribute::ConfigurableAttribute;
};
// Found by its key in a list of {"Key": name, "Value": value}.
struct ConfigurableKeyValueAttribute : ConfigurableAttribute {
    using ConfigurableAttribute::ConfigurableAttribute;
};

// Whether that element of the data belongs to the target's element of that index.
using DObjectArrayElementMatcher = std::function<bool(int targetIndex, const JsonNode::Ptr& element)>;

// `targetId` names the target in messages.
void ConfigureObject(const std::string& targetId, Place targetObj, const JsonNode::Ptr& objectData);
// By position; the target keeps its size.
void ConfigureArray(const std::string& targetId, Place targetArray, const JsonNode::Ptr& arrayData);
// Each element of the target gets the first object that the matcher accepts for it.
void ConfigureObjectArray(const std::string& targetId, std::span<const Place> targetArray,
                          const JsonNode::Ptr& arrayData, const DObjectArrayElementMatcher& matcher);
void ConfigureObjectFromKeyValueArray(const std::string& targetId, Place targetObj, const JsonNode::Ptr& keyValueArray);

// Of any type that a member can have; none when the data does not fit it. Fractions are cut.
std::optional<Value> ReadValue(const JsonNode& data, const Type& type);

JsonNode::Ptr GetKeyValueArrayValue(const JsonNode::Ptr& keyValueArray, const std::string& key);
void SetFieldValue(const std::string& rootObjectName, const ExposeUI::ObjectData& fieldData, const JsonNode& valueData);

// ---- for whoever reads a section on his own ----

// What stands under the key; without a key the data itself. None, after an error, for data that has no keys.
JsonNode::Ptr FindValue(const JsonNode::Ptr& data, const std::string& valueKey);

template <class T>
bool IsWithinLimits(const std::string& name, T value, T minimum, T maximum) {
    if (value >= minimum && value <= maximum) return true;
    const std::string limit = value < minimum ? "min=" + ToText(minimum) : "max=" + ToText(maximum);
    Log::Error(Format("[RemoteConfigFacade] Invalid value: var='{0}', {1}, new={2}", name, limit, value));
    return false;
}

// Into one variable, what stands under the key. Whether it changed; a value out of range is an error, and none.
template <class T>
requires std::is_arithmetic_v<T>
bool SetHelper(const std::string& name, T& variable, const JsonNode::Ptr& data, const std::string& valueKey,
               T minimum = std::numeric_limits<T>::lowest(), T maximum = std::numeric_limits<T>::max()) {
    const JsonNode::Ptr node = FindValue(data, valueKey);
    const std::optional<Value> read = node ? ReadValue(*node, TypeOf<T>()) : std::nullopt;
    if (!read || read->As<T>() == variable) return false;
    if (!IsWithinLimits(name, read->As<T>(), minimum, maximum)) return false;
    variable = read->As<T>();
    return true;
}

// A text; if wanted also that of a number, or of a whole document.
bool SetStringHelper(std::string& variable, const JsonNode::Ptr& data, const std::string& valueKey,
                     bool allowNonString = false);

// An entry by its name, in any letter case, or as `fromText` reads it.
template <class T>
requires std::is_enum_v<T>
bool SetEnumHelper(T& variable, const JsonNode::Ptr& data, const std::string& valueKey,
                   const std::function<std::optional<T>(const std::string&)>& fromText = nullptr) {
    const JsonNode::Ptr node = FindValue(data, valueKey);
    if (!node || node->Text().empty()) return false;
    const std::optional<Value> read = fromText ? std::nullopt : ReadValue(*node, TypeOf<T>());
    const std::optional<T> value = fromText ? fromText(node->Text())
                                   : read   ? std::optional(read->As<T>())
                                            : std::nullopt;
    return value && std::exchange(variable, *value) != *value;
}

// Hands over each element; whether any call answered true.
bool ProcessArrayHelper(const JsonNode::Ptr& arrayData,
                        const std::function<bool(int index, const JsonNode::Ptr& element)>& onElement);
// Each object with the text under its id key, and what stands under its data key, or the object without one.
bool ProcessArrayHelper(const JsonNode::Ptr& arrayData, const std::string& elementIdKey,
                        const std::string& elementDataKey,
                        const std::function<bool(const std::string& id, const JsonNode::Ptr& data)>& onElement);

}  // namespace TovakEngine::BaaS::RemoteConfigReader
