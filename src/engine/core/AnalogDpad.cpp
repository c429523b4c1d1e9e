#include "engine/core/AnalogDpad.h"

#include "runtime/picture/Input.h"

void AnalogDpad::OnUpdate() {
    const float right = Input::Axis(_horzAxis), up = Input::Axis(_vertAxis);
    struct Direction {
        Pressed& pressed;
        float value;
        const Event<>&onPressed, &onReleased;
    };
    const Direction directions[] = {{_up, up, _pOnJustPressedUp, _pOnJustReleasedUp},
                                    {_down, -up, _pOnJustPressedDown, _pOnJustReleasedDown},
                                    {_left, -right, _pOnJustPressedLeft, _pOnJustReleasedLeft},
                                    {_right, right, _pOnJustPressedRight, _pOnJustReleasedRight}};
    for (const Direction& direction : directions)  // handlers may ask for all of them
        direction.pressed = {direction.value >= _pressValueThreshold, direction.pressed.is};
    for (const Direction& direction : directions)
        if (direction.pressed.is != direction.pressed.was)
            (direction.pressed.is ? direction.onPressed : direction.onReleased)();
}
