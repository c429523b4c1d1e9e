/*
 * Walks the call stack with libbacktrace and gathers the innermost project lines as text.
 * Backtrace starts the walk, AddLine gets each frame and keeps those for which OwnPath finds a
 * path.
 */
#include "runtime/core/Backtrace.h"

#include <backtrace.h>

#include <string_view>

namespace {

constexpr int MostLines = 8;

struct Lines {
    std::string text;
    int count = 0;
};

// Nothing for what does not lie in this project, and for the parts of the runtime that only hand calls on.
std::string_view OwnPath(std::string_view file) {
    // The largest value, so min picks the earliest folder found: "/home/game/src/islands/Dock.cpp"
    // gives "src/islands/Dock.cpp".
    size_t begin = std::string_view::npos;
    for (const char* const folder : {"/src/", "/tests/"}) begin = std::min(begin, file.find(folder));
    if (begin == std::string_view::npos || file.starts_with("/usr/")) return "";
    const std::string_view path = file.substr(begin + 1);
    for (const char* const passing : {"Backtrace.cpp", "Referable.h", "Referable.cpp", "Log.h", "Callback.h"})
        if (path.ends_with(std::string("/core/") + passing)) return "";
    return path;
}

int AddLine(void* to, uintptr_t, const char* file, int line, const char* function) {
    Lines& lines = *static_cast<Lines*>(to);
    const std::string_view path = OwnPath(file ? file : "");
    if (path.empty()) return 0;
    lines.text += "\n    " + std::string(path) + ":" + std::to_string(line) + " " + (function ? function : "");
    // Anything but 0 ends the walk, here after the eighth line kept.
    return ++lines.count >= MostLines;
}

}  // namespace

std::string Backtrace() {
    constexpr auto ignore = [](void*, const char*, int) {};
    // Made once and kept, because libbacktrace has no call to free a state. True allows use from
    // several threads.
    static backtrace_state* const state = backtrace_create_state(nullptr, true, ignore, nullptr);
    Lines lines;
    // The 1 skips the frame of this function itself.
    if (state) backtrace_full(state, 1, AddLine, ignore, &lines);
    return lines.text;
}
