/*
 * Builds a tree of nodes from JSON text and writes it back. Parse lets JsonReader check the whole
 * text, then Build takes the tokens one after another and calls itself for what is nested. Objects
 * keep their members in order of adding; beyond a certain number, a lookup table is kept in step
 * with that list by SetMember and RemoveMember. Steps that do not suit a node's kind are logged
 * and change nothing.
 */
#include "runtime/core/JsonNode.h"

#include "runtime/core/Json.h"
#include "runtime/core/Log.h"

namespace {

// Member and Element return references, so what is missing needs a null pointer that lasts.
const JsonNode::Ptr none;

// The node that begins with the reader's present token.
JsonNode::Ptr Build(JsonReader& reader) {
    if (JsonNode::Ptr value = JsonNode::OfToken(reader)) return value;
    switch (reader.Token()) {
        case JsonToken::ObjectStart: {
            auto object = std::make_shared<JsonNode>();
            object->MakeObject();
            // Each Build ends on the last token of its node, so the next Read reaches a name or
            // the end of the object. JsonReader's limit on nesting bounds the recursion. A
            // repeated name keeps its first place with its last value.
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
        // A JSON null becomes a fresh node, not a null pointer.
        default: return std::make_shared<JsonNode>();
    }
}

}  // namespace

// Null means that the token is no simple value; Build then looks for an object or array.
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

// Few are found as fast one by one.
static constexpr size_t Few = 40;

// Gives the member's index, or the number of members when there is none; callers compare with that
// number.
size_t JsonNode::Contents::Find(std::string_view key) const {
    if (members.size() <= Few)
        return size_t(std::ranges::find(members, key, [](const auto& m) -> std::string_view { return m.first; }) -
                      members.begin());
    const auto found = places.find(key);
    return found == places.end() ? members.size() : found->second;
}

// Leaves the table empty up to Few members, where Find does not use it.
void JsonNode::Contents::SortPlaces() {
    places.clear();
    if (members.size() > Few)
        for (size_t i = 0; i < members.size(); ++i) places.emplace(members[i].first, i);
}

const JsonNode::Ptr& JsonNode::Member(std::string_view key) const {
    const size_t place = Below().Find(key);
    return place == Members().size() ? none : Members()[place].second;
}

void JsonNode::SetMember(const std::string& key, Ptr value) {
    // A node without a kind becomes an object with its first member; any other kind is refused.
    if (_kind != Kind::None && _kind != Kind::Object) return Fail("members");
    _kind = Kind::Object;
    Contents& below = Below();
    const size_t place = below.Find(key);
    if (place < below.members.size()) {
        below.members[place].second = std::move(value);
        return;
    }
    below.members.emplace_back(key, std::move(value));
    // place is the new member's index. Index 40 makes the 41st member, the first that Find looks
    // up by table, so the table is built whole; later ones just add themselves.
    if (place > Few) below.places.emplace(key, place);
    else if (place == Few) below.SortPlaces();
}

void JsonNode::RemoveMember(std::string_view key) {
    const size_t place = Below().Find(key);
    if (place == Members().size()) return;
    Below().members.erase(Below().members.begin() + ptrdiff_t(place));
    // Members behind the removed one have moved up by one, so their stored places would be wrong.
    Below().SortPlaces();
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
    if (index < Elements().size()) return Elements()[index];
    Fail("such element");
    return none;
}

void JsonNode::Add(Ptr element) {
    if (_kind != Kind::None && _kind != Kind::Array) return Fail("elements");
    _kind = Kind::Array;
    Below().elements.push_back(std::move(element));
}

void JsonNode::RemoveElement(size_t index) {
    if (index < Elements().size()) Below().elements.erase(Elements().begin() + ptrdiff_t(index));
    else Fail("such element");
}

void JsonNode::Write(JsonWriter& writer) const {
    // Null pointers can be stored as members or elements, and are written as null.
    const auto write = [&](const Ptr& node) { node ? node->Write(writer) : writer.Null(); };
    switch (_kind) {
        case Kind::String: return writer.Value(_text);
        case Kind::Int:
        case Kind::Long: return writer.Value(_whole);
        case Kind::Double: return writer.Value(_real);
        case Kind::Boolean: return writer.Value(_whole != 0);
        case Kind::Array:
            writer.ArrayStart();
            for (const Ptr& element : Elements()) write(element);
            return writer.ArrayEnd();
        // A node that never got a kind is written as an empty object.
        case Kind::None:
        case Kind::Object:
            writer.ObjectStart();
            for (const auto& [key, value] : Members()) {
                writer.PropertyName(key);
                write(value);
            }
            writer.ObjectEnd();
    }
}

// A string comes back bare, without quotes or escapes; anything else comes as compact JSON, so the
// string 5 and the number 5 give the same text.
std::string JsonNode::AsText() const {
    if (_kind == Kind::String) return _text;
    JsonWriter writer;
    Write(writer);
    return writer.Text();
}
