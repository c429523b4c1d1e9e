/*
 * Reads a document into an object while a builder walks the object's marked members and reports
 * them as events. The Reader keeps a stack of nodes in step with that walk: a list or object that
 * is found pushes its node, its end event pops it, and names are looked up in the top node. Single
 * values go to the set function. The default one converts the node to the type of the member's
 * current value.
 */
#include "engine/data/ExposeJson.h"

#include "engine/data/ExtensionsJson.h"
#include "runtime/core/Log.h"

namespace ExposeJson {

namespace {

constexpr const char* LOG_TAG = "[ExposeJson] ";

const char* NameOf(JsonNode::Kind kind) { return kind == JsonNode::Kind::Array ? "array" : "object"; }

// None when the node does not convert to the type of the current value.
std::optional<Value> Convert(const JsonNode& node, const Value& current) {
    // A node that cannot be read gives back the current value, which the caller then finds
    // unchanged and does not write. Only a type with no branch below ends in nullopt.
    const auto with = [&]<class T>(TypeTag<T>, auto read) {
        T value{};
        return read(value) ? Value(value) : current;
    };
    if (current.Is<bool>()) return with(TypeTag<bool>(), [&](bool& v) { return Extensions::TryGetBoolValue(node, v); });
    if (current.Is<int32_t>())
        return with(TypeTag<int32_t>(), [&](int32_t& v) { return Extensions::TryGetIntValue(node, v, true); });
    if (current.Is<int64_t>())
        return with(TypeTag<int64_t>(), [&](int64_t& v) { return Extensions::TryGetLongValue(node, v, true); });
    if (current.Is<uint64_t>())
        return with(TypeTag<uint64_t>(), [&](uint64_t& v) { return Extensions::TryGetULongValue(node, v, true); });
    if (current.Is<float>())
        return with(TypeTag<float>(), [&](float& v) { return Extensions::TryGetFloatValue(node, v); });
    if (current.Is<double>())
        return with(TypeTag<double>(), [&](double& v) { return Extensions::TryGetDoubleValue(node, v); });
    if (current.Is<std::string>())
        return with(TypeTag<std::string>(), [&](std::string& v) { return Extensions::TryGetStringValue(node, v); });
    return std::nullopt;
}

}  // namespace

void DefaultSetFieldValue(const std::string&, const ExposeUI::ObjectData& fieldData, const JsonNode& valueNode) {
    const Value current = fieldData._pValue();
    // Without a current value there is no type to convert to, so the field is passed over
    // silently.
    if (current.IsNone()) return;
    // Nothing is written when the result equals what is there: a current 5 and a node of 5 leave
    // the field alone, and so does an unreadable node.
    const std::optional<Value> converted = Convert(valueNode, current);
    if (!converted)
        Log::Error(std::string(LOG_TAG) + "DefaultSetFieldValue: Unsupported field type: " + current.Type()->Name());
    else if (*converted != current) fieldData._pValue(*converted);
}

void Reader::OnValueField(const std::string& name, const ExposeUI::ObjectData& data) {
    // The top is null when the Reader was made with a null document.
    if (!_pCurrentJsonData()) {
        Log::Error(std::string(LOG_TAG) + "Reader.OnValueField: Current data is null");
        return;
    }
    // The display name is a path, so "Shop.Gems" looks for Gems inside Shop, starting from the
    // current node. If it is not found, the member stays as it is.
    const auto node = Extensions::TryGet(_pCurrentJsonData(), data._pDisplayName());
    if (node && _setFieldValue) _setFieldValue(name, data, *node);
}

void Reader::OnArrayField(const std::string&, const ExposeUI::ObjectData& data, bool& wantBuildElements) {
    // False asks the builder to skip the elements. An end event may follow only a successful
    // Enter, as Leave would otherwise take the node of an enclosing list.
    wantBuildElements = Enter("Reader.OnArrayField", data, JsonNode::Kind::Array);
}
void Reader::OnArrayElementsEnd(const std::string&, const ExposeUI::ObjectData&) {
    Leave("Reader.OnArrayElementsEnd", JsonNode::Kind::Array);
}
void Reader::OnObjectField(const std::string&, const ExposeUI::ObjectData& data, bool& wantBuildFields) {
    wantBuildFields = Enter("Reader.OnObjectField", data, JsonNode::Kind::Object);
}
void Reader::OnObjectFieldsEnd(const std::string&, const ExposeUI::ObjectData&) {
    Leave("Reader.OnObjectFieldsEnd", JsonNode::Kind::Object);
}

// Pushes the node of a list or object and answers whether its content is to be walked. Each false
// return leaves the stack untouched.
bool Reader::Enter(const char* operation, const ExposeUI::ObjectData& data, JsonNode::Kind kind) {
    const auto fail = [&](const char* problem) {
        Log::Error(std::string(LOG_TAG) + operation + ": " + problem);
        return false;
    };
    if (data._pDisplayName()._pIsEmpty()) return fail("Null or empty field name");
    if (!_pCurrentJsonData()) return fail("Current data is null");
    auto node = Extensions::TryGet(_pCurrentJsonData(), data._pDisplayName(), kind);
    // Both kinds give false here, but only a missing array is reported; a missing object is
    // skipped without a message.
    if (!node) return kind == JsonNode::Kind::Array && fail("Array data is null");
    _jsonDataStack.push_back(std::move(node));
    return true;
}

void Reader::Leave(const char* operation, JsonNode::Kind kind) {
    const auto current = _pCurrentJsonData();
    // Only a node of the expected kind is popped. If an array ends while an object is on top, the
    // stack stays as it was and the mismatch is logged.
    if (current && current->GetKind() == kind) _jsonDataStack.pop_back();
    else if (!current) Log::Error(std::string(LOG_TAG) + operation + ": Current data is null");
    else
        Log::Error(std::string(LOG_TAG) + operation + ": Current data is not " + NameOf(kind) + ": " +
                   Extensions::KindName(current->GetKind()));
}

}  // namespace ExposeJson
