// A JSON document as a tree of nodes.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

class JsonReader;
class JsonWriter;

// Held by shared references and compared by identity: a node under two parents changes in both.
class JsonNode {
public:
    enum class Kind { None, Object, Array, String, Int, Long, Double, Boolean };
    using Ptr = std::shared_ptr<JsonNode>;

    // None; the first member makes it an Object, the first element an Array.
    JsonNode() = default;
    JsonNode(JsonNode&&) = default;
    JsonNode& operator=(JsonNode&&) = default;
    JsonNode(const JsonNode& other)  // the nodes below are the same ones
        : _kind(other._kind),
          _whole(other._whole),
          _real(other._real),
          _text(other._text),
          _contents(other._contents ? std::make_unique<Contents>(*other._contents) : nullptr) {}
    JsonNode(const char* text) : JsonNode(std::string(text)) {}
    JsonNode(std::string text) : _kind(Kind::String), _text(std::move(text)) {}
    JsonNode(int32_t value) : _kind(Kind::Int), _whole(value) {}
    JsonNode(int64_t value) : _kind(Kind::Long), _whole(value) {}
    JsonNode(double value) : _kind(Kind::Double), _real(value) {}
    JsonNode(bool value) : _kind(Kind::Boolean), _whole(value) {}

    // Throws JsonError. Null becomes a node of kind None, an empty object an Object without members.
    static Ptr Parse(std::string_view text);
    static Ptr OfToken(const JsonReader& reader);  // none for what is no single value

    Kind GetKind() const { return _kind; }

    // Each reads its own kind; any other gives 0, false or "".
    int32_t Int() const { return _kind == Kind::Int ? int32_t(_whole) : 0; }
    int64_t Long() const { return _kind == Kind::Long ? _whole : 0; }
    double Double() const { return _kind == Kind::Double ? _real : 0; }
    bool Boolean() const { return _kind == Kind::Boolean && _whole; }
    const std::string& Text() const;
    // Any kind of number.
    bool IsNumber() const { return IsWhole() || _kind == Kind::Double; }
    bool IsWhole() const { return _kind == Kind::Int || _kind == Kind::Long; }
    int64_t Whole() const { return IsWhole() ? _whole : 0; }
    double Number() const { return _kind == Kind::Double ? _real : double(Whole()); }

    // Members, in order; a known key keeps its place. None for an absent one.
    const Ptr& Member(std::string_view key) const;
    void SetMember(const std::string& key, Ptr value);
    void RemoveMember(std::string_view key);
    const std::vector<std::pair<std::string, Ptr>>& Members() const { return Below().members; }

    void MakeObject();  // an empty one
    void MakeArray();   // likewise
    const Ptr& Element(size_t index) const;
    void Add(Ptr element);
    void RemoveElement(size_t index);
    const std::vector<Ptr>& Elements() const { return Below().elements; }

    size_t Count() const { return Members().size() + Elements().size(); }

    void Write(JsonWriter& writer) const;  // a node of kind None as {}
    std::string AsText() const;            // a String its text, else compact JSON

private:
    struct Hash {
        using is_transparent = void;
        size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
    };

    struct Contents {
        std::vector<std::pair<std::string, Ptr>> members;
        std::unordered_map<std::string, size_t, Hash, std::equal_to<>> places;  // of the members, when they are many
        std::vector<Ptr> elements;

        size_t Find(std::string_view key) const;  // among the members; their number when there is none
        void SortPlaces();
    };
    const Contents& Below() const {
        static const Contents nothing;
        return _contents ? *_contents : nothing;
    }
    Contents& Below() {
        if (!_contents) _contents = std::make_unique<Contents>();
        return *_contents;
    }

    void Fail(const char* step) const;

    Kind _kind = Kind::None;
    int64_t _whole = 0;
    double _real = 0;
    std::string _text;
    std::unique_ptr<Contents> _contents;  // most nodes have none
};
