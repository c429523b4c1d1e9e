// The clock of lines and servers, which do not wait for a game that runs faster or slower.
#pragma once

#include <chrono>

// Seconds from any beginning.
inline double SteadyNow() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}
