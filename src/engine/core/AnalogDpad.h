// Two axes of a stick, or the arrow keys, as four buttons.
#pragma once

#include <string>

#include "runtime/core/Event.h"

class AnalogDpad {
public:
    // Pressed from that value of an axis on.
    explicit AnalogDpad(std::string horzAxis = "Horizontal", std::string vertAxis = "Vertical",
                        float pressValueThreshold = 0.9f)
        : _horzAxis(std::move(horzAxis)), _vertAxis(std::move(vertAxis)), _pressValueThreshold(pressValueThreshold) {}

    void OnUpdate();  // by its owner, once a frame

    bool _pIsPressedUp() const { return _up.is; }
    bool _pIsPressedDown() const { return _down.is; }
    bool _pIsPressedLeft() const { return _left.is; }
    bool _pIsPressedRight() const { return _right.is; }
    // In this frame.
    bool _pIsJustPressedUp() const { return _up.is && !_up.was; }
    bool _pIsJustPressedDown() const { return _down.is && !_down.was; }
    bool _pIsJustPressedLeft() const { return _left.is && !_left.was; }
    bool _pIsJustPressedRight() const { return _right.is && !_right.was; }
    bool _pIsJustReleasedUp() const { return !_up.is && _up.was; }
    bool _pIsJustReleasedDown() const { return !_down.is && _down.was; }
    bool _pIsJustReleasedLeft() const { return !_left.is && _left.was; }
    bool _pIsJustReleasedRight() const { return !_right.is && _right.was; }

    Event<> _pOnJustPressedUp, _pOnJustPressedDown, _pOnJustPressedLeft, _pOnJustPressedRight;
    Event<> _pOnJustReleasedUp, _pOnJustReleasedDown, _pOnJustReleasedLeft, _pOnJustReleasedRight;

private:
    struct Pressed {
        bool is = false, was = false;
    };

    std::string _horzAxis, _vertAxis;
    float _pressValueThreshold;
    Pressed _up, _down, _left, _right;
};
