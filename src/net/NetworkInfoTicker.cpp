/*
 * Keeps a short list of coloured news lines, shared by the whole program. Log adds a line,
 * AgeMessages has to be called regularly to drop old ones, and changes go through Refresh, which
 * rebuilds the debug text and tells the listeners.
 */
#include "net/NetworkInfoTicker.h"

#include <array>

#include "runtime/core/Log.h"
#include "runtime/core/Time.h"

namespace {

constexpr size_t NumLogsVisible = 8;
constexpr double TimeToShowLog = 5;  // seconds
// Indexed by ELogType, so the order must follow its numbers: KILLED, 3, takes the fourth.
constexpr std::array<const char*, size_t(NetworkInfoTicker::ELogType::NUM_LOGTYPES)> LOG_TYPE_COLOUR{
    "#FFFFFF", "#DADADA", "#FAFFFF", "#FFDCDC", "#32CD32", "#CCFFFF"};

}  // namespace

void NetworkInfoTicker::Log(const std::string& info, ELogType type) {
    if (size_t(type) >= LOG_TYPE_COLOUR.size()) return;  // from another machine
    ::Log::Info(info);
    // Debug lines reach the log but not the ticker.
    if (type == ELogType::DEBUG) return;
    const std::string colour = LOG_TYPE_COLOUR[size_t(type)];
    _shown.push_back({Time::Now(), "<color=" + colour + ">" + info + "</color>", type});
    if (_shown.size() > NumLogsVisible) _shown.erase(_shown.begin());
    Refresh();
}

void NetworkInfoTicker::AgeMessages() {
    // Refreshes only if something was removed.
    if (std::erase_if(_shown, [](const auto& message) { return Time::Now() - message._timeArrived >= TimeToShowLog; }))
        Refresh();
}

void NetworkInfoTicker::ClearAllInfo() {
    _shown.clear();
    Refresh();
}
void NetworkInfoTicker::ClearInfoOfType(ELogType type) {
    if (std::erase_if(_shown, [&](const auto& message) { return message._type == type; })) Refresh();
}

void NetworkInfoTicker::Refresh() {
    _infoDebug.clear();
    for (const NetworkInfoMessage& message : _shown) _infoDebug += "\n" + message._text;
    _OnTextChanged(_shown);
}
