// Somebody who plays for the first time: with a finger on the sea he steers for the nearest ship, and with another one he
// presses the red button again and again.
#pragma once

#include "runtime/core/Maths.h"

class Beginner {
public:
    static void MoveTo(int arena);  // on the trophy road
    static bool IsAtHelm();

    void Play();  // this frame; before the start and after the end he waits
    void Steer(Vec2 way);
    void LetGo();

private:
    static constexpr int STEERS = 1, FIRES = 2;  // his fingers

    void PressFire();

    bool _steers = false;
    double _nextLook = 0, _nextShot = 0;  // seconds
};
