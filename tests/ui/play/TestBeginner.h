// Somebody who plays for the first time: with a finger on the sea he steers for the nearest ship, and with another one he
// presses the red button again and again; when he only follows one, he tries his side after a while. He uses no tricks until
// a hand points at one. In an event he sails where a pointer shows him something else than a ship.
#pragma once

#include "runtime/core/Maths.h"

class ActorLogicBoat;
class Transform;

class Beginner {
public:
    static void MoveTo(int arena);  // on the trophy road
    static bool IsAtHelm();

    void Play();  // this frame; before the start and after the end he waits
    void Steer(Vec2 way);
    void LetGo();

private:
    static constexpr int STEERS = 1, FIRES = 2;  // his fingers

    static void Press(const Transform& button);
    void PressButtons();

    static inline bool _knowsTricks = false;  // from then on
    float _distance = 0;                      // of the nearest ship, metres
    bool _isInSights = false;                 // it lies before his guns
    bool _steers = false, _usesUpper = false;
    double _nextLook = 0, _nextShot = 0;  // seconds
    double _chasesSince = 0;              // a ship that is near, without his guns ever looking at it
};
