// A button with a value between: it rises while it is held, and falls afterwards.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Curve.h"

// Seconds from one end of a curve to the other, and the values on the way, over 0 to 1.
struct AnalogButtonParams {
    DESCRIBED(AnalogButtonParams)

    float _downTime = 0, _upTime = 0;
    Curve _downCurve, _upCurve;
};

class AnalogButtonCore {
public:
    float _pValue() const { return (_buttonDown ? _params._downCurve : _params._upCurve).At(_currTime); }
    void SetParams(const AnalogButtonParams& newParams) { _params = newParams; }
    void SetFullyUp();
    void Update(bool buttonDown, float dt);

private:
    AnalogButtonParams _params;
    bool _buttonDown = false;
    float _currTime = 0;  // 0 to 1
};

class AnalogButton : public Component {
    DESCRIBED(AnalogButton)
public:
    float _pValue() const { return _core._pValue(); }

    void OnPressed();
    void OnReleased();

    void BeforeFirstFrame() override { _core.SetParams(_params); }
    void EachFrame() override;

private:
    // Authored.
    AnalogButtonParams _params;
    Ref<AnalogButton> _oppositeButton;  // while that one is held, this one is up at once
    bool _isToggle = false;             // on by one press, off by the next

    AnalogButtonCore _core;
    bool _buttonDown = false;
};
