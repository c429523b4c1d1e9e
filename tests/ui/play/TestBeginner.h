// Somebody who plays for the first time: with a finger on the sea he steers for the nearest ship, and with another one he
// presses the red button again and again, until he is told to turn them to others. Once he has learnt more, he does so at
// once, flees the storm, fires mostly when he can hit, and uses his tricks near them. Half of the signs that tell him to turn
// he follows at once, to the place that is marked on the pad, some others when they stay. The paler the button and the more
// he is told, the less he fires in vain. He uses no tricks until a hand points at one. In an event he sails where a pointer
// shows him something else than a ship.
#pragma once

#include <optional>

#include "runtime/core/Maths.h"

class ActorLogicBoat;
class Transform;

class Beginner {
public:
    static void MoveTo(int arena);  // on the trophy road
    static bool IsAtHelm();

    explicit Beginner(bool hasLearnt = false) : _hasLearnt(hasLearnt) { _knowsTricks |= hasLearnt; }
    void Play();  // this frame; before the start and after the end he waits
    void Steer(Vec2 way);
    void LetGo();

private:
    static constexpr int STEERS = 1, FIRES = 2;  // his fingers

    static void Press(const Transform& button);
    void PressButtons();
    std::optional<Vec3> FollowTurnSign(const ActorLogicBoat& own);  // none: it isn't seen, or he doesn't heed it
    bool WantsToFire();

    bool _hasLearnt, _turnsAbeam = false;
    static inline bool _knowsTricks = false;  // from then on
    float _distance = 0;                      // of the nearest ship, metres
    bool _isInSights = false;                 // it lies before his guns
    int _sideShown = 0;                       // by the sign that he saw last
    bool _heedsSign = false;
    double _thinksAgain = 0;      // Time::Now() then, if he doesn't
    bool _wasToldToWait = false;  // with his shots
    bool _steers = false, _usesUpper = false;
    double _nextLook = 0, _nextShot = 0;  // seconds
};
