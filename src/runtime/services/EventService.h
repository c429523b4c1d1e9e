// The service that collects what players do. Here it writes each event as a line of the log, unless it shall be silent.
#pragma once

#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "runtime/core/Event.h"

class EventService {
public:
    using Parameter = std::variant<int32_t, float, bool, std::string>;
    using Parameters = std::vector<std::pair<std::string, Parameter>>;
    class Configuration {
    public:
        void SetEnvironment(int environment) { _environment = environment; }  // 0 test, 1 live

    private:
        int _environment = 0;
    };

    enum class LogLevel { SILENT, INFORMATION };
    static void SetLogLevel(LogLevel level);
    static Configuration* Config();  // none when there is none
    static void AskConsentRequired(Callback<void(bool)> answer);
    static void SetDataUseConsent(bool /*isGiven*/) {}
    static void SetDataExportConsent(bool /*isGiven*/) {}
    static void Start(const std::string& userId);  // OnSessionConfigured or OnSessionFailed follows in a later frame
    static void Stop();
    static void Record(const std::string& name, const Parameters& parameters);

    static inline Event<bool> OnSessionConfigured;  // whether the configuration is an old one
    static inline Event<> OnSessionFailed;
};
