/*
 * Turns a stream of JSON tokens into a tree of nodes by recursive descent. ToObject takes the
 * top-level tokens, while ParseObject and parseArray call themselves and each other for nested
 * values, each reading up to its own end token. They share the reader's position and one static
 * flag that notes whether an object member was stored. ToObject resets that flag, so two documents
 * must not be parsed at the same time.
 */
#include "engine/data/JsonMapperLite.h"

#include "runtime/core/Log.h"

JsonNode::Ptr JsonMapperLite::ToObject(JsonReader& reader) {
    _loadedAnything = false;
    JsonNode::Ptr root;
    while (reader.Read()) {
        if (reader.Token() == JsonToken::ObjectStart) root = ParseObject(reader);
        else if (reader.Token() == JsonToken::ArrayStart) root = parseArray(reader, root);
        else if (reader.Token() != JsonToken::ObjectEnd) {
            Log::Error("Unexpected Token when reading JSONData");
            return nullptr;
        }
    }
    // Only ParseObject sets the flag, so [1, 2] gives none, while [{"a": 1}] gives the array.
    return _loadedAnything ? root : nullptr;
}

JsonNode::Ptr JsonMapperLite::ParseObject(JsonReader& reader) {
    auto object = std::make_shared<JsonNode>();
    std::string name;
    while (reader.Read()) {
        JsonNode::Ptr value = JsonNode::OfToken(reader);
        switch (reader.Token()) {
            case JsonToken::ObjectEnd: return object;
            // The name is kept for the next token, which brings the value; continue skips the
            // storing below.
            case JsonToken::PropertyName: name = reader.Text(); continue;
            case JsonToken::ObjectStart: value = ParseObject(reader); break;
            case JsonToken::ArrayStart: value = parseArray(reader); break;
            case JsonToken::Null: value = std::make_shared<JsonNode>("Null"); break;
            default: break;
        }
        if (value) {
            object->SetMember(name, std::move(value));
            _loadedAnything = true;
        } else Log::Warning("Unhandled Token: " + ToText(reader.Token()));
    }
    return object;
}

JsonNode::Ptr JsonMapperLite::parseArray(JsonReader& reader, JsonNode::Ptr arrayRoot) {
    if (!arrayRoot) arrayRoot = std::make_shared<JsonNode>();
    arrayRoot->MakeArray();
    while (reader.Read() && reader.Token() != JsonToken::ArrayEnd) {
        if (reader.Token() == JsonToken::ObjectStart) arrayRoot->Add(ParseObject(reader));
        else if (reader.Token() == JsonToken::ArrayStart) arrayRoot->Add(parseArray(reader));
        else if (auto value = JsonNode::OfToken(reader)) arrayRoot->Add(std::move(value));
    }
    return arrayRoot;
}
