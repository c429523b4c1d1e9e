// Documents: loading, looking up, converting, merging and writing. An absent node is none everywhere.
#pragma once

#include <functional>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/data/DataPath.h"
#include "runtime/core/Json.h"
#include "runtime/core/JsonNode.h"

namespace Extensions {

using Json = JsonNode::Ptr;
using JsonPredicate = std::function<bool(const Json&)>;

// None for an empty text and, after an error, for a malformed one.
Json LoadJson(std::string_view text);
Json TryParseJson(std::string_view text);  // without an error; an empty object is one
std::string KindName(JsonNode::Kind kind);
std::string PrettyPrint(const Json& node);
std::string ToDebug(const Json& node, const std::string& title = "");  // the kinds only, a line each

// ---- looking up ----

Json TryGet(const Json& node, const std::string& key);
Json TryGet(const Json& node, const std::string& key, JsonNode::Kind kind);
Json TryGet(const Json& node, const DataPath& dataPath);
Json TryGet(const Json& node, const DataPath& dataPath, JsonNode::Kind kind);
Json JsonAtPath(const Json& root, std::string_view path);  // names joined by "." or "/"
Json JsonAtPath(const Json& root, const std::vector<std::string>& segments, size_t startIndex);

// Only a member of the very kind, else the default.
int32_t TryGetInt(const Json& node, const std::string& key, int32_t defaultValue = 0);
double TryGetDouble(const Json& node, const std::string& key, double defaultValue = 0);
bool TryGetBool(const Json& node, const std::string& key, bool defaultValue = false);
std::string TryGetString(const Json& node, const std::string& key, const std::string& defaultValue = "");

// ---- converting; false, and 0, where the kind does not convert ----

bool TryGetBoolValue(const JsonNode& node, bool& out, bool allowString = false, bool allowInt = false);
bool TryGetIntValue(const JsonNode& node, int32_t& out, bool allowDouble = true, bool allowString = false,
                    bool allowBool = false);
bool TryGetLongValue(const JsonNode& node, int64_t& out, bool allowDouble = true, bool allowString = false,
                     bool allowBool = false);
bool TryGetULongValue(const JsonNode& node, uint64_t& out, bool allowDouble = true, bool allowString = false,
                      bool allowBool = false);
bool TryGetFloatValue(const JsonNode& node, float& out, bool allowString = false);
bool TryGetDoubleValue(const JsonNode& node, double& out, bool allowString = false);
bool TryGetStringValue(const JsonNode& node, std::string& out, bool allowNonString = false);

// The same of a member.
bool TryGetBoolChildValue(const JsonNode& parent, const std::string& key, bool& out, bool allowString = false,
                          bool allowInt = false);
bool TryGetIntChildValue(const JsonNode& parent, const std::string& key, int32_t& out, bool allowDouble = true,
                         bool allowString = false, bool allowBool = false);
bool TryGetLongChildValue(const JsonNode& parent, const std::string& key, int64_t& out, bool allowDouble = true,
                          bool allowString = false, bool allowBool = false);
bool TryGetULongChildValue(const JsonNode& parent, const std::string& key, uint64_t& out, bool allowDouble = true,
                           bool allowString = false, bool allowBool = false);
bool TryGetFloatChildValue(const JsonNode& parent, const std::string& key, float& out, bool allowString = false);
bool TryGetDoubleChildValue(const JsonNode& parent, const std::string& key, double& out, bool allowString = false);
bool TryGetStringChildValue(const JsonNode& parent, const std::string& key, std::string& out,
                            bool allowNonString = false);

// ---- searching ----

Json FindArrayElement(const Json& array, const JsonPredicate& predicate);
// Among the objects, by a member.
Json FindObjectArrayElement(const Json& array, const std::string& idKey, const JsonPredicate& predicate);
Json FindObjectArrayElement(const Json& array, const std::string& idKey, const std::string& id);
Json FindObjectArrayElement(const Json& array, const std::string& idKey, int id);

// ---- changing ----

Json DeepCopyJson(const Json& node);
// Objects are merged member by member; everything else of b replaces what a has.
Json MergeJsonObjects(const Json& a, const Json& b);
bool MergeJsonObjectChildren(const Json& a, const Json& b);  // into a
void AddChildren(const Json& target, const Json& source);    // the same nodes, no copies
void Enumerate(const Json& node, const std::function<void(const std::string& key, const Json& value)>& action);
void TryRemove(const Json& node, const std::string& key);
void TryRemove(const Json& node, const Json& child);  // the very same node

// ---- writing; there is one shared writer ----

JsonWriter* BeginJson(bool isBeginObject = true, bool isWantValidate = true);  // none while it is open
std::optional<std::string> EndJson();                                          // none while it is closed

template <class T>
void WriteValue(JsonWriter& writer, const std::string& propertyName, const T& value) {
    writer.PropertyName(propertyName);
    if constexpr (std::is_enum_v<T>) writer.Value(ToText(value));
    else writer.Value(value);
}
// What is no bool, whole number, double or text is written as the text it has.
void WriteValue(JsonWriter& writer, const std::string& propertyName, const Value& value);
template <class List>
void WriteList(JsonWriter& writer, const std::string& propertyName, const List& values) {
    writer.PropertyName(propertyName);
    writer.ArrayStart();
    for (const auto& value : values) writer.Value(value);
    writer.ArrayEnd();
}

// The handler is told of what cannot be written and answers whether to go on.
using JsonErrorHandler = std::function<bool(const Json&, const std::string& message)>;
bool WriteJsonData(JsonWriter& writer, const Json& node, const JsonErrorHandler& errorHandler = nullptr);
std::string SafeToJson(const Json& node,
                       const std::function<void(const std::string&)>& errorHandler = nullptr);  // "" on failure

}  // namespace Extensions
