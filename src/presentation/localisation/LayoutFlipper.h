// Mirrors a row of elements.
#pragma once

#include "runtime/interface/LayoutGroup.h"
#include "runtime/interface/TextLayout.h"

// Takes effect in its next frame, so that several changes within a frame count as one.
class LayoutFlipper : public Component {
    DESCRIBED(LayoutFlipper)
public:
    void Flip() { Flip(!_pIsFlipped()); }
    void Flip(bool flip);
    bool _pIsFlipped() const { return _flip; }
    void ResetToDefault();  // at once

    void BeforeFirstFrame() override { RememberDefaults(); }
    void EachFrame() override;

private:
    void RememberDefaults();

    Ref<HorizontalLayout> _layout;  // authored
    bool _flip = false, _previousState = false;
    bool _hasDefaults = false, _defaultFlip = false;
    TextAlignment _defaultAlingment = TextAlignment::TOP_LEFT;
};
