// Counts open pieces of asynchronous work.
#pragma once

#include "runtime/core/Event.h"

namespace TovakEngine {

class JobCounter {
public:
    // `onBegin` is called when the first job opens, `onEnd` whenever the last one closes.
    JobCounter(Callback<void()> onBegin, Callback<void()> onEnd)
        : _onBegin(std::move(onBegin)), _onEnd(std::move(onEnd)) {}
    explicit JobCounter(Callback<void()> onEnd = nullptr) : JobCounter(nullptr, std::move(onEnd)) {}

    // The callback runs once, when the last job closes.
    void BeginJob(Callback<void()> onEnd = nullptr);
    void EndJob();  // surplus ends are ignored
    bool _pHasJobs() const { return _count > 0; }

private:
    int _count = 0;
    Callback<void()> _onBegin, _onEnd;
    Event<> _onNextEnd;
};

}  // namespace TovakEngine
