// Balancing and texts from a server of plain files, so that both change without a new version of the game.
//
//     balancing.json, localisation.txt      what most players get
//     versions.json, versions/v3/...        the same for newer versions of the game
//     segments.json, segments/B/...         and for a share of the players, within each version
//     streams.json                          names for developers
//
// A version of the files is for games from that VERSION on, which stands in `assets/texts/BuildInfo` beside the game.
// Who is in the segment "DEFAULT" gets what most players get. A folder needs all its files: what is missing in it is as
// packaged, not as beside it.
//
//     { "Versions": [ { "VersionID": 3, "AndroidMinVersion": 2 } ] }
//     { "Segments": [ { "SegmentID": "B", "Chance": 0.2 }, { "SegmentID": "DEFAULT", "Chance": 0.8 } ] }
//     { "Streams": [ { "StreamID": "TEST" } ] }
#pragma once

#include <vector>

#include "engine/core/ControllerBase.h"
#include "engine/core/InitialisationProxy.h"
#include "runtime/core/JsonNode.h"
#include "runtime/core/Resources.h"
#include "runtime/core/Routine.h"

class ScreenBase;

namespace TovakEngine::BaaS {

// As a start-up job it fetches them, once in each run. A file that does not come, is broken or too large is replaced by
// the last good one of this device, unless its headers call that too old; else it is as if there was none. Without a
// root address nobody is asked.
class RemoteConfigFacade : public ControllerBase<RemoteConfigFacade>, public InitialisationProxy::ITarget {
    DESCRIBED(RemoteConfigFacade)
public:
    using Json = JsonNode::Ptr;

    static constexpr const char* LOG_TAG = "[RemoteConfigFacade] ";
    static constexpr const char *DEFAULT_STREAM_ID = "LIVE", *DEFAULT_SEGMENT_ID = "DEFAULT";
    static constexpr const char* CURRENT_PLATFORM = "android";

    struct StreamData {
        std::string _id;
    };
    // Who may get it: those who play for the first time, or also those who had at least that version.
    struct CleanInstallOptions {
        bool _cleanInstallOnly = false;
        std::optional<int> _upgradeFromVersionId;
    };
    struct VersionData {
        int _id = 0;
        std::string _versionName;
        int _appVersionMin = 0;  // below 0: any
        CleanInstallOptions _options;
    };
    struct SegmentData {
        std::string _id;
        float _chance = 0;
        CleanInstallOptions _options;
    };

    // ---- the balancing data ----

    // Whoever comes later asks _pIsConfigDataReady first. It is ready without any data, too.
    static inline Event<> OnConfigDataReady;
    static bool _pIsConfigDataReady() { return _pExists() && _pInstance()->_isConfigDataReady; }
    static Json GetConfigDataSection(const std::string& sectionID);  // none when it is missing
    const Json& _pConfigData() const { return _configData; }
    const std::string& _pConfigVersion() const { return _configVersion; }
    std::string BuildFullConfigID() const;  // "LIVE-2-B-1.4"

    // Makes it ready, unless it is meant for another version of the game.
    void ProcessConfigData(const Json& data);

    // ---- switches and choices; they count from the next start on ----

    bool _pUsesRemoteConfig() const { return _useRemoteConfig; }
    bool _pUsesRemoteText() const { return _useRemoteText; }
    bool _pUsesSegmentation() const { return _useSegmentation; }
    void SetUseRemoteConfig(bool value);
    void SetUseRemoteText(bool value);
    void SetUseSegmentation(bool value);

    static std::string _pCurrentStreamId() { return DEFAULT_STREAM_ID; }
    std::vector<std::string> GetStreamIds() const;
    bool IsValidStreamId(const std::string& id) const;
    void SetCurrentStreamId(const std::string& id);  // gives up version and segment

    int _pCurrentVersionId() const { return std::max(_currentVersionId, 0); }  // 0: the files at the root
    int _pStoredVersionId() const { return _currentVersionId; }                // -1: none
    std::vector<int> GetVersionIds() const;
    std::vector<std::string> GetVersionNames() const;
    bool IsValidVersionId(int id) const;
    void SetCurrentVersionId(int id);  // gives up the segment
    void ResetCurrentVersionId() { SetCurrentVersionId(-1); }

    std::string _pCurrentSegmentId() const;
    const std::string& _pStoredSegmentId() const { return _currentSegmentId; }  // also while segments are not used
    std::string _pSegmentationTestName() const;
    std::vector<std::string> GetSegmentIds() const;
    int _pSegmentCount() const { return _segments ? int(_segments->size()) : 0; }
    bool IsValidSegmentId(const std::string& id) const;
    void SetCurrentSegmentId(const std::string& id);
    void ForgetCurrentSegmentId() { SetCurrentSegmentId(""); }

    bool _pHasValidStreamData() const { return bool(_streams); }
    bool _pHasValidVersionData() const { return bool(_versions); }
    bool _pHasValidSegmentData() const { return bool(_segments); }
    static bool CheckCleanInstallOptions(const CleanInstallOptions& options, int previousVersionId);

    // ---- a version that is too old ----

    static inline Ref<ScreenBase> _pForceUpdatePopup;  // the game ends with it; without one it goes on as packaged
    void DoForceUpdate();

    // ---- start-up ----

    void Init(const Callback<void()>& onInitComplete);
    void OnStartInitialising() override;
    InitialisationState OnUpdateInitialising() override { return _initialisationState; }

protected:
    bool TakesPlaceOf(RemoteConfigFacade& first) override;

private:
    Routine Load(Callback<void()> onInitComplete);
    std::string GetRemoteFileUrl(const std::string& fileName, bool isSegmentable, bool isVersionable) const;
    std::string _pStreamDataUrl() const { return GetRemoteFileUrl(_streamDataFileName, false, false); }
    std::string _pVersionDataUrl() const { return GetRemoteFileUrl(_versionDataFileName, false, false); }
    std::string _pSegmentDataUrl() const { return GetRemoteFileUrl(_segmentDataFileName, false, true); }
    std::string _pRemoteConfigUrl() const { return GetRemoteFileUrl(_remoteConfigFileName, true, true); }
    std::string _pRemoteTextUrl() const { return GetRemoteFileUrl(_remoteTextFileName, true, true); }

    bool IsMadeForThisGame(const Json& data);
    bool CheckApiVersion(const Json& data);
    bool CheckMinVersion(const Json& data);

    // Each reads its list, and chooses from it.
    void TakeStreams(const Json& file);
    void TakeVersions(const Json& file);
    void TakeSegments(const Json& file);
    struct IndexFile {
        std::string (RemoteConfigFacade::*url)() const;
        void (RemoteConfigFacade::*take)(const Json& file);
    };
    static const IndexFile INDEX_FILES[];
    std::string AssignSegmentId() const;

    int _clientApiVersion = 0;            // authored: data of another one is refused
    bool _useStaticConfig = false;        // authored: begin with a packaged file
    Ref<TextResource> _staticConfigJson;  // authored: that one
    std::string _remoteFilesServerRoot;   // authored: "https://example.org/game"; empty: nobody is asked
    float _timeLimit = 6;                 // authored: seconds for all files together
    std::string _defaultStreamId;         // authored
    std::string _streamDataFileName = "streams.json", _versionDataFileName = "versions.json";      // authored
    std::string _segmentDataFileName = "segments.json", _remoteConfigFileName = "balancing.json";  // authored
    std::string _remoteTextFileName = "localisation.txt";                                          // authored
    std::string _versionFilesSubDir = "versions/v%VER%", _segmentFilesSubDir = "segments/%SEG%";   // authored
    bool _useRemoteConfig = false, _useRemoteText = false, _useSegmentation = false;  // authored; preferences prevail

    Json _configData;
    bool _isConfigDataReady = false, _isBlockInitQueue = false;
    std::string _configVersion;

    // Each list is none until it was read.
    std::optional<std::vector<StreamData>> _streams;
    std::optional<std::vector<VersionData>> _versions;  // by id
    std::optional<std::vector<SegmentData>> _segments;
    std::string _currentStreamId, _segTestName, _currentSegmentId;
    int _previousVersionId = -1, _currentVersionId = -1;  // -1: none
};

}  // namespace TovakEngine::BaaS
