// Keys that stand in for a finger: a mouse has but one.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"
#include "runtime/picture/Input.h"

// On an element that can be touched. Its key presses the middle of the element; with W, A, S and D the finger comes down
// there and is drawn to the edge. Whatever reads touches knows no difference.
class KeyFinger : public Component {
    DESCRIBED(KeyFinger)
public:
    void EachFrame() override;
    void OnDeactivation() override;

private:
    Vec2 Direction() const;
    void Tell(Vec2 position, TouchPhase phase) const;

    Key _key = Key::None;  // authored; none: it steers

    bool _isDown = false;
    Vec2 _middle;      // pixels, where it came down
    float _reach = 0;  // pixels, from there to the edge
};
