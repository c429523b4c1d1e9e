// Clocks and countdowns for the player.
#pragma once

#include "runtime/core/DateTime.h"
#include "runtime/core/Text.h"

// "04:05", or "4:05" without a leading zero. Whole hours are left out.
inline std::string PrintMinutesAndSeconds(double seconds, bool leadingZero = true) {
    const TimeSpan span = TimeSpan::FromSeconds(seconds);
    return Format(leadingZero ? "{0:D2}:{1:D2}" : "{0}:{1:D2}", span.Minutes(), span.Seconds());
}
