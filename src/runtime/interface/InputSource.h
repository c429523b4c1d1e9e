// Where fingers come from; derive from it to replace them.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/picture/Input.h"

class InputSource : public Component {
    DESCRIBED(InputSource)
public:
    virtual int TouchCount() { return Input::TouchCount(); }
    virtual TouchPoint2D GetTouch(int index) { return Input::GetTouch(index); }
};
