// What turns on the race track.
#pragma once

#include "race/props/ObstacleInteractable.h"

class Body;

// Arms that sweep the way; whoever watches the race can turn them round.
class RbSpinner : public ObstacleInteractable {
    DESCRIBED(RbSpinner)
public:
    static constexpr float MULTIPLIER_OCCUPIED_SPEED = -1.5f;

    float _pSpeed() const { return _pIsControlled() ? _speed * MULTIPLIER_OCCUPIED_SPEED : _speed; }

    void OnCreation() override;
    void EachPhysicsStep() override;

private:
    // Authored.
    float _speed = 0;  // degrees a second
    Ref<Body> _rigidbody;
    Ref<Transform> _modelMirrorer;  // looks the way it turns

    float _rotation = 0;  // degrees
    Quat _initRotation;
};

// Turns about its own length, under the feet.
class SpinningLog : public Component {
    DESCRIBED(SpinningLog)
public:
    void OnCreation() override;
    void EachPhysicsStep() override;

private:
    float _speed = 0;  // authored: degrees a second

    Ref<Body> _rigidbody;
};

// Only to be looked at: it touches nobody.
class Spinner : public Component {
    DESCRIBED(Spinner)
public:
    void EachFrame() override;

private:
    float _rps = 0;  // authored: turns a second
};
