/*
 * Breadcrumbs gather in one state for the whole process, and a handled report writes them to the
 * log after its own text, oldest first. Before that a hook may add lines to the report or stop it.
 * Reports before Start are dropped, but breadcrumbs left before it are kept.
 */
#include "runtime/services/CrashReporter.h"

#include <deque>

#include "runtime/core/Log.h"

namespace {

struct State {
    size_t maxBreadcrumbs = 25;
    std::deque<std::string> breadcrumbs;
    CrashReporter::BeforeReport beforeReport;
    bool isStarted = false;
};
State& Get() {
    // Not deleted, so that code running at the end of the program can still report.
    static State& state = *new State();
    return state;
}

}  // namespace

void CrashReporter::Report::Add(const std::string& section, const std::string& key, const std::string& value) {
    _text += "\n  " + section + "." + key + " = " + value;
}
void CrashReporter::Configure(const std::string&, int maxBreadcrumbs, bool) {
    Get().maxBreadcrumbs = size_t(std::max(0, maxBreadcrumbs));
}
void CrashReporter::SetBeforeReport(BeforeReport hook) { Get().beforeReport = std::move(hook); }
void CrashReporter::Start() { Get().isStarted = true; }

void CrashReporter::LeaveBreadcrumb(const std::string& text) {
    // With a maximum of 0 the new breadcrumb goes again at once.
    Get().breadcrumbs.push_back(text);
    while (Get().breadcrumbs.size() > Get().maxBreadcrumbs) Get().breadcrumbs.pop_front();
}
void CrashReporter::ReportHandled(const std::string& text) {
    if (!Get().isStarted) return;
    Report report;
    if (Get().beforeReport && !Get().beforeReport(report)) return;
    std::string crumbs;
    for (const std::string& crumb : Get().breadcrumbs) crumbs += "\n  - " + crumb;
    Log::Error("Reported: " + text + report.Text() + crumbs);
}
