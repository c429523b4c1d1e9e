// Builds documents from JSON tokens, by rules that callers rely on: a null member is the text "Null", a null element is
// left out, an empty object has no kind, and a document without any member is none.
#pragma once

#include "runtime/core/Json.h"
#include "runtime/core/JsonNode.h"

class JsonMapperLite {
public:
    static JsonNode::Ptr ToObject(JsonReader& reader);
    // Behind its object start.
    static JsonNode::Ptr ParseObject(JsonReader& reader);
    // Behind its array start; fills the given node or a new one.
    static JsonNode::Ptr parseArray(JsonReader& reader, JsonNode::Ptr arrayRoot = nullptr);

private:
    static inline bool _loadedAnything = false;
};
