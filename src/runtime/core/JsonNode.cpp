#include "runtime/core/JsonNode.h"

#include "runtime/core/Json.h"
#include "runtime/core/Log.h"

namespace {

const JsonNode::Ptr none;

// The node that begins with the reader's present token.
JsonNode::Ptr Build(JsonReader& reader) {
    if (JsonNode::Ptr value = JsonNode::OfToken(reader)) return value;
    switch (reader.Token()) {
        case JsonToken::ObjectStart: {
            auto object = std::make_shared<JsonNode>();
            object->MakeObject();
            while (reader.Read() && reader.Token() != JsonToken::ObjectEnd) {
                const std::string key(reader.Text());
                reader.Read();
                object->SetMember(key, Build(reader));
            }
            return object;
        }
        case JsonToken::ArrayStart: {
            auto array = std::make_shared<JsonNode>();
            array->MakeArray();
            while (reader.Read() && reader.Token() != JsonToken::ArrayEnd) array->Add(Build(reader));
            return array;
        }
        default: return std::make_shared<JsonNode>();
    }
}

}  // namespace

JsonNode::Ptr JsonNode::OfToken(const JsonReader& reader) {
    switch (reader.Token()) {
        case JsonToken::Int: return std::make_shared<JsonNode>(reader.Int());
        case JsonToken::Long: return std::make_shared<JsonNode>(reader.Long());
        case JsonToken::Double: return std::make_shared<JsonNode>(reader.Double());
        case JsonToken::Boolean: return std::make_shared<JsonNode>(reader.Boolean());
        case JsonToken::String: return std::make_shared<JsonNode>(std::string(reader.Text()));
        default: return nullptr;
    }
}

JsonNode::Ptr JsonNode::Parse(std::string_view text) {
    JsonReader reader(text);
    reader.Read();
    return Build(reader);
}

const std::string& JsonNode::Text() const {
    static const std::string empty;
    return _kind == Kind::String ? _text : empty;
}

void JsonNode::Fail(const char* step) const { Log::Error(std::string("JSON: this node has no ") + step); }

const JsonNode::Ptr& JsonNode::Member(std::string_view key) const {
    const auto found = _places.find(key);
    return found == _places.end() ? none : _members[found->second].second;
}

void JsonNode::SetMember(const std::string& key, Ptr value) {
    if (_kind != Kind::None && _kind != Kind::Object) return Fail("members");
    _kind = Kind::Object;
    const auto [place, isNew] = _places.emplace(key, _members.size());
    if (isNew) _members.emplace_back(key, std::move(value));
    else _members[place->second].second = std::move(value);
}

void JsonNode::RemoveMember(std::string_view key) {
    const auto found = _places.find(key);
    if (found == _places.end()) return;
    const size_t place = found->second;
    _places.erase(found);
    _members.erase(_members.begin() + ptrdiff_t(place));
    for (auto& [name, later] : _places) later -= later > place;
}

void JsonNode::MakeObject() {
    *this = JsonNode();
    _kind = Kind::Object;
}

void JsonNode::MakeArray() {
    *this = JsonNode();
    _kind = Kind::Array;
}

const JsonNode::Ptr& JsonNode::Element(size_t index) const {
    if (index < _elements.size()) return _elements[index];
    Fail("such element");
    return none;
}

void JsonNode::Add(Ptr element) {
    if (_kind != Kind::None && _kind != Kind::Array) return Fail("elements");
    _kind = Kind::Array;
    _elements.push_back(std::move(element));
}

void JsonNode::RemoveElement(size_t index) {
    if (index < _elements.size()) _elements.erase(_elements.begin() + ptrdiff_t(index));
    else Fail("such element");
}

void JsonNode::Write(JsonWriter& writer) const {
    const auto write = [&](const Ptr& node) { node ? node->Write(writer) : writer.Null(); };
    switch (_kind) {
        case Kind::String: return writer.Value(_text);
        case Kind::Int:
        case Kind::Long: return writer.Value(_whole);
        case Kind::Double: return writer.Value(_real);
        case Kind::Boolean: return writer.Value(_whole != 0);
        case Kind::Array:
            writer.ArrayStart();
            for (const Ptr& element : _elements) write(element);
            return writer.ArrayEnd();
        case Kind::None:
        case Kind::Object:
            writer.ObjectStart();
            for (const auto& [key, value] : _members) {
                writer.PropertyName(key);
                write(value);
            }
            writer.ObjectEnd();
    }
}

std::string JsonNode::AsText() const {
    if (_kind == Kind::String) return _text;
    JsonWriter writer;
    Write(writer);
    return writer.Text();
}
