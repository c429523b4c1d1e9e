// What the service's implementations on phones have in common: they tell a crash reporter what went wrong.
#pragma once

#include "platform/streaming/sdk/SdkApi.h"

namespace Vistrel {

class VistrelSdkImpl : public SdkApi {
public:
    void SetupCrashReporter() override;
    void UpdateCrashReporterConfig() override;  // somebody else plays
    void LogHandledException(const std::exception& exception) override;
    void LeaveBreadcrumb(const std::string& message) override;

protected:
    virtual std::string GetWrapperSdkVersion() = 0;

private:
    static inline CrashReporterConfig crashReporterConfig;  // the latest
};

}  // namespace Vistrel
