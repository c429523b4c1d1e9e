// One service that collects what players do.
#pragma once

#include <optional>

#include "runtime/core/Callback.h"
#include "runtime/core/Enum.h"
#include "runtime/services/EventService.h"

namespace TovakEngine::Analytics {

using AnalyticsValue = EventService::Parameter;
using AnalyticsData = EventService::Parameters;  // each key once

// How a service takes the global data, which goes with every event.
enum class EGlobalDataHandling {
    NONE = 0,     // as part of each event; it prevails there
    SET_ONE = 1,  // value by value, when it changes
    SET_ALL = 2,  // all of it before each event
    REQUEST = 3   // it asks the facade
};
DESCRIBE_ENUM(EGlobalDataHandling, NONE, SET_ONE, SET_ALL, REQUEST)

// A component beside the AnalyticsFacade or below it.
class IAnalyticsSystem {
public:
    virtual ~IAnalyticsSystem() = default;
    virtual const char* _pSystemID() const = 0;
    virtual EGlobalDataHandling _pGlobalDataHandling() const = 0;
    // True: `onComplete` comes once it is ready or has given up, maybe at once. Without a value the player was not asked.
    virtual bool Initialise(std::optional<bool> hasUserConsent, const Callback<void()>& onComplete) = 0;
    virtual void SetUserConsent(std::optional<bool> /*hasConsent*/) {}
    virtual void SetGlobalData(const std::string& /*key*/, const std::optional<AnalyticsValue>& /*value*/) {}
    virtual void SetAllGlobalData(const AnalyticsData& /*values*/) {}
    virtual bool CustomEvent(const std::string& eventId, const AnalyticsData& eventData) = 0;  // false: not taken
};

}  // namespace TovakEngine::Analytics
