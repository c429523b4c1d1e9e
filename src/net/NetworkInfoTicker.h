// A few lines of news that any machine can send to all. They go after some seconds.
#pragma once

#include <string>
#include <vector>

#include "runtime/core/Event.h"

class NetworkInfoTicker {
public:
    // The numbers travel.
    enum class ELogType { CONNECTION = 0, GAME_STATE = 1, INTERACTION = 2, KILLED = 3, DEBUG = 4, CHAT = 5, NUM_LOGTYPES = 6 };
    struct NetworkInfoMessage {
        double _timeArrived;  // game time
        std::string _text;    // with its colour
        ELogType _type;
    };

    static inline Event<const std::vector<NetworkInfoMessage>&> _OnTextChanged;

    static void Log(const std::string& info, ELogType type);
    static void AgeMessages();  // each frame
    static void ClearAllInfo();
    static void ClearInfoOfType(ELogType type);
    static const std::vector<NetworkInfoMessage>& _pMessages() { return _shown; }  // the oldest first
    static const std::string& _pInfoTextDebug() { return _infoDebug; }

private:
    static void Refresh();

    static inline std::vector<NetworkInfoMessage> _shown;
    static inline std::string _infoDebug;
};
