/*
 * Moves a dead ship's model down over a set time while it tilts, slides on and bursts.
 * StartSinking records the pose and chooses a tilt, and EachFrame blends from that start to the
 * end by the share of time gone. The model has to be set beforehand, by authoring or SetupSink.
 * One frame after the last pose the callback is called.
 */
#include "ships/BoatSinker.h"

#include "net/pools/PoolHubLocal.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorVisualBoat.h"

DESCRIBE(BoatSinker, Component, _transModel, _sinkDepth, _maxRoll, _maxPitch, _explosionRadius, _explosionTime,
         _explosionInterval, _speedScaleFactor)

void BoatSinker::SetupSink(const Ref<Transform>& trans, float sinkDepth) {
    _transModel = trans;
    _sinkDepth = sinkDepth;
}

void BoatSinker::StartSinking(const ActorVisualBoat& visualBoat, float time, Callback<void()> onFinish) {
    _onFinish = std::move(onFinish);
    // EachFrame divides by this, so zero or less becomes one second.
    _sinkTime = time > 0 ? time : 1;
    _time = _explosionTimer = 0;
    // What was put elsewhere in the last frame, after a stall of its line, seems to fly.
    _startSpeed = std::min(visualBoat._pSpeed(), visualBoat._pActorDataBoat()->_pSpeedMax()) * _speedScaleFactor;
    // Kept from the start, so the ship slides straight on while its model tilts.
    _startForward = _transModel->Forward();
    _startY = _transModel->Position().y;
    _endY = _startY + _sinkDepth;
    _startRotation = _transModel->Rotation();
    _targetRotation = ChooseTargetRotation();
    _currentState = eSinkState::SINKING;
}

Quat BoatSinker::ChooseTargetRotation() const {
    Vec3 turn = _startRotation.Euler();
    // At least half of the largest angle, so each tilt can be seen: a maximum of 30 degrees gives
    // 15 to 30.
    const float roll = LooksRandom::Float(_maxRoll / 2, _maxRoll), pitch = LooksRandom::Float(_maxPitch / 2, _maxPitch);
    switch (eSinkType(LooksRandom::Int(0, 4))) {
        case eSinkType::LEFT_ROCK: turn.z -= roll; break;
        case eSinkType::RIGHT_ROCK: turn.z += roll; break;
        case eSinkType::BACKWARD_SLIDE: turn.x -= pitch; break;
        case eSinkType::FORWARD_SLIDE: turn.x += pitch; break;
    }
    return Quat::FromEuler(turn);
}

void BoatSinker::EachFrame() {
    if (_currentState == eSinkState::SUNK) {
        // State and callback are put away before the call, so that the callback may start a new
        // sinking without having it overwritten.
        _currentState = eSinkState::WAITING;
        if (const Callback<void()> onFinish = std::move(_onFinish)) onFinish();
        return;
    }
    if (_currentState != eSinkState::SINKING || !_transModel) return;
    _time += Time::Delta();
    // The timer starts at zero, so the first burst comes in the first frame. With 0.1 and 1.5
    // seconds there are about fifteen, at most one a frame.
    if (_time < _explosionTime && (_explosionTimer -= Time::Delta()) <= 0) Explode();
    _startSpeed = Lerp(_startSpeed, 0, Time::Delta());
    Vec3 place = _transModel->Position() + _startForward * (_startSpeed * Time::Delta());
    const float share = _time / _sinkTime;
    // Computed from the start height and not step by step, so uneven frames add up no error:
    // halfway through the time the ship is at half the depth.
    place.y = Lerp(_startY, _endY, share);
    _transModel->SetPose(place, Slerp(_startRotation, _targetRotation, share));
    if (share > 1) _currentState = eSinkState::SUNK;
}

void BoatSinker::Explode() {
    _explosionTimer = _explosionInterval;
    PoolHubLocal::ShowEffect(ePooledTypeLocal::FX_SHIP_HIT,
                             _transModel->Position() + LooksRandom::InSphere() * _explosionRadius);
}
