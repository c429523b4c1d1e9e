/*
 * Works out which files on a server of plain files belong to this player, fetches them in one
 * coroutine and hands balancing data and texts on to the game. Control runs from
 * OnStartInitialising through Init to Load, which reads the index files first, because each choice
 * made from one changes the address of the next. ProcessConfigData then checks the data against
 * this build and raises OnConfigDataReady. A forced update with a pop-up keeps the start-up job
 * from finishing.
 */
#include "online/config/RemoteConfigFacade.h"

#include <algorithm>

#include "engine/core/PellowBuildInfo.h"
#include "engine/data/ExtensionsJson.h"
#include "online/config/RemoteFile.h"
#include "persistence/PlayerPrefsUtils.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/screens/ScreenFacade.h"
#include "runtime/core/Application.h"
#include "runtime/core/Time.h"
#include "runtime/http/Http.h"

namespace TovakEngine::BaaS {

DESCRIBE(RemoteConfigFacade, Component, _clientApiVersion, _useStaticConfig, _staticConfigJson, _remoteFilesServerRoot,
         _timeLimit, _defaultStreamId, _streamDataFileName, _versionDataFileName, _segmentDataFileName,
         _remoteConfigFileName, _remoteTextFileName, _versionFilesSubDir, _segmentFilesSubDir, _useRemoteConfig,
         _useRemoteText, _useSegmentation)

namespace {

constexpr const char *KEY_USE_CONFIG = "RCM_URC", *KEY_USE_TEXT = "RCM_URT", *KEY_USE_SEGMENTATION = "RCM_USG";

// Dereferences `data`, so callers check it first, as ProcessConfigData does.
int IntOf(const JsonNode::Ptr& data, const std::string& key, int otherwise) {
    int value = 0;
    return Extensions::TryGetIntChildValue(*data, key, value) ? value : otherwise;
}

// Adds a slash only where `left` does not end in one: "a" and "a/" joined with "b" both give
// "a/b". A slash at the start of `right` stays.
std::string Join(const std::string& left, const std::string& right) {
    return left + (left.ends_with('/') ? "" : "/") + right;
}
// Puts the value in for the first wildcard only: "versions/v%VER%" with "3" gives "versions/v3". A
// pattern without the wildcard comes back unchanged, so all ids would then share one folder.
std::string Replace(std::string pattern, std::string_view wildcard, const std::string& value) {
    const size_t at = pattern.find(wildcard);
    return at == pattern.npos ? pattern : pattern.replace(at, wildcard.size(), value);
}
// An id may be of several words; among folders a blank is no plus.
std::string FolderOf(const std::string& id) {
    std::string folder = Http::Escape(id);
    ReplaceAll(folder, "+", "%20");
    return folder;
}

}  // namespace

// Answering false leaves the first instance in place; the newcomer removes its own object.
bool RemoteConfigFacade::TakesPlaceOf(RemoteConfigFacade&) {
    Log::Error(std::string(LOG_TAG) + "Singleton instance already exists");
    Destroy(Object());
    return false;
}

// ---- start-up ----

void RemoteConfigFacade::OnStartInitialising() {
    // Set before Init, since Load has nothing to wait for without a root address and its callback
    // may set FINISHED before Init returns.
    _initialisationState = InitialisationState::INITIALISING;
    Init([this] {
        // After a forced update the state stays INITIALISING, so the game does not go on behind
        // the pop-up.
        if (!_isBlockInitQueue) _initialisationState = InitialisationState::FINISHED;
    });
}

void RemoteConfigFacade::Init(const Callback<void()>& onInitComplete) {
    // Packaged data goes in first, so that it is still there when no remote file replaces it. It
    // is not announced before Load has run.
    if (_useStaticConfig && _staticConfigJson) _configData = Extensions::LoadJson(_staticConfigJson->Text());
    _useRemoteConfig = PlayerPrefsUtils::Get(KEY_USE_CONFIG, _useRemoteConfig);
    _useRemoteText = PlayerPrefsUtils::Get(KEY_USE_TEXT, _useRemoteText);
    _useSegmentation = PlayerPrefsUtils::Get(KEY_USE_SEGMENTATION, _useSegmentation);
    Start(Load(onInitComplete));
}

// Each tells where the next files are.
const RemoteConfigFacade::IndexFile RemoteConfigFacade::INDEX_FILES[] = {
    {&RemoteConfigFacade::_pStreamDataUrl, &RemoteConfigFacade::TakeStreams},
    {&RemoteConfigFacade::_pVersionDataUrl, &RemoteConfigFacade::TakeVersions},
    {&RemoteConfigFacade::_pSegmentDataUrl, &RemoteConfigFacade::TakeSegments}};

// The callback is taken by value: the coroutine can be suspended long after the caller's reference
// has gone.
Routine RemoteConfigFacade::Load(Callback<void()> onInitComplete) {
    // One deadline is shared by all files. If the index files use up 4 of 6 seconds, 2 are left
    // for balancing and texts.
    const double deadline = Time::RealNow() + _timeLimit;
    Json texts;
    if (!_remoteFilesServerRoot.empty() && (_useRemoteConfig || _useRemoteText)) {
        // Each address is built only when its turn comes, so the segment list is already looked
        // for in the folder of the version just chosen. An index without a file name is skipped
        // and its choice left as it was.
        for (const auto& [url, take] : INDEX_FILES)
            if (const std::string address = (this->*url)(); !address.empty())
                (this->*take)(co_await RemoteFile(address, deadline));
        if (_useRemoteConfig)
            if (const Json data = co_await RemoteFile(_pRemoteConfigUrl(), deadline)) _configData = data;
        if (_useRemoteText) texts = co_await RemoteFile(_pRemoteTextUrl(), deadline);
    }
    // Runs without data, too, so that whoever waits for the event is not left waiting. Texts are
    // patched in afterwards even if the balancing data was refused.
    ProcessConfigData(_configData);
    if (texts) LocalisationFacade::Instance().ApplyPatch(texts);
    onInitComplete();
}

// For version 3 and segment "B", "balancing.json" ends up under the root as
// "versions/v3/segments/B/balancing.json". The version folder has to come first, as segments lie
// within it.
std::string RemoteConfigFacade::GetRemoteFileUrl(const std::string& fileName, bool isSegmentable,
                                                 bool isVersionable) const {
    if (fileName.empty()) return "";
    std::string url = _remoteFilesServerRoot;
    // Both -1 (none) and 0 stand for the files at the root.
    if (isVersionable && _currentVersionId > 0)
        url = Join(url, Replace(_versionFilesSubDir, "%VER%", ToText(_currentVersionId)));
    if (isSegmentable && !SameIgnoringCase(_pCurrentSegmentId(), DEFAULT_SEGMENT_ID))
        url = Join(url, Replace(_segmentFilesSubDir, "%SEG%", FolderOf(_pCurrentSegmentId())));
    url = Join(url, fileName);
    std::ranges::replace(url, '\\', '/');
    return url;
}

// ---- the balancing data ----

JsonNode::Ptr RemoteConfigFacade::GetConfigDataSection(const std::string& sectionID) {
    return _pExists() && _pInstance()->_configData ? _pInstance()->_configData->Member(sectionID) : nullptr;
}

// Version and segment always give a part, if only "0" and "DEFAULT"; just the config version can
// be empty, and then the result is "LIVE-0-DEFAULT".
std::string RemoteConfigFacade::BuildFullConfigID() const {
    std::string id = _pCurrentStreamId();
    for (const std::string& part : {ToText(_pCurrentVersionId()), _pCurrentSegmentId(), _configVersion})
        if (!part.empty()) id += "-" + part;
    return id;
}

void RemoteConfigFacade::ProcessConfigData(const Json& data) {
    _configData = data;
    if (data && !IsMadeForThisGame(data)) {
        // `data` may be a reference to _configData itself, as in the call from Load, so it must
        // not be used after this line.
        _configData = nullptr;
        return;
    }
    // Set before the event, so that a listener asking _pIsConfigDataReady is told yes.
    _isConfigDataReady = true;
    OnConfigDataReady();
}

bool RemoteConfigFacade::IsMadeForThisGame(const Json& data) {
    _configVersion = Format("{0}.{1}", IntOf(data, "ConfigMajorVersion", 0), IntOf(data, "ConfigMinorVersion", 0));
    return CheckApiVersion(data) && CheckMinVersion(data);
}

// Only an exact match is accepted. With client 2, data of 3 asks for an update, while data of 1 is
// merely refused, since a newer game would not help. Data without the entry counts as 1.
bool RemoteConfigFacade::CheckApiVersion(const Json& data) {
    const int version = IntOf(data, "APIVersion", 1);
    if (version == _clientApiVersion) return true;
    Log::Warning(Format("{0}OnApiVersionMismatch: client={1}, data={2}", LOG_TAG, _clientApiVersion, version));
    if (_clientApiVersion < version) DoForceUpdate();
    return false;
}

// A build that does not tell its version as a whole number is the oldest.
bool RemoteConfigFacade::CheckMinVersion(const Json& data) {
    const std::string version = PellowBuildInfo::_pVersion(), build = PellowBuildInfo::_pBambooVersion();
    const int minVersion = IntOf(data, "AndroidMinVersion", -1), minBuild = IntOf(data, "AndroidMinBuild", -1);
    const auto isEnough = [](const std::string& own, int least) {
        // A missing minimum is -1 and demands nothing. A version of "12" meets 10, but one that
        // can't be parsed counts as 0 and fails any minimum above that.
        return least < 0 || TryParse<int>(own).value_or(0) >= least;
    };
    if (isEnough(version, minVersion) && isEnough(build, minBuild)) return true;
    Log::Warning(Format("{0}OnMinVersionViolation: version={1}, minVersion={2}, build={3}, minBuild={4}", LOG_TAG,
                        version, minVersion, build, minBuild));
    DoForceUpdate();
    return false;
}

// Without a pop-up nobody would know what to do: the game goes on with what it was packaged with.
void RemoteConfigFacade::DoForceUpdate() {
    if (!_pForceUpdatePopup) return Log::Warning(std::string(LOG_TAG) + "No force update popup set");
    // Load still runs to its end after this; its callback sees the flag and does not report the
    // job as finished.
    _isBlockInitQueue = true;
    Facades<ScreenFacade>::Instance()->ShowPopupOverlay(_pForceUpdatePopup, nullptr, &Application::Quit);
}

// ---- switches ----

void RemoteConfigFacade::SetUseRemoteConfig(bool value) {
    _useRemoteConfig = value;
    PlayerPrefsUtils::SetBool(KEY_USE_CONFIG, value);
}
void RemoteConfigFacade::SetUseRemoteText(bool value) {
    _useRemoteText = value;
    PlayerPrefsUtils::SetBool(KEY_USE_TEXT, value);
}
void RemoteConfigFacade::SetUseSegmentation(bool value) {
    // _pCurrentSegmentId answers differently from here on, but files already fetched are not
    // fetched again.
    _useSegmentation = value;
    PlayerPrefsUtils::SetBool(KEY_USE_SEGMENTATION, value);
}

}  // namespace TovakEngine::BaaS
