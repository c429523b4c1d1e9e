/*
 * Answers are queued and run in the game's SERVICE_ANSWERS phase, so a callback does not run
 * inside the call that asked for it. Recording needs no start and goes straight to the log.
 */
#include "runtime/services/EventService.h"

#include <deque>

#include "runtime/core/Game.h"
#include "runtime/core/Log.h"
#include "runtime/core/Text.h"

namespace {

std::deque<std::function<void()>> answers;
int session = 0;  // rises with each start and stop
EventService::LogLevel logLevel = EventService::LogLevel::INFORMATION;

const int answering = (Game::InPhase(Phase::SERVICE_ANSWERS,
                                     [] {
                                         // The queue is emptied first: an answer that asks again
                                         // adds to a new queue, which waits for the next run of
                                         // the phase.
                                         for (const auto& answer : std::exchange(answers, {})) answer();
                                     }),
                       0);

}  // namespace

EventService::Configuration* EventService::Config() {
    static Configuration configuration;
    return &configuration;
}
void EventService::AskConsentRequired(Callback<void(bool)> answer) {
    answers.push_back([answer] { answer(false); });
}
void EventService::SetLogLevel(LogLevel level) { logLevel = level; }
void EventService::Start(const std::string&) {
    // Start makes session 1 and keeps it as mine; a Stop before the answer makes it 2, and the
    // event is not raised.
    answers.push_back([mine = ++session] {
        if (mine == session) OnSessionConfigured(false);
    });
}
void EventService::Stop() { ++session; }

void EventService::Record(const std::string& name, const Parameters& parameters) {
    if (logLevel == LogLevel::SILENT) return;
    std::string line = "Event " + name;
    for (const auto& [key, value] : parameters)
        line += " " + key + "=" + std::visit([](const auto& v) { return ToText(v); }, value);
    Log::Info(line);
}
