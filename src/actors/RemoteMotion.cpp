#include "actors/RemoteMotion.h"

#include "actors/ActorVisualBase.h"
#include "runtime/core/Time.h"

bool RemoteMotion::AddStep(Vec3 from, Vec3 delta) {
    const bool isPutThere = delta.LengthSqr() >= _distToTeleportSqrd;
    if (isPutThere) _history.Clear();
    else _history.AddHistory(delta);
    if (_actor._pIsLocalActor()) return false;
    _goal = from + (isPutThere ? delta : _history._pAverageDeltaPos());
    _seconds = 0;
    _secondsToGoal = _history._pAverageDeltaTime();
    _isOnItsWay = true;
    if ((_actor._pPosition() - _goal).LengthSqr() >= _distToTeleportSqrd) {
        _actor._pPosition(_goal);
        _actor.OnTeleport();
        _history.Clear();
    }
    _start = _actor._pPosition();
    return !isPutThere;
}

void RemoteMotion::Glide() {
    if (!_isOnItsWay || _actor._pIsLocalActor()) return;
    _seconds += Time::Delta();
    constexpr float Beyond = 1.8f;  // shares of the way
    const float share = _secondsToGoal > 0 ? std::min(_seconds / _secondsToGoal, _mayGoOn ? Beyond : 1) : 1;
    _actor._pPosition(_start + (_goal - _start) * share);
}

void RemoteMotion::GlideAt(float maxSpeed) {
    if (!_isOnItsWay || _actor._pIsLocalActor()) return;
    _actor._pPosition(MoveTowards(_actor._pPosition(), _goal, maxSpeed * Time::Delta()));
}

void RemoteMotion::Stop() {
    _history.Clear();
    _isOnItsWay = false;
}
