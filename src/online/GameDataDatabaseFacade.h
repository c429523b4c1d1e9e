// The studio's web service: rows of text for each project, player and device, with tags to find them by.
#pragma once

#include "engine/core/TargetPlatform.h"
#include "persistence/SaveDataServer.h"
#include "runtime/core/JsonNode.h"

namespace TovakEngine::GDDB {

// Each answers once, in a later frame. Without an address of the service nobody is asked, and it fails at once.
class GameDataDatabaseFacade {
public:
    static constexpr const char *LOG_TAG = "[GameDataDatabaseFacade] ",
                                *DOWNLOAD_QUEUE_GROUP_ID = "GameDataDatabaseFacade";
    static constexpr int INVALID_ROW_ID = -1;

    // A row, or what to search for: all of it may be missing.
    struct Values {
        std::optional<int> _rowID;
        SaveText _projectID, _jiraSubmissionNumber, _bambooBuildNumber;
        std::optional<ETargetPlatform> _platform;
        std::optional<bool> _editor;  // from a tool, not from the game
        SaveText _deviceID, _userID, _subSystemID, _tag;
        std::optional<DateTime> _dateCreated, _dateUpdated;
        std::optional<int> _saveDataVersion;
        SaveText _gameData;
    };
    using Rows = std::optional<std::vector<Values>>;  // none: it failed
    using DOnUploadResult = SaveDataServer::DOnUploadResult;
    using DOnDownloadResult = SaveDataServer::DOnDownloadResult;
    using DOnSearchResult = Callback<void(const Rows& rows, int pageIdx, int totalCount)>;

    // Without a row's id a new one is made. A version below 0 is none.
    static void UploadGameData(std::optional<int> updateRowId, const std::string& gameData, int saveDataVersion,
                               const std::string& subSystemID, const std::string& tag, bool highPriority,
                               const DOnUploadResult& onResult);
    static void UploadSaveData(std::optional<int> updateRowId, const std::string& saveData, int saveDataVersion,
                               const std::string& subSystemID, const std::string& tag,
                               const DOnUploadResult& onResult) {
        UploadGameData(updateRowId, saveData, saveDataVersion, subSystemID, tag, true, onResult);
    }
    static void SearchGameData(const Values& matchValues, int resultsPerPage, int pageIdx,
                               const DOnSearchResult& onResult);
    // Empty texts match all.
    static void SearchSaveData(int saveDataVersion, const std::string& deviceID, const std::string& userID,
                               const std::string& subSystemID, const std::string& tag, int resultsPerPage, int pageIdx,
                               const DOnSearchResult& onResult);
    static void DownloadGameData(int gameDataID, const DOnDownloadResult& onResult);

    static std::string _pMyDeviceID();
    static void _pMyDeviceID(const std::string& id);

    // Of one row of an answer; none, after an error, for what is no row.
    static std::optional<Values> GetValuesFromJson(const JsonNode::Ptr& data);
};

}  // namespace TovakEngine::GDDB
