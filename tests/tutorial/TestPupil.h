// Somebody who has never played. He taps away what is said and does what the finger shows; at sea he sails to the red ship
// and presses the red button.
#pragma once

#include <functional>
#include <string>

#include "runtime/core/Maths.h"
#include "ui/play/TestBeginner.h"

class Pupil {
public:
    explicit Pupil(float frame = 1 / 60.f) : _frame(frame) {}  // seconds
    // Until it is so; false when it is not within that time of the game.
    bool Learn(float seconds, const std::function<bool()>& isSo);

private:
    void Act();
    void Drag(Vec2 from);

    float _frame;
    Beginner _captain;
    std::string _text;    // that he has heard
    double _nextTap = 0;  // seconds
    bool _drags = false;
};
