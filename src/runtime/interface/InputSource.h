// Where fingers come from.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/picture/Input.h"

// Where fingers come from; derive from it to replace them.
class InputSource : public Component {
    DESCRIBED(InputSource)
public:
    virtual int TouchCount() { return Input::TouchCount(); }
    virtual TouchPoint2D GetTouch(int index) { return Input::GetTouch(index); }
};
