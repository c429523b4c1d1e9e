/*
 * Passes game events on to the analytics services below this object and holds the global data that
 * goes with them. At start-up it finds the services, initialises them, hands them the global data
 * and then sends the waiting events one at a time. The queue is static, so events can be queued
 * before a facade exists. Global data and consent concern all services found, while events without
 * a specific target go to the authored ones.
 */
#include "analytics/AnalyticsFacade.h"

#include <algorithm>

#include "engine/core/JobCounter.h"
#include "persistence/UserTrackingFacade.h"
#include "runtime/core/Text.h"
#include "runtime/core/Time.h"

namespace TovakEngine::Analytics {

DESCRIBE(AnalyticsFacade, Component, _mainEventSystems, _disableAnalytics, _queuedEventSpacingSecs)

namespace {

// Whether anything changed.
bool SetEntry(AnalyticsData& data, const std::string& key, const std::optional<AnalyticsValue>& value) {
    const auto found = std::ranges::find(data, key, &AnalyticsData::value_type::first);
    if (found == data.end()) {
        if (value) data.emplace_back(key, *value);
        return bool(value);
    }
    if (value == found->second) return false;
    if (value) found->second = *value;
    else data.erase(found);
    return true;
}

std::optional<bool> Consent() { return UserConsentStateExtensions::ToBool(UserTrackingFacade::_pUserConsent()); }

}  // namespace

// The newcomer destroys its whole object, not just this component.
bool AnalyticsFacade::TakesPlaceOf(AnalyticsFacade&) {
    Log::Error(std::string(LOG_TAG) + "Instance already exists");
    Destroy(Object());
    return false;
}

// ---- start-up ----

void AnalyticsFacade::OnStartInitialising() {
    _isSendingQueuedEvents = false;
    _initialisationState = InitialisationState::INITIALISING;
    Init([this] {
        // With events waiting the state stays at initialising, and OnUpdateInitialising finishes
        // the job once the queue is empty.
        if (_sCustomEventQueue.empty()) _initialisationState = InitialisationState::FINISHED;
        else _isSendingQueuedEvents = true;
    });
}

void AnalyticsFacade::Init(const Callback<void()>& onComplete) {
    // When disabled, the start completes without any service. Queued events are still taken off
    // the queue, but CustomEvent drops them.
    if (_disableAnalytics) return onComplete();
    FindSystems();
    UserTrackingFacade::_OnUserConsentStateChanged.AddOnce({this, &AnalyticsFacade::SetUserConsent});
    StartSystems(onComplete);
}

void AnalyticsFacade::FindSystems() {
    _activeSystems.clear();
    _mainEventSystemsInt.clear();
    for (IAnalyticsSystem* system : Object().GetAllBelow<IAnalyticsSystem>()) _activeSystems.push_back(system);
    for (const Ref<SceneObject>& object : _mainEventSystems) {
        if (!object) continue;
        if (IAnalyticsSystem* const system = object->Get<IAnalyticsSystem>()) _mainEventSystemsInt.push_back(system);
        else Log::Error(LOG_TAG + ("There is no analytics system on " + object->Name));
    }
}

void AnalyticsFacade::StartSystems(const Callback<void()>& onComplete) {
    const auto jobs = std::make_shared<JobCounter>([this, onComplete] {
        // The flag is set before the callback runs, so events are accepted from that moment on.
        if (!std::exchange(_isInitialized, true)) onComplete();
    });
    // A job of its own, held until the end of the method. Otherwise a service that is ready at
    // once could complete the count before the others have begun and the global data is handed
    // over.
    jobs->BeginJob();
    for (const System& system : _activeSystems) {
        jobs->BeginJob();
        // A service may say more than once that it is ready.
        const Callback<void()> onReady = [jobs, isReady = false]() mutable {
            if (!std::exchange(isReady, true)) jobs->EndJob();
        };
        // A service that declines to start counts as ready, so it does not hold up the others.
        if (!system->Initialise(Consent(), onReady)) onReady();
    }
    for (const System& system : _activeSystems) {
        const EGlobalDataHandling handling = system->_pGlobalDataHandling();
        if (handling == EGlobalDataHandling::SET_ALL) system->SetAllGlobalData(_globalData);
        if (handling != EGlobalDataHandling::SET_ONE) continue;
        for (const auto& [key, value] : _globalData) system->SetGlobalData(key, value);
    }
    jobs->EndJob();
}

InitialisationState AnalyticsFacade::OnUpdateInitialising() {
    if (!_isSendingQueuedEvents) return _initialisationState;
    // The timer starts at zero, so the first event goes out at once. After that at most one goes
    // per update: with a spacing of 0.5 and updates of 0.2 seconds, the next follows on the third
    // update.
    if (_queuedEventTimer > 0) _queuedEventTimer -= Time::Delta();
    if (_queuedEventTimer <= 0 && !_sCustomEventQueue.empty()) {
        const QueuedCustomEventData next = std::move(_sCustomEventQueue.front());
        _sCustomEventQueue.pop_front();
        CustomEvent(next._eventId, next._eventData, next._specificSystem);
        _queuedEventTimer = _queuedEventSpacingSecs;
    }
    // Finished as soon as the last event is sent, without waiting out its spacing.
    if (_sCustomEventQueue.empty()) _initialisationState = InitialisationState::FINISHED;
    return _initialisationState;
}

// ---- events ----

void AnalyticsFacade::CustomEvent(const std::string& eventId, const AnalyticsData& eventData,
                                  const System& specificSystem) {
    if (_disableAnalytics) return;
    if (!_isInitialized) return Log::Error(LOG_TAG + ("CustomEvent: AnalyticsFacade is not initialized: " + eventId));
    // Global entries replace those of the event with the same key: a global LEVEL of 3 wins over 1
    // in the event. Only services that keep no global data themselves get this merged copy.
    AnalyticsData merged = eventData;
    MergeGlobalDataInto(merged);
    int failures = 0;
    for (const System& system : specificSystem ? std::vector{specificSystem} : _mainEventSystemsInt) {
        if (!system) continue;
        const EGlobalDataHandling handling = system->_pGlobalDataHandling();
        // SetGlobalData does not reach services of this kind, so they get the whole set afresh
        // before each event.
        if (handling == EGlobalDataHandling::SET_ALL) system->SetAllGlobalData(_globalData);
        failures += !system->CustomEvent(eventId, handling == EGlobalDataHandling::NONE ? merged : eventData);
    }
    if (failures > 0)
        Log::Warning(Format("{0}{1} analytics systems did not process the event: {2}", LOG_TAG, failures, eventId));
}

void AnalyticsFacade::SendOrQueueCustomEvent(const std::string& eventId, const AnalyticsData& eventData,
                                             const System& specificSystem) {
    const Ref<AnalyticsFacade>& facade = _pInstance();
    // A disabled facade is called too, and drops the event, so that the queue does not grow for
    // nothing. Once initialised, events go out directly, even while older ones still wait.
    if (facade && (facade->_disableAnalytics || facade->_isInitialized))
        return facade->CustomEvent(eventId, eventData, specificSystem);
    _sCustomEventQueue.push_back({eventId, eventData, specificSystem});
}

void AnalyticsFacade::SetGlobalData(const std::string& key, const std::optional<AnalyticsValue>& value) {
    if (!SetEntry(_globalData, key, value)) return;
    // Only services that take single entries are told now; the others get the change with their
    // next event. Before the start there are none, and the value is just kept.
    for (const System& system : _activeSystems)
        if (system && system->_pGlobalDataHandling() == EGlobalDataHandling::SET_ONE) system->SetGlobalData(key, value);
}

void AnalyticsFacade::MergeGlobalDataInto(AnalyticsData& eventData) const {
    for (const auto& [key, value] : _globalData) SetEntry(eventData, key, value);
}

void AnalyticsFacade::SetUserConsent() {
    for (const System& system : _activeSystems)
        if (system) system->SetUserConsent(Consent());
}

}  // namespace TovakEngine::Analytics
