#include "persistence/SaveDataBuffer.h"

#include "engine/data/ExtensionsJson.h"
#include "persistence/SaveDataGroup.h"
#include "runtime/core/Enum.h"
#include "runtime/core/Log.h"
#include "runtime/core/Text.h"
#include "runtime/http/Http.h"

namespace TovakEngine {
namespace {

constexpr const char* LOG_TAG = "[SaveDataBuffer] ";
constexpr std::string_view SERIALIZED_DATA_HEADER_PREFIX = "SaveDataBuffer:";
constexpr std::string_view SERIALIZED_DATA_HEADER_TERMINATOR = ":";
constexpr const char* SERIALIZED_NULL = "null";
constexpr std::string_view TYPE_VALUE_SEPARATOR = "~";

using EValueTypeID = SaveDataBuffer::EValueTypeID;

SimpleDataSerializer Serializer() { return SimpleDataSerializer("&", "=", SERIALIZED_NULL); }

void Fail(const std::string& problem) { Log::Error(LOG_TAG + problem); }

std::string SerializeTypeAndValue(const SaveValue& value) {
    const auto type = EValueTypeID(value.index() + 1);  // both have the same order
    const auto text = [](const auto& held) -> std::string {
        if constexpr (std::is_same_v<std::decay_t<decltype(held)>, SaveText>)
            return held ? Http::Escape(*held) : SERIALIZED_NULL;
        else return ToText(held);
    };
    return ToText(type) + std::string(TYPE_VALUE_SEPARATOR) + std::visit(text, value);
}

template <class T>
std::optional<SaveValue> Parse(const std::string& text, const char* typeName) {
    if (const auto value = TryParse<T>(text)) return SaveValue(*value);
    Fail("DeserializeTypeAndValue: Failed to parse " + std::string(typeName) + " value string: " + text);
    return std::nullopt;
}

std::optional<SaveValue> DeserializeTypeAndValue(const std::string& text) {
    const size_t end = text.find(TYPE_VALUE_SEPARATOR);
    const auto type = Enum<EValueTypeID>::Parse(text.substr(0, end));
    if (text.empty()) Fail("DeserializeTypeAndValue: Null or empty typeAndValueStr");
    else if (!type) Fail("DeserializeTypeAndValue: Failed to parse type string: " + text.substr(0, end));
    else if (end == text.npos && type != EValueTypeID::STRING)
        Fail("DeserializeTypeAndValue: Unexpected no value string for type: " + ToText(*type));
    if (text.empty() || !type || (end == text.npos && type != EValueTypeID::STRING)) return std::nullopt;

    const std::string value = end == text.npos ? "" : text.substr(end + 1);
    if (type == EValueTypeID::STRING)
        return SaveValue(value == SERIALIZED_NULL ? SaveText() : SaveText(Http::Unescape(value)));
    if (value.empty()) {
        Fail("DeserializeTypeAndValue: Null or empty valueStr");
        return std::nullopt;
    }
    switch (*type) {
        case EValueTypeID::BOOL: return Parse<bool>(value, "bool");
        case EValueTypeID::INT: return Parse<int32_t>(value, "int");
        case EValueTypeID::LONG: return Parse<int64_t>(value, "long");
        case EValueTypeID::ULONG: return Parse<uint64_t>(value, "ulong");
        case EValueTypeID::FLOAT: return Parse<float>(value, "float");
        case EValueTypeID::DOUBLE: return Parse<double>(value, "double");
        default: Fail("DeserializeTypeAndValue: Unexpected value type: " + ToText(*type)); return std::nullopt;
    }
}

// What stands behind the header.
std::optional<std::string> StripSerializedDataHeader(const std::string& text, SaveDataBuffer::ESerializeType& type) {
    if (!text.starts_with(SERIALIZED_DATA_HEADER_PREFIX)) {
        Fail("StripSerializedDataHeader: Failed to find start of data header: " + text);
        return std::nullopt;
    }
    const size_t begin = SERIALIZED_DATA_HEADER_PREFIX.size();
    const size_t end = text.find(SERIALIZED_DATA_HEADER_TERMINATOR, begin);
    if (end == text.npos) {
        Fail("StripSerializedDataHeader: Failed to find end of data header: " + text);
        return std::nullopt;
    }
    const std::string name = text.substr(begin, end - begin);
    const auto parsed = Enum<SaveDataBuffer::ESerializeType>::Parse(name);
    if (!parsed) {
        Fail("StripSerializedDataHeader: Failed to parse serialize type: " + name);
        return std::nullopt;
    }
    type = *parsed;
    return text.substr(end + 1);
}

// Disks fill with zeros what they have lost. Where nothing better is found, what they leave of a text counts: it may be
// most of a list.
bool HasZeros(const std::string& text) { return text.find('\0') != text.npos; }

// A text with zeros where the older one has none, or a document that can be read no more. What players call themselves
// was none before.
bool IsBroken(const SaveValue& value, const SaveValue& older) {
    const SaveText *text = std::get_if<SaveText>(&value), *before = std::get_if<SaveText>(&older);
    if (!text || !before) return false;
    if (HasZeros(text->value_or(""))) return !HasZeros(before->value_or(""));
    if (!text->value_or("").starts_with('{') || Extensions::TryParseJson(**text)) return false;
    const auto document = Extensions::TryParseJson(before->value_or(""));
    return document && !document->Members().empty();
}

}  // namespace

Event<>& SaveDataBuffer::_pOnAccessibleStateChanged() { throw std::logic_error("SaveDataBuffer is always accessible"); }

void SaveDataBuffer::Load(const DOnLoadSaveResult& onResult) {
    if (_loadSaveHandler) _loadSaveHandler->Load(*this, onResult);
}
void SaveDataBuffer::Save(const DOnLoadSaveResult& onResult) {
    if (_loadSaveHandler) _loadSaveHandler->Save(*this, onResult);
}

SaveValue SaveDataBuffer::Read(const std::string& key, const SaveValue& defaultValue) {
    const auto found = _keyValuePairs.find(key);
    if (found == _keyValuePairs.end() || found->second.index() != defaultValue.index()) return defaultValue;
    const SaveText* text = std::get_if<SaveText>(&found->second);
    return text && !*text ? defaultValue : found->second;
}

std::string SaveDataBuffer::Serialize() const {
    std::vector<const std::pair<const std::string, SaveValue>*> entries;
    for (const auto& entry : _keyValuePairs) entries.push_back(&entry);
    return std::string(SERIALIZED_DATA_HEADER_PREFIX) + ToText(ESerializeType::SIMPLE) +
           std::string(SERIALIZED_DATA_HEADER_TERMINATOR) +
           Serializer().SerializePairs(
               int(entries.size()), [&](int i) { return entries[size_t(i)]->first; },
               [&](int i) { return SerializeTypeAndValue(entries[size_t(i)]->second); });
}

bool SaveDataBuffer::Deserialize(const std::string& text) {
    ESerializeType type = ESerializeType::NULL_;
    const auto entries = StripSerializedDataHeader(text, type);
    if (!entries) Fail("Deserialize: Failed to read data header");
    else if (type != ESerializeType::SIMPLE) Fail("Deserialize: Unexpected serialized type: " + ToText(type));
    if (!entries || type != ESerializeType::SIMPLE) return false;
    Clear();
    size_t count = 0;
    const auto setCount = [&count](int pieces) { count = size_t(pieces); };
    Serializer().DeserializePairs(*entries, setCount, [&](int, const std::string& key, const SaveText& typeAndValue) {
        const auto value = HasZeros(key) ? std::nullopt : DeserializeTypeAndValue(typeAndValue.value_or(""));
        if (value) _keyValuePairs[key] = *value;
        else
            Fail("DeserializeSimple.setPair: Failed to deserialize typeAndValueStr for key: '" +
                 typeAndValue.value_or("") + "', key=" + key);
    });
    _isWhole = _keyValuePairs.size() == count && !HasZeros(text);
    return true;
}

void SaveDataBuffer::MendFrom(const SaveDataBuffer& older) {
    const std::string keys = ";" + GetString(SaveDataGroup::KEY_LIST_KEY).value_or("");
    for (const auto& [key, value] : older._keyValuePairs) {
        const auto found = _keyValuePairs.find(key);
        const bool isLost = found == _keyValuePairs.end() ? !_isWhole || keys.find(";" + key + ":") != keys.npos
                                                          : IsBroken(found->second, value);
        if (isLost) _keyValuePairs[key] = value;
    }
}

}  // namespace TovakEngine
