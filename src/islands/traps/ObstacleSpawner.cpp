#include "islands/traps/ObstacleSpawner.h"

#include "islands/traps/ObstacleBall.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Body.h"

DESCRIBE(ObstacleSpawner, ObstacleTrapBase, _speed, _spawnInterval, _timeOffsetStart, _projectileTemplate, _spawnPoint,
         _pushOutEndPoint)
DESCRIBE(ObstacleBallTower, ObstacleSpawner)

void ObstacleSpawner::StartOperation() {
    ObstacleTrapBase::StartOperation();
    _timerSpawn = _timeOffsetStart;
}

void ObstacleSpawner::EachFrame() {
    ObstacleTrapBase::EachFrame();
    if (!_pActive()) return;
    _timerSpawn += Time::Delta();
    if (_timerSpawn < _spawnInterval) return;
    _timerSpawn = 0;
    SpawnProjectile();
}

void ObstacleSpawner::SpawnProjectile() {
    if (!_projectileTemplate || !_spawnPoint || !_pushOutEndPoint) return;
    const Ref<ObstacleBall> ball = Clone(_projectileTemplate);
    ball->transform().SetPosition(_spawnPoint->Position() + transform().Up() * ball->_pRadius());
    Start(PushOut(ball));
}

// From the end of the chute on it rolls by itself.
Routine ObstacleSpawner::PushOut(Ref<ObstacleBall> ball) {
    const Ref<Body> body = ball->Object().Get<Body>();
    if (!body) co_return;
    body->SetKinematic(true);
    const float length = Distance(_spawnPoint->Position(), _pushOutEndPoint->Position());
    const Vec3 raised = transform().Up() * ball->_pRadius();
    float done = 0;
    do {
        const Vec3 from = _spawnPoint->Position(), to = _pushOutEndPoint->Position();
        body->MoveTo(from + (to - from) * std::min(done, 1.f) + raised);
        co_await PhysicsStep();
        if (!body) co_return;
        done = length > 0 ? done + _speed * Time::Delta() / length : 1;
    } while (done < 1);
    body->SetKinematic(false);
}
