// Forgives fingers that jump a little too early or too late.
#pragma once

// Who runs off an edge may still jump, and who presses before he lands jumps as soon as he can.
class JumpGrace {
public:
    static constexpr float AFTER_EDGE = 0.1f, BEFORE_LANDING = 0.22f;  // seconds

    void Press() { _sincePress = 0; }
    // In each physics step.
    void Pass(float seconds, bool stands) {
        _sincePress += seconds;
        _inAir = stands ? 0 : _inAir + seconds;
    }
    void Forget() { _inAir = _sincePress = 1; }  // he has jumped, or is somewhere else

    bool _pWantsJump() const { return _sincePress <= BEFORE_LANDING; }
    bool _pHasOnlyJustLeft() const { return _inAir <= AFTER_EDGE; }

private:
    float _inAir = 1, _sincePress = 1;  // seconds
};
