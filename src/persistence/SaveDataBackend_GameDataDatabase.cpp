/*
 * Keeps a user's save text as a row on SaveDataServer. Saving and loading both start with
 * SearchForDataRowId, which gives the remembered row or searches for one, and then upload or
 * download in its callback. Answers may come after this object has gone or the user has changed,
 * so the callbacks check self before they touch it, and OnDataRowIdForUser keeps a row only for
 * the user who asked.
 */
#include "persistence/SaveDataBackend_GameDataDatabase.h"

#include "runtime/core/Log.h"

namespace TovakEngine {
namespace {

constexpr const char* LOG_TAG = "[SaveDataBackend_GameDataDatabase] ";
constexpr const char* GDDB_GAME_SUB_SYSTEM = "SaveDataCloudSave";
constexpr int SAVE_DATA_VERSION = 1;

void Fail(const std::string& problem) { Log::Error(LOG_TAG + problem); }

// A negative number means no row: -1 gives nothing, while 0 is a valid id.
std::optional<int> RowIdOf(int rowId) { return rowId < 0 ? std::nullopt : std::optional(rowId); }

}  // namespace

using Base = SaveDataBackend_GameDataDatabase;

// A row found for a user who has left meanwhile is not kept.
void Base::OnDataRowIdForUser(const RowId& rowId, const std::string& userId) {
    if (_pCurrentUserId() == userId) _dataRowId = rowId;
}

void Base::SearchForDataRowId(const std::string& userId, const DOnRowId& onResult) {
    // A remembered row is answered at once, inside the call and without a search.
    if (_dataRowId) return onResult(true, _dataRowId);
    const auto onSearchResult = [self = Ref(this), userId, onResult](const SaveDataServer::Rows& rows, int, int) {
        if (!self) return;
        // An empty list is a good answer: the user has no row yet. A missing list, or a first
        // entry without an id, counts as a failed search.
        const bool isKnown = rows && (rows->empty() || rows->front());
        if (!rows) Fail("SearchForDataRowId.OnSearchResult: Null rows");
        else if (!isKnown) Fail("SearchForDataRowId.OnSearchResult: Row id not found");
        const RowId rowId = isKnown && !rows->empty() ? rows->front() : RowId();
        if (isKnown) self->OnDataRowIdForUser(rowId, userId);
        onResult(isKnown, rowId);
    };
    SaveDataServer::Get().SearchSaveData(SAVE_DATA_VERSION, "", userId, GDDB_GAME_SUB_SYSTEM, "", 1, 0, onSearchResult);
}

void Base::RemoteSaveImpl(const std::string& text, const DOnRemoteSaveImplResult& onResult) {
    // Taken once at the start and passed along, so that later answers are matched with the user
    // who began the save.
    const std::string userId = _pCurrentUserId().value_or("");
    if (userId.empty()) {
        Fail("UploadData: No user ID");
        return onResult(false);
    }
    SearchForDataRowId(userId, [self = Ref(this), userId, text, onResult](bool isFound, const RowId& rowId) {
        if (!isFound) {
            Fail("UploadData.OnSearchResult: Search error");
            return onResult(false);
        }
        const auto onUploaded = [self, userId, onResult](bool success, int newRowId) {
            // Remembers the row that the upload reports, so the next save or load needs no search.
            if (success && self) self->OnDataRowIdForUser(RowIdOf(newRowId), userId);
            onResult(success);
        };
        // Here rowId is empty if the user has no row yet.
        SaveDataServer::Get().UploadSaveData(rowId, text, SAVE_DATA_VERSION, GDDB_GAME_SUB_SYSTEM, "", onUploaded);
    });
}

void Base::RemoteLoadImpl(const DOnRemoteLoadImplResult& onResult) {
    const std::string userId = _pCurrentUserId().value_or("");
    if (userId.empty()) {
        Fail("DownloadData: No user ID");
        return onResult(false, std::nullopt);
    }
    SearchForDataRowId(userId, [self = Ref(this), userId, onResult](bool isFound, const RowId& rowId) {
        if (!isFound) Fail("DownloadData.OnSearchResult: Failed to refresh row");
        // No row after a good search is a success without text, which the caller can tell from a
        // failure by the first argument.
        if (!isFound || !rowId) return onResult(isFound, std::nullopt);
        const auto onDownloaded = [self, userId, onResult](bool success, int newRowId, const SaveText& text, int) {
            if (success && self) self->OnDataRowIdForUser(RowIdOf(newRowId), userId);
            onResult(success, text);
        };
        SaveDataServer::Get().DownloadSaveData(*rowId, onDownloaded);
    });
}

}  // namespace TovakEngine
