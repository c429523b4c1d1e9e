// Sends requests one after another, so that they don't compete for the line.
#pragma once

#include "engine/core/ActionQueue.h"
#include "engine/core/BooleanStateRequests.h"
#include "engine/core/TovakComponentSingleton.h"
#include "online/DownloadRequest.h"

namespace TovakEngine {

// Referable, so that the listeners on requests can notice when the queue is gone. Nothing that
// waits is started unless someone calls Pump.
class WebRequestQueue : public Referable {
public:
    using Request = std::shared_ptr<IWebRequest>;
    using GroupId = ActionQueue::GroupId;

    explicit WebRequestQueue(const std::string& name);

    // Each gives the id.
    int SendRequest(const Request& request, const GroupId& groupId = {}) {
        return AddRequest(request, groupId, ActionQueue::EActionStart::LAST);
    }
    int SendRequestNext(const Request& request, const GroupId& groupId = {}) {  // before those that wait
        return AddRequest(request, groupId, ActionQueue::EActionStart::NEXT);
    }
    int SendRequestNow(const Request& request, const GroupId& groupId = {}) {  // even beside others, or in a pause
        return AddRequest(request, groupId, ActionQueue::EActionStart::NOW);
    }
    void CancelRequest(int id) { _actionQueue.CancelAction(id); }  // one under way goes on, unheeded
    void CancelRequests(const GroupId& groupId = {});
    bool IsAllResponsesReceived(const GroupId& groupId = {}) const;
    void Pump();  // in each frame: begins what may begin
    // The requester is passed along, as several may want a pause at the same time. The outcome
    // comes back through SetPaused.
    void PauseRequests(bool wantPaused, const BooleanStateRequests::Source& requester) {
        _isPausedRequests.RequestState(wantPaused, requester);
    }
    // Counts from the next Pump on; requests already under way aren't stopped when the limit
    // drops.
    void SetMaxConcurrentDownloads(int max) { _maxConcurrent = max; }  // below 0: no limit

    // These are the ActionQueue's own events, and the ids are those that the Send methods return.
    Event<int>& _pOnRequestSent() { return _actionQueue._pOnActionStarted; }
    Event<int>& _pOnResponseReceived() { return _actionQueue._pOnActionEnded; }
    Event<>& _pOnAllResponsesReceived() { return _actionQueue._pOnAllActionsEnded; }

private:
    int AddRequest(const Request& request, const GroupId& groupId, ActionQueue::EActionStart start);
    // Called by _isPausedRequests through the constructor's bindings; setting the flag in another
    // way would bypass the requesters.
    void SetPaused(bool isPaused) { _isPaused = isPaused; }
    bool IsPaused() const { return _isPaused; }

    ActionQueue _actionQueue;
    // Keeps each sent request alive until its result, even if the caller has dropped it.
    std::vector<Request> _running;  // cancelled ones, too
    int _maxConcurrent = 1;
    bool _isPaused = false;
    // Stands after _isPaused, which its two callbacks read and write.
    BooleanStateRequests _isPausedRequests;
};

// The one queue of the game.
class GlobalDownloadQueue : public TovakComponentSingleton<GlobalDownloadQueue> {
    DESCRIBED(GlobalDownloadQueue)
public:
    using Request = WebRequestQueue::Request;
    using GroupId = WebRequestQueue::GroupId;

    // Makes the queue; until then Queue() gives null and the static methods below do nothing.
    void OnInitialise() override;
    bool OnResolveSingletonConflict(GlobalDownloadQueue& newInstance) override;
    void EachFrame() override {
        if (_downloadQueue) _downloadQueue->Pump();
    }

    // None once the game ends.
    static WebRequestQueue* Queue();
    // Without a queue the request is dropped and the id is -1, so its callbacks can't be counted
    // on.
    static int Download(const Request& request, const GroupId& groupId = {}) {
        return Queue() ? Queue()->SendRequest(request, groupId) : -1;
    }
    static int DownloadNext(const Request& request, const GroupId& groupId = {}) {
        return Queue() ? Queue()->SendRequestNext(request, groupId) : -1;
    }
    static int DownloadNow(const Request& request, const GroupId& groupId = {}) {
        return Queue() ? Queue()->SendRequestNow(request, groupId) : -1;
    }
    static void CancelDownload(int id) {
        if (Queue()) Queue()->CancelRequest(id);
    }
    static void CancelDownloads(const GroupId& groupId = {}) {
        if (Queue()) Queue()->CancelRequests(groupId);
    }
    // Without a queue this is true, so that nobody waits for downloads that can't come.
    static bool IsAllDownloadsEnded(const GroupId& groupId = {}) {
        return !Queue() || Queue()->IsAllResponsesReceived(groupId);
    }
    static void PauseDownloads(bool wantPaused, const BooleanStateRequests::Source& requester) {
        if (Queue()) Queue()->PauseRequests(wantPaused, requester);
    }

    // Passed on from the queue, so listeners can subscribe to the component without reaching for
    // the queue itself; the number is the request's id.
    Event<int> _pOnDownloadStarted, _pOnDownloadEnded;
    Event<> _pOnAllDownloadsEnded;

private:
    // Handed to the queue when OnInitialise creates it.
    int _maxConcurrentDownloads = 1;  // authored
    std::unique_ptr<WebRequestQueue> _downloadQueue;
};

}  // namespace TovakEngine
