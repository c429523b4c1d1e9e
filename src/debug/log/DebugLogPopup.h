// Warnings and errors show themselves to developers, one at a time, each with its place and how often it came.
#pragma once

#include <deque>
#include <memory>
#include <set>

#include "engine/core/ControllerBase.h"
#include "runtime/core/Log.h"

class DebugLogPopupController {
public:
    enum class EPopupResult { DO_SHOWING_THIS = 1, DONT_SHOWING_THIS = 2, DONT_SHOWING_ANY = 3 };

    struct LogMessage {
        std::string _condition, _stackTrace;
        Log::Kind _logType = Log::Kind::ERROR;
        int _logHash = 0;  // of the trace: what comes from one place is one message
        int _count = 1;
    };

    class IPopup {
    public:
        virtual ~IPopup() = default;
        virtual bool _pIsShowing() const = 0;
        virtual void Show(const LogMessage& message) = 0;
        virtual void UpdateLogCount(int logCount) = 0;
    };

    static constexpr size_t MOST_MESSAGES = 16;  // that wait; further ones are dropped

    static void InitPopup();  // shows them from now on
    static void CreateDebugMenu();
    static void OnLogMessageReceived(const std::string& condition, const std::string& stackTrace, Log::Kind type);
    static void OnPopupResult(EPopupResult result);
    static void OnPopupClosed();
    static int GetHashCode(std::string_view text);

    static inline Ref<IPopup> _pPopup;

private:
    static bool IsSilenced(const LogMessage& message) {
        return _silenceAllLogs || _silencedLogs.contains(message._logHash);
    }
    static void TryShowNextPopup();

    static inline std::deque<LogMessage> _messages;  // the first one is on the screen
    static inline std::set<int> _silencedLogs;
    static inline bool _silenceAllLogs = false, _isEnabled = true;
};

class DebugLogPopup : public ControllerBase<DebugLogPopup>, public DebugLogPopupController::IPopup {
    DESCRIBED(DebugLogPopup)
public:
    static void Create() { MakeInstance("DebugLogPopup"); }

    bool _pIsShowing() const override { return _isShowing; }
    void Show(const DebugLogPopupController::LogMessage& message) override;
    void UpdateLogCount(int logCount) override { _message._count = logCount; }
    void Close(DebugLogPopupController::EPopupResult popupResult);

    void OnCreation() override { DebugLogPopupController::_pPopup = this; }
    void OnDestruction() override;

private:
    void Draw();

    DebugLogPopupController::LogMessage _message;
    bool _isShowing = false;
};
