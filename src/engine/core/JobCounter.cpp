/*
 * Calls back when the count of open jobs leaves zero and again when it returns there, per-batch
 * callbacks first.
 */
#include "engine/core/JobCounter.h"

namespace TovakEngine {

void JobCounter::BeginJob(Callback<void()> onEnd) {
    if (_count == 0) {
        _onNextEnd.Clear();
        _onBegin();
    }
    _onNextEnd.Add(std::move(onEnd));
    ++_count;
}

void JobCounter::EndJob() {
    if (_count <= 0 || --_count > 0) return;
    _onNextEnd.Take()();
    _onEnd();
}

}  // namespace TovakEngine
