/*
 * Writes each message to stderr with a prefix for its kind, then passes it to the handlers of
 * Log::OnMessage. The public methods differ in the kind they hand to Write, which does the rest.
 * Handlers get the bare text, without prefix or context, and the calling place as the trace.
 */
#include "runtime/core/Log.h"

#include <cstdio>
#include <mutex>

#include "runtime/core/SceneObject.h"
#include "runtime/core/Threads.h"

namespace {

std::string WithContext(std::string_view text, const Referable* context) {
    const std::string about = ToText(context);
    std::string all(text);
    // Goes at the end of the first line: "Lost\nmore" about Door becomes "Lost  <Door>\nmore".
    // Without a line break, find gives npos and min turns that into the end.
    if (!about.empty()) all.insert(std::min(all.find('\n'), all.size()), "  <" + about + ">");
    return all;
}

void Write(Log::Kind kind, std::string_view text, const Referable* context, const Log::Place& place) {
    static const char* const prefixes[] = {"", "Warning: ", "Error: ", "Assert: ", "Exception: "};
    const std::string line = prefixes[int(kind)] + WithContext(text, context) + "\n";
    std::fwrite(line.data(), 1, line.size(), stderr);

    static bool isInHandler = false;
    // The thread is checked first, so only the main thread touches the plain bool isInHandler.
    if (!Threads::IsMain() || isInHandler || Log::OnMessage.IsEmpty()) return;
    isInHandler = true;
    const std::string trace =
        std::string("Log\n") + place.function + " (" + place.file + ":" + std::to_string(place.line) + ")";
    try {
        Log::OnMessage(std::string(text), trace, kind);
    } catch (const std::exception& e) {
        // Straight to stderr, not through Log.
        std::fprintf(stderr, "Exception in a handler of messages: %s\n", e.what());
    }
    isInHandler = false;
}

}  // namespace

void Log::Info(std::string_view text, const Referable* context, Place place) {
    Write(Kind::INFORMATION, text, context, place);
}
void Log::Warning(std::string_view text, const Referable* context, Place place) {
    Write(Kind::WARNING, text, context, place);
}
void Log::Error(std::string_view text, const Referable* context, Place place) {
    Write(Kind::ERROR, text, context, place);
}
void Log::Assert(std::string_view text, const Referable* context, Place place) {
    Write(Kind::ASSERT, text, context, place);
}
void Log::Exception(const std::exception& e, const Referable* context, Place place) {
    Write(Kind::EXCEPTION, e.what(), context, place);
}
