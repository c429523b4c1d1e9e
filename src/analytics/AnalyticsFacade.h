// The one door for events that tell how the game is played.
#pragma once

#include <deque>

#include "analytics/IAnalyticsSystem.h"
#include "engine/core/ControllerBase.h"
#include "engine/core/InitialisationProxy.h"

namespace TovakEngine::Analytics {

//     AnalyticsFacade::SendOrQueueCustomEvent("SHIP_SET", {{"INTERNAL_ID", ship}});
//
// As a start-up job it starts the services, and sends what was queued before.
class AnalyticsFacade : public ControllerBase<AnalyticsFacade>, public InitialisationProxy::ITarget {
    DESCRIBED(AnalyticsFacade)
public:
    static constexpr const char* LOG_TAG = "[AnalyticsFacade] ";
    using System = Ref<IAnalyticsSystem>;

    bool _pIsDisabled() const { return _disableAnalytics; }
    bool _pIsInitialized() const { return _isInitialized && !_disableAnalytics; }
    const AnalyticsData& _pGlobalData() const { return _globalData; }
    static int _pQueuedEventCount() { return int(_sCustomEventQueue.size()); }

    // To one service, or to all that are meant for events. Lost, with an error, before the start.
    void CustomEvent(const std::string& eventId, const AnalyticsData& eventData = {},
                     const System& specificSystem = {});
    // The same, but what comes too early waits.
    static void SendOrQueueCustomEvent(const std::string& eventId, const AnalyticsData& eventData = {},
                                       const System& specificSystem = {});
    void SetGlobalData(const std::string& key, const std::optional<AnalyticsValue>& value);  // none takes it away
    void MergeGlobalDataInto(AnalyticsData& eventData) const;                                // it prevails there
    void SetUserConsent();                                                                   // tells the services
    template <class T>
    T* GetAnalyticsSystem() const {
        for (const System& system : _activeSystems)
            if (T* const wanted = dynamic_cast<T*>(system.Get())) return wanted;
        return nullptr;
    }

    void OnStartInitialising() override;
    InitialisationState OnUpdateInitialising() override;

protected:
    bool TakesPlaceOf(AnalyticsFacade& first) override;

private:
    struct QueuedCustomEventData {
        std::string _eventId;
        AnalyticsData _eventData;
        System _specificSystem;
    };

    void Init(const Callback<void()>& onComplete);
    void FindSystems();
    void StartSystems(const Callback<void()>& onComplete);

    std::vector<Ref<SceneObject>> _mainEventSystems;  // authored: each with a service that gets the events
    bool _disableAnalytics = false;                   // authored
    float _queuedEventSpacingSecs = 0;                // authored

    std::vector<System> _activeSystems, _mainEventSystemsInt;
    AnalyticsData _globalData;
    bool _isInitialized = false, _isSendingQueuedEvents = false;
    float _queuedEventTimer = 0;

    static inline std::deque<QueuedCustomEventData> _sCustomEventQueue;
};

}  // namespace TovakEngine::Analytics
