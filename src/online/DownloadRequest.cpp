#include "online/DownloadRequest.h"

#include <algorithm>

#include "engine/core/UpdateForwarder.h"
#include "runtime/core/Log.h"
#include "runtime/core/Text.h"
#include "runtime/core/Time.h"

namespace TovakEngine {

using enum DownloadStatus;
using enum DownloadLocation;

namespace {

constexpr std::string_view ASSET_BUNDLE_MOBILE_FILETYPE = ".assetbundle", ASSET_BUNDLE_DEFAULT_FILETYPE = ".bundle";
constexpr std::string_view IMAGE_FILE_EXTENSIONS[] = {"png",  "jpeg", "jpg", "bmp", "gif",
                                                      "tiff", "ppm",  "pgm", "pbm", "pnm"};
constexpr float LONGEST_WAIT_OF_A_FRAME = 0.5f;  // a line can only answer from frame to frame

std::string WithSlash(const std::string& folder) { return folder.ends_with('/') ? folder : folder + "/"; }

}  // namespace

FormDataEntry::FormDataEntry(std::string key, const std::optional<std::string>& value, bool doEncrypt)
    : key(std::move(key)), value(value.value_or("")), doEncrypt(doEncrypt) {
    if (!value) Log::Error("FormDataEntry created with NULL value. Key [" + this->key + "]");
}

DownloadRequest::DownloadRequest()
    : _dataPath(WithSlash(Files::Persistent().string())), _streamingPath(Files::Package().string() + "!/assets/") {}
DownloadRequest::~DownloadRequest() { DestroyUpdateObject(); }

// ---- addresses ----

void DownloadRequest::requestUrl(const std::string& url) {
    if (std::exchange(_rawURL, url) != url) DerivePaths();
}
void DownloadRequest::dataPath(const std::string& folder) {
    if (std::exchange(_dataPath, WithSlash(folder)) != WithSlash(folder)) DerivePaths();
}

std::string DownloadRequest::GenerateFileNameFromURL(std::string address) {
    for (const std::string_view part : {"://", ".", "/", "?", "&", "="}) ReplaceAll(address, part, "_");
    return address;
}

void DownloadRequest::DerivePaths() {
    _requestURL = _rawURL;
    _pOnParseUrl(_requestURL);
    ReplaceAll(_requestURL, ASSET_BUNDLE_DEFAULT_FILETYPE, ASSET_BUNDLE_MOBILE_FILETYPE);
    fileName = GenerateFileNameFromURL(_requestURL);
    localFilePath = _dataPath + fileName;
    streamingFilePath = _streamingPath + fileName;
    const std::string extension = Lower(std::string_view(_requestURL).substr(_requestURL.rfind('.') + 1));
    if (std::ranges::count(IMAGE_FILE_EXTENSIONS, extension) > 0) SetAssetType(EDownloadAssetType::TEXTURE);
}

void DownloadRequest::SetAssetType(EDownloadAssetType type) {
    _assetTypeExpected = type;
    Log::Info("[DownloadRequest] Asset type expected: " + ToText(type));
}

std::string DownloadRequest::FindFormData(const std::string& key, const std::string& defaultValue) const {
    const auto found = std::ranges::find(formData, key, &FormDataEntry::key);
    return found == formData.end() ? defaultValue : found->value;
}

std::string DownloadRequest::_pRequestURLWithFormData() const {
    std::string url = _requestURL;
    for (const FormDataEntry& entry : formData)
        url += (&entry == &formData.front() ? "?" : "&") + entry.key + "=" + entry.value;
    return url;
}

bool DownloadRequest::Exists(const std::string& path) {
    std::error_code problem;
    return std::filesystem::is_regular_file(path, problem);
}

// ---- sending ----

void DownloadRequest::onPreProcessComplete() {
    _hasPreprocessed = true;
    download();
}

// The copy comes first, then the package, then the server.
void DownloadRequest::download() {
    if (!_hasPreprocessed) return preProcessRequest();
    numAttempts = 0;
    Trace("Starting download...");
    if (doLocalDownload && (hasLocalFile() || !hasTriedStreamingAssets)) return StartLocalDownload();
    if (doRemoteDownload) return StartRemoteDownload();
    if (_downloadLocation == REMOTE) _downloadLocation = LOCAL_PERSISTANT;
    _currentStatus = FAILED;
    Trace("Unable to download local file.");
    fail();
}

void DownloadRequest::StartLocalDownload() {
    const bool isCopy = hasLocalFile();
    const std::string address = isCopy ? "file://" + localFilePath : "jar:file://" + streamingFilePath;
    Start(Http::Get(address), isCopy ? LOCAL_PERSISTANT : LOCAL_STREAMING);
}

void DownloadRequest::StartRemoteDownload() {
    HttpRequest::Fields fields;
    for (const FormDataEntry& entry : formData) fields.emplace_back(entry.key, entry.value);
    auto request = !fields.empty()      ? Http::PostForm(_requestURL, fields)
                   : !_postData.empty() ? Http::Post(_requestURL, _postData, "application/json")
                                        : Http::Get(_requestURL);
    for (const auto& [name, value] : formHeaders) request->SetHeader(name, value);
    request->SetSizeLimit(_largestBody);
    Start(std::move(request), REMOTE);
}

void DownloadRequest::Start(std::unique_ptr<HttpRequest> request, DownloadLocation location) {
    _currentStatus = DOWNLOADING;
    _downloadLocation = location;
    _lastProgress = _timeoutTimer = 0;
    _assetBundleFromWebRequest.reset();
    if (!_updateObject) {
        _updateObject = SceneObject::Create("Download [" + fileName + "]");
        _updateObject->Add<UpdateForwarder>().OnUpdateFunction = {this, &DownloadRequest::Update};
    }
    _webRequest = std::move(request);
    if (_assetTypeExpected == EDownloadAssetType::TEXTURE) _webRequest->SetBodyKind(HttpRequest::BodyKind::TEXTURE);
    _webRequest->Send();
    Trace("Request sent [" + _requestURL + "] " + ToText(location));
}

void DownloadRequest::DestroyUpdateObject() {
    if (_updateObject) Destroy(*std::exchange(_updateObject, nullptr));
}

// ---- in each frame ----

void DownloadRequest::Update() {
    if (doVerboseDebug) Trace(ToText(_downloadLocation) + " " + ToText(_currentStatus));
    if (_currentStatus != DOWNLOADING) return;
    const Ref<DownloadRequest> self(this);
    DownloadStep();
    if (self) _pOnUpdateDownload();  // its owner may have let it go
}

void DownloadRequest::DownloadStep() {
    StepTimeout();
    if (_webRequest->IsDone() && !_webRequest->Error()) return TakeResponse();
    if (!_webRequest->IsDone() && !IsTimedOut() && !IsOutOfTime()) return;
    Trace("Error [" + _pErrorString().value_or("") + "]");
    RetryOrFail();
}

void DownloadRequest::StepTimeout() {
    _totalTimer += Time::UnscaledDelta();
    if (std::exchange(_lastProgress, _webRequest->Progress()) != _webRequest->Progress()) _timeoutTimer = 0;
    else _timeoutTimer += std::min(Time::UnscaledDelta(), LONGEST_WAIT_OF_A_FRAME);
}

// Only what is whole and good replaces the copy.
void DownloadRequest::TakeResponse() {
    _hasBeenDownloaded = true;
    Trace(Format("Download complete. Response code [{0}]", _webRequest->Code()));
    _responseHeaders.clear();
    for (const auto& [name, value] : _webRequest->Headers())
        if (!FindHeader(name)) _responseHeaders.emplace_back(name, value);
    const auto isPlaceholder = [&] {
        const Texture* const texture = _pResponseTexture();
        return doFail8x8Textures && texture && texture->Width() == 8 && texture->Height() == 8;
    };
    if (_webRequest->Code() == 206 || isPlaceholder()) {
        Trace("The answer is only a part, or stands for a picture that is none");
        return RetryOrFail();
    }
    if (_pIsGoodBody && !_pIsGoodBody(_webRequest->Text())) {
        _currentStatus = FAILED;
        return fail();
    }
    if (_assetTypeExpected == EDownloadAssetType::ASSET_BUNDLE) _assetBundleFromWebRequest = _webRequest->Bundle();
    if (!Keep()) {
        _hasEncounteredFatalError = true;
        _currentStatus = ERROR_;
        return fail();
    }
    _currentStatus = SUCCEEDED;
    postProcessResponse();
}

void DownloadRequest::RetryOrFail() {
    const bool isRefused = !doRetryRefused && _webRequest->Code() >= 400;
    if (numAttempts >= maxAttempts || isRefused || IsOutOfTime()) {
        _currentStatus = FAILED;
        _webRequest->Dispose();
        return fail();
    }
    Trace("Retrying download...");
    ++numAttempts;
    if (_downloadLocation == REMOTE) StartRemoteDownload();
    else StartLocalDownload();
}

void DownloadRequest::FailedExternalVarification() {
    Trace("Download has failed external verification.");
    if (_webRequest) RetryOrFail();
}

// ---- the end ----

void DownloadRequest::success() {
    if (doLocalHeaderInfo && _downloadLocation != REMOTE) ReadHeaderInfo();
    if (_downloadLocation != REMOTE && doUseCacheTimeout && !_pIsCacheInDate()) {
        Trace(ToText(_downloadLocation) + " copy was out of date");
        const bool wasPackaged = _downloadLocation == LOCAL_STREAMING;
        if (!wasPackaged) doLocalDownload = doLocalHeaderInfo = false;
        return SendAgain(wasPackaged);
    }
    Finish(onSuccessCallBack);
}

void DownloadRequest::fail() {
    if (!hasTriedStreamingAssets && _downloadLocation == LOCAL_STREAMING) return SendAgain(true);
    Trace("Request failed [" + _pErrorString().value_or("") + "]");
    Finish(onFailCallback);
}

void DownloadRequest::SendAgain(bool hasTriedPackage) {
    ClearDownload();
    hasTriedStreamingAssets = hasTriedPackage;
    download();
}

void DownloadRequest::ClearDownload() {
    DestroyUpdateObject();
    hasTriedStreamingAssets = _hasPreprocessed = _hasBeenDownloaded = _hasEncounteredFatalError = false;
}

// The callbacks may let go of the request, or send it again.
void DownloadRequest::Finish(const OnEnd& callbacks) {
    DestroyUpdateObject();
    _totalTimer = 0;
    const Ref<DownloadRequest> self(this);
    callbacks(*this);
    if (self && _currentStatus != DOWNLOADING) _pOnResult.Take()();
}

std::optional<std::string> DownloadRequest::_pResponseString() const {
    if (!_webRequest) return std::nullopt;
    return _webRequest->IsDone() && !_webRequest->Error() ? std::string(_webRequest->Text()) : "";
}
Texture* DownloadRequest::_pResponseTexture() const {
    const bool isTexture = _assetTypeExpected == EDownloadAssetType::TEXTURE;
    return isTexture && _webRequest && _webRequest->IsDone() ? _webRequest->GetTexture() : nullptr;
}
std::optional<std::string> DownloadRequest::_pErrorString() const {
    if (IsTimedOut() || IsOutOfTime()) return "Download request timed out";
    return _webRequest ? _webRequest->Error() : std::nullopt;
}

void DownloadRequest::Trace(const std::string& text) const {
    if (doDebug || doVerboseDebug) Log::Info("DownloadRequest: " + text);
}

}  // namespace TovakEngine
