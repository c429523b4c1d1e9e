/*
 * Asks an address over and over whether it gives the expected answer, and keeps the verdict as a
 * status. EachFrame either waits for the running request or counts down the pause to the next;
 * Judge turns a result into pause, count of failures and status. One instance serves the game.
 */
#include "runtime/services/ReachabilityChecker.h"

#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

DESCRIBE(ReachabilityChecker, Component, _address, _expectedAnswer)

namespace {
Ref<ReachabilityChecker> instance;
}

ReachabilityChecker* ReachabilityChecker::Instance() { return instance.Get(); }

void ReachabilityChecker::OnCreation() {
    if (instance) {
        Log::Error("There is a second ReachabilityChecker", this);
        return Destroy(this);
    }
    instance = this;
    // Set without SetStatus, so no event is raised for it.
    if (_address.empty()) _status = State::VERIFIED;
}
void ReachabilityChecker::OnDestruction() {
    // A second checker, destroyed by OnCreation, must not clear the first.
    if (instance == this) instance = nullptr;
}

void ReachabilityChecker::SetStatus(State status) {
    if (status == State::PENDING) _pause = 0, _failures = 0;
    if (std::exchange(_status, status) != status) OnStatusChanged(status);
}

void ReachabilityChecker::Begin() {
    _request = Http::Get(_address);
    _request->SetTimeLimit(5);
    _request->Send();
}

void ReachabilityChecker::EachFrame() {
    if (_address.empty()) {
        if (_status == State::PENDING) SetStatus(State::VERIFIED);
        return;
    }
    if (_request && _request->IsDone()) {
        // Taken out before judging, so that the next check can begin once the pause is over.
        const auto request = std::move(_request);
        // A server that answers with such a code was reached, so this is asked before Error.
        if (request->Code() >= 400) Judge(State::ERROR_);
        else if (request->Error()) Judge(State::OFFLINE);
        else Judge(request->Text() == _expectedAnswer ? State::VERIFIED : State::MISMATCH);
    } else if (!_request && (_pause -= Time::UnscaledDelta()) <= 0) Begin();
}

void ReachabilityChecker::Judge(State verdict) {
    const bool isGood = verdict == State::VERIFIED;
    _pause = isGood ? 30 : 5;
    _failures = isGood ? 0 : _failures + 1;
    // The first failure of a verified line counts 1 and leaves the status, to be checked again
    // after 5 s; the second counts 2 and passes.
    if (_status == State::VERIFIED && !isGood && _failures < 2) return;
    if (verdict == State::MISMATCH && _status != verdict)
        Log::Warning("Counts as offline: " + _address + " answers something else than what is expected", this);
    // Comes last, so that a listener which sets PENDING keeps its pause of 0.
    SetStatus(verdict);
}
