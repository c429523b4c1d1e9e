// Writes balancing data into live objects. Only marked members are ever written, and only values of a fitting type:
//
//     DESCRIBE(RewardBaseValues, void, Marked(_pCoins, Field("Coins")))
#pragma once

#include "engine/data/ExposeJson.h"

namespace TovakEngine::BaaS::RemoteConfigReader {

// Found by its name in an object.
struct ConfigurableFieldAttribute : ExposeAttribute {
    using ExposeAttribute::ExposeAttribute;
};
// Found by its key in a list of {"Key": name, "Value": value}.
struct ConfigurableKeyValueAttribute : ExposeAttribute {
    using ExposeAttribute::ExposeAttribute;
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

JsonNode::Ptr GetKeyValueArrayValue(const JsonNode::Ptr& keyValueArray, const std::string& key);
void SetFieldValue(const std::string& rootObjectName, const ExposeUI::ObjectData& fieldData, const JsonNode& valueData);

}  // namespace TovakEngine::BaaS::RemoteConfigReader
