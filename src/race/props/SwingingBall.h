// A heavy ball on a rope that swings across the race track, faster when somebody who watches has tapped it.
#pragma once

#include "race/props/ObstacleInteractable.h"

class Body;

class SwingingBall : public ObstacleInteractable {
    DESCRIBED(SwingingBall)
public:
    static constexpr float MULTIPLIER_OCCUPIED_SPEED = 1.5f;

    float _pSpeed() const { return _pIsControlled() ? _speed * MULTIPLIER_OCCUPIED_SPEED : _speed; }

    void OnCreation() override;
    void EachPhysicsStep() override;

private:
    // Authored.
    float _speed = 0.2f;  // ways from one side to the other in a second
    float _offset = 0;    // where it begins, in such ways

    float _phase = 0;  // ways so far
    Ref<Body> _rigidbody;
};
