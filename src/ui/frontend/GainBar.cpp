#include "ui/frontend/GainBar.h"

DESCRIBE(GainBar, Component, _before, _after)

void GainBar::Show(float before, float share) {
    constexpr float half = 250, gain = 0.14f;  // the value that fills half the bar; no value fills it
    const float length = before / (before + half) * (1 - gain);
    _before->SetValue(length);
    _after->SetValue(length + gain * share);
}
