/*
 * Counts time while active, and at each full interval clones the template and has it pushed from
 * the start of the chute to its end.
 */
#include "islands/traps/ObstacleSpawner.h"

#include "islands/traps/ObstacleBall.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

DESCRIBE(ObstacleSpawner, ObstacleTrapBase, _speed, _spawnInterval, _timeOffsetStart, _projectileTemplate, _spawnPoint,
         _pushOutEndPoint)
DESCRIBE(ObstacleBallTower, ObstacleSpawner)

void ObstacleSpawner::StartOperation() {
    ObstacleTrapBase::StartOperation();
    // A head start: with an interval of 4 and an offset of 1, the first ball comes after 3
    // seconds, later ones after 4.
    _timerSpawn = _timeOffsetStart;
}

void ObstacleSpawner::EachFrame() {
    ObstacleTrapBase::EachFrame();
    if (!_pActive()) return;
    _timerSpawn += Time::Delta();
    if (_timerSpawn < _spawnInterval) return;
    // Starts from 0 and drops what ran over, so a long frame brings one ball, not several.
    _timerSpawn = 0;
    SpawnProjectile();
}

void ObstacleSpawner::SpawnProjectile() {
    // Without all three nothing is cloned, but the wait has begun anew all the same.
    if (!_projectileTemplate || !_spawnPoint || !_pushOutEndPoint) return;
    Start(PushOut(Clone(_projectileTemplate), _spawnPoint, _pushOutEndPoint, [this] { return _speed; }));
}
