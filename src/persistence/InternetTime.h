// The time of a server, so that the device's clock can be wrong.
#pragma once

#include <memory>
#include <vector>

#include "engine/core/ControllerBase.h"
#include "engine/core/EInitializeType.h"
#include "engine/core/InitialisationProxy.h"
#include "runtime/http/Http.h"

namespace TovakEngine {

// Learns the time from the "date" of a server's answer and goes on from there by the device's clock. Asks again every
// minute and after each pause.
class InternetTime : public ControllerBase<InternetTime>, public InitialisationProxy::ITarget {
    DESCRIBED(InternetTime)
public:
    static Ref<InternetTime> _pEnsureInstance();
    static bool _pHasInternetTime();

    // The first moment of all, after an error, as long as the time is not known.
    static DateTime _pInternetNowUtc() { return Now(false); }
    static DateTime _pInternetNowLocal() { return Now(false).ToLocal(); }
    static DateTime _pInternetTodayUtc() { return _pInternetNowUtc().Date(); }
    static DateTime _pInternetTodayLocal() { return _pInternetNowLocal().Date(); }
    static DateTime _pDeviceNowUtc() { return DateTime::UtcNow(); }
    static DateTime _pDeviceNowLocal() { return DateTime::Now(); }
    static DateTime _pDeviceTodayUtc() { return DateTime::UtcNow().Date(); }
    static DateTime _pDeviceTodayLocal() { return DateTime::Now().Date(); }
    // The device's clock, as long as the time is not known.
    static DateTime _pFallbackNowUtc() { return Now(true); }
    static DateTime _pFallbackNowLocal() { return Now(true).ToLocal(); }
    static DateTime _pFallbackNow() { return _pFallbackNowLocal(); }
    static DateTime _pFallbackTodayUtc() { return _pFallbackNowUtc().Date(); }
    static DateTime _pFallbackTodayLocal() { return _pFallbackNowLocal().Date(); }
    static DateTime _pFallbackToday() { return _pFallbackTodayLocal(); }

    DateTime GetNowUtc(bool fallback) const;
    DateTime GetNowLocal(bool fallback) const { return GetNowUtc(fallback).ToLocal(); }
    // Both call back when the request has ended, however.
    void Init(const Callback<void()>& onComplete = nullptr);
    void GetInternetTime(const Callback<void()>& onComplete = nullptr);
    void RequestServerTimeSync() { _wantServerTimeSync = true; }  // in the next frame
    void ScheduleServerTimeSync() { _serverTimeSyncTimer = _serverTimeSyncPeriodSecs; }

    void OnCreation() override;
    void BeforeFirstFrame() override;
    void EachFrame() override;
    void OnPause(bool isPaused) override;

    void OnStartInitialising() override;
    InitialisationState OnUpdateInitialising() override;

protected:
    bool TakesPlaceOf(InternetTime& first) override;

private:
    struct Asked {
        std::unique_ptr<HttpRequest> request;
        DateTime at;
        Callback<void()> onComplete;
    };
    static DateTime Now(bool fallback);
    void OnAnswer(const Asked& asked);
    void Complete(const Callback<void()>& onComplete);

    // authored
    EInitializeType _initType = EInitializeType::AT_CREATION;
    bool _useDeviceTime = false;
    float _serverTimeSyncPeriodSecs = 60;
    float _initWaitTimeout = 4;  // longest wait of the start-up; 0: none

    std::vector<Asked> _asked;
    bool _isInitialised = false;  // the first request has ended
    bool _hasValidCachedTimeData = false;
    DateTime _cachedServerTimeUtc, _cachedDeviceTimeUtc;  // of the same moment
    float _serverTimeSyncTimer = 0;
    bool _wantServerTimeSync = false, _wasPaused = false;
    double _initStartTime = 0;
};

}  // namespace TovakEngine
