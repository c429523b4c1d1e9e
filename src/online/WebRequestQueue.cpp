/*
 * Runs web requests through an ActionQueue, which decides on order, groups and ids. AddRequest
 * wraps a request as an action, Pump starts waiting ones as the limit allows, and the request's
 * result event reports the action as complete. GlobalDownloadQueue owns one such queue, pumps it
 * in each frame and passes its events on.
 */
#include "online/WebRequestQueue.h"

namespace TovakEngine {

DESCRIBE(GlobalDownloadQueue, TovakComponentSingleton<GlobalDownloadQueue>, _maxConcurrentDownloads)

WebRequestQueue::WebRequestQueue(const std::string& name)
    : _actionQueue(name), _isPausedRequests({this, &WebRequestQueue::SetPaused}, {this, &WebRequestQueue::IsPaused}) {}

// The queue listens before anything runs: a request may end within Send.
int WebRequestQueue::AddRequest(const Request& request, const GroupId& groupId, ActionQueue::EActionStart start) {
    const auto listen = [&](int id) {
        // Holds the request only as a plain pointer for comparing; a shared one would make the
        // request own itself through its own event. The queue may be gone when the result comes,
        // hence the check.
        request->_pOnResult.Add([queue = Ref(this), id, sent = request.get()] {
            if (!queue) return;
            queue->_actionQueue.OnActionComplete(id);
            std::erase_if(queue->_running, [&](const Request& running) { return running.get() == sent; });
        });
    };
    const auto send = [this, request] {
        // Before Send: if the request ends within it, the listener must already find the entry, or
        // it would stay in the list for good.
        _running.push_back(request);
        request->Send();
    };
    return _actionQueue.AddAction(send, listen, true, request->Kind(), groupId, start);
}

void WebRequestQueue::CancelRequests(const GroupId& groupId) {
    // No group means the whole queue, not the requests without a group.
    if (groupId.IsNone()) _actionQueue.Reset();
    else _actionQueue.CancelActions(groupId);
}

bool WebRequestQueue::IsAllResponsesReceived(const GroupId& groupId) const {
    return groupId.IsNone() ? _actionQueue._pIsAllActionsEnded() : _actionQueue.IsAllActionsEnded(groupId);
}

void WebRequestQueue::Pump() {
    if (_isPaused) return;
    // The condition counts the active requests: with a limit of 1, the next starts only when none
    // is active.
    _actionQueue.DoActions([this] { return _maxConcurrent < 0 || _actionQueue._pActiveCount() < _maxConcurrent; });
}

// ---- the one queue ----

WebRequestQueue* GlobalDownloadQueue::Queue() {
    const Ref<GlobalDownloadQueue> instance = _pInstance();
    return instance ? instance->_downloadQueue.get() : nullptr;
}

void GlobalDownloadQueue::OnInitialise() {
    _downloadQueue = std::make_unique<WebRequestQueue>("GlobalDownloadQueue");
    // Capturing `this` works because the component owns the queue.
    _downloadQueue->_pOnRequestSent().Add([this](int id) { _pOnDownloadStarted(id); });
    _downloadQueue->_pOnResponseReceived().Add([this](int id) { _pOnDownloadEnded(id); });
    _downloadQueue->_pOnAllResponsesReceived().Add([this] { _pOnAllDownloadsEnded(); });
    _downloadQueue->SetMaxConcurrentDownloads(_maxConcurrentDownloads);
}

bool GlobalDownloadQueue::OnResolveSingletonConflict(GlobalDownloadQueue& newInstance) {
    _maxConcurrentDownloads = newInstance._maxConcurrentDownloads;
    // Takes the newcomer's whole object along, with whatever else is on it; the first instance
    // keeps its queue and the requests in it.
    Destroy(newInstance.Object());
    return true;
}

}  // namespace TovakEngine
