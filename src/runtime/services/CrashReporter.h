// Tells the makers what went wrong. Here it writes to the log; the project's key never appears there.
#pragma once

#include <functional>
#include <string>

class CrashReporter {
public:
    // Adds section, key and value to a report; false: it is not sent.
    class Report {
    public:
        void Add(const std::string& section, const std::string& key, const std::string& value);
        const std::string& Text() const { return _text; }

    private:
        std::string _text;
    };
    using BeforeReport = std::function<bool(Report&)>;

    static void Configure(const std::string& projectKey, int maxBreadcrumbs, bool logErrors);
    static void SetBeforeReport(BeforeReport hook);
    static void Start();
    static void ReportHandled(const std::string& text);
    static void LeaveBreadcrumb(const std::string& text);
};
