// A named set of typed entries in a save-data backend.
#pragma once

#include <deque>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/core/JobCounter.h"
#include "persistence/ISaveDataBackend.h"
#include "persistence/SaveDataServer.h"
#include "runtime/core/Enum.h"

namespace TovakEngine {

// The backend may be shared with other groups: a list of the group's keys and their types lies there too, and the keys
// can carry the group's id.
class SaveDataGroup : public Referable, public TypedStore<SaveDataGroup> {
public:
    static constexpr const char* KEY_LIST_KEY = "SDGKLK";  // the list of all keys lies under it

    enum class EValueType {
        UNKNOWN = -1,  // found in the backend, never set or listed
        NULL_ = 0,
        INT = 1,
        FLOAT = 2,
        STRING = 3,
        BOOL = 4,
        LONG = 5,
        ULONG = 6,
        DOUBLE = 7,
        DATE_TIME = 8
    };

    // Names a backend: a given one, or whatever the default backend of all save data is.
    class BackendParams {
    public:
        static BackendParams DefaultBackend(bool isPrefixKeys) { return {nullptr, true, isPrefixKeys}; }
        static BackendParams NonDefaultBackend(const Ref<ISaveDataBackend>& backend, bool isPrefixKeys) {
            return {backend, false, isPrefixKeys};
        }
        static const BackendParams DEFAULT_GLOBAL, DEFAULT_GROUP, NO_BACKEND;  // global: without the group's id

        const Ref<ISaveDataBackend>& _pBackend() const;
        bool _pUseDefaultBackend() const { return _useDefaultBackend; }
        bool _pIsPrefixKeys() const { return _isPrefixKeys; }
        // The same backend as last looked up, whatever becomes the default one.
        BackendParams ToNonDefaultBackend() const { return {_backend, false, _isPrefixKeys}; }
        static bool Equals(const BackendParams& a, const BackendParams& b) {
            return a._pBackend() == b._pBackend() && a._isPrefixKeys == b._isPrefixKeys;
        }
        std::string ToString() const;

    private:
        BackendParams(Ref<ISaveDataBackend> backend, bool useDefaultBackend, bool isPrefixKeys)
            : _backend(std::move(backend)), _useDefaultBackend(useDefaultBackend), _isPrefixKeys(isPrefixKeys) {}

        mutable Ref<ISaveDataBackend> _backend;  // the default one: as last looked up
        bool _useDefaultBackend, _isPrefixKeys;
    };

    struct KeyData {
        std::string _key, _fullKey;  // as the game and as the backend knows it
        EValueType _valueType;
    };

    // The keys of one group in one backend, in the order of adding. Every change is written there, as
    // "coins:INT;name:STRING".
    class KeyList {
    public:
        KeyList(const SaveDataGroup& group, BackendParams params);
        KeyList(const KeyList&) = delete;

        const std::vector<KeyData>& Entries() const { return _keyDataList; }
        // A key that only the backend knows is adopted.
        const KeyData* FindKeyData(const std::string& key);
        const KeyData& EnsureKeyData(const std::string& key, EValueType valueType);
        void RemoveKeyData(const std::string& key);
        void RemoveAllKeyData();
        int GetKeyCount();  // without that of the list itself

        const std::string& Serialize();
        void ReadFromBackend();
        void Validate();  // forgets what the backend does not have

        void BeginChange() { _keyListChanges.BeginJob(); }
        void EndChange() { _keyListChanges.EndJob(); }
        const BackendParams& Params() const { return _params; }
        void StayWithBackend() { _params = _params.ToNonDefaultBackend(); }

    private:
        void WriteToBackend();
        const KeyData& CreateKeyData(const std::string& key, EValueType valueType);
        void ForgetText() { _numInText = 0; }

        const SaveDataGroup& _group;
        BackendParams _params;
        std::vector<KeyData> _keyDataList;
        std::unordered_map<std::string, size_t> _keyDataDict;  // places in the list
        std::string _text;                                     // of the first entries
        size_t _numInText = 0;                                 // others are added when it is needed
        JobCounter _keyListChanges;
    };

    // Passes through the backends of the history, oldest first, and takes along what it finds.
    SaveDataGroup(std::string groupId, const BackendParams& backendParams,
                  const std::vector<BackendParams>& backendHistory = {});
    SaveDataGroup(const SaveDataGroup&) = delete;

    std::string ToString() const { return "SaveDataGroup:" + _groupId; }
    const Ref<ISaveDataBackend>& _pBackend() const { return _keyList->Params()._pBackend(); }
    const BackendParams& _pBackendParams() const { return _keyList->Params(); }

    // ---- entries ----

    template <class T>
    T Get(const std::string& key, const T& defaultValue) {
        const KeyData* data = _pBackend() ? _keyList->FindKeyData(key) : nullptr;
        return data ? _pBackend()->Get(data->_fullKey, defaultValue) : defaultValue;
    }
    template <class T>
    void Set(const std::string& key, const T& value) {
        if (CheckBackendForSetting(key, SetterName(value)))
            _pBackend()->Set(_keyList->EnsureKeyData(key, TypeFor<EValueType>(value))._fullKey, value);
    }
    template <class T>
    static std::string SetterName(const T& value) {
        return SetterNameFor(TypeFor<EValueType>(value));  // "SetInt"
    }
    bool HasKey(const std::string& key) { return _keyList->FindKeyData(key) != nullptr; }
    void DeleteKey(const std::string& key);
    void DeleteAll();
    int CountKeys() { return _keyList->GetKeyCount(); }
    static void ValidateKey(const std::string& key);  // throws

    // A line for each entry: "coins|INT|250". Texts must not hold line breaks.
    std::string Serialize();
    void Deserialize(const std::string& serialized);
    // Every entry, value by value.
    void CopyTo(const Ref<ISaveDataBackend>& copyToBackend, bool isPrefixKeysInCopyToBackend);
    void CopyFrom(const Ref<ISaveDataBackend>& copyFromBackend, bool isPrefixKeysInCopyFromBackend);

    // ---- loading, saving, other backends ----

    void Load(const DOnLoadSaveResult& onResult = nullptr);
    void Save(const DOnLoadSaveResult& onResult = nullptr);
    // The group stays with its present backend until the new one has been read, and for good when that fails. What it
    // has moves along into a backend that holds nothing of it. Requests wait for each other.
    void SetBackend(const BackendParams& backendParams) { SetBackend(std::vector{backendParams}); }
    void SetBackend(const std::vector<BackendParams>& oneAfterAnother);
    void OnDefaultBackendChanged();

    bool _pIsLoading() const { return _numLoads > 0; }
    bool _pIsSaving() const { return _isSaving; }
    bool _pIsMigrating() const { return _isMigrating; }
    bool _pHasLoaded() const { return _hasLoaded; }

    Event<> _OnSave;
    Event<bool> _OnSaveResult;
    Event<> _OnLoaded;      // whenever the last of the requested backends is reached or given up
    Event<> _OnNextLoaded;  // the same, once

    // ---- exchange between test devices, over the web service ----

    void UploadToServer(const std::string& tag, const Callback<void()>& onComplete);
    void SearchServer(const std::string& deviceID, const std::string& userID, const std::string& tag,
                      int resultsPerPage, int pageIdx, const SaveDataServer::DOnSearchResult& onResult);
    void DownloadFromServer(int saveDataId, const Callback<void()>& onComplete);

private:
    struct Switch;

    std::string _pLogTag() const { return "[SaveDataGroup(" + _groupId + ")] "; }
    std::string FullKey(const std::string& key, const BackendParams& params) const {
        return params._pIsPrefixKeys() ? _groupId + "_" + key : key;
    }
    static std::string SetterNameFor(EValueType valueType);
    static std::optional<EValueType> TypeNamed(const std::string& name);
    bool CheckBackendForSetting(const std::string& key, const std::string& setter) const;

    SaveText GetValue(const KeyData& data);
    SaveText SerializeEntry(const KeyData& data);
    bool DeserializeEntry(const std::string& line);
    bool SetValue(const std::string& key, EValueType valueType, const std::string& value);
    // The answer names what was copied.
    std::vector<std::string> CopyEntries(std::vector<KeyData> entries, const BackendParams& from, KeyList& to) const;

    void OnAllLoaded();
    void CheckSetNextBackend();
    void BeginSwitch();
    void OnSwitchLoaded(const std::shared_ptr<Switch>& next, bool success);
    void Migrate(std::shared_ptr<Switch> next);
    void OnMigrated(const std::shared_ptr<Switch>& next, bool success);
    void EndSwitch();

    std::string _groupId;
    std::unique_ptr<KeyList> _keyList;              // knows the backend
    std::deque<BackendParams> _backendParamsQueue;  // the first one may be on its way
    JobCounter _loadJobs;                           // one for each of them
    int _numLoads = 0;
    bool _isSwitching = false, _isSaving = false, _isMigrating = false, _hasLoaded = false;
};
inline const SaveDataGroup::BackendParams SaveDataGroup::BackendParams::DEFAULT_GLOBAL = DefaultBackend(false);
inline const SaveDataGroup::BackendParams SaveDataGroup::BackendParams::DEFAULT_GROUP = DefaultBackend(true);
inline const SaveDataGroup::BackendParams SaveDataGroup::BackendParams::NO_BACKEND = NonDefaultBackend(nullptr, false);
DESCRIBE_ENUM(SaveDataGroup::EValueType, UNKNOWN, NULL_, INT, FLOAT, STRING, BOOL, LONG, ULONG, DOUBLE, DATE_TIME)

}  // namespace TovakEngine
