/*
 * Keeps a server time together with the device time of the same moment, and gives the current time
 * as the former plus what the device's clock has advanced since. GetInternetTime sends a request
 * and lists it in _asked; EachFrame polls that list, OnAnswer stores the pair, and Complete
 * restarts the countdown before it calls back. The countdown, the end of a pause and
 * RequestServerTimeSync all set _wantServerTimeSync, which EachFrame turns into a new request once
 * Init has completed.
 */
#include "persistence/InternetTime.h"

#include "persistence/InternetTimeSettings.h"
#include "runtime/core/Log.h"
#include "runtime/core/Resources.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Text.h"
#include "runtime/core/Time.h"

namespace TovakEngine {

DESCRIBE(InternetTime, Component, _initType, _useDeviceTime, _serverTimeSyncPeriodSecs, _initWaitTimeout)

namespace {

constexpr const char* LOG_TAG = "[InternetTime] ";
constexpr float LongestRequest = 10;  // seconds

}  // namespace

// ---- readings ----

Ref<InternetTime> InternetTime::_pEnsureInstance() { return MakeInstance("InternetTime (on-demand)"); }

bool InternetTime::_pHasInternetTime() {
    return _pExists() && (_pInstance()->_hasValidCachedTimeData || _pInstance()->_useDeviceTime);
}

DateTime InternetTime::Now(bool fallback) {
    if (const auto instance = _pEnsureInstance()) return instance->GetNowUtc(fallback);
    Log::Warning(std::string(LOG_TAG) + "No InternetTime instance");
    return fallback ? DateTime::UtcNow() : DateTime();
}

DateTime InternetTime::GetNowUtc(bool fallback) const {
    if (_useDeviceTime) return DateTime::UtcNow();
    // If the server said 12:00:00 when the device said 11:50:00, and the device now says 11:50:30,
    // the result is 12:00:30.
    if (_hasValidCachedTimeData) return _cachedServerTimeUtc + (DateTime::UtcNow() - _cachedDeviceTimeUtc);
    if (fallback) return DateTime::UtcNow();
    Log::Error(std::string(LOG_TAG) + "GetNowUtc: No valid time data");
    return DateTime();
}

// ---- asking ----

void InternetTime::Init(const Callback<void()>& onComplete) {
    GetInternetTime([this, onComplete] {
        // Set after a failed request too, because EachFrame syncs only with this flag and could
        // otherwise not try again.
        _isInitialised = true;
        onComplete();
    });
}

void InternetTime::GetInternetTime(const Callback<void()>& onComplete) {
    const auto* settings = Resources::Load<InternetTimeSettings>("InternetTimeSettings");
    // With no address nothing is sent and the callback runs inside this call. The countdown still
    // starts, so a later sync looks at the settings again.
    if (!settings || settings->_address.empty()) return Complete(onComplete);
    auto request = Http::Get(settings->_address);
    request->SetTimeLimit(LongestRequest);
    request->Send();
    _asked.push_back({std::move(request), DateTime::UtcNow(), onComplete});
}

// The server's time is that of the middle between question and answer.
void InternetTime::OnAnswer(const Asked& asked) {
    const auto date = Http::ParseDate(asked.request->Header("date"));
    // A failed answer leaves the former pair of times as it was, so a time once learnt stays in
    // use.
    if (asked.request->Error() || !date) {
        Log::Warning(LOG_TAG + ("GetInternetTime: Error: " + asked.request->Error().value_or("No date")));
    } else {
        _cachedServerTimeUtc = *date;
        // Asked at 10:00:00 and noticed at 10:00:02, the server's date is paired with 10:00:01.
        _cachedDeviceTimeUtc = asked.at + TimeSpan::FromTicks((DateTime::UtcNow() - asked.at).Ticks() / 2);
        _hasValidCachedTimeData = true;
    }
    Complete(asked.onComplete);
}

void InternetTime::Complete(const Callback<void()>& onComplete) {
    // The period counts from the end of a request, not from its start. A period of 0 stops the
    // timed syncs, as EachFrame counts down only from above 0.
    ScheduleServerTimeSync();
    onComplete();
}

// ---- life ----

bool InternetTime::TakesPlaceOf(InternetTime& first) {
    Log::Warning(std::string(LOG_TAG) + "Replacing existing singleton");
    // The cached times of the first are not carried over: the new instance has none until its own
    // answer.
    Destroy(first.Object());
    return true;
}

void InternetTime::OnCreation() {
    Object().KeepAcrossScenes();
    if (_initType == EInitializeType::AT_CREATION) Init();
}

void InternetTime::BeforeFirstFrame() {
    if (_initType == EInitializeType::BEFORE_FIRST_FRAME && _pInstance() == this) Init();
}

void InternetTime::EachFrame() {
    // Goes by index because a callback may append to _asked, which can move its entries. For the
    // same reason a finished one is moved out and erased before OnAnswer. After the erasure i
    // stays, as the next entry has taken that place.
    for (size_t i = 0; i < _asked.size();) {
        if (!_asked[i].request->IsDone()) {
            ++i;
            continue;
        }
        const Asked asked = std::move(_asked[i]);
        _asked.erase(_asked.begin() + int64_t(i));
        OnAnswer(asked);
    }
    if (!(_pInstance() == this) || !_isInitialised) return;
    if (_serverTimeSyncTimer > 0) {
        // Stops at exactly 0, so that the test below holds once: 0.01 left and a frame of 0.016
        // give 0, and the countdown then rests until Complete restarts it.
        _serverTimeSyncTimer = std::max(_serverTimeSyncTimer - Time::UnscaledDelta(), 0.0f);
        if (_serverTimeSyncTimer == 0) _wantServerTimeSync = true;
    }
    // Several reasons to sync within one frame lead to a single request.
    if (std::exchange(_wantServerTimeSync, false)) GetInternetTime();
}

void InternetTime::OnPause(bool isPaused) {
    if (!(_pInstance() == this)) return;
    if (isPaused) _wasPaused = true;
    else if (_wasPaused && _isInitialised) _wantServerTimeSync = true;
}

// ---- start-up ----

void InternetTime::OnStartInitialising() {
    _initStartTime = Time::RealNow();
    // Has to come before Init, which can complete inside the call when there is no address; set
    // afterwards, it would overwrite FINISHED.
    _initialisationState = InitialisationState::INITIALISING;
    if (_initType == EInitializeType::INIT_FACADE)
        Init([this] { _initialisationState = InitialisationState::FINISHED; });
    else _initialisationState = InitialisationState::FINISHED;
}

InitialisationState InternetTime::OnUpdateInitialising() {
    // Only the start-up stops waiting. The request stays in _asked and can still bring the time
    // later.
    if (_initWaitTimeout > 0 && Time::RealNow() - _initStartTime > _initWaitTimeout) {
        Log::Warning(LOG_TAG + ("Initialization timed out after " + ToText(_initWaitTimeout) + " seconds"));
        _initialisationState = InitialisationState::FINISHED;
    }
    return _initialisationState;
}

}  // namespace TovakEngine
