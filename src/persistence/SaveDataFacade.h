// The front door of save data: the global group, the named ones, and saving or loading them all.
#pragma once

#include <map>
#include <memory>

#include "persistence/SaveDataGroup.h"

namespace TovakEngine {

//     SaveDataFacade::SetInt("coins", 250);              into the global group
//     SaveDataFacade::GetInt("coins", 0, group)          from a named one
class SaveDataFacade : public TypedFacade<SaveDataFacade> {
public:
    using Group = Ref<SaveDataGroup>;  // none: the global one

    // Follows by every group that asks for the default backend.
    static const Ref<ISaveDataBackend>& _pDefaultBackend();
    static void SetDefaultBackend(const Ref<ISaveDataBackend>& backend);
    static void SetGlobalBackend(const SaveDataGroup::BackendParams& params) { Global().SetBackend(params); }

    template <class T>
    static T Get(const std::string& key, const T& defaultValue, const Group& group = nullptr) {
        SaveDataGroup* found = Find(group);
        return found ? found->Get(key, defaultValue) : defaultValue;
    }
    template <class T>
    static void Set(const std::string& key, const T& value, const Group& group = nullptr) {
        SaveDataGroup* found = Find(group);
        if (found && MayChange(found->SetterName(value))) found->Set(key, value);
    }
    static bool HasKey(const std::string& key, const Group& group = nullptr);
    static void DeleteKey(const std::string& key, const Group& group = nullptr);
    // Without a group: of all groups.
    static void DeleteAll(const Group& group = nullptr);
    static int CountKeys(const Group& group = nullptr);
    static void CopyTo(const Ref<ISaveDataBackend>& backend, bool isPrefixKeys, const Group& group = nullptr);

    // All groups. The result comes once all have answered.
    static void Save(const DOnLoadSaveResult& onResult = nullptr);
    static void Load(const DOnLoadSaveResult& onResult = nullptr);
    static bool _pHasLoaded() { return _hasLoaded; }  // all of them, once
    static inline Event<> _pOnSave;    // before every save of all groups: the time to set what shall be in it
    static inline Event<> _pOnLoaded;  // all groups have loaded

    static Group FindSaveDataGroup(const std::string& groupID);
    using BackendParams = SaveDataGroup::BackendParams;
    static Group CreateSaveDataGroup(const std::string& groupID,
                                     const BackendParams& params = BackendParams::DEFAULT_GROUP,
                                     const std::vector<BackendParams>& history = {});
    // An existing one is given the backend.
    static Group FindOrCreateSaveDataGroup(const std::string& groupID,
                                           const BackendParams& params = BackendParams::DEFAULT_GROUP,
                                           const std::vector<BackendParams>& history = {},
                                           const Callback<void(const Group&)>& onCreate = nullptr);
    static void DeleteSaveDataGroup(const std::string& groupID);  // with its entries

    // While one object has exclusive access, this class refuses all others to set, delete, save, load and create.
    static bool RequestExclusiveAccess(const Ref<Referable>& accessor);
    static bool ReleaseExclusiveAccess(const Ref<Referable>& accessor);
    static bool _pIsLocked() { return bool(_exclusiveAccessor); }
    static void DeleteAll(const Ref<Referable>& exclusiveAccessor, const Group& group);
    static void Load(const Ref<Referable>& exclusiveAccessor, const DOnLoadSaveResult& onResult);

    static void InitOnLoad();  // loads with the first opening of the app, saves with every closing

private:
    using Operation = void (SaveDataGroup::*)(const DOnLoadSaveResult&);

    static SaveDataGroup& Global();
    static SaveDataGroup* Find(const Group& group);
    static std::vector<Group> All();
    static bool MayChange(const std::string& operation);
    static bool HasAccess(const Ref<Referable>& accessor, const std::string& operation);
    static void DoDeleteAll(const Group& group);
    static void DoLoad(const DOnLoadSaveResult& onResult);
    static void ForAll(Operation operation, const DOnLoadSaveResult& onResult);
    static void OnFirstAppOpen();
    static void OnAppClose();

    static inline std::map<std::string, std::unique_ptr<SaveDataGroup>> _extGroups;
    static inline Ref<Referable> _exclusiveAccessor;
    static inline bool _hasLoaded = false;
};

}  // namespace TovakEngine
