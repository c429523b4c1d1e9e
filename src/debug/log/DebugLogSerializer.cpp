#include "debug/log/DebugLogSerializer.h"

#include "runtime/core/Text.h"
#include "runtime/files/Files.h"

DESCRIBE(DebugLogSerializer, Component)

static constexpr const char* NEW_LINE = "\r\n";

void DebugLogSerializer::OnCreation() {
    const Files::Path file = Files::Persistent() / "EngineLog.txt";
    Log::Info(LOG_TAG + ("Log file path: " + file.string()));
    Log::OnMessage.Add(this, &DebugLogSerializer::OnLog);
    _logFileStream.open(file, std::ios::binary | std::ios::trunc);
}

// Of the trace its second line: the place that called.
void DebugLogSerializer::OnLog(const std::string& message, const std::string& stackTrace, Log::Kind type) {
    const std::vector<std::string> lines = Split(stackTrace, '\n');
    WriteToLogFile(message, lines.size() > 1 ? lines[1] : "");
    if (type != Log::Kind::EXCEPTION) return;
    WriteToLogFile("Exception detected! Flushing log file!");
    _logFileStream.flush();
}

void DebugLogSerializer::WriteToLogFile(const std::string& newMessage, const std::string& traceLine) {
    if (!_logFileStream.is_open()) return;
    _logFileStream << newMessage << NEW_LINE;
    if (!traceLine.empty()) _logFileStream << traceLine << NEW_LINE;
    _logFileStream << NEW_LINE;
}

void DebugLogSerializer::AfterEachFrame() {
    if (_logFileStream.is_open()) _logFileStream.flush();
}
void DebugLogSerializer::OnFocus(bool hasFocus) {
    if (hasFocus) return;
    WriteToLogFile("Application was paused!");
    AfterEachFrame();
}
void DebugLogSerializer::FinaliseLog(const std::string& endOfFile) {
    WriteToLogFile("External Message Handler destroyed [" + endOfFile + "]");
    if (_logFileStream.is_open()) _logFileStream.close();
}
void DebugLogSerializer::OnDestruction() {
    FinaliseLog("Destruction");
    Log::OnMessage.Remove(this, &DebugLogSerializer::OnLog);
}
