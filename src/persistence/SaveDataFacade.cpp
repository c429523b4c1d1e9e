#include "persistence/SaveDataFacade.h"

#include "persistence/AppOpenCloseEvents.h"
#include "persistence/PlayerPrefsFacade.h"
#include "runtime/core/Game.h"
#include "runtime/core/Log.h"

namespace TovakEngine {
namespace {

constexpr const char* LOG_TAG = "[SaveDataFacade] ";
constexpr const char* GLOBAL_GROUP_ID = "global";

Ref<ISaveDataBackend>& DefaultBackend() {
    static PlayerPrefsFacade::SaveDataHandler preferences;
    static Ref<ISaveDataBackend> backend = preferences;
    return backend;
}

}  // namespace

const Ref<ISaveDataBackend>& SaveDataFacade::_pDefaultBackend() { return DefaultBackend(); }

void SaveDataFacade::SetDefaultBackend(const Ref<ISaveDataBackend>& backend) {
    if (backend == DefaultBackend()) return;
    const std::vector<Group> groups = All();
    DefaultBackend() = backend;
    for (const Group& group : groups) group->OnDefaultBackendChanged();
}

// ---- groups ----

SaveDataGroup& SaveDataFacade::Global() {
    static SaveDataGroup& global = *new SaveDataGroup(GLOBAL_GROUP_ID, BackendParams::DEFAULT_GLOBAL);
    return global;
}

// A group that was deleted is not replaced by the global one.
SaveDataGroup* SaveDataFacade::Find(const Group& group) { return group.SharedHandle() ? group.Get() : &Global(); }

std::vector<SaveDataFacade::Group> SaveDataFacade::All() {
    std::vector<Group> groups{Global()};
    for (const auto& [id, group] : _extGroups) groups.emplace_back(*group);
    return groups;
}

SaveDataFacade::Group SaveDataFacade::FindSaveDataGroup(const std::string& groupID) {
    const auto found = _extGroups.find(groupID);
    return found == _extGroups.end() ? nullptr : Group(*found->second);
}

SaveDataFacade::Group SaveDataFacade::CreateSaveDataGroup(const std::string& groupID, const BackendParams& params,
                                                          const std::vector<BackendParams>& history) {
    if (!MayChange("CreateSaveDataGroup")) return nullptr;
    if (const Group group = FindSaveDataGroup(groupID)) {
        Log::Error(LOG_TAG + ("CreateSaveDataGroup: Group already exists:" + groupID));
        return group;
    }
    return *(_extGroups[groupID] = std::make_unique<SaveDataGroup>(groupID, params, history));
}

SaveDataFacade::Group SaveDataFacade::FindOrCreateSaveDataGroup(const std::string& groupID, const BackendParams& params,
                                                                const std::vector<BackendParams>& history,
                                                                const Callback<void(const Group&)>& onCreate) {
    Group group = FindSaveDataGroup(groupID);
    if (group) {
        group->SetBackend(params);
        return group;
    }
    group = CreateSaveDataGroup(groupID, params, history);
    if (group) onCreate(group);
    return group;
}

void SaveDataFacade::DeleteSaveDataGroup(const std::string& groupID) {
    if (_pIsLocked()) return Log::Error(std::string(LOG_TAG) + "Save data is locked!");
    if (const Group group = FindSaveDataGroup(groupID)) group->DeleteAll();
    _extGroups.erase(groupID);
}

// ---- entries ----

bool SaveDataFacade::HasKey(const std::string& key, const Group& group) {
    SaveDataGroup* found = Find(group);
    return found && found->HasKey(key);
}

void SaveDataFacade::DeleteKey(const std::string& key, const Group& group) {
    SaveDataGroup* found = Find(group);
    if (MayChange("DeleteKey") && found) found->DeleteKey(key);
}

void SaveDataFacade::DoDeleteAll(const Group& group) {
    if (group.SharedHandle()) {
        if (group) group->DeleteAll();
    } else
        for (const Group& each : All()) each->DeleteAll();
}

void SaveDataFacade::DeleteAll(const Group& group) {
    if (MayChange("DeleteAll")) DoDeleteAll(group);
}

int SaveDataFacade::CountKeys(const Group& group) {
    if (group.SharedHandle()) return group ? group->CountKeys() : 0;
    int count = 0;
    for (const Group& each : All()) count += each->CountKeys();
    return count;
}

void SaveDataFacade::CopyTo(const Ref<ISaveDataBackend>& backend, bool isPrefixKeys, const Group& group) {
    if (group) return group->CopyTo(backend, isPrefixKeys);
    for (const Group& each : All()) each->CopyTo(backend, isPrefixKeys);
}

// ---- all groups at once ----

// The result comes after the last group's, and after all have been asked.
void SaveDataFacade::ForAll(Operation operation, const DOnLoadSaveResult& onResult) {
    struct Progress {
        bool success = true;
        size_t open = 1;
    };
    const auto progress = std::make_shared<Progress>();
    const auto end = [progress, onResult](bool success) {
        progress->success = progress->success && success;
        if (--progress->open == 0) onResult(progress->success);
    };
    for (const Group& group : All())
        if (group) {
            ++progress->open;
            (group.Get()->*operation)(end);
        }
    end(true);
}

void SaveDataFacade::Save(const DOnLoadSaveResult& onResult) {
    if (!MayChange("Save")) return onResult(false);
    _pOnSave();
    ForAll(&SaveDataGroup::Save, onResult);
}

void SaveDataFacade::DoLoad(const DOnLoadSaveResult& onResult) {
    ForAll(&SaveDataGroup::Load, [onResult](bool success) {
        if (success) {
            _hasLoaded = true;
            _pOnLoaded();
        }
        onResult(success);
    });
}

void SaveDataFacade::Load(const DOnLoadSaveResult& onResult) {
    if (MayChange("Load")) DoLoad(onResult);
    else onResult(false);
}

// ---- exclusive access ----

bool SaveDataFacade::MayChange(const std::string& operation) {
    if (_pIsLocked()) Log::Error(LOG_TAG + operation + ": Save data is locked!");
    return !_pIsLocked();
}

bool SaveDataFacade::HasAccess(const Ref<Referable>& accessor, const std::string& operation) {
    if (!_pIsLocked()) Log::Error(LOG_TAG + operation + ": Save data is not locked!");
    else if (!(accessor == _exclusiveAccessor))
        Log::Error(LOG_TAG + operation + ": Save data is locked to another accessor");
    return _pIsLocked() && accessor == _exclusiveAccessor;
}

bool SaveDataFacade::RequestExclusiveAccess(const Ref<Referable>& accessor) {
    if (!accessor) Log::Error(std::string(LOG_TAG) + "RequestExclusiveAccess: Null accessor");
    else if (!_exclusiveAccessor) _exclusiveAccessor = accessor;
    return accessor && _exclusiveAccessor == accessor;
}

bool SaveDataFacade::ReleaseExclusiveAccess(const Ref<Referable>& accessor) {
    if (!accessor) Log::Error(std::string(LOG_TAG) + "ReleaseExclusiveAccess: Null accessor");
    else if (accessor == _exclusiveAccessor) _exclusiveAccessor = nullptr;
    return accessor && !_exclusiveAccessor;
}

void SaveDataFacade::DeleteAll(const Ref<Referable>& exclusiveAccessor, const Group& group) {
    if (HasAccess(exclusiveAccessor, "DeleteAll")) DoDeleteAll(group);
}

void SaveDataFacade::Load(const Ref<Referable>& exclusiveAccessor, const DOnLoadSaveResult& onResult) {
    if (HasAccess(exclusiveAccessor, "Load")) DoLoad(onResult);
    else onResult(false);
}

// ---- with the app's life ----

void SaveDataFacade::InitOnLoad() {
    if (AppOpenCloseEvents::_pHasHandledAppOpen()) {
        Log::Error(std::string(LOG_TAG) + "InitOnLoad: Unexpected already handled app open");
        Load();
    } else AppOpenCloseEvents::_pOnAppOpen().AddOnce(&SaveDataFacade::OnFirstAppOpen);
    AppOpenCloseEvents::_pOnAppClose().AddOnce(&SaveDataFacade::OnAppClose);
}
RUN_ON_LOAD(SaveDataFacade::InitOnLoad)

void SaveDataFacade::OnFirstAppOpen() {
    AppOpenCloseEvents::_pOnAppOpen().Remove(&SaveDataFacade::OnFirstAppOpen);
    Load();
}
void SaveDataFacade::OnAppClose() { Save(); }

}  // namespace TovakEngine
