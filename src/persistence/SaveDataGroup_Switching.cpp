// Loading, saving, and moving from one backend to another.
#include "persistence/SaveDataGroup.h"
#include "runtime/core/Log.h"

namespace TovakEngine {

// A change of backend on its way.
struct SaveDataGroup::Switch {
    std::unique_ptr<KeyList> other;  // the new backend's list; from the migration on that of the old one
    std::vector<std::string> copied;
    bool isWaitingForAccess = false;
};

void SaveDataGroup::Load(const DOnLoadSaveResult& onResult) {
    const auto backend = _pBackend();
    if (!backend) {
        _keyList = std::make_unique<KeyList>(*this, _pBackendParams());
        return onResult(true);
    }
    ++_numLoads;
    backend->Load([self = Ref(this), onResult](bool success) {
        if (!self) return onResult(false);
        --self->_numLoads;
        if (success) {
            self->_keyList = std::make_unique<KeyList>(*self, self->_pBackendParams());
            self->_keyList->ReadFromBackend();
        } else Log::Error(self->_pLogTag() + "Load.OnResult: False");
        onResult(success);
        if (self) self->CheckSetNextBackend();
    });
}

void SaveDataGroup::Save(const DOnLoadSaveResult& onResult) {
    const auto backend = _pBackend();
    if (!backend) {
        onResult(false);
        return _OnSaveResult(false);
    }
    _isSaving = true;
    _OnSave();
    backend->Save([self = Ref(this), onResult](bool success) {
        if (self) self->_isSaving = false;
        onResult(success);
        if (self) self->_OnSaveResult(success);
    });
}

void SaveDataGroup::OnAllLoaded() {
    _hasLoaded = true;
    _OnNextLoaded.Take()();
    _OnLoaded();
}

void SaveDataGroup::SetBackend(const std::vector<BackendParams>& oneAfterAnother) {
    for (const BackendParams& params : oneAfterAnother) {
        const BackendParams& last = _backendParamsQueue.empty() ? _pBackendParams() : _backendParamsQueue.back();
        if (BackendParams::Equals(params, last)) continue;
        _loadJobs.BeginJob();
        _backendParamsQueue.push_back(params);
    }
    CheckSetNextBackend();
}

// What was the default backend keeps the entries until they have moved.
void SaveDataGroup::OnDefaultBackendChanged() {
    if (!_pBackendParams()._pUseDefaultBackend()) return;
    const bool isPrefixKeys = _pBackendParams()._pIsPrefixKeys();
    _keyList->StayWithBackend();
    SetBackend(BackendParams::DefaultBackend(isPrefixKeys));
}

void SaveDataGroup::CheckSetNextBackend() {
    if (!_isSwitching && _numLoads == 0 && !_backendParamsQueue.empty()) BeginSwitch();
}

void SaveDataGroup::BeginSwitch() {
    _isSwitching = true;
    const BackendParams params = _backendParamsQueue.front();
    if (BackendParams::Equals(params, _pBackendParams())) return EndSwitch();
    const auto next = std::make_shared<Switch>();
    next->other = std::make_unique<KeyList>(*this, params);
    ++_numLoads;
    const auto onLoaded = [self = Ref(this), next](bool success) {
        if (!self) return;
        --self->_numLoads;
        self->OnSwitchLoaded(next, success);
    };
    if (const auto backend = params._pBackend()) backend->Load(onLoaded);
    else onLoaded(true);
}

void SaveDataGroup::OnSwitchLoaded(const std::shared_ptr<Switch>& next, bool success) {
    if (!success) {
        Log::Error(_pLogTag() + "SetBackend.OnLoadResult: False");
        return EndSwitch();
    }
    next->other->ReadFromBackend();
    // Entries are found even when the new backend's list of them was lost, so that nothing is put over them.
    for (const KeyData& data : _keyList->Entries()) next->other->FindKeyData(data._key);
    const bool hasBoth = next->other->Params()._pBackend() && _pBackend();
    if (hasBoth && next->other->GetKeyCount() == 0 && _keyList->GetKeyCount() > 0) return Migrate(next);
    _keyList = std::move(next->other);
    EndSwitch();
}

// Waits for the old backend, if need be, and goes on when that becomes accessible.
void SaveDataGroup::Migrate(std::shared_ptr<Switch> next) {
    _isMigrating = true;
    const auto old = _pBackend();
    const bool isAccessible = old->_pIsAccessible();
    if (isAccessible == next->isWaitingForAccess) {
        next->isWaitingForAccess = !isAccessible;
        Event<>& onChanged = old->_pOnAccessibleStateChanged();
        if (isAccessible) onChanged.Remove(this, &SaveDataGroup::Migrate, next);
        else onChanged.Add(this, &SaveDataGroup::Migrate, next);
    }
    if (!isAccessible) return;
    next->copied = CopyEntries(_keyList->Entries(), _pBackendParams(), *next->other);
    std::swap(_keyList, next->other);
    Save([self = Ref(this), next](bool success) {
        if (self) self->OnMigrated(next, success);
    });
}

// The old backend loses what was copied, and only when the new one has saved it. Else the group goes back with
// everything that was set meanwhile.
void SaveDataGroup::OnMigrated(const std::shared_ptr<Switch>& next, bool success) {
    const auto finish = [self = Ref(this)](bool) {
        if (!self) return;
        self->_isMigrating = false;
        self->EndSwitch();
    };
    if (!success) {
        Log::Error(_pLogTag() + "SetBackend.OnMigrateResult: False");
        CopyEntries(_keyList->Entries(), _pBackendParams(), *next->other);
        DeleteAll();
        std::swap(_keyList, next->other);
        return finish(false);
    }
    KeyList& old = *next->other;
    const auto backend = old.Params()._pBackend();
    old.BeginChange();
    for (const std::string& key : next->copied) {
        if (const KeyData* data = old.FindKeyData(key)) backend->DeleteKey(data->_fullKey);
        old.RemoveKeyData(key);
    }
    if (old.GetKeyCount() == 0) {
        for (const KeyData& data : old.Entries()) backend->DeleteKey(data._fullKey);  // the list itself
        old.RemoveAllKeyData();
    }
    old.EndChange();
    backend->Save(finish);
}

void SaveDataGroup::EndSwitch() {
    _isSwitching = false;
    _backendParamsQueue.pop_front();
    CheckSetNextBackend();
    _loadJobs.EndJob();
}

}  // namespace TovakEngine
