/*
 * Keeps a registry of key names and value types as JSON text among the preferences it describes.
 * Set, SetDate and the deletions change the value first and the registry in memory after it;
 * OnKeyDataChanged marks its text as behind, and WriteKeyData brings the text up to date before
 * the next writing or at the start of SerializePlayerPrefs. Writing out walks the registry and
 * reads each value by its type. Reading in takes the registry from the text first, then sets the
 * values by the types it names.
 */
#include "persistence/PlayerPrefsFacade.h"

#include "engine/core/EnumUtils.h"
#include "engine/data/ExtensionsJson.h"
#include "runtime/core/Log.h"
#include "runtime/files/Files.h"

namespace TovakEngine {
namespace {

constexpr const char* KEY_DATA_KEY = "ppkd";
constexpr const char* DUMP_FILE_NAME = "PlayerPrefsOutput.txt";
constexpr const char* LOG_TAG = "[PlayerPrefsFacade] ";

bool isRegistryBehind = false;  // of its text among the preferences

void Fail(const std::string& problem) { Log::Error(LOG_TAG + problem); }

}  // namespace

// ---- the registry ----

PlayerPrefsFacade::KeyData& PlayerPrefsFacade::Keys() {
    // Read from the preferences at the first use; missing or unreadable text gives an empty
    // registry. The map is never deleted, so it can still be used while static objects are
    // destroyed at exit.
    static KeyData& keys = *new KeyData([] {
        const std::string text = Preferences::GetText(KEY_DATA_KEY);
        return text.empty() ? KeyData() : DeserializeKeyData(text).value_or(KeyData());
    }());
    return keys;
}

std::optional<PlayerPrefsFacade::KeyData> PlayerPrefsFacade::DeserializeKeyData(const std::string& text) {
    const JsonNode::Ptr json = Extensions::LoadJson(text);
    if (!json) {
        Fail("Can not deserialize key data: failed to load json string: " + text);
        return std::nullopt;
    }
    if (json->GetKind() != JsonNode::Kind::Object) {
        Fail("Can not deserialize key data: unexpected json type: type=" + Extensions::KindName(json->GetKind()) +
             ", json=" + text);
        return std::nullopt;
    }
    static const EnumUtils::FromStringMap<EValueType> types;
    KeyData keys;
    // A member whose type is not given as a string is skipped, and the rest of the registry still
    // loads.
    for (const auto& [key, type] : json->Members())
        if (type->GetKind() == JsonNode::Kind::String) keys[key] = types.Lookup(type->Text());
    return keys;
}

void PlayerPrefsFacade::OnSetKey(const std::string& key, EValueType type) {
    const auto found = Keys().find(key);
    // Setting a known key again with the same type leaves the registry alone, so its text needs no
    // new writing.
    if (found != Keys().end() && found->second == type) return;
    Keys()[key] = type;
    OnKeyDataChanged();
}

// With many keys it takes long, so it waits until the preferences are written or shown.
void PlayerPrefsFacade::OnKeyDataChanged() {
    // The registry lists itself as a string, so that SerializePlayerPrefs writes it out like any
    // other value and DeserializePlayerPrefs can find it there.
    Keys()[KEY_DATA_KEY] = EValueType::STRING;
    if (!std::exchange(isRegistryBehind, true)) Preferences::BeforeNextWriting.Add(&PlayerPrefsFacade::WriteKeyData);
}

void PlayerPrefsFacade::WriteKeyData() {
    // SerializePlayerPrefs calls this directly, so the call before the next writing may find
    // nothing left to do.
    if (!std::exchange(isRegistryBehind, false)) return;
    JsonWriter writer;
    writer.ObjectStart();
    for (const auto& [key, type] : Keys()) Extensions::WriteValue(writer, key, type);
    writer.ObjectEnd();
    // Goes straight to the preferences: through Set it would pass OnSetKey and could mark the
    // registry as behind again.
    Preferences::SetText(KEY_DATA_KEY, writer.Text());
}

void PlayerPrefsFacade::SetDate(const std::string& key, DateTime value) {
    PlayerPrefsUtils::SetDate(key, value);
    // There is no type for a bare date, so it is listed as DATE_TIME and read as one when written
    // out.
    OnSetKey(key, EValueType::DATE_TIME);
}

void PlayerPrefsFacade::DeleteKey(const std::string& key) {
    PlayerPrefsUtils::DeleteKey(key);
    // The value is deleted whether or not the key was listed; only a listed key changes the
    // registry.
    if (Keys().erase(key)) OnKeyDataChanged();
}

void PlayerPrefsFacade::DeleteAll() {
    Preferences::DeleteAll();
    // A registry that had entries is left with just its own, which OnKeyDataChanged puts back. An
    // empty one stays empty and is not marked.
    if (!std::exchange(Keys(), {}).empty()) OnKeyDataChanged();
}

// ---- all of them as text ----

SaveText PlayerPrefsFacade::SerializePlayerPrefs(bool pretty) {
    // The registry's text is itself one of the values written below, so it must be up to date
    // before they are read.
    WriteKeyData();
    JsonWriter writer(pretty);
    writer.ObjectStart();
    for (const auto& [key, type] : Keys()) {
        // An entry without a type cannot be read as anything, so it is left out here and passed
        // over when reading in.
        if (type == EValueType::NULL_) continue;
        writer.PropertyName(key);
        switch (type) {
            case EValueType::FLOAT: writer.Value(double(GetFloat(key))); break;
            case EValueType::INT: writer.Value(GetInt(key)); break;
            case EValueType::BOOL: writer.Value(GetBool(key)); break;
            case EValueType::LONG: writer.Value(GetLong(key)); break;
            case EValueType::ULONG: writer.Value(GetULong(key)); break;
            case EValueType::DOUBLE: writer.Value(GetDouble(key)); break;
            case EValueType::DATE_TIME: writer.Value(ToText(GetDateTime(key))); break;
            // Strings end up here; one that gives no text is written as "".
            default: writer.Value(GetString(key).value_or("")); break;
        }
    }
    writer.ObjectEnd();
    return writer.Text();
}

namespace {

// Stores the value only if the reader succeeds, so a failed read leaves the preference as it was.
// Storing through Set also registers the key with the type of T.
template <class T, class Read>
bool SetFrom(const JsonNode& json, const std::string& key, const Read& read) {
    T value{};
    if (!read(json, key, value)) return false;
    PlayerPrefsFacade::Set(key, value);
    return true;
}

bool SetDateTimeFrom(const JsonNode& json, const std::string& key) {
    std::string text;
    if (!Extensions::TryGetStringChildValue(json, key, text)) return false;
    if (const auto time = ParseSavedDateTime(text)) PlayerPrefsFacade::SetDateTime(key, *time);
    else Fail("DeserializePlayerPrefs: Failed to read string as DateTime: " + key + ", " + text);
    // True even for text that is no date: that was reported above, and false would make the caller
    // report the same key again.
    return true;
}

bool SetFrom(const JsonNode& json, const std::string& key, PlayerPrefsFacade::EValueType type) {
    using enum PlayerPrefsFacade::EValueType;
    using namespace Extensions;
    switch (type) {
        // The pack stands for json, key and value by reference, so the reader fills the value that
        // SetFrom then stores.
        case FLOAT: return SetFrom<float>(json, key, [](auto&... a) { return TryGetFloatChildValue(a...); });
        case INT: return SetFrom<int32_t>(json, key, [](auto&... a) { return TryGetIntChildValue(a..., true); });
        case BOOL: return SetFrom<bool>(json, key, [](auto&... a) { return TryGetBoolChildValue(a...); });
        case LONG: return SetFrom<int64_t>(json, key, [](auto&... a) { return TryGetLongChildValue(a..., true); });
        case ULONG: return SetFrom<uint64_t>(json, key, [](auto&... a) { return TryGetULongChildValue(a..., true); });
        case DOUBLE: return SetFrom<double>(json, key, [](auto&... a) { return TryGetDoubleChildValue(a...); });
        case DATE_TIME: return SetDateTimeFrom(json, key);
        default: break;
    }
    std::string text;
    if (!TryGetStringChildValue(json, key, text)) return false;
    PlayerPrefsFacade::SetString(key, text);
    return true;
}

}  // namespace

void PlayerPrefsFacade::DeserializePlayerPrefs(const std::string& text) {
    const JsonNode::Ptr json = Extensions::LoadJson(text);
    if (!json) return Fail("DeserializePlayerPrefs: Failed to load json string: " + text);
    if (json->GetKind() != JsonNode::Kind::Object)
        return Fail("DeserializePlayerPrefs: Unexpected json structure: " + text);
    // The types have to come first, because JSON alone does not tell them: 250 may be an INT, a
    // LONG or a FLOAT.
    const std::string registry = Extensions::TryGetString(json, KEY_DATA_KEY);
    if (registry.empty()) return Fail("DeserializePlayerPrefs: Missing key data: " + text);
    // Replaces the whole registry. If its text cannot be read, the present one stays, and the
    // values below are read by the types it has.
    if (auto keys = DeserializeKeyData(registry)) Keys() = std::move(*keys);
    // Walks a copy, because each value set goes through OnSetKey, which may change the registry. A
    // key that fails is reported, and the others are still read.
    for (const auto& [key, type] : KeyData(Keys()))
        if (type != EValueType::NULL_ && !SetFrom(*json, key, type))
            Fail("DeserializePlayerPrefs: Failed to read key as: " + key + ", " + ToText(type));
}

// ---- for developers ----

void PlayerPrefsFacade::DebugLogPlayerPrefs() {
    Log::Info(std::string(LOG_TAG) + "Player prefs:");
    Log::Info(SerializePlayerPrefs(true).value_or(""));
}

void PlayerPrefsFacade::DebugDumpPlayerPrefs() {
    const Files::Path folder = Files::Persistent(), file = folder / DUMP_FILE_NAME;
    // The result holds the error's text, or nothing on success. Without the folder the dump ends
    // here, before any value is serialized.
    if (const auto error = Files::MakeFolder(folder))
        return Fail("Can not dump player prefs: failed to create directory '" + folder.string() + "': " + *error);
    Log::Info(LOG_TAG + ("Dumping player prefs to '" + file.string() + "'"));
    if (const auto error = Files::WriteText(file, SerializePlayerPrefs(true).value_or("")))
        Fail("Can not dump player prefs: failed to write file '" + file.string() + "': " + *error);
}

}  // namespace TovakEngine
