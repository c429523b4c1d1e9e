// Shows where a finger drags to.
#pragma once

#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/RectangleTransform.h"

// Stays where it is authored or, unless anchored, jumps to where the finger came down. Gone while nobody drags.
class BasicDpad : public Component {
    DESCRIBED(BasicDpad)
public:
    static constexpr float FADE_DURATION = 0.25f;  // seconds from nothing to all

    void _pInputVec(Vec2 direction) { _inputVec = direction; }  // each part -1 to 1
    void _pStartScreenpos(Vec2 place);                          // pixels

    void OnCreation() override;
    void EachFrame() override;

protected:
    virtual float AlphaAtRest() const { return 0; }

    bool _isAnchored = true;  // authored
    Ref<RectangleTransform> _rectTransform;

private:
    Vec2 DeviceSpace2UISpace(Vec2 place) const;
    void SetDPadKnobPosition();

    Ref<RectangleTransform> _knob;  // authored
    Ref<CanvasGroup> _dpadGroup;    // authored

    Vec2 _inputVec;
    Ref<RectangleTransform> _screenRect;
};
