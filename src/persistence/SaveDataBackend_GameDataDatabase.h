// Keeps a user's save data as a row of the studio's web service.
#pragma once

#include "persistence/SaveDataBackend_RemoteSaveSerializedBase.h"
#include "persistence/SaveDataServer.h"

namespace TovakEngine {

// Nothing uses it yet: the service finds rows by user id alone, without proof that the player is that user.
class SaveDataBackend_GameDataDatabase : public SaveDataBackend_RemoteSaveSerializedBase {
public:
    explicit SaveDataBackend_GameDataDatabase(IReadOnlySignInService* signInService = nullptr)
        : SaveDataBackend_RemoteSaveSerializedBase("GameDataDatabase", signInService, true) {}

protected:
    void RemoteSaveImpl(const std::string& text, const DOnRemoteSaveImplResult& onResult) override;
    void RemoteLoadImpl(const DOnRemoteLoadImplResult& onResult) override;
    void OnClearCache() override { _dataRowId.reset(); }

private:
    using RowId = std::optional<int>;  // none: the user has no row yet
    using DOnRowId = Callback<void(bool success, const RowId& rowId)>;

    void SearchForDataRowId(const std::string& userId, const DOnRowId& onResult);
    void OnDataRowIdForUser(const RowId& rowId, const std::string& userId);

    RowId _dataRowId;
};

}  // namespace TovakEngine
