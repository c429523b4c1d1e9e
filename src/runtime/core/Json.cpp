/*
 * Turns JSON text into a list of tokens and writes JSON text call by call. For reading, RapidJSON
 * parses the whole text in the JsonReader constructor and hands each piece to JsonTokens, which
 * fills the reader's list; Read then merely steps through it. For writing, each call of JsonWriter
 * first asks MayWrite or End whether it fits the open levels, and only then reaches the RapidJSON
 * writer. A call that does not fit goes to Refuse and leaves text and levels as they were.
 */
#include "runtime/core/Json.h"

#include <rapidjson/error/en.h>
#include <rapidjson/prettywriter.h>
#include <rapidjson/reader.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include <cmath>
#include <limits>
#include <variant>

#include "runtime/core/Log.h"
#include "runtime/core/Text.h"

// ---- reading ----

// Notes what the parser pushes.
struct JsonTokens {
    static constexpr int DeepestNesting = 500;

    JsonReader& reader;
    int depth = 0;

    // Booleans are kept in whole as 0 or 1. An Int or Long leaves real at 0, so Double() does not
    // convert it.
    bool Add(JsonToken kind, int64_t whole = 0, double real = 0) {
        reader._tokens.push_back({kind, whole, real, 0, 0});
        return true;
    }
    bool AddText(JsonToken kind, const char* text, size_t length) {
        // Kept as an offset and a length, since a pointer into _texts would dangle once appending
        // moves the buffer.
        reader._tokens.push_back({kind, 0, 0, reader._texts.size(), length});
        reader._texts.append(text, length);
        return true;
    }
    // Returning false ends the parse. The 501st open level does so, and depth stays at 501, which
    // tells the constructor the reason.
    bool Open(JsonToken kind) { return Add(kind) && ++depth <= DeepestNesting; }
    bool Close(JsonToken kind) {
        --depth;
        return Add(kind);
    }

    bool Null() { return Add(JsonToken::Null); }
    bool Bool(bool value) { return Add(JsonToken::Boolean, value); }
    // 7 becomes an Int, 3000000000 a Long, and 99999999999999999999, too big for 64 bits, a
    // Double. What does not parse as a double either goes to strtod: 1e-400 becomes 0, while 1e400
    // is infinite and ends the parse.
    bool RawNumber(const char* start, unsigned length, bool) {
        const std::string_view text(start, length);
        if (text.find_first_of(".eE") == text.npos)
            if (const auto whole = TryParse<int64_t>(text))
                return Add(std::in_range<int32_t>(*whole) ? JsonToken::Int : JsonToken::Long, *whole);
        if (const auto real = TryParse<double>(text)) return Add(JsonToken::Double, 0, *real);
        const double limit = std::strtod(std::string(text).c_str(), nullptr);  // 0, or beyond all numbers
        return std::isfinite(limit) && Add(JsonToken::Double, 0, limit);
    }
    // Every number comes as its text: the parser's own conversion is undefined for some.
    bool Int(int) { return false; }
    bool Uint(unsigned) { return false; }
    bool Int64(int64_t) { return false; }
    bool Uint64(uint64_t) { return false; }
    bool Double(double) { return false; }
    bool String(const char* text, unsigned length, bool) { return AddText(JsonToken::String, text, length); }
    bool Key(const char* text, unsigned length, bool) { return AddText(JsonToken::PropertyName, text, length); }
    bool StartObject() { return Open(JsonToken::ObjectStart); }
    bool EndObject(unsigned) { return Close(JsonToken::ObjectEnd); }
    bool StartArray() { return Open(JsonToken::ArrayStart); }
    bool EndArray(unsigned) { return Close(JsonToken::ArrayEnd); }
};

JsonReader::JsonReader(std::string_view text) {
    text = WithoutByteOrderMark(text);
    // The iterative parser keeps nesting off the call stack, and numbers as strings are what leads
    // them to RawNumber.
    constexpr unsigned flags =
        rapidjson::kParseIterativeFlag | rapidjson::kParseValidateEncodingFlag | rapidjson::kParseNumbersAsStringsFlag;
    JsonTokens tokens{*this};
    rapidjson::MemoryStream stream(text.data(), text.size());
    rapidjson::EncodedInputStream<rapidjson::UTF8<>, rapidjson::MemoryStream> input(stream);
    const auto result = rapidjson::Reader().Parse<flags>(input, tokens);
    if (!result.IsError()) return;
    // Depth is asked first, because too deep nesting and too big a number both end with the
    // termination code.
    throw JsonError(tokens.depth > JsonTokens::DeepestNesting ? "Nested too deeply"
                    : result.Code() == rapidjson::kParseErrorTermination
                        ? "A number is too big."
                        : Format("{0} At letter {1}.", rapidjson::GetParseError_En(result.Code()), result.Offset()));
}

// _at is one more than the index of the present token, and 0 before the first call. At the end it
// stays, so Token() still gives the last token after a false.
bool JsonReader::Read() {
    if (_at == _tokens.size()) return false;
    ++_at;
    return true;
}

// ---- writing ----

struct JsonWriter::State {
    using Compact = rapidjson::Writer<rapidjson::StringBuffer>;
    using Indented = rapidjson::PrettyWriter<rapidjson::StringBuffer>;
    struct Level {
        bool isObject;
        bool hasName = false;  // a member's name stands there, its value is to follow
    };

    State(bool indent, bool validate) : validate(validate) {
        if (indent) writer = std::make_unique<Indented>(buffer);
        else writer = std::make_unique<Compact>(buffer);
    }
    // RapidJSON's writers share no virtual functions, so the call is compiled for both kinds and
    // chosen here.
    void Write(const auto& write) {
        std::visit([&](const auto& writer) { write(*writer); }, writer);
    }

    bool validate;
    rapidjson::StringBuffer buffer;
    std::variant<std::unique_ptr<Compact>, std::unique_ptr<Indented>> writer;
    std::vector<Level> levels;
    // Set when the outermost value begins; a second one is refused.
    bool hasRoot = false;
};

JsonWriter::JsonWriter(bool indent, bool validate) : _state(std::make_unique<State>(indent, validate)) {}
JsonWriter::JsonWriter(JsonWriter&&) noexcept = default;
JsonWriter::~JsonWriter() = default;

// Gives what is written so far, even while objects or arrays are open.
std::string JsonWriter::Text() const { return std::string(_state->buffer.GetString(), _state->buffer.GetSize()); }

// Returns after logging when validate is off, so callers must leave without writing.
void JsonWriter::Refuse(const char* problem) const {
    if (_state->validate) throw JsonError(problem);
    Log::Error(std::string("JSON: ") + problem);
}

// Whether a value, or else a member's name, can stand here.
bool JsonWriter::MayWrite(bool isValue) {
    auto& levels = _state->levels;
    // The outermost value needs no level, and this branch can be taken once.
    if (isValue && levels.empty() && !_state->hasRoot) return _state->hasRoot = true;
    // An array wants values, an object wants a name and a value in turn. For {"a":1} the name sets
    // hasName and the 1 clears it; a second name straight after the first is refused.
    const bool wantsValue = !levels.empty() && (!levels.back().isObject || levels.back().hasName);
    if (levels.empty() || wantsValue != isValue) {
        Refuse(isValue ? "A value cannot stand here" : "A member's name cannot stand here");
        return false;
    }
    if (levels.back().isObject) levels.back().hasName = !isValue;
    return true;
}

void JsonWriter::ObjectStart() {
    if (!MayWrite(true)) return;
    // Pushed after MayWrite, which has to clear hasName in the level around it, not in the new
    // one.
    _state->levels.push_back({true});
    _state->Write([](auto& writer) { writer.StartObject(); });
}
void JsonWriter::ArrayStart() {
    if (!MayWrite(true)) return;
    _state->levels.push_back({false});
    _state->Write([](auto& writer) { writer.StartArray(); });
}

template <class F>
void JsonWriter::End(bool isObject, F&& end) {
    auto& levels = _state->levels;
    // An object whose last name still waits for its value cannot end either.
    if (levels.empty() || levels.back().isObject != isObject || levels.back().hasName)
        return Refuse(isObject ? "No object can end here" : "No array can end here");
    levels.pop_back();
    _state->Write(end);
}
void JsonWriter::ObjectEnd() {
    End(true, [](auto& writer) { writer.EndObject(); });
}
void JsonWriter::ArrayEnd() {
    End(false, [](auto& writer) { writer.EndArray(); });
}

void JsonWriter::PropertyName(std::string_view name) {
    if (MayWrite(false)) _state->Write([&](auto& writer) { writer.Key(name.data(), unsigned(name.size())); });
}
void JsonWriter::Value(bool value) {
    if (MayWrite(true)) _state->Write([&](auto& writer) { writer.Bool(value); });
}
void JsonWriter::Value(int32_t value) { Value(int64_t(value)); }
void JsonWriter::Value(int64_t value) {
    if (MayWrite(true)) _state->Write([&](auto& writer) { writer.Int64(value); });
}
// Values above the range of int64_t are written in full, but JsonReader gives them back as Double.
void JsonWriter::Value(uint64_t value) {
    if (MayWrite(true)) _state->Write([&](auto& writer) { writer.Uint64(value); });
}
void JsonWriter::Value(std::string_view text) {
    if (MayWrite(true)) _state->Write([&](auto& writer) { writer.String(text.data(), unsigned(text.size())); });
}
void JsonWriter::Null() {
    if (MayWrite(true)) _state->Write([](auto& writer) { writer.Null(); });
}
// The digits are not checked or quoted, so they must be a valid JSON number already.
void JsonWriter::Number(const std::string& digits) {
    if (MayWrite(true))
        _state->Write([&](auto& writer) { writer.RawValue(digits.data(), digits.size(), rapidjson::kNumberType); });
}

namespace {

template <class T>
void WriteReal(JsonWriter& writer, T value) {
    if (!std::isfinite(value)) {
        Log::Error("JSON: " + ToText(value) + " cannot be written");
        // Null takes the value's place, so that a name before it is not left without one.
        return writer.Null();
    }
    std::string digits = Upper(RoundTripText(value));
    // Digits such as 5 become 5.0, so that JsonReader gives a Double again, not an Int.
    if (digits.find_first_of(".E") == std::string::npos) digits += ".0";
    writer.Number(digits);
}

}  // namespace

void JsonWriter::Value(float value) { WriteReal(*this, value); }
void JsonWriter::Value(double value) { WriteReal(*this, value); }
