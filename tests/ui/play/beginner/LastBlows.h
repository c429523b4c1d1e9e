// Brings a battle to its last blows.
#pragma once

enum class Ending { SUNK, WON, SECOND, DUEL };  // the last: both are whole

class LastBlows {
public:
    // After so many seconds of play. Whoever is to go down is nearly there.
    static void SkipTo(Ending ending, float seconds);
};
