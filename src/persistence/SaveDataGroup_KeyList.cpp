/*
 * Keeps the list of a group's keys and types in memory and mirrors it as text in the backend that
 * holds the values. Lookups go through a dictionary of places in the list, and a key found only in
 * the backend is entered on the way. Additions and removals lie between BeginChange and EndChange,
 * after which WriteToBackend stores the text; ReadFromBackend takes it in again. List, dictionary
 * and cached text must be changed together.
 */
#include "engine/data/SimpleDataSerializer.h"
#include "persistence/SaveDataFacade.h"
#include "persistence/SaveDataGroup.h"
#include "runtime/core/Log.h"

namespace TovakEngine {
namespace {

// Also joins the parts of the text that KeyList::Serialize appends one after another.
constexpr const char* PAIR_SEPARATOR = ";";

SimpleDataSerializer Serializer() { return SimpleDataSerializer(PAIR_SEPARATOR, ":", "null"); }

}  // namespace

// ---- BackendParams ----

const Ref<ISaveDataBackend>& SaveDataGroup::BackendParams::_pBackend() const {
    // Looked up anew each time, so a reference returned earlier by the same object then shows the
    // new default backend.
    if (_useDefaultBackend) _backend = SaveDataFacade::_pDefaultBackend();
    return _backend;
}

std::string SaveDataGroup::BackendParams::ToString() const {
    return _useDefaultBackend ? "default" : _backend ? _backend->_pSaveDataBackendId() : "null";
}

// ---- KeyList ----

SaveDataGroup::KeyList::KeyList(const SaveDataGroup& group, BackendParams params)
    : _group(group), _params(std::move(params)), _keyListChanges([this] { WriteToBackend(); }) {}

// The pointer leads into the list and holds only until the next entry is added or removed. Even a
// lookup can add one, as UNKNOWN.
const SaveDataGroup::KeyData* SaveDataGroup::KeyList::FindKeyData(const std::string& key) {
    if (const auto found = _keyDataDict.find(key); found != _keyDataDict.end()) return &_keyDataList[found->second];
    const auto& backend = _params._pBackend();
    return backend && backend->HasKey(_group.FullKey(key, _params)) ? &CreateKeyData(key, EValueType::UNKNOWN)
                                                                    : nullptr;
}

const SaveDataGroup::KeyData& SaveDataGroup::KeyList::EnsureKeyData(const std::string& key, EValueType valueType) {
    const KeyData* data = FindKeyData(key);
    if (!data) return CreateKeyData(key, valueType);
    if (data->_valueType == EValueType::UNKNOWN) {
        // data points to this same entry, so the check below sees the new type. The cached text
        // may still name the old one and must be built again.
        _keyDataList[_keyDataDict[key]]._valueType = valueType;
        ForgetText();
    }
    if (data->_valueType == valueType) return *data;
    Log::Error(_group._pLogTag() + "EnsureKeyData: Value type mismatch for key: " + key + "(" +
               ToText(data->_valueType) + " != " + ToText(valueType) + ")");
    // A key has one type at a time: "coins" listed as INT and now set as FLOAT loses its place and
    // is entered again at the end.
    RemoveKeyData(key);
    return CreateKeyData(key, valueType);
}

const SaveDataGroup::KeyData& SaveDataGroup::KeyList::CreateKeyData(const std::string& key, EValueType valueType) {
    BeginChange();
    _keyDataDict[key] = _keyDataList.size();
    _keyDataList.push_back({key, _group.FullKey(key, _params), valueType});
    EndChange();
    // Looked up again, because the writing at EndChange may add the list's own key and so move the
    // entries in memory.
    return _keyDataList[_keyDataDict[key]];
}

void SaveDataGroup::KeyList::RemoveKeyData(const std::string& key) {
    const auto found = _keyDataDict.find(key);
    if (found == _keyDataDict.end()) return;
    BeginChange();
    const size_t place = found->second;
    _keyDataList.erase(_keyDataList.begin() + int64_t(place));
    _keyDataDict.erase(found);
    ForgetText();
    // The entries behind the gap have moved up by one: with place 1 removed, the key at 2 is now
    // at 1.
    for (auto& [other, at] : _keyDataDict)
        if (at > place) --at;
    EndChange();
}

void SaveDataGroup::KeyList::RemoveAllKeyData() {
    if (_keyDataList.empty()) return;
    BeginChange();
    _keyDataList.clear();
    _keyDataDict.clear();
    ForgetText();
    EndChange();
}

int SaveDataGroup::KeyList::GetKeyCount() {
    // Must come before the size is read, since an entry added here counts in it: two keys and the
    // list's own give 3 - 1 = 2.
    const int ownKey = FindKeyData(KEY_LIST_KEY) ? 1 : 0;  // may enter it
    return int(_keyDataList.size()) - ownKey;
}

void SaveDataGroup::KeyList::Validate() {
    const auto& backend = _params._pBackend();
    if (!backend) return;
    BeginChange();
    // Goes through a copy, since RemoveKeyData erases from the list itself.
    for (const KeyData& data : std::vector(_keyDataList))
        if (!backend->HasKey(data._fullKey)) RemoveKeyData(data._key);
    EndChange();
}

const std::string& SaveDataGroup::KeyList::Serialize() {
    // Adds only what is new: with "coins:INT" in the text and a second entry in the list, first is
    // 1 and ";name:STRING" is appended. This holds only while the earlier entries are unchanged;
    // after ForgetText first is 0 and all is built again.
    const size_t first = std::exchange(_numInText, _keyDataList.size());
    if (first == 0) _text.clear();
    if (first == _numInText) return _text;
    if (first > 0) _text += PAIR_SEPARATOR;
    _text += Serializer().SerializePairs(
        int(_numInText - first), [&](int i) { return _keyDataList[first + size_t(i)]._key; },
        [&](int i) { return ToText(_keyDataList[first + size_t(i)]._valueType); });
    return _text;
}

// The list names its own key, too, from its second writing on.
void SaveDataGroup::KeyList::WriteToBackend() {
    const auto& backend = _params._pBackend();
    // Works on a copy of the text, as EnsureKeyData may add an entry and thereby change the cached
    // one. An empty list is not written.
    if (const std::string text = Serialize(); backend && !text.empty())
        backend->SetString(EnsureKeyData(KEY_LIST_KEY, EValueType::STRING)._fullKey, text);
}

void SaveDataGroup::KeyList::ReadFromBackend() {
    const auto& backend = _params._pBackend();
    const SaveText text = backend ? backend->GetString(_group.FullKey(KEY_LIST_KEY, _params)) : SaveText();
    if (!text || text->empty()) return;
    // Without this, the first entry read could already overwrite the stored list with a shorter
    // one.
    BeginChange();
    Serializer().DeserializePairs(*text, nullptr, [&](int, const std::string& key, const SaveText& typeName) {
        if (const auto valueType = TypeNamed(typeName.value_or(""))) EnsureKeyData(key, *valueType);
        else
            Log::Error(_group._pLogTag() +
                       "DeserializeKeyList: Failed to find value type data for deserialized value type: " +
                       typeName.value_or(""));
    });
    // Comes before EndChange, so that the list is written back without the keys that have no value
    // any more.
    Validate();
    EndChange();
}

}  // namespace TovakEngine
