// Somebody who has never played. He taps away what is said and does what the finger shows; at sea he sails to the red ship
// and presses the red button. Where nothing is shown he waits a little, then takes the golden button or the
// arrow back; where there is neither, he tries the middle and the Escape key in turn.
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

    void Act();  // this frame

    static bool IsInBattle();
    static bool IsInRealBattle();    // not the one in which he is taught
    static std::string WhereHeIs();  // for the reader of a test

private:
    bool AnswersPopup();
    void Sail();
    void Drag(Vec2 from);

    float _frame;
    Beginner _captain;
    std::string _text;                                   // that he has heard
    double _nextTap = 0, _nextGrip = 0, _lostSince = 0;  // seconds
    bool _drags = false, _isLost = false;
};
