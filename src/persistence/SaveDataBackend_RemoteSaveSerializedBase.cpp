#include "persistence/SaveDataBackend_RemoteSaveSerializedBase.h"

#include "engine/core/Utils.h"
#include "persistence/UserTrackingFacade.h"
#include "runtime/core/Log.h"

namespace TovakEngine {
namespace {

constexpr const char* LOG_TAG = "[SaveDataBackend_RemoteSaveSerializedBase] ";

std::string LocalKey(const std::string& backendId) { return "SDBRSSLC_" + Utils::MakeSafeIDStr(backendId); }
std::string WaitingKey(const std::string& backendId, const std::string& userId) {
    return LocalKey(backendId) + "_OF_" + userId;
}

// Whether it ends in the middle of an entry of the whole one. Entries that are missing may have been deleted.
bool IsCutOff(const SaveText& text, const SaveText& whole) {
    if (!text || text->empty() || !whole || whole->size() <= text->size() || !whole->starts_with(*text)) return false;
    return !text->ends_with(':') && (*whole)[text->size()] != '&';
}

}  // namespace

using Base = SaveDataBackend_RemoteSaveSerializedBase;

Base::SaveDataBackend_RemoteSaveSerializedBase(const std::string& saveDataBackendId,
                                               IReadOnlySignInService* signInService, bool doLocalCaching)
    : _signInService(signInService),
      _saveDataBuffer(saveDataBackendId, this),
      _isLocalCacheEnabled(doLocalCaching),
      _localCache(LocalKey(saveDataBackendId), SaveText(), true),
      _localCacheUser(LocalKey(saveDataBackendId) + "_USER", SaveText()),
      _isLocalCacheAhead(LocalKey(saveDataBackendId) + "_AHEAD", false) {
    if (_signInService) _signInService->_pOnSignInStateChanged().Add(this, &Base::StartNext);
}
Base::~SaveDataBackend_RemoteSaveSerializedBase() {
    if (_signInService) _signInService->_pOnSignInStateChanged().Remove(this, &Base::StartNext);
}

Event<>& Base::_pOnAccessibleStateChanged() {
    if (!_signInService) throw std::logic_error(_pSaveDataBackendId() + " is always accessible");
    return _signInService->_pOnSignInStateChanged();
}

// ---- the user ----

SaveText Base::_pCurrentUserId() {
    CheckCurrentUserId();
    return _currUserId;
}

// Saves asked for without a user have nothing to save; loads asked for then are for whoever comes.
void Base::CheckCurrentUserId() {
    SaveText userId;
    if (!_signInService) userId = UserTrackingFacade::_pUserID();
    else if (_signInService->_pIsSignedIn()) userId = _signInService->_pUserId();
    if (userId == _currUserId) return;
    _currUserId = userId;
    _saveDataBuffer.Clear();
    _lastRead = ELoadSaveResult::FAIL;
    if (userId && _isLocalCacheEnabled) UseLocalCacheOf(*userId);
    OnClearCache();

    Requests outdated = std::exchange(_saveRequests, {});
    for (Request& request : std::exchange(_loadRequests, {}))
        (request.userId ? outdated : _loadRequests).push_back(std::move(request));
    _isRemoteSaveQueued = false;
    _isRemoteLoadQueued = !_loadRequests.empty();
    Answer(std::move(outdated), ELoadSaveResult::FAIL);
}

void Base::ClearCache() {
    _saveDataBuffer.Clear();
    _localCache.Delete();
    OnClearCache();
}

// ---- entries ----

bool Base::HasKey(const std::string& key) {
    CheckCurrentUserId();
    return _saveDataBuffer.HasKey(key);
}
void Base::DeleteKey(const std::string& key) {
    CheckCurrentUserId();
    _saveDataBuffer.DeleteKey(key);
}
SaveValue Base::Read(const std::string& key, const SaveValue& defaultValue) {
    CheckCurrentUserId();
    return std::visit([&](const auto& held) { return SaveValue(_saveDataBuffer.Get(key, held)); }, defaultValue);
}
void Base::Write(const std::string& key, const SaveValue& value) {
    CheckCurrentUserId();
    std::visit([&](const auto& held) { _saveDataBuffer.Set(key, held); }, value);
}

void Base::Load(const DOnLoadSaveResult& onResult) { _saveDataBuffer.Load(onResult); }
void Base::Save(const DOnLoadSaveResult& onResult) { _saveDataBuffer.Save(onResult); }
void Base::Load(SaveDataBuffer&, const DOnLoadSaveResult& onResult) {
    Load(DOnResult([onResult](ELoadSaveResult result) { onResult(result != ELoadSaveResult::FAIL); }));
}
void Base::Save(SaveDataBuffer&, const DOnLoadSaveResult& onResult) {
    Save(DOnResult([onResult](ELoadSaveResult result) { onResult(result != ELoadSaveResult::FAIL); }));
}

// ---- one transfer at a time ----

// A load that runs already serves this request, too.
void Base::Load(const DOnResult& onResult) {
    CheckCurrentUserId();
    _loadRequests.push_back({_currUserId, onResult});
    if (_currOp != ELoadSaveOp::LOAD) _isRemoteLoadQueued = true;
    StartNext();
}

void Base::Save(const DOnResult& onResult) {
    CheckCurrentUserId();
    _saveRequests.push_back({_currUserId, onResult});
    _isRemoteSaveQueued = true;
    StartNext();
    // The transfer before it may outlast the program.
    const bool hasRead = _lastRead != ELoadSaveResult::FAIL;
    if (_isRemoteSaveQueued && hasRead && _isLocalCacheEnabled) LocalSave(_saveDataBuffer.Serialize(), true);
}

void Base::StartNext() {
    CheckCurrentUserId();
    if (_currOp != ELoadSaveOp::NONE || !_pIsAccessible()) return;
    const bool hasRead = _lastRead != ELoadSaveResult::FAIL;
    if (_isRemoteSaveQueued && (hasRead || !_isRemoteLoadQueued)) StartSave();
    else if (_isRemoteLoadQueued) StartLoad();
}

void Base::StartSave() {
    _isRemoteSaveQueued = false;
    if (_lastRead == ELoadSaveResult::FAIL) {
        Log::Error(std::string(LOG_TAG) + "Nothing is saved over what was not read: " + _pSaveDataBackendId());
        return Answer(std::exchange(_saveRequests, {}), ELoadSaveResult::FAIL);
    }
    const std::string text = _saveDataBuffer.Serialize();
    if (_isLocalCacheEnabled) LocalSave(text, true);
    if (_lastRead == ELoadSaveResult::SUCCESS_LOCAL)
        return Answer(std::exchange(_saveRequests, {}), ResultOfLocalSave());
    _currOp = ELoadSaveOp::SAVE;
    RemoteSaveImpl(text, [self = Ref(this), userId = _currUserId, text](bool success) {
        if (self) self->OnRemoteSaved(userId, text, success);
    });
}

// Requests that came meanwhile get one more save, and all of them its result.
void Base::OnRemoteSaved(const SaveText& userId, const std::string& text, bool success) {
    _currOp = ELoadSaveOp::NONE;
    CheckCurrentUserId();
    if (success && _isLocalCacheEnabled) OnCopyStored(userId.value_or(""), text);
    if (userId == _currUserId && !_isRemoteSaveQueued)
        Answer(std::exchange(_saveRequests, {}), success ? ELoadSaveResult::SUCCESS_REMOTE : ResultOfLocalSave());
    StartNext();
}

void Base::StartLoad() {
    _isRemoteLoadQueued = false;
    _currOp = ELoadSaveOp::LOAD;
    RemoteLoadImpl([self = Ref(this), userId = _currUserId](bool success, const SaveText& text) {
        if (self) self->OnRemoteLoaded(userId, success, text);
    });
}

void Base::OnRemoteLoaded(const SaveText& userId, bool success, const SaveText& text) {
    _currOp = ELoadSaveOp::NONE;
    CheckCurrentUserId();
    if (userId == _currUserId) {
        Requests replaced;  // saves of entries that were set before anything was read
        if (_lastRead == ELoadSaveResult::FAIL) {
            replaced.swap(_saveRequests);
            _isRemoteSaveQueued = false;
        }
        const ELoadSaveResult result = TakeOver(success, text);
        _lastRead = std::max(_lastRead, result);  // once it was read, a store can be written
        Answer(std::exchange(_loadRequests, {}), result);
        Answer(std::move(replaced), ELoadSaveResult::FAIL);
    } else _isRemoteLoadQueued = !_loadRequests.empty();
    StartNext();
}

// Fills the buffer, or leaves it as it is. What waits to be saved is newer than what was read.
Base::ELoadSaveResult Base::TakeOver(bool success, const SaveText& text) {
    if (_isRemoteSaveQueued) return success ? ELoadSaveResult::SUCCESS_REMOTE : ELoadSaveResult::FAIL;
    const auto take = [this](const SaveText& from) {
        return from && !from->empty() && _saveDataBuffer.Deserialize(*from);
    };
    const SaveText copy = LocalLoad();
    const bool isCopyNewer = (_isLocalCacheAhead._pValue() || IsCutOff(text, copy)) && take(copy);
    const bool isRead = !isCopyNewer && success && take(text);
    // An empty or damaged store is no reason to lose the copy, nor is one that breaks off before its end.
    if (isCopyNewer || (!isRead && take(copy)))
        return success ? ELoadSaveResult::SUCCESS_REMOTE : ELoadSaveResult::SUCCESS_LOCAL;
    if (!success || (!isRead && text && !text->empty())) return ELoadSaveResult::FAIL;
    if (!isRead) _saveDataBuffer.Clear();
    SaveDataBuffer older("copy");
    if (isRead && copy && older.Deserialize(*copy)) _saveDataBuffer.MendFrom(older);
    if (_isLocalCacheEnabled) LocalSave(isRead ? _saveDataBuffer.Serialize() : "", false);
    return ELoadSaveResult::SUCCESS_REMOTE;
}

void Base::Answer(Requests requests, ELoadSaveResult result) {
    for (const Request& request : requests) request.onResult(result);
}

// ---- the copy on the device ----

SaveText Base::LocalLoad() {
    const SaveText copy = _isLocalCacheEnabled ? _localCache._pValue() : SaveText();
    return copy && !copy->empty() && _localCacheUser._pValue() == _currUserId ? copy : SaveText();
}

// The text is last: it writes the preferences, and all three belong together.
void Base::LocalSave(const std::string& text, bool isAhead) {
    if (isAhead && text == LocalLoad()) return;  // nothing is new
    _localCacheUser._pValue(_currUserId);
    _isLocalCacheAhead._pValue(isAhead);
    _localCache._pValue(text);
}

Base::ELoadSaveResult Base::ResultOfLocalSave() const {
    return _isLocalCacheEnabled && PlayerPrefsUtils::Save() ? ELoadSaveResult::SUCCESS_LOCAL : ELoadSaveResult::FAIL;
}

// The user may have left during the transfer, or have come back with a newer copy.
void Base::OnCopyStored(const std::string& userId, const std::string& text) {
    if (_localCacheUser._pValue() == userId && _localCache._pValue() == text) _isLocalCacheAhead._pValue(false);
    const std::string waitingKey = WaitingKey(_pSaveDataBackendId(), userId);
    if (Preferences::GetText(waitingKey) == text) Preferences::SetInt(waitingKey + "_AHEAD", false);
    Preferences::StartWriting();  // the program may end before its next frame
}

// A copy waits for its user to come back: the remote store may be out of reach then, or not have it yet.
void Base::UseLocalCacheOf(const std::string& userId) {
    const SaveText last = _localCacheUser._pValue();
    if (last == userId) return;
    if (const SaveText copy = _localCache._pValue(); last && copy) {
        const std::string key = WaitingKey(_pSaveDataBackendId(), *last);
        Preferences::SetText(key, copy);
        Preferences::SetInt(key + "_AHEAD", _isLocalCacheAhead._pValue());
    }
    const std::string key = WaitingKey(_pSaveDataBackendId(), userId);
    const std::string waiting = Preferences::GetText(key);
    _localCacheUser._pValue(userId);
    _isLocalCacheAhead._pValue(Preferences::GetInt(key + "_AHEAD", !waiting.empty()) != 0);
    Preferences::Delete(key), Preferences::Delete(key + "_AHEAD");
    _localCache._pValue(waiting);
}

}  // namespace TovakEngine
