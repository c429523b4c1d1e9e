// A button on the screen that is pressed more and more while it is held.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Curve.h"

struct AnalogButtonParams {
    DESCRIBED(AnalogButtonParams)

    float _downTime = 0, _upTime = 0;  // seconds all the way; 0: at once
    Curve _downCurve, _upCurve;        // the value over the share of the way, while held and afterwards
};

// The same without a screen.
class AnalogButtonCore {
public:
    void SetParams(const AnalogButtonParams& newParams) { _params = newParams; }
    void SetFullyUp();
    void Update(bool buttonDown, float dt);
    bool _pIsDown() const { return _buttonDown; }
    float _pValue() const { return (_buttonDown ? _params._downCurve : _params._upCurve).At(_currTime); }

private:
    AnalogButtonParams _params;
    bool _buttonDown = false;
    float _currTime = 0;  // share of the way down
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
    // Authored. While the opposite button is held, this one is up at once.
    AnalogButtonParams _params;
    Ref<AnalogButton> _oppositeButton;  // may be missing
    bool _isToggle = false;             // one press holds it, the next one lets go

    AnalogButtonCore _core;
    bool _buttonDown = false;
};
