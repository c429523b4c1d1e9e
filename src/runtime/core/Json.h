// JSON text, token by token.
#pragma once

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/core/Enum.h"

class JsonError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

enum class JsonToken {
    None,
    ObjectStart,
    PropertyName,
    ObjectEnd,
    ArrayStart,
    ArrayEnd,
    Int,
    Long,
    Double,
    String,
    Boolean,
    Null
};
DESCRIBE_ENUM(JsonToken, None, ObjectStart, PropertyName, ObjectEnd, ArrayStart, ArrayEnd, Int, Long, Double, String,
              Boolean, Null)

// A number with ".", "e" or "E" is a Double; any other an Int when it fits 32 bits, else a Long, else a Double.
class JsonReader {
public:
    // Reads everything. Throws JsonError on malformed text, on text after the document, and on more than 500 levels.
    explicit JsonReader(std::string_view text);

    bool Read();  // on to the next token; false at the end
    JsonToken Token() const { return _at ? _tokens[_at - 1].kind : JsonToken::None; }
    // Of the present token.
    int32_t Int() const { return int32_t(Long()); }
    int64_t Long() const { return Now().whole; }
    double Double() const { return Now().real; }
    bool Boolean() const { return Now().whole != 0; }
    std::string_view Text() const { return std::string_view(_texts).substr(Now().begin, Now().length); }

private:
    friend struct JsonTokens;
    struct Entry {
        JsonToken kind = JsonToken::None;
        int64_t whole = 0;
        double real = 0;
        size_t begin = 0, length = 0;  // in _texts
    };
    const Entry& Now() const { return _at ? _tokens[_at - 1] : _none; }

    Entry _none;
    std::vector<Entry> _tokens;
    std::string _texts;
    size_t _at = 0;
};

class JsonWriter {
public:
    // With validate, a call that would make the text malformed throws JsonError; else it is logged and left out.
    explicit JsonWriter(bool indent = false, bool validate = false);
    JsonWriter(JsonWriter&&) noexcept;
    ~JsonWriter();

    void ObjectStart();
    void ObjectEnd();
    void ArrayStart();
    void ArrayEnd();
    void PropertyName(std::string_view name);
    void Value(bool value);
    void Value(int32_t value);
    void Value(int64_t value);
    void Value(uint64_t value);
    void Value(float value);   // shortest form that reads back the same, always with "." or "E"; what is not finite
    void Value(double value);  // becomes null, with an error
    void Value(std::string_view text);
    void Value(const std::string& text) { Value(std::string_view(text)); }
    void Value(const char* text) { Value(std::string_view(text)); }
    void Null();
    void Number(const std::string& digits);  // as it is

    std::string Text() const;

private:
    struct State;
    bool MayWrite(bool isValue);
    void Refuse(const char* problem) const;
    template <class F>
    void End(bool isObject, F&& end);

    std::unique_ptr<State> _state;
};
