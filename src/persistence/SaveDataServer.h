// The web service that keeps texts of save data. The online services put theirs in place of this one, which answers
// that it failed.
#pragma once

#include <vector>

#include "persistence/TypedValues.h"
#include "runtime/core/Callback.h"

namespace TovakEngine {

class SaveDataServer {
public:
    using DOnUploadResult = Callback<void(bool success, int rowId)>;
    using DOnDownloadResult = Callback<void(bool success, int rowId, const SaveText& gameData, int saveDataVersion)>;
    // The id of each row; no list when the search failed.
    using Rows = std::optional<std::vector<std::optional<int>>>;
    using DOnSearchResult = Callback<void(const Rows& rows, int pageIdx, int totalPageCount)>;

    virtual ~SaveDataServer() = default;
    // Without a row's id a new one is made.
    virtual void UploadSaveData(std::optional<int> /*updateRowId*/, const std::string& /*saveData*/,
                                int /*saveDataVersion*/, const std::string& /*subSystemID*/, const std::string& /*tag*/,
                                const DOnUploadResult& onResult) {
        onResult(false, -1);
    }
    // Empty texts match all.
    virtual void SearchSaveData(int /*saveDataVersion*/, const std::string& /*deviceID*/, const std::string& /*userID*/,
                                const std::string& /*subSystemID*/, const std::string& /*tag*/, int /*resultsPerPage*/,
                                int /*pageIdx*/, const DOnSearchResult& onResult) {
        onResult(std::nullopt, -1, -1);
    }
    virtual void DownloadSaveData(int /*rowId*/, const DOnDownloadResult& onResult) {
        onResult(false, -1, std::nullopt, -1);
    }

    static SaveDataServer& Get() { return _server ? *_server : _none; }
    static void Set(SaveDataServer* server) { _server = server; }

private:
    static SaveDataServer _none;
    static inline SaveDataServer* _server = nullptr;
};
inline SaveDataServer SaveDataServer::_none;

}  // namespace TovakEngine
