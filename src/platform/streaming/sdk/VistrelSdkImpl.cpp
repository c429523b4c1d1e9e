/*
 * Sets up the crash reporter and passes handled exceptions and breadcrumbs on to it.
 * SetupCrashReporter first fetches the configuration, because Configure needs its project id, then
 * installs the callback and only then starts the reporter. The configuration is one static value
 * for all instances.
 */
#include "platform/streaming/sdk/VistrelSdkImpl.h"

#include "platform/streaming/sdk/VslLog.h"
#include "runtime/services/CrashReporter.h"

namespace Vistrel {

void VistrelSdkImpl::UpdateCrashReporterConfig() {
    crashReporterConfig = GetCrashReporterConfig();
    VslLog::Log("UpdateCrashReporterConfig guid=" + crashReporterConfig.guid);
}

void VistrelSdkImpl::SetupCrashReporter() {
    constexpr int MostBreadcrumbs = 100;
    VslLog::Log("SetupCrashReporter");
    UpdateCrashReporterConfig();
    CrashReporter::Configure(crashReporterConfig.projectId, MostBreadcrumbs, false);
    const std::string native = GetNativeSdkVersion(), wrapper = GetWrapperSdkVersion();
    VslLog::Log("nativeSdkVersion " + native);
    VslLog::Log("wrapperSdkVersion " + wrapper);
    // The two versions are copied into the callback, but the static configuration is not captured:
    // it is read anew at each report, so an UpdateCrashReporterConfig takes effect without another
    // set-up.
    CrashReporter::SetBeforeReport([=](CrashReporter::Report& report) {
        VslLog::Log("Before a report");
        report.Add("User", "guid", crashReporterConfig.guid);  // of whoever plays by then
        report.Add("Vistrel", "nativeSdkVersion", native);
        report.Add("Vistrel", "wrapperSdkVersion", wrapper);
        return true;
    });
    CrashReporter::Start();
    VslLog::Log("The crash reporter has started");
}

void VistrelSdkImpl::LogHandledException(const std::exception& exception) {
    CrashReporter::ReportHandled(exception.what());
    VslLog::Log(std::string("LogHandledException ") + exception.what());
}
void VistrelSdkImpl::LeaveBreadcrumb(const std::string& message) {
    CrashReporter::LeaveBreadcrumb(message);
    VslLog::Log("LeaveBreadcrumb " + message);
}

}  // namespace Vistrel
