/*
 * Counts time once the race has begun and pushes out a clone of the ball prefab each time the
 * interval is full, sooner and faster while somebody controls the spawner.
 */
#include "race/props/BallSpawner.h"

#include "race/ControllerNetworkGameIsland.h"
#include "race/props/Ball.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

DESCRIBE(BallSpawner, ObstacleInteractable, _speed, _spawnInterval, _spawnTimeOffset, _ballPrefab, _spawnPoint,
         _pushOutEndPoint)

void BallSpawner::OnCreation() {
    ObstacleInteractable::OnCreation();
    // With an offset of 1 and an interval of 4, the first ball comes after 3 seconds if nobody
    // controls it.
    _timer = _spawnTimeOffset;
}

void BallSpawner::EachFrame() {
    ObstacleInteractable::EachFrame();
    // Stays true once set, even if the game play flag goes back.
    _started = _started || ControllerNetworkGameIsland::_pGamePlayStarted();
    if (!_started) return;
    _timer += Time::Delta() * (_pIsControlled() ? MULTIPLIER_OCCUPIED_TIME : 1);
    if (_timer < _spawnInterval) return;
    _timer = 0;
    Spawn();
}

float BallSpawner::_pBallRadius() const {
    return _ballPrefab ? _ballPrefab->_pRadius() * transform().WorldScale().x : 0;
}
std::array<Vec3, 2> BallSpawner::_pWay() const {
    const auto middle = [&](const Ref<Transform>& place) {
        return (place ? *place : transform()).Position() + transform().Up() * _pBallRadius();
    };
    return {middle(_spawnPoint), middle(_pushOutEndPoint)};
}

void BallSpawner::Spawn() {
    if (!_ballPrefab || !_spawnPoint || !_pushOutEndPoint) return;
    const Ref<Ball> ball = Clone(_ballPrefab);
    ball->transform().SetLocalScale(Vec3::One() *
                                    (_ballPrefab->transform().LocalScale().x * transform().WorldScale().x));
    // The speed goes in as a function, so that it can change while the ball is pushed.
    Start(PushOut(ball, _spawnPoint, _pushOutEndPoint, [this] { return _pSpeed(); }));
}
