/*
 * Shows the old and the new value as shares of the greatest: 30 and 60 of 120 set the sliders to
 * 0.25 and 0.5.
 */
#include "ui/frontend/GainBar.h"

DESCRIBE(GainBar, Component, _before, _after)

void GainBar::Show(float before, float now, float most) {
    _before->SetValue(before / most);
    _after->SetValue(now / most);
}
