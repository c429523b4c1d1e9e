#include "online/config/RemoteFile.h"

#include "engine/data/ExtensionsJson.h"
#include "online/WebRequestQueue.h"
#include "persistence/InternetCheckFacade.h"
#include "runtime/core/Log.h"
#include "runtime/core/Time.h"

namespace TovakEngine::BaaS {
namespace {

constexpr size_t LARGEST_FILE = 8 << 20;

void Tell(const std::string& news) { Log::Info("[RemoteConfigFacade] " + news); }

}  // namespace

RemoteFile::RemoteFile(const std::string& url, double deadline)
    : _state(std::make_shared<State>(State{url, deadline, nullptr})) {
    if (url.empty()) _state->isDone = true;
    else Fetch(_state, !InternetCheckFacade::_pIsOnline() || Time::RealNow() >= deadline);
}

void RemoteFile::SetUseCachedFile(DownloadRequest& request, bool useCachedFile) {
    request.doLocalDownload = request.doLocalHeaderInfo = useCachedFile;
    request.doRemoteDownload = request.doCacheDownload = request.doCacheHeaderInfo = !useCachedFile;
}

void RemoteFile::Fetch(const StatePtr& state, bool useCachedFile) {
    const auto request = std::make_shared<DownloadRequest>();
    SetUseCachedFile(*request, useCachedFile);
    request->requestUrl(state->url);
    request->_largestBody = LARGEST_FILE;
    request->maxAttempts = 1;  // the last good copy is better than a long wait
    request->doRetryRefused = false;
    if (!useCachedFile) request->_totalTimeout = std::max(float(state->deadline - Time::RealNow()), 0.f);
    request->_pIsGoodBody = [state](std::string_view text) { return Read(*state, text); };
    request->onSuccessCallBack.Add([state, useCachedFile](DownloadRequest&) {
        Tell((useCachedFile ? "The last good copy stands in for " : "Read ") + state->url);
        state->isDone = true;
    });
    request->onFailCallback.Add([state, useCachedFile](DownloadRequest& failed) {
        if (failed._pHasEncounteredFatalError()) {  // a full disk takes no copy: the file itself is good
            state->isDone = true;
            return;
        }
        state->document = nullptr;
        if (!useCachedFile) return Fetch(state, true);
        Tell("There is neither a file nor a copy of " + state->url);
        state->isDone = true;
    });
    GlobalDownloadQueue::Download(request);
}

// Anything but an object is no file of ours: the page of a hotel's network, for one.
bool RemoteFile::Read(State& state, std::string_view text) {
    state.document = Extensions::TryParseJson(text);
    const bool isGood = state.document && state.document->GetKind() == JsonNode::Kind::Object;
    if (!isGood) Log::Error("[RemoteConfigFacade] This is no JSON object: " + state.url);
    return isGood;
}

}  // namespace TovakEngine::BaaS
