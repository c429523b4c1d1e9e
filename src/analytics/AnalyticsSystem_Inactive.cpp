#include "analytics/AnalyticsSystem_Inactive.h"

namespace TovakEngine::Analytics {

DESCRIBE(AnalyticsSystem_Inactive, Component, _service)

namespace {

using enum EGlobalDataHandling;

// In the order of EService.
constexpr struct {
    const char* id;
    EGlobalDataHandling handling;
} SERVICES[] = {{"Engine", NONE},     {"Attribution", NONE},    {"Install", NONE},  {"Campaign", NONE},
                {"Product", SET_ALL}, {"AppPlatform", SET_ONE}, {"Usage", SET_ONE}, {"Design", NONE},
                {"Social", NONE},     {"Publisher", REQUEST}};

}  // namespace

const char* AnalyticsSystem_Inactive::_pSystemID() const { return SERVICES[size_t(_service)].id; }
EGlobalDataHandling AnalyticsSystem_Inactive::_pGlobalDataHandling() const {
    return SERVICES[size_t(_service)].handling;
}

bool AnalyticsSystem_Inactive::Initialise(std::optional<bool>, const Callback<void()>& onComplete) {
    if (_service != EService::EngineAnalytics) return false;
    onComplete();
    return true;
}

}  // namespace TovakEngine::Analytics
