// Pushes one ball after the other onto the race track, and more of them when somebody who watches has tapped it.
#pragma once

#include <array>

#include "race/props/ObstacleInteractable.h"

class Ball;

class BallSpawner : public ObstacleInteractable {
    DESCRIBED(BallSpawner)
public:
    static constexpr float MULTIPLIER_OCCUPIED_TIME = 3, MULTIPLIER_OCCUPIED_SPEED = 1.5f;

    float _pSpeed() const { return _pIsControlled() ? _speed * MULTIPLIER_OCCUPIED_SPEED : _speed; }

    // Where balls come in, and where they roll away by themselves: their middles.
    std::array<Vec3, 2> _pWay() const;
    float _pBallRadius() const;  // metres

    void OnCreation() override;
    void EachFrame() override;

private:
    void Spawn();

    // Authored.
    float _speed = 2;            // metres a second, in the chute
    float _spawnInterval = 4;    // seconds
    float _spawnTimeOffset = 0;  // seconds by which the first one comes sooner
    Ref<Ball> _ballPrefab;       // grows with the spawner
    Ref<Transform> _spawnPoint, _pushOutEndPoint;

    bool _started = false;  // with the race
    float _timer = 0;
};
