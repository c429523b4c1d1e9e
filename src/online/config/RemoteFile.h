// A JSON object from a server, or its last good copy.
#pragma once

#include "online/DownloadRequest.h"
#include "runtime/core/JsonNode.h"

namespace TovakEngine::BaaS {

//     const JsonNode::Ptr data = co_await RemoteFile(url, deadline);     none when there is neither
class RemoteFile {
public:
    // The deadline is one of Time::RealNow(); from then on only the copy is asked.
    RemoteFile(const std::string& url, double deadline);

    bool IsDone() const { return _state->isDone; }
    const JsonNode::Ptr& Result() const { return _state->document; }

private:
    struct State {
        std::string url;
        double deadline;
        JsonNode::Ptr document;
        bool isDone = false;
    };
    using StatePtr = std::shared_ptr<State>;

    static void Fetch(const StatePtr& state, bool useCachedFile);
    static void SetUseCachedFile(DownloadRequest& request, bool useCachedFile);
    static bool Read(State& state, std::string_view text);

    StatePtr _state;
};

}  // namespace TovakEngine::BaaS
