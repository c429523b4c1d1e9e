// Pushes one ball after the other out of a chute.
#pragma once

#include "islands/traps/ObstacleTrapBase.h"

class ObstacleBall;

class ObstacleSpawner : public ObstacleTrapBase {
    DESCRIBED(ObstacleSpawner)
public:
    void StartOperation() override;
    void EachFrame() override;

protected:
    virtual void SpawnProjectile();

private:
    // Authored.
    float _speed = 2;            // metres a second, in the chute
    float _spawnInterval = 4;    // seconds
    float _timeOffsetStart = 0;  // seconds by which the first one comes sooner
    Ref<ObstacleBall> _projectileTemplate;
    Ref<Transform> _spawnPoint, _pushOutEndPoint;  // where the chute begins and ends

    float _timerSpawn = 0;
};

class ObstacleBallTower : public ObstacleSpawner {
    DESCRIBED(ObstacleBallTower)
};
