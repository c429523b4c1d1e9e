// Shows where the finger steers to.
#pragma once

#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/RectangleTransform.h"

// Stays where it is authored or, unless anchored, jumps to where the finger came down. Dim while nobody steers.
class DPadSea : public Component {
    DESCRIBED(DPadSea)
public:
    static constexpr float FADE_DURATION = 0.25f;  // seconds from nothing to all
    static const Ref<DPadSea>& _pInstance() { return _instance; }

    void _pInputVec(Vec2 direction) { _inputVec = direction; }  // each part -1 to 1
    void _pStartScreenpos(Vec2 place);                          // pixels
    bool _pHideDpad() const { return _hideDpad; }
    void _pHideDpad(bool hide) { _hideDpad = hide; }  // false: it never dims
    void OnJoystickSettingsChanged();

    void OnCreation() override;
    void EachFrame() override;
    void OnDestruction() override;

private:
    Vec2 DeviceSpace2UISpace(Vec2 place) const;
    void SetDPadKnobPosition();

    Ref<RectangleTransform> _knob;  // authored
    Ref<CanvasGroup> _dpadGroup;    // authored

    bool _isAnchored = true, _hideDpad = true;
    Vec2 _inputVec;
    Ref<RectangleTransform> _screenRect, _rectTransform;
    Vec2 _startPos;  // as authored
    Vec4 _anchors;
    static inline Ref<DPadSea> _instance;
};
