/*
 * Mirrors a row by reversing its order and swapping left and right alignment. Flip only notes the
 * wish, EachFrame carries it out when it differs from the state last applied, and ResetToDefault
 * restores at once what was found at the beginning.
 */
#include "presentation/localisation/LayoutFlipper.h"

DESCRIBE(LayoutFlipper, Component, _layout)

// Others may ask for a flip before the first frame.
void LayoutFlipper::RememberDefaults() {
    // Without a layout the flag stays unset, so the defaults can still be taken later.
    if (!_layout || std::exchange(_hasDefaults, true)) return;
    _defaultAlingment = _layout->ChildAlignment();
    _defaultFlip = _flip = _previousState = _layout->IsReversed();
}

void LayoutFlipper::Flip(bool flip) {
    // Has to come first, since taking the defaults overwrites _flip.
    RememberDefaults();
    _flip = flip;
}

void LayoutFlipper::EachFrame() {
    if (!_layout || _flip == _previousState) return;
    // Read once, before either change; reading it again would let the second test undo the first.
    const TextAlignment alignment = _layout->ChildAlignment();
    if (alignment == TextAlignment::LEFT) _layout->SetChildAlignment(TextAlignment::RIGHT);
    if (alignment == TextAlignment::RIGHT) _layout->SetChildAlignment(TextAlignment::LEFT);
    _layout->SetReversed(_flip);
    LayoutGroup::RebuildLayout(*_layout);
    _previousState = _flip;
}

void LayoutFlipper::ResetToDefault() {
    RememberDefaults();
    if (!_layout) return;
    _layout->SetChildAlignment(_defaultAlingment);
    _layout->SetReversed(_defaultFlip);
    _flip = _previousState = _defaultFlip;
    LayoutGroup::RebuildLayout(*_layout);
}
