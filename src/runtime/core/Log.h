// Messages for the people who look after the game.
#pragma once

#include <exception>
#include <source_location>
#include <string>
#include <string_view>

#include "runtime/core/Event.h"

// Can be called from any thread. Nothing is filtered, texts stay as they are.
class Log {
public:
    enum class Kind { INFORMATION, WARNING, ERROR, ASSERT, EXCEPTION };
    using Place = std::source_location;

    // The context is what the message is about: its text form is shown with it.
    static void Info(std::string_view text, const Referable* context = nullptr, Place place = Place::current());
    static void Warning(std::string_view text, const Referable* context = nullptr, Place place = Place::current());
    static void Error(std::string_view text, const Referable* context = nullptr, Place place = Place::current());
    static void Assert(std::string_view text, const Referable* context = nullptr, Place place = Place::current());
    static void Exception(const std::exception& e, const Referable* context = nullptr, Place place = Place::current());

    // Message, trace ("Log" and the calling place, a line each), kind. Main thread only: messages of other
    // threads, or logged inside a handler, do not come.
    static inline Event<const std::string&, const std::string&, Kind> OnMessage;
};
