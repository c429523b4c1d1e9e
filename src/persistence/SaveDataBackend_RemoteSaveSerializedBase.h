// Base of backends whose store takes and gives the whole save at once.
#pragma once

#include "persistence/BoundValue.h"
#include "persistence/SaveDataBuffer.h"
#include "persistence/SignInService.h"

namespace TovakEngine {

// The entries of one user lie in a buffer; its text goes to and fro, one transfer at a time. Nothing is saved over a
// store that was not read for the same user before. Another user's coming empties the buffer; what waited for the one
// before is answered with a failure.
class SaveDataBackend_RemoteSaveSerializedBase : public ISaveDataBackend, private SaveDataBuffer::ILoadSaveHandler {
public:
    enum class ELoadSaveResult { FAIL, SUCCESS_LOCAL, SUCCESS_REMOTE };
    enum class ELoadSaveOp { NONE, LOAD, SAVE };
    using DOnResult = Callback<void(ELoadSaveResult result)>;
    using DOnRemoteSaveImplResult = Callback<void(bool success)>;
    using DOnRemoteLoadImplResult = Callback<void(bool success, const SaveText& serializedData)>;

    // Without a sign-in service it is always accessible, and the user is the tracked one. With local caching a copy of
    // the text is kept on the device: a save that reaches only the copy counts, and comes first at the next load.
    SaveDataBackend_RemoteSaveSerializedBase(const std::string& saveDataBackendId,
                                             IReadOnlySignInService* signInService, bool doLocalCaching);
    ~SaveDataBackend_RemoteSaveSerializedBase() override;

    using ISaveDataBackend::Load, ISaveDataBackend::Save;
    void Load(const DOnResult& onResult);
    void Save(const DOnResult& onResult);
    void ClearCache();
    IReadOnlySignInService* _pSignInService() const { return _signInService; }
    SaveText _pCurrentUserId();
    bool _pIsTransferring() const { return _currOp != ELoadSaveOp::NONE; }

    std::string _pSaveDataBackendId() const override { return _saveDataBuffer._pBufferId; }
    bool _pIsAccessible() const override { return !_signInService || _signInService->_pIsSignedIn(); }
    Event<>& _pOnAccessibleStateChanged() override;
    bool HasKey(const std::string& key) override;
    void DeleteKey(const std::string& key) override;
    void Load(const DOnLoadSaveResult& onResult) override;
    void Save(const DOnLoadSaveResult& onResult) override;

protected:
    // Each answers once, at once or later. Success without a text: nothing is stored.
    virtual void RemoteSaveImpl(const std::string& serializedData, const DOnRemoteSaveImplResult& onResult) = 0;
    virtual void RemoteLoadImpl(const DOnRemoteLoadImplResult& onResult) = 0;
    virtual void OnClearCache() {}  // forgets what belongs to one user

    void CheckCurrentUserId();
    SaveValue Read(const std::string& key, const SaveValue& defaultValue) override;
    void Write(const std::string& key, const SaveValue& value) override;

private:
    struct Request {
        SaveText userId;
        DOnResult onResult;
    };
    using Requests = std::vector<Request>;

    void Load(SaveDataBuffer& buffer, const DOnLoadSaveResult& onResult) override;
    void Save(SaveDataBuffer& buffer, const DOnLoadSaveResult& onResult) override;

    void StartNext();
    void StartLoad();
    void StartSave();
    void OnRemoteLoaded(const SaveText& userId, bool success, const SaveText& text);
    void OnRemoteSaved(const SaveText& userId, const std::string& text, bool success);
    ELoadSaveResult TakeOver(bool success, const SaveText& text);
    static void Answer(Requests requests, ELoadSaveResult result);

    SaveText LocalLoad();  // the current user's copy
    void LocalSave(const std::string& text, bool isAhead);
    void OnCopyStored(const std::string& userId, const std::string& text);
    ELoadSaveResult ResultOfLocalSave() const;
    void UseLocalCacheOf(const std::string& userId);

    IReadOnlySignInService* _signInService;
    SaveText _currUserId;
    SaveDataBuffer _saveDataBuffer;
    ELoadSaveResult _lastRead = ELoadSaveResult::FAIL;  // where the buffer comes from
    ELoadSaveOp _currOp = ELoadSaveOp::NONE;
    bool _isRemoteLoadQueued = false, _isRemoteSaveQueued = false;
    Requests _loadRequests, _saveRequests;

    bool _isLocalCacheEnabled;
    PlayerPrefsValue<SaveText> _localCache, _localCacheUser;
    PlayerPrefsValue<bool> _isLocalCacheAhead;  // of the remote store
};

}  // namespace TovakEngine
