// Whether the device can reach the internet, for everybody who wants to know.
#pragma once

#include "engine/core/InitialisationProxy.h"
#include "runtime/services/ReachabilityChecker.h"

namespace TovakEngine {

// As a start-up target it waits for the checker's first clear verdict.
class InternetCheckFacade : public Component, public InitialisationProxy::ITarget {
    DESCRIBED(InternetCheckFacade)
public:
    static bool _pIsOnline();
    static bool _pIsReadyForInternetChecks() { return _initState == InitialisationState::FINISHED; }
    // Checks afresh. At the callback _pIsOnline has the answer.
    static void RequestInternetCheck(const Callback<void()>& callback);
    static void DoRecheckInternetFromFlow() {}
    static bool _pShouldFinishInit();

    void OnCreation() override;
    InitialisationState _pInitialisationState() const override { return _initState; }
    void _pInitialisationState(InitialisationState state) override { _initState = state; }
    void OnStartInitialising() override;
    InitialisationState OnUpdateInitialising() override;

private:
    static void OnInternetReachabilityStatusChanged(ReachabilityChecker::State newStatus);

    float _initTimeoutSecs = 0;  // authored: longest wait of the start-up; 0: none

    static inline InitialisationState _initState = InitialisationState::WAITING_TO_START;
    static inline double _initStartTime = 0;
    static inline bool _didInitTimeOut = false;
    static inline bool _isProcessingInternetCheckRequest = false;
    static inline Event<> _onInternetCheckRequestResult;
};

}  // namespace TovakEngine
