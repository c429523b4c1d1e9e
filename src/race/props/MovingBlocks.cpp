/*
 * Moves three kinds of obstacles through their bodies, in physics steps. Poles and walls run as
 * routines that wait, travel to the other end and wait again, while the block works out its place
 * from the distance covered so far. Walls and blocks hold still until the race has begun; the
 * pole's routine does not ask for that.
 */
#include "race/props/MovingBlocks.h"

#include "engine/data/MathHelper.h"
#include "race/ControllerNetworkGameIsland.h"
#include "runtime/audio/AudioSource.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Body.h"
#include "runtime/physics/BoxCollider.h"

DESCRIBE(GroundPole, Component, _startExtruded, _speedUp, _speedDown, _pauseUp, _pauseDown, _timeOffset, _rigidbody,
         _sound)
DESCRIBE(ToasterWall, Component, _speed, _timeOffset, _pause, _sound)
DESCRIBE(MovingObstacle, Component, _distance, _distanceOffset, _speed, _rigidbody)

// ---- a pole ----

void GroundPole::OnCreation() { _pPoleY(_startExtruded ? Y_TOP : Y_BOTTOM); }

void GroundPole::_pPoleY(float height) {
    _poleY = height;
    if (_rigidbody) _rigidbody->MoveTo(transform().Position() + transform().Up() * height);
}

Routine GroundPole::Move() {
    bool isUp = _poleY == Y_TOP;
    co_await Seconds(_timeOffset + (isUp ? _pauseUp : _pauseDown));
    for (;; isUp = !isUp) {
        const float goal = isUp ? Y_BOTTOM : Y_TOP, speed = isUp ? _speedDown : _speedUp;
        if (!isUp && _sound) _sound->Play();
        while (_poleY != goal) {
            co_await PhysicsStep();
            _pPoleY(MoveTowards(_poleY, goal, speed * Time::Delta()));
        }
        // isUp still tells where the pole came from: one that was up is down now, and pauses
        // there.
        co_await Seconds(isUp ? _pauseDown : _pauseUp);
    }
}

// ---- a wall ----

void ToasterWall::OnCreation() {
    _rigidbody = Object().Get<Body>();
    if (const auto* const box = Object().Get<BoxCollider>()) _height = box->Size().y * transform().WorldScale().y;
    _initPos = transform().Position();
    _initRot = transform().Rotation();
}

Routine ToasterWall::Move() {
    co_await Until([] { return ControllerNetworkGameIsland::_pGamePlayStarted(); });
    double due = Time::Now() + _timeOffset;  // however long frames take: it is up on all machines at once
    for (;;) {
        due += _pause;
        co_await Seconds(float(due - Time::Now()));
        // The offset counts downwards from the starting place, so from 0 the wall sinks first.
        const float goal = _offset < _height ? _height : 0;
        if (_sound) _sound->Play();
        while (_offset != goal) {
            co_await PhysicsStep();
            _offset = MoveTowards(_offset, goal, _speed * Time::Delta());
            if (_rigidbody) _rigidbody->MoveTo(_initPos - _initRot * Vec3::Up() * _offset);
        }
        // The planned travel time is added, not the measured one: a height of 3 at a speed of 1.5
        // adds 2 seconds, whatever the frames did.
        due += _height / _speed;
    }
}

// ---- a block ----

void MovingObstacle::OnCreation() {
    _initPos = transform().Position();
    _initRot = transform().Rotation();
    _totalDist = _distanceOffset;
}

void MovingObstacle::EachPhysicsStep() {
    if (!_rigidbody || !ControllerNetworkGameIsland::_pGamePlayStarted()) return;
    // One round is four distances: out to the right, back, out to the left, back. With a distance
    // of 3, a total of 4 is 2 to the right and a total of 7 is 1 to the left.
    _totalDist = MathHelper::Wrap(_totalDist + Time::Delta() * _speed, 0, 4 * _distance);
    const float aside = PingPong(_totalDist, _distance);
    const bool isLeft = _totalDist >= 2 * _distance;
    _rigidbody->MoveTo(_initPos + _initRot * Vec3::Right() * (isLeft ? -aside : aside));
}
