// Two axes of the input as four buttons.
#pragma once

#include "runtime/core/Event.h"
#include "runtime/picture/Input.h"

// Its owner calls OnUpdate once in each frame.
class AnalogDpad {
public:
    // The threshold should be above 0: at 0 an axis at rest would count as pressed both ways,
    // since the comparison includes equality.
    explicit AnalogDpad(std::string horzAxis = "Horizontal", std::string vertAxis = "Vertical",
                        float pressValueThreshold = 0.9f)
        : _horzAxis(std::move(horzAxis)), _vertAxis(std::move(vertAxis)), _pressValueThreshold(pressValueThreshold) {}

    // Fired from within OnUpdate, once for each change and not again while a direction is held.
    Event<> _pOnJustPressedUp, _pOnJustReleasedUp, _pOnJustPressedDown, _pOnJustReleasedDown, _pOnJustPressedLeft,
        _pOnJustReleasedLeft, _pOnJustPressedRight, _pOnJustReleasedRight;

    bool _pIsPressedUp() const { return _up.isPressed; }
    bool _pIsJustPressedUp() const { return _up.IsJustPressed(); }
    bool _pIsJustReleasedUp() const { return _up.IsJustReleased(); }
    bool _pIsPressedDown() const { return _down.isPressed; }
    bool _pIsJustPressedDown() const { return _down.IsJustPressed(); }
    bool _pIsJustReleasedDown() const { return _down.IsJustReleased(); }
    bool _pIsPressedLeft() const { return _left.isPressed; }
    bool _pIsJustPressedLeft() const { return _left.IsJustPressed(); }
    bool _pIsJustReleasedLeft() const { return _left.IsJustReleased(); }
    bool _pIsPressedRight() const { return _right.isPressed; }
    bool _pIsJustPressedRight() const { return _right.IsJustPressed(); }
    bool _pIsJustReleasedRight() const { return _right.IsJustReleased(); }

    void OnUpdate();

private:
    // The state of one direction in this update and the one before; a press or release is the
    // difference between them.
    struct Direction {
        bool isPressed = false, wasPressed = false;

        // The old state has to be saved before it is overwritten. With a threshold of 0.9 the
        // values 0.95, 0.95 and 0.3 give just pressed, held and just released.
        void Take(float value, float threshold) {
            wasPressed = isPressed;
            isPressed = value >= threshold;
        }
        bool IsJustPressed() const { return isPressed && !wasPressed; }
        bool IsJustReleased() const { return !isPressed && wasPressed; }
    };

    std::string _horzAxis, _vertAxis;
    // Shared by the four directions; the opposite ones get the same axis with its sign turned.
    float _pressValueThreshold;  // from there on it counts
    Direction _up, _down, _left, _right;
};
