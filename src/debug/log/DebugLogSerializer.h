// Keeps all messages of the run in "EngineLog.txt" in the folder of saved files.
#pragma once

#include <fstream>

#include "runtime/core/Component.h"
#include "runtime/core/Log.h"

class DebugLogSerializer : public Component {
    DESCRIBED(DebugLogSerializer)
public:
    static constexpr const char* LOG_TAG = "[DebugLogSerializer] ";

    void OnLog(const std::string& message, const std::string& stackTrace, Log::Kind type);

    void OnCreation() override;
    void AfterEachFrame() override;
    void OnFocus(bool hasFocus) override;
    void OnQuit() override { FinaliseLog("Quit"); }
    void OnDestruction() override;

private:
    void WriteToLogFile(const std::string& newMessage, const std::string& traceLine = "");
    void FinaliseLog(const std::string& endOfFile);

    std::ofstream _logFileStream;
};
