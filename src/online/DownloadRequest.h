// Fetches one file: from its copy on the device, from the package, or from a server, whose answer becomes the copy.
#pragma once

#include "online/FormDataEntry.h"
#include "runtime/core/Enum.h"
#include "runtime/core/Event.h"
#include "runtime/core/SceneObject.h"
#include "runtime/files/Files.h"
#include "runtime/http/Http.h"

namespace TovakEngine {

// What a WebRequestQueue sends.
class IWebRequest : public Referable {
public:
    virtual void Send() = 0;
    virtual std::string Kind() const = 0;  // for messages
    Event<> _pOnResult;                    // at the end, well or not; each handler is called once
};

enum class DownloadStatus { NOT_DOWNLOADING = 0, DOWNLOADING = 1, FAILED = 2, SUCCEEDED = 3, ERROR_ = 4 };
enum class DownloadLocation {
    REMOTE = 0,
    LOCAL_PERSISTANT = 1,  // the copy on the device
    LOCAL_STREAMING = 2    // the one in the package
};
enum class EDownloadAssetType { NONE = 0, TEXT = 1, TEXTURE = 2, ASSET_BUNDLE = 3 };
DESCRIBE_ENUM(DownloadStatus, NOT_DOWNLOADING, DOWNLOADING, FAILED, SUCCEEDED, ERROR_)
DESCRIBE_ENUM(DownloadLocation, REMOTE, LOCAL_PERSISTANT, LOCAL_STREAMING)
DESCRIBE_ENUM(EDownloadAssetType, NONE, TEXT, TEXTURE, ASSET_BUNDLE)

//     auto request = std::make_shared<DownloadRequest>();
//     request->requestUrl("https://example.org/news.json");
//     request->onSuccessCallBack.Add([](DownloadRequest& r) { Show(*r._pResponseString()); });
//     GlobalDownloadQueue::Download(request);
//
// Each sending ends in one of the two callbacks, once. A copy is used as long as its headers allow; one without a
// lifetime is good for ever.
class DownloadRequest : public IWebRequest {
public:
    static constexpr int MAX_RETRYS = 3;
    static constexpr float DEFAULT_TIMEOUT = 2.5f;
    using OnEnd = Event<DownloadRequest&>;

    DownloadRequest();
    ~DownloadRequest() override;

    void Send() override { download(); }
    std::string Kind() const override { return "DownloadRequest"; }
    void download();
    void ClearDownload();               // before it is sent once more
    void FailedExternalVarification();  // from onSuccessCallBack: the body was no good

    const std::string& requestUrl() const { return _requestURL; }
    void requestUrl(const std::string& url);
    const std::string& dataPath() const { return _dataPath; }  // where the copies lie
    void dataPath(const std::string& folder);
    void SetAssetType(EDownloadAssetType type);
    std::string FindFormData(const std::string& key, const std::string& defaultValue) const;
    std::string _pRequestURLWithFormData() const;
    // Of the copy on the device: "http://a.b/c.json?v=2" lies in "http_a_b_c_json_v_2".
    static std::string GenerateFileNameFromURL(std::string address);
    bool hasLocalFile() const { return Exists(localFilePath); }
    bool hasLocalHeaderFile() const { return Exists(localFilePath + HEADER_INFO); }

    // ---- set before sending ----

    bool doRemoteDownload = true, doLocalDownload = true;   // where it may come from
    bool doLocalHeaderInfo = true;                          // the headers beside a copy are heeded
    bool doCacheDownload = true, doCacheHeaderInfo = true;  // what came from a server is kept
    bool doUseCacheTimeout = true;                          // copies grow old
    bool doFail8x8Textures = false;                         // what stands for a picture that is none
    bool doDebug = false, doVerboseDebug = false;
    float _requestTimeout = DEFAULT_TIMEOUT;  // seconds without new bytes; below 0: for ever
    float _totalTimeout = -1;                 // seconds for everything; below 0: no limit
    size_t _largestBody = 256u << 20;         // bytes
    int maxAttempts = MAX_RETRYS;             // after the first
    bool doRetryRefused = true;               // also when the server has answered that there is no such file
    std::string requestName;                  // for messages
    FormData formData;                        // makes it a form that is posted
    std::string _postData;                    // else this is, as JSON
    HttpRequest::Fields formHeaders;
    Callback<void(std::string& url)> _pOnParseUrl;            // may change what is asked
    std::function<bool(std::string_view body)> _pIsGoodBody;  // a bad one is never kept, and a failure

    OnEnd onSuccessCallBack, onFailCallback;
    Event<> _pOnUpdateDownload;  // in each frame while it runs

    // ---- results ----

    DownloadStatus _pCurrentStatus() const { return _currentStatus; }
    DownloadLocation _pDownloadLocation() const { return _downloadLocation; }
    bool _pHasBeenDownloaded() const { return _hasBeenDownloaded; }
    bool _pHasEncounteredFatalError() const { return _hasEncounteredFatalError; }
    bool _pHasResponse() const { return bool(_webRequest); }
    std::optional<std::string> _pResponseString() const;
    Texture* _pResponseTexture() const;
    std::shared_ptr<AssetBundle> _pAssetBundle() const { return _assetBundleFromWebRequest; }
    std::optional<std::string> _pErrorString() const;
    float _pDecimalProgress() const { return _webRequest ? _webRequest->Progress() : 0; }
    bool _pIsCacheInDate() const;

protected:
    // For work of one's own before and after; each goes on with the named operation.
    virtual void preProcessRequest() { onPreProcessComplete(); }
    void onPreProcessComplete();
    virtual void postProcessResponse() { onPostProcessComplete(); }
    void onPostProcessComplete() { success(); }

private:
    static constexpr const char* HEADER_INFO = "_headerInfo.txt";
    static bool Exists(const std::string& path);

    void DerivePaths();
    void StartLocalDownload();
    void StartRemoteDownload();
    void Start(std::unique_ptr<HttpRequest> request, DownloadLocation location);
    void Update();
    void DownloadStep();
    void TakeResponse();
    bool IsTimedOut() const { return _requestTimeout >= 0 && _timeoutTimer > _requestTimeout; }
    bool IsOutOfTime() const { return _totalTimeout >= 0 && _totalTimer > _totalTimeout; }
    void StepTimeout();
    void RetryOrFail();
    void success();
    void fail();
    void SendAgain(bool hasTriedPackage);
    void Finish(const OnEnd& callbacks);
    void DestroyUpdateObject();

    bool Keep();
    bool KeepIn(const std::string& path, std::string_view bytes, const std::string& problem);
    void ReadHeaderInfo();
    std::optional<std::string> FindHeader(std::string_view name) const;
    std::optional<int> FindLifetime() const;
    void Trace(const std::string& text) const;

    std::string _rawURL, _requestURL, fileName, _dataPath, _streamingPath, localFilePath, streamingFilePath;
    EDownloadAssetType _assetTypeExpected = EDownloadAssetType::NONE;
    DownloadStatus _currentStatus = DownloadStatus::NOT_DOWNLOADING;
    DownloadLocation _downloadLocation = DownloadLocation::REMOTE;
    bool hasTriedStreamingAssets = false, _hasPreprocessed = false, _hasBeenDownloaded = false;
    bool _hasEncounteredFatalError = false;
    int numAttempts = 0;
    HttpRequest::Fields _responseHeaders;  // each name once
    float _lastProgress = 0, _timeoutTimer = 0, _totalTimer = 0;
    std::unique_ptr<HttpRequest> _webRequest;
    std::shared_ptr<AssetBundle> _assetBundleFromWebRequest;
    Ref<SceneObject> _updateObject;  // calls Update
};

class DownloadRequest_LocalOnly : public DownloadRequest {
public:
    DownloadRequest_LocalOnly() { doRemoteDownload = doCacheDownload = doCacheHeaderInfo = false; }
};
class DownloadRequest_RemoteWCaching : public DownloadRequest {
public:
    DownloadRequest_RemoteWCaching() { doLocalDownload = doLocalHeaderInfo = false; }
};
class DownloadRequest_RemoteOnly : public DownloadRequest_RemoteWCaching {
public:
    DownloadRequest_RemoteOnly() { doCacheDownload = doCacheHeaderInfo = false; }
};

}  // namespace TovakEngine
