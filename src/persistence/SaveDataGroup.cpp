/*
 * Moves the typed values of a group between its backend, other backends, text and the web service.
 * The key list says which entries exist and of which type, so copying, serializing and deleting
 * all go by it. Text comes back the other way: a line is cut into key, type name and value,
 * SetValue parses the value, and Set enters the key in the list before it stores the value.
 * Uploads send the serialized text, and downloads feed it to Deserialize. Work on many entries
 * lies between BeginChange and EndChange, which holds back the writing of the list until the end.
 */
#include "persistence/SaveDataGroup.h"

#include <array>

#include "runtime/core/Log.h"
#include "runtime/core/Text.h"

namespace TovakEngine {

using EValueType = SaveDataGroup::EValueType;

SaveDataGroup::SaveDataGroup(std::string groupId, const BackendParams& backendParams,
                             const std::vector<BackendParams>& backendHistory)
    : _groupId(std::move(groupId)),
      _keyList(std::make_unique<KeyList>(*this, BackendParams::NO_BACKEND)),
      _loadJobs([this] { _hasLoaded = false; }, [this] { OnAllLoaded(); }) {
    // SetBackend passes through these in order, so the requested backend must come last.
    std::vector<BackendParams> all = backendHistory;
    all.push_back(backendParams);
    SetBackend(all);
}

// ---- entries ----

std::string SaveDataGroup::SetterNameFor(EValueType valueType) {
    // The enum's number is the place in the array, so both must keep the same order: STRING is 3
    // and gives "SetString". UNKNOWN is -1, has no place here and must not be passed.
    static constexpr std::array types{"Null", "Int", "Float", "String", "Bool", "Long", "ULong", "Double", "DateTime"};
    return std::string("Set") + types[size_t(valueType)];
}

// Only by its own name, not by its number.
std::optional<EValueType> SaveDataGroup::TypeNamed(const std::string& name) {
    // UNKNOWN can be found by its name, so a stored key list may hold entries whose type is still
    // open.
    for (const EValueType type : Enum<EValueType>::Values())
        if (type != EValueType::NULL_ && ToText(type) == name) return type;
    return std::nullopt;
}

bool SaveDataGroup::CheckBackendForSetting(const std::string& key, const std::string& setter) const {
    if (!_pBackend()) Log::Error(_pLogTag() + setter + "( " + key + " ): No backend");
    return bool(_pBackend());
}

void SaveDataGroup::DeleteKey(const std::string& key) {
    // FindKeyData also adopts a key that only the backend knows, so such an entry is deleted too.
    // The pointer leads into the key list, so the full key must be used before RemoveKeyData
    // erases the entry.
    const KeyData* data = _pBackend() ? _keyList->FindKeyData(key) : nullptr;
    if (!data) return;
    _pBackend()->DeleteKey(data->_fullKey);
    _keyList->RemoveKeyData(key);
}

void SaveDataGroup::DeleteAll() {
    // Goes by the list, so a key that only the backend knows stays there. The list is emptied
    // last, because the loop takes the full keys from it.
    if (const auto& backend = _pBackend())
        for (const KeyData& data : _keyList->Entries()) backend->DeleteKey(data._fullKey);
    _keyList->RemoveAllKeyData();
}

void SaveDataGroup::ValidateKey(const std::string& key) {
    // Both characters are separators in the stored key list, where a key that holds one could not
    // be told from its neighbours.
    if (key.find_first_of(":;") != key.npos) throw std::invalid_argument("Invalid save data key: " + key);
}

// ---- copying ----

namespace {

// Two defaults tell a stored value from a missing one, and from one of another type.
template <class T>
bool CopyValue(ISaveDataBackend& from, const std::string& fromKey, ISaveDataBackend& to, const std::string& toKey) {
    T value{};
    if constexpr (std::is_same_v<T, SaveText>) {
        value = from.Get(fromKey, value);
        if (!value) return false;
    } else {
        value = from.Get(fromKey, T(0));
        // A stored 0 answers 0 both times and is copied. A missing entry answers 0 and then 1, the
        // defaults it was given, and is refused. Any other first answer, such as 250, needs no
        // second question.
        if (value == T(0) && from.Get(fromKey, T(1)) == T(1)) return false;
    }
    to.Set(toKey, value);
    return true;
}

using Copier = bool (*)(ISaveDataBackend&, const std::string&, ISaveDataBackend&, const std::string&);

// Dates are read and written as text, like strings. UNKNOWN and NULL_ have no copier, so an
// adopted key is not copied until a Set has given it a type.
Copier CopierFor(EValueType type) {
    switch (type) {
        case EValueType::INT: return CopyValue<int32_t>;
        case EValueType::FLOAT: return CopyValue<float>;
        case EValueType::BOOL: return CopyValue<bool>;
        case EValueType::LONG: return CopyValue<int64_t>;
        case EValueType::ULONG: return CopyValue<uint64_t>;
        case EValueType::DOUBLE: return CopyValue<double>;
        case EValueType::STRING:
        case EValueType::DATE_TIME: return CopyValue<SaveText>;
        default: return nullptr;
    }
}

}  // namespace

// Takes the entries by value, since CopyFrom passes those of the very list that EnsureKeyData
// changes here. The source keeps its values, and the answer leaves out what could not be copied.
std::vector<std::string> SaveDataGroup::CopyEntries(std::vector<KeyData> entries, const BackendParams& from,
                                                    KeyList& to) const {
    std::vector<std::string> copied;
    const auto source = from._pBackend(), target = to.Params()._pBackend();
    if (!source || !target) return copied;
    to.BeginChange();
    for (const KeyData& data : entries) {
        if (data._key == KEY_LIST_KEY) continue;  // the target writes its own
        // The two sides may differ in prefixes: "coins" of a group "shop" can be "shop_coins" in
        // one and plain "coins" in the other.
        const std::string fullKey = FullKey(data._key, from);
        const Copier copy = source->HasKey(fullKey) ? CopierFor(data._valueType) : nullptr;
        if (copy && copy(*source, fullKey, *target, FullKey(data._key, to.Params()))) {
            to.EnsureKeyData(data._key, data._valueType);
            copied.push_back(data._key);
        } else Log::Warning(_pLogTag() + "An entry stays where it was: " + data._key);
    }
    to.EndChange();
    return copied;
}

void SaveDataGroup::CopyTo(const Ref<ISaveDataBackend>& copyToBackend, bool isPrefixKeysInCopyToBackend) {
    KeyList to(*this, BackendParams::NonDefaultBackend(copyToBackend, isPrefixKeysInCopyToBackend));
    // Takes in the list that the group may already have in the target; otherwise the list written
    // after copying would not name those older entries.
    to.ReadFromBackend();
    CopyEntries(_keyList->Entries(), _pBackendParams(), to);
}

// Asks for the keys this group already lists, by their listed types; whatever else the other
// backend holds is not looked for.
void SaveDataGroup::CopyFrom(const Ref<ISaveDataBackend>& copyFromBackend, bool isPrefixKeysInCopyFromBackend) {
    CopyEntries(_keyList->Entries(), BackendParams::NonDefaultBackend(copyFromBackend, isPrefixKeysInCopyFromBackend),
                *_keyList);
}

// ---- text ----

SaveText SaveDataGroup::GetValue(const KeyData& data) {
    // Needs a backend, which SerializeEntry checks beforehand.
    const auto& backend = _pBackend();
    const std::string& key = data._fullKey;
    switch (data._valueType) {
        case EValueType::INT: return ToText(backend->GetInt(key));
        case EValueType::FLOAT: return ToText(backend->GetFloat(key));
        case EValueType::STRING: return backend->GetString(key);
        case EValueType::BOOL: return ToText(backend->GetBool(key));
        case EValueType::LONG: return ToText(backend->GetLong(key));
        case EValueType::ULONG: return ToText(backend->GetULong(key));
        case EValueType::DOUBLE: return ToText(backend->GetDouble(key));
        case EValueType::DATE_TIME: return ToText(backend->GetDateTime(key));
        default:
            Log::Error(_pLogTag() + "GetValue: Unexpected value type: " + ToText(data._valueType));
            return std::nullopt;
    }
}

SaveText SaveDataGroup::SerializeEntry(const KeyData& data) {
    if (!_pBackend()) return std::nullopt;
    const SaveText value = GetValue(data);
    if (value) return data._key + "|" + ToText(data._valueType) + "|" + *value + "\n";
    Log::Info(_pLogTag() + "SerializeEntry: Failed to get value string for key: " + data._key);
    return std::nullopt;
}

// An entry without a value text, such as one of type UNKNOWN, is logged and left out, and the
// others still follow.
std::string SaveDataGroup::Serialize() {
    std::string text;
    const std::vector<KeyData> entries = _keyList->Entries();
    for (size_t i = 0; i < entries.size(); ++i)
        if (const SaveText entry = SerializeEntry(entries[i])) text += *entry;
        else Log::Error(_pLogTag() + "Serialize: Failed to serialize entry: " + ToText(i) + ": " + entries[i]._key);
    return text;
}

namespace {

template <class T>
std::optional<T> ParseValue(const std::string& text) {
    if constexpr (std::is_same_v<T, DateTime>) return ParseSavedDateTime(text);
    else return TryParse<T>(text);
}

template <class T>
bool SetParsed(SaveDataGroup& group, const std::string& key, const std::string& text) {
    const auto value = ParseValue<T>(text);
    if (value) group.Set(key, *value);
    return value.has_value();
}

}  // namespace

// The answer tells whether the text could be parsed; if not, the stored value stays as it was. A
// string needs no parsing, so even an empty one is set.
bool SaveDataGroup::SetValue(const std::string& key, EValueType valueType, const std::string& value) {
    bool isSet = false;
    const char* typeName = "";
    switch (valueType) {
        case EValueType::STRING: SetString(key, value); return true;
        case EValueType::INT: typeName = "int", isSet = SetParsed<int32_t>(*this, key, value); break;
        case EValueType::FLOAT: typeName = "float", isSet = SetParsed<float>(*this, key, value); break;
        case EValueType::BOOL: typeName = "bool", isSet = SetParsed<bool>(*this, key, value); break;
        case EValueType::LONG: typeName = "long", isSet = SetParsed<int64_t>(*this, key, value); break;
        case EValueType::ULONG: typeName = "ulong", isSet = SetParsed<uint64_t>(*this, key, value); break;
        case EValueType::DOUBLE: typeName = "double", isSet = SetParsed<double>(*this, key, value); break;
        case EValueType::DATE_TIME: typeName = "DateTime", isSet = SetParsed<DateTime>(*this, key, value); break;
        default: Log::Error(_pLogTag() + "SetValue: Unexpected value type: " + ToText(valueType)); return false;
    }
    if (!isSet) Log::Error(_pLogTag() + "SetValue: Failed to parse value as " + typeName + ": " + value);
    return isSet;
}

bool SaveDataGroup::DeserializeEntry(const std::string& line) {
    const auto fail = [&](const std::string& problem) {
        Log::Error("[SaveDataGroup] DeserializeEntry: Failed to find " + problem);
        Log::Error(_pLogTag() + "DeserializeEntry: Failed to deserialize entry: " + line);
        return false;
    };
    // In "coins|INT|250" the bars are at 5 and 9, so the type name is the 3 characters from 6 on
    // and the value begins at 10. Only the first two bars separate, so a value may contain more of
    // them.
    const size_t keyEnd = line.find('|');
    if (keyEnd == line.npos || keyEnd == 0) return fail("key string in entry: " + line);
    const size_t typeEnd = line.find('|', keyEnd + 1);
    if (typeEnd == line.npos || typeEnd == keyEnd + 1) return fail("value type string in entry: " + line);
    const std::string typeName = line.substr(keyEnd + 1, typeEnd - keyEnd - 1);
    if (const auto type = TypeNamed(typeName)) return SetValue(line.substr(0, keyEnd), *type, line.substr(typeEnd + 1));
    return fail("value type: '" + typeName + "' for entry '" + line + "'");
}

// Entries that the text does not name keep their values, and a line that fails does not stop the
// rest.
void SaveDataGroup::Deserialize(const std::string& serialized) {
    _keyList->BeginChange();
    for (size_t begin = 0; begin < serialized.size();) {
        // The last line may lack a break: its end is then the size of the text, and begin moves
        // past it. "\r\n" counts as one break, so in "a|INT|1\r\nb|INT|2" the first line ends at 7
        // and the next begins at 9.
        const size_t end = std::min(serialized.find_first_of("\r\n", begin), serialized.size());
        const std::string line = serialized.substr(begin, end - begin);
        begin = end + (serialized.compare(end, 2, "\r\n") == 0 ? 2 : 1);
        if (!DeserializeEntry(line)) Log::Error(_pLogTag() + "Deserialize: Failed to deserialize entry: " + line);
    }
    _keyList->EndChange();
}

// ---- the web service ----

namespace {

constexpr const char* GDDB_GAME_SUB_SYSTEM = "SaveDataQASharing";
constexpr int SAVE_DATA_VERSION = 1;

}  // namespace

// The result of the upload is not passed on: onComplete is called after a failure, too.
void SaveDataGroup::UploadToServer(const std::string& tag, const Callback<void()>& onComplete) {
    SaveDataServer::Get().UploadSaveData(std::nullopt, Serialize(), SAVE_DATA_VERSION, GDDB_GAME_SUB_SYSTEM, tag,
                                         [onComplete](bool, int) { onComplete(); });
}

// Asks with the same version and subsystem that UploadToServer sends.
void SaveDataGroup::SearchServer(const std::string& deviceID, const std::string& userID, const std::string& tag,
                                 int resultsPerPage, int pageIdx, const SaveDataServer::DOnSearchResult& onResult) {
    SaveDataServer::Get().SearchSaveData(SAVE_DATA_VERSION, deviceID, userID, GDDB_GAME_SUB_SYSTEM, tag, resultsPerPage,
                                         pageIdx, onResult);
}

void SaveDataGroup::DownloadFromServer(int saveDataId, const Callback<void()>& onComplete) {
    // The group may be gone when the answer comes, so the callback tests a Ref instead of using a
    // bare this. onComplete is called even if there was no text to take in.
    SaveDataServer::Get().DownloadSaveData(saveDataId,
                                           [self = Ref(this), onComplete](bool, int, const SaveText& text, int) {
                                               if (self && text && !text->empty()) self->Deserialize(*text);
                                               onComplete();
                                           });
}

}  // namespace TovakEngine
