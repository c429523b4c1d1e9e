// Messages for the people who look after the game.
#pragma once

#include <exception>
#include <string>
#include <string_view>

#include "runtime/core/Event.h"

// Can be called from any thread. Nothing is filtered, texts stay as they are.
class Log {
public:
    enum class Kind { INFORMATION, WARNING, ERROR, ASSERT, EXCEPTION };
    // The calling place, when it is a default argument.
    struct Place {
        const char* function;
        const char* file;
        int line;

        static constexpr Place Current(const char* function = __builtin_FUNCTION(), const char* file = __builtin_FILE(),
                                       int line = __builtin_LINE()) {
            return {function, file, line};
        }
    };

    // The context is what the message is about: its text form is shown with it.
    static void Info(std::string_view text, const Referable* context = nullptr, Place place = Place::Current());
    static void Warning(std::string_view text, const Referable* context = nullptr, Place place = Place::Current());
    static void Error(std::string_view text, const Referable* context = nullptr, Place place = Place::Current());
    static void Assert(std::string_view text, const Referable* context = nullptr, Place place = Place::Current());
    static void Exception(const std::exception& e, const Referable* context = nullptr, Place place = Place::Current());
    // Does the work. An exception in it is logged and goes no further.
    template <std::invocable F>
    static void Guarded(F&& work, const Referable* context = nullptr, Place place = Place::Current()) {
        try {
            work();
        } catch (const std::exception& e) {
            Exception(e, context, place);
        }
    }

    // Message, trace ("Log" and the calling place, a line each), kind. Main thread only: messages of other
    // threads, or logged inside a handler, do not come.
    static inline Event<const std::string&, const std::string&, Kind> OnMessage;
};
