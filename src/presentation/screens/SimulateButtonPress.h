// Presses buttons for the player.
#pragma once

#include "runtime/interface/Button.h"

class SimulateButtonPress {
public:
    // The button is clicked, whatever covers it.
    static void SimulateButtonPressSuccess(Button& button) { button.Click(); }
    // A finger taps its middle, in the next two frames; what lies there takes it. Needs an OverridableInputModule.
    static void SimulateButtonPressAttempt(Button& button);
};
