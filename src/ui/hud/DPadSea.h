// Shows where the finger steers the ship to.
#pragma once

#include "ui/hud/BasicDpad.h"

// The player's settings say whether it is anchored. Dim while nobody steers.
class DPadSea : public BasicDpad {
    DESCRIBED(DPadSea)
public:
    static const Ref<DPadSea>& _pInstance() { return _instance; }

    bool _pHideDpad() const { return _hideDpad; }
    void _pHideDpad(bool hide) { _hideDpad = hide; }  // false: it never dims
    void OnJoystickSettingsChanged();

    void OnCreation() override;
    void OnDestruction() override;

protected:
    float AlphaAtRest() const override { return _hideDpad ? 0.2f : 1; }

private:
    bool _hideDpad = true;
    Vec2 _startPos;  // as authored
    Vec4 _anchors;
    static inline Ref<DPadSea> _instance;
};
