/*
 * Answers from the current ReachabilityChecker whether the internet can be reached, and turns a
 * fresh check into a callback. A request puts its callback into a shared event and sets the
 * checker to PENDING; the next status other than PENDING ends the request and runs what was
 * collected. The start-up part is polled until the checker says OFFLINE or VERIFIED, there is no
 * checker, or the wait has run out.
 */
#include "persistence/InternetCheckFacade.h"

#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Text.h"
#include "runtime/core/Time.h"

namespace TovakEngine {

DESCRIBE(InternetCheckFacade, Component, _initTimeoutSecs)

using State = ReachabilityChecker::State;

bool InternetCheckFacade::_pIsOnline() {
    const ReachabilityChecker* checker = ReachabilityChecker::Instance();
    return checker && checker->Status() == State::VERIFIED;
}

void InternetCheckFacade::RequestInternetCheck(const Callback<void()>& callback) {
    ReachabilityChecker* checker = ReachabilityChecker::Instance();
    // Without a checker the callback runs at once, inside this call, and _pIsOnline then gives
    // false.
    if (!checker) return callback();
    // A checker of a later scene is another one.
    checker->OnStatusChanged.Remove(&InternetCheckFacade::OnInternetReachabilityStatusChanged);
    // The removal before it keeps repeated requests to the same checker from subscribing the
    // handler twice.
    checker->OnStatusChanged.Add(&InternetCheckFacade::OnInternetReachabilityStatusChanged);
    _onInternetCheckRequestResult.Add(callback);
    // Of overlapping requests only the first restarts the check; the others share its answer. The
    // callback is added before this, so that it is there if the status changes right away.
    if (!std::exchange(_isProcessingInternetCheckRequest, true)) checker->SetStatus(State::PENDING);
}

void InternetCheckFacade::OnInternetReachabilityStatusChanged(State newStatus) {
    // The flag is cleared before the callbacks run, so a callback that requests another check
    // starts a new one.
    if (newStatus == State::PENDING || !std::exchange(_isProcessingInternetCheckRequest, false)) return;
    _onInternetCheckRequestResult.Take()();
}

// ---- start-up ----

void InternetCheckFacade::OnCreation() { Object().KeepAcrossScenes(); }

bool InternetCheckFacade::_pShouldFinishInit() {
    const ReachabilityChecker* checker = ReachabilityChecker::Instance();
    return _didInitTimeOut || !checker || checker->Status() == State::OFFLINE || checker->Status() == State::VERIFIED;
}

void InternetCheckFacade::OnStartInitialising() {
    _initStartTime = Time::RealNow();
    _initState = _pShouldFinishInit() ? InitialisationState::FINISHED : InitialisationState::INITIALISING;
}

InitialisationState InternetCheckFacade::OnUpdateInitialising() {
    if (_pShouldFinishInit()) _initState = InitialisationState::FINISHED;
    else if (_initTimeoutSecs > 0 && Time::RealNow() - _initStartTime > _initTimeoutSecs) {
        Log::Warning("[InternetCheckFacade] Timed out after " + ToText(_initTimeoutSecs) + " seconds");
        _initState = InitialisationState::FINISHED;
        _didInitTimeOut = true;
    }
    return _initState;
}

}  // namespace TovakEngine
