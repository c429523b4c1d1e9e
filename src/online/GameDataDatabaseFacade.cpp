/*
 * Stores, searches and fetches rows of save data at the studio's web service. An upload turns a
 * Values into form fields and a search turns one into query parameters; both go through Send,
 * which queues the request and passes the parsed JSON, or null, to a reader function.
 * GetValuesFromJson makes Values of the answer, using the same ForEachField names as the way out.
 * Callers learn of a failed request through a false or missing result, while the details go to the
 * log. During static initialisation a Server object registers with SaveDataServer and forwards its
 * calls here.
 */
#include "online/GameDataDatabaseFacade.h"

#include <algorithm>

#include "engine/core/PellowBuildInfo.h"
#include "engine/data/ExtensionsJson.h"
#include "online/OnlineSettings.h"
#include "online/UrlBuilder.h"
#include "online/WebRequestQueue.h"
#include "persistence/BoundValue.h"
#include "persistence/UserTrackingFacade.h"
#include "runtime/core/Application.h"
#include "runtime/picture/Device.h"

namespace TovakEngine::GDDB {
namespace {

using Facade = GameDataDatabaseFacade;
using Values = Facade::Values;
using Json = JsonNode::Ptr;

// Read in both directions: TextOf looks up the name for a platform, Read the platform for a name.
// A platform that isn't listed can be neither sent nor understood.
constexpr std::pair<ETargetPlatform, const char*> PLATFORMS[] = {{ETargetPlatform::ANDROID, "Android"},
                                                                 {ETargetPlatform::IOS, "iOS"},
                                                                 {ETargetPlatform::WSA, "UWP"},
                                                                 {ETargetPlatform::WEBGL, "WebGL"}};

void Fail(const std::string& problem) { Log::Error(Facade::LOG_TAG + problem); }

// All but the dates and the data itself, by their names in forms, addresses and answers.
template <class ValuesOrConst, class Use>
void ForEachField(ValuesOrConst& values, const Use& use) {
    // These names are part of the protocol: changing one changes the form, the search address and
    // the reading of answers together. A new field needs a TextOf and a Read overload for its
    // type.
    use("id", values._rowID);
    use("projectID", values._projectID);
    use("jira_submission_number", values._jiraSubmissionNumber);
    use("bamboo_build_number", values._bambooBuildNumber);
    use("platform", values._platform);
    use("editor", values._editor);
    use("deviceID", values._deviceID);
    use("userID", values._userID);
    use("gameSystemID", values._subSystemID);
    use("tag", values._tag);
    use("save_data_version", values._saveDataVersion);
}

// ---- what is sent ----

SaveText TextOf(int value) { return ToText(value); }
SaveText TextOf(bool value) { return value ? "1" : "0"; }
SaveText TextOf(const std::string& value) { return value; }
// None, after an error, for a platform that isn't in the table; FieldsOf then leaves the field out
// and the rest is still sent.
SaveText TextOf(ETargetPlatform platform) {
    for (const auto& [known, name] : PLATFORMS)
        if (known == platform) return name;
    Fail("Unsupported platform value: " + ToText(platform));
    return std::nullopt;
}

// Unset values give no field at all, rather than an empty one. An empty text that is set does give
// a field, which is why SearchSaveData unsets empty texts first.
FormData FieldsOf(const Values& values) {
    FormData fields;
    ForEachField(values, [&](const char* key, const auto& value) {
        if (const SaveText text = value ? TextOf(*value) : std::nullopt) fields.emplace_back(key, text);
    });
    return fields;
}

std::string AddressOf(const std::string& page) { return OnlineSettings::_pInstance()->_gameDataServer + page; }

// `read` gets the answer, or none when there is no good one.
void Send(const std::string& address, FormData fields, bool highPriority,
          const std::function<void(const Json&)>& read) {
    // Here `read` runs before Send returns, so callers must be ready for their result within their
    // own call.
    if (OnlineSettings::_pInstance()->_gameDataServer.empty()) return read(nullptr);
    const auto request = std::make_shared<DownloadRequest_RemoteOnly>();
    request->requestUrl(address);
    request->formData = std::move(fields);
    request->doDebug = PellowBuildInfo::_pIsDevelopersBuild();  // addresses tell who plays
    // Both callbacks are added before the request is queued. They hold copies of `read`, because
    // the caller's function may be gone by the time the answer comes.
    request->onFailCallback.Add([read](DownloadRequest&) { read(nullptr); });
    request->onSuccessCallBack.Add([read](DownloadRequest& answered) {
        const std::string text = *answered._pResponseString();
        const Json answer = Extensions::TryParseJson(text);
        // The null answer still goes on to `read`, so a broken response ends like a failed request
        // and the caller isn't left waiting.
        if (!answer) Fail("Failed to parse response data as JSON:\n" + text);
        read(answer);
    });
    // DownloadNow starts beside whatever is running, even in a pause; Download waits for its turn.
    // Both use the same group, so the requests of this service can be cancelled or awaited
    // together.
    if (highPriority) GlobalDownloadQueue::DownloadNow(request, Facade::DOWNLOAD_QUEUE_GROUP_ID);
    else GlobalDownloadQueue::Download(request, Facade::DOWNLOAD_QUEUE_GROUP_ID);
}

// ---- what comes back: numbers may be texts ----

template <class T>
std::optional<T> Found(bool isFound, T value) {
    return isFound ? std::optional(std::move(value)) : std::nullopt;
}
// Assigns in either case: a number that can't be read makes the value none, not 0.
void Read(const JsonNode& node, std::optional<int>& value) {
    int32_t number = 0;
    const bool isFound = Extensions::TryGetIntValue(node, number, true, true);
    value = Found(isFound, number);
}
void Read(const JsonNode& node, std::optional<bool>& value) {
    bool flag = false;
    const bool isFound = Extensions::TryGetBoolValue(node, flag, true, true);
    value = Found(isFound, flag);
}
// Takes texts only. A number in the answer leaves such a field without a value, even where it
// would look the same as text.
void Read(const JsonNode& node, SaveText& value) {
    value = Found(node.GetKind() == JsonNode::Kind::String, node.Text());
}
// An unknown name is logged and leaves the value untouched, so one odd platform doesn't cost the
// whole row.
void Read(const JsonNode& node, std::optional<ETargetPlatform>& value) {
    const auto found = std::ranges::find(PLATFORMS, node.Text(), &std::pair<ETargetPlatform, const char*>::second);
    if (found != std::end(PLATFORMS)) value = found->first;
    else Fail("GetValuesFromJson: Unknown platform: " + node.AsText());
}
// Tries the default format first, then the one with a space between date and time. An error is
// logged only when both fail, and the date stays none; a missing date is no error.
void ReadDate(const Json& data, const char* key, const char* name, std::optional<DateTime>& value) {
    const Json node = Extensions::TryGet(data, key, JsonNode::Kind::String);
    if (!node) return;
    value = ParseDateTime(node->Text());
    if (!value) value = ParseDateTime(node->Text(), "yyyy-MM-dd HH:mm:ss");
    if (!value) Fail(Format("GetValuesFromJson: Failed to parse date {0} string: {1}", name, node->Text()));
}

}  // namespace

// Refuses null, anything but an object, and an object with an "error" text. Beyond that it is
// lenient: missing or unreadable fields stay none and the row still counts.
std::optional<Values> Facade::GetValuesFromJson(const Json& data) {
    if (!data || data->GetKind() != JsonNode::Kind::Object) {
        Fail(data ? "GetValuesFromJson: Expected JSON object data; received: " + Extensions::KindName(data->GetKind())
                  : "GetValuesFromJson: Null JSON data");
        return std::nullopt;
    }
    // Checked before the fields, since an error answer is an object too and would otherwise pass
    // for a row with nothing in it.
    if (const Json error = Extensions::TryGet(data, "error", JsonNode::Kind::String)) {
        Fail("GetValuesFromJson: Error response: " + error->Text());
        return std::nullopt;
    }
    Values values;
    ForEachField(values, [&](const char* key, auto& value) {
        if (const Json& node = data->Member(key)) Read(*node, value);
    });
    ReadDate(data, "dateCreated", "created", values._dateCreated);
    ReadDate(data, "dateUpdated", "updated", values._dateUpdated);
    if (const Json& json = data->Member("json")) Read(*json, values._gameData);  // as it was sent
    return values;
}

// ---- uploads ----

void Facade::UploadGameData(std::optional<int> updateRowId, const std::string& gameData, int saveDataVersion,
                            const std::string& subSystemID, const std::string& tag, bool highPriority,
                            const DOnUploadResult& onResult) {
    Values values;
    values._rowID = updateRowId;
    values._projectID = PellowBuildInfo::_pProjectCode();
    values._platform = ETargetPlatform::ANDROID;
    // Outside of play the row is marked as coming from a tool, and the two version numbers below
    // are left out.
    values._editor = !Application::IsPlaying();
    if (Application::IsPlaying()) {
        values._jiraSubmissionNumber = PellowBuildInfo::_pVersion();
        values._bambooBuildNumber = PellowBuildInfo::_pBambooVersion();
    }
    values._deviceID = _pMyDeviceID();
    values._userID = UserTrackingFacade::_pUserID();
    values._subSystemID = subSystemID;
    values._tag = tag;
    // A negative version stays unset, so no save_data_version is sent; 0 is a real version.
    if (saveDataVersion >= 0) values._saveDataVersion = saveDataVersion;
    FormData fields = FieldsOf(values);
    // Added by hand, because ForEachField leaves the game data out. It goes in the form's body and
    // not in the address.
    fields.emplace_back("json", gameData);
    Send(AddressOf("/gamedata.php"), std::move(fields), highPriority, [onResult](const Json& answer) {
        const auto row = answer ? GetValuesFromJson(answer) : std::nullopt;
        // An answer without an id still counts as a success, but then gives INVALID_ROW_ID;
        // callers that want to update the row later must check for it.
        onResult(bool(row), row ? row->_rowID.value_or(INVALID_ROW_ID) : INVALID_ROW_ID);
    });
}

// ---- searches ----

void Facade::SearchSaveData(int saveDataVersion, const std::string& deviceID, const std::string& userID,
                            const std::string& subSystemID, const std::string& tag, int resultsPerPage, int pageIdx,
                            const DOnSearchResult& onResult) {
    // An unset value gives no query parameter and so doesn't narrow the search, whereas an empty
    // one would be sent as a condition.
    const auto unlessEmpty = [](const std::string& text) { return text.empty() ? SaveText() : text; };
    Values wanted;
    // Limits the search to this project; SearchGameData itself adds no such limit.
    wanted._projectID = PellowBuildInfo::_pProjectCode();
    wanted._deviceID = unlessEmpty(deviceID);
    wanted._userID = unlessEmpty(userID);
    wanted._subSystemID = unlessEmpty(subSystemID);
    wanted._tag = unlessEmpty(tag);
    if (saveDataVersion >= 0) wanted._saveDataVersion = saveDataVersion;
    SearchGameData(wanted, resultsPerPage, pageIdx, onResult);
}

void Facade::SearchGameData(const Values& matchValues, int resultsPerPage, int pageIdx,
                            const DOnSearchResult& onResult) {
    // Only logged: the search goes on without the data, since FieldsOf doesn't include it.
    if (matchValues._gameData) Fail("SetUrlParameters: Cannot pass game data in url");
    // Send checks this as well, but that would be too late here: without a server the address is
    // "/getGamedata.php", and UrlBuilder throws for a slash at position 0.
    if (OnlineSettings::_pInstance()->_gameDataServer.empty()) return onResult(std::nullopt, -1, -1);
    UrlBuilder address(AddressOf("/getGamedata.php"));
    for (const FormDataEntry& field : FieldsOf(matchValues)) address.AppendQuery(field.key, field.value, true);
    // Negative numbers leave the parameter out, so the choice is up to the service. Page 0 is
    // sent.
    if (resultsPerPage >= 0) address.AppendQuery("resultsPerPage", ToText(resultsPerPage), true);
    if (pageIdx >= 0) address.AppendQuery("pageIdx", ToText(pageIdx), true);
    Send(address.ToString(), {}, false, [onResult, pageIdx](const Json& answer) {
        int total = 0;
        // The total is what tells a search result from other JSON; without it the whole answer
        // counts as failed.
        if (!answer || !Extensions::TryGetIntChildValue(*answer, "totalResultCount", total)) {
            if (answer) Fail("Expected totalResultCount in response data:\n" + answer->AsText());
            return onResult(std::nullopt, -1, -1);
        }
        // From here on the search has succeeded. A missing "gamedata" list gives an empty vector,
        // not none, and elements that are no rows are logged by GetValuesFromJson and skipped, so
        // there may be fewer rows than the service sent.
        Rows rows(std::in_place);
        if (const Json list = Extensions::TryGet(answer, "gamedata", JsonNode::Kind::Array))
            for (const Json& element : list->Elements())
                if (auto row = GetValuesFromJson(element)) rows->push_back(std::move(*row));
        // The page is the one asked for, not one read from the answer; it is negative if the
        // caller named none.
        onResult(rows, pageIdx, total);
    });
}

// ---- downloads ----

void Facade::DownloadGameData(int gameDataID, const DOnDownloadResult& onResult) {
    // Asks the same page as a search, but by id, and expects the row itself as the answer instead
    // of a list.
    Send(AddressOf(Format("/getGamedata.php?id={0}", gameDataID)), {}, false, [onResult](const Json& answer) {
        const auto row = answer ? GetValuesFromJson(answer) : std::nullopt;
        if (!row) return onResult(false, INVALID_ROW_ID, std::nullopt, -1);
        // A row may come without its data or version: the data is then none and the version -1,
        // though the download counts as a success.
        onResult(true, row->_rowID.value_or(INVALID_ROW_ID), row->_gameData, row->_saveDataVersion.value_or(-1));
    });
}

// ---- the device ----

namespace {

// Made at the first call and never destroyed, so it can still be used while other static objects
// are being torn down. The function supplies the device's own id as the default.
PlayerPrefsValue<SaveText>& MyDeviceID() {
    static auto& id = *new PlayerPrefsValue<SaveText>("GDDFMDID", [] { return SaveText(Device::UniqueId()); });
    return id;
}

// Save data finds the service through this.
class Server : public SaveDataServer {
    void UploadSaveData(std::optional<int> updateRowId, const std::string& saveData, int saveDataVersion,
                        const std::string& subSystemID, const std::string& tag,
                        const DOnUploadResult& onResult) override {
        Facade::UploadSaveData(updateRowId, saveData, saveDataVersion, subSystemID, tag, onResult);
    }
    void SearchSaveData(int saveDataVersion, const std::string& deviceID, const std::string& userID,
                        const std::string& subSystemID, const std::string& tag, int resultsPerPage, int pageIdx,
                        const DOnSearchResult& onResult) override {
        // Reduces each row to its id, keeping the order. A failed search stays none and an empty
        // one stays an empty list, so the caller can tell them apart.
        const auto onFound = [onResult](const Facade::Rows& found, int page, int total) {
            Rows ids;
            if (found) ids.emplace();
            for (const Values& row : found.value_or(std::vector<Values>())) ids->push_back(row._rowID);
            onResult(ids, page, total);
        };
        Facade::SearchSaveData(saveDataVersion, deviceID, userID, subSystemID, tag, resultsPerPage, pageIdx, onFound);
    }
    void DownloadSaveData(int rowId, const DOnDownloadResult& onResult) override {
        Facade::DownloadGameData(rowId, onResult);
    }
};
// Must stand before `serving`, whose initialiser hands out its address; within a file, static
// objects are initialised in the order they are written.
Server server;
const int serving = (SaveDataServer::Set(&server), 0);

}  // namespace

std::string Facade::_pMyDeviceID() { return MyDeviceID()._pValue().value_or(""); }
void Facade::_pMyDeviceID(const std::string& id) { MyDeviceID()._pValue(id); }

}  // namespace TovakEngine::GDDB
