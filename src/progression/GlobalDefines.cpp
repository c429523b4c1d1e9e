/*
 * Shortens large numbers for display, strips spaces from strings and keeps the ids of shared
 * animation triggers, so that users need not look them up by name.
 */
#include "progression/GlobalDefines.h"

#include "runtime/animation/StateMachine.h"

namespace GlobalDefines {

const int ANIMTRIG_SHOW = StateMachine::Id("Show"), ANIMTRIG_HIDE = StateMachine::Id("Hide"),
          ANIMTRIG_PULSE = StateMachine::Id("Pulse"), ANIMTRIG_GO = StateMachine::Id("Go"),
          ANIMTRIG_REVEAL = StateMachine::Id("Reveal");

namespace {

// For each power of 1,000.
constexpr const char* DOUBLE_TO_STRING_VALUE_APPENDS[] = {"",   "K",  "M",  "B",  "T",  "Q",  "AA", "AB",
                                                          "AC", "AD", "AE", "AF", "AG", "AH", "AI", "AJ",
                                                          "AK", "AL", "AM", "AN", "AO", "AP", "AQ", "AR"};

}  // namespace

// 1,500 fails the test against 1,000, passes the one against 1,000,000 and becomes "1.5K".
// Negative values pass the first test and are written out in full.
std::string DoubleToFormattedString(double value, const std::string& appendColour) {
    double divisor = 1;
    for (const char* suffix : DOUBLE_TO_STRING_VALUE_APPENDS) {
        if (value < divisor * 1000)
            return Format(value < 1000 ? "{0:N0}{1}{2}" : "{0:N1}{1}{2}", value / divisor, appendColour, suffix);
        divisor *= 1000;
    }
    // Reached from 10 to the power of 72, where the 24 suffixes end.
    return "MAXIMUM";
}

// Removes only the space character; tabs and line breaks stay.
std::string RemoveSpaces(std::string stringWithSpacesMaybe) {
    std::erase(stringWithSpacesMaybe, ' ');
    return stringWithSpacesMaybe;
}

}  // namespace GlobalDefines
