// Writes a document into the marked members of an object: its keys are their display names, elements go by index.
// What the document lacks, or has no fitting value for, stays.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/data/ExposeUI.h"
#include "runtime/core/JsonNode.h"

namespace ExposeJson {

using DSetFieldValue = std::function<void(const std::string& rootObjectName, const ExposeUI::ObjectData& fieldData,
                                          const JsonNode& valueNode)>;

// Numbers, bools and texts that have a value already; the node is converted to the member's type.
void DefaultSetFieldValue(const std::string& rootObjectName, const ExposeUI::ObjectData& fieldData,
                          const JsonNode& valueNode);

class Reader : public ExposeUI::IBuilderEventHandler {
public:
    Reader(JsonNode::Ptr jsonData, DSetFieldValue setFieldValue)
        : _setFieldValue(std::move(setFieldValue)), _jsonDataStack{std::move(jsonData)} {}

    // The node that belongs to the object or list being walked.
    JsonNode::Ptr _pCurrentJsonData() const { return _jsonDataStack.empty() ? nullptr : _jsonDataStack.back(); }

    void OnValueField(const std::string& name, const ExposeUI::ObjectData& data) override;
    void OnArrayField(const std::string& name, const ExposeUI::ObjectData& data, bool& wantBuildElements) override;
    void OnArrayElementsEnd(const std::string& name, const ExposeUI::ObjectData& data) override;
    void OnObjectField(const std::string& name, const ExposeUI::ObjectData& data, bool& wantBuildFields) override;
    void OnObjectFieldsEnd(const std::string& name, const ExposeUI::ObjectData& data) override;

private:
    bool Enter(const char* operation, const ExposeUI::ObjectData& data, JsonNode::Kind kind);
    void Leave(const char* operation, JsonNode::Kind kind);

    DSetFieldValue _setFieldValue;
    std::vector<JsonNode::Ptr> _jsonDataStack;
};

template <class T>
void ReadJsonObject(const std::string& targetName, Place target, const JsonNode::Ptr& json,
                    const DSetFieldValue& customSetFieldValue = nullptr) {
    Reader reader(json, customSetFieldValue ? customSetFieldValue : &DefaultSetFieldValue);
    ExposeUI::BuildObjectUI<T>(targetName, target, reader);
}
template <class T>
void ReadJsonArray(const std::string& targetName, Place target, const JsonNode::Ptr& json,
                   const DSetFieldValue& customSetFieldValue = nullptr) {
    Reader reader(json, customSetFieldValue ? customSetFieldValue : &DefaultSetFieldValue);
    ExposeUI::BuildArrayUI<T>(targetName, target, reader);
}

}  // namespace ExposeJson
