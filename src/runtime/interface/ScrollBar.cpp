/*
 * Stretches a handle between anchors to mark the seen part.
 */
#include "runtime/interface/ScrollBar.h"

DESCRIBE(ScrollBar, Component, _handle, _interactable, _isVertical)

void ScrollBar::Show(float place, float share) {
    if (!_handle) return;
    // Place 1 with share 0.25 puts the handle from 0.75 to 1.
    const float from = place * (1 - share);
    _handle->SetAnchors(_isVertical ? Vec4{0, from, 1, from + share} : Vec4{from, 0, from + share, 1});
}
