// What rises, sinks and slides on the race track, and takes along whoever stands on it.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class AudioSource;
class Body;

// A pole that shoots out of the ground, and sinks back slowly.
class GroundPole : public Component {
    DESCRIBED(GroundPole)
public:
    static constexpr float Y_BOTTOM = -4, Y_TOP = 0;  // metres above its parent

    float _pPoleY() const { return _poleY; }
    void _pPoleY(float height);

    void OnCreation() override;
    void OnActivation() override { Start(Move()); }

private:
    Routine Move();

    // Authored.
    bool _startExtruded = true;
    float _speedUp = 10, _speedDown = 1;                  // metres a second
    float _pauseUp = 1, _pauseDown = 2, _timeOffset = 0;  // seconds; the last one before it begins
    Ref<Body> _rigidbody;
    Ref<AudioSource> _sound;  // of its rising; may be missing

    float _poleY = Y_TOP;
};

// A wall that sinks into the ground by its own height, and comes up again.
class ToasterWall : public Component {
    DESCRIBED(ToasterWall)
public:
    void OnCreation() override;
    void OnActivation() override { Start(Move()); }

private:
    Routine Move();

    // Authored.
    float _speed = 1;                   // metres a second
    float _timeOffset = 0, _pause = 1;  // seconds
    Ref<AudioSource> _sound;            // of each way; may be missing

    Ref<Body> _rigidbody;
    float _height = 0, _offset = 0;  // metres; how far it has sunk
    Vec3 _initPos;
    Quat _initRot;
};

// A block that slides to its right, to its left, and back.
class MovingObstacle : public Component {
    DESCRIBED(MovingObstacle)
public:
    void OnCreation() override;
    void EachPhysicsStep() override;

private:
    // Authored.
    float _distance = 5, _distanceOffset = 0;  // metres to each side, and on its way already
    float _speed = 2;                          // metres a second
    Ref<Body> _rigidbody;

    Vec3 _initPos;
    Quat _initRot;
    float _totalDist = 0;
};
